// What templates and scenes say of their objects, before anything is made of it.
#pragma once
#include <string>

#include "engine/object/type.h"
#include "engine/resources/data.h"

// Whether the key of an object's description names a component, or one of its properties. A few
// components have small names.
inline bool IsComponent(std::string_view key) {
  return (!key.empty() && key[0] >= 'A' && key[0] <= 'Z') || Type::Named(key);
}

// What an object was called by the templates that it builds on, before it got a name of its own:
// their parts still refer to it by that.
constexpr const char* kWas = "was";

// The file in which one reads what an object is like: that of its template, unless whoever takes it
// changes its components.
constexpr const char* kFrom = "from";

constexpr int kDeepest = 64;  // things in things, and templates that build on each other

// The description with everything that it builds on, at any depth.
Json Expand(const Data& data);
// One row of a table of templates, written out as a description.
Json Row(const Data& table, const std::string& name);
