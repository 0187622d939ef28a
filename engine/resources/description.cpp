/*
 * Lays descriptions over each other, so that an object that builds on a template comes out with
 * the template's members in it. Expand takes the template's description as the base, expands the
 * object's children and merges its own members last, so that they win. MergeObject does the
 * merging and goes down into children and components. Row makes the same kind of description from
 * one row of a table, turning each cell into a small change that is merged in turn.
 */
#include "engine/resources/description.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/resources/template.h"

namespace {

void MergeObject(Json& base, const Json& change);

// A field's value is replaced whole, so a list in it isn't merged item by item. A null change
// leaves the component as it is.
void MergeFields(Json& base, const Json& change) {
  if (base.is_object() && change.is_object())
    for (auto& [name, value] : change.items()) base[name] = value;
  else if (!change.is_null()) base = change;
}

// One component of a class is written as an object, several as a list.
void MergeComponent(Json& base, const Json& change) {
  if (!base.is_array() && !change.is_array()) return MergeFields(base, change);
  // From here on the changes go by place: {a} changed by [x, y] gives [{a} with x, y].
  if (!base.is_array()) base = Json::array({base});
  Json changes = change.is_array() ? change : Json::array({change});
  for (size_t i = 0; i < changes.size(); ++i)
    if (i < base.size()) MergeFields(base[i], changes[i]);
    else base.push_back(changes[i]);
}

std::string NameOf(const Json& object) {
  auto name = object.is_object() ? object.find("name") : object.end();
  return name != object.end() && name->is_string() ? name->get<std::string>() : "";
}

void MergeChildren(Json& base, const Json& changes) {
  // The caller's base[key] has just made a null here if there were no children yet.
  if (!base.is_array()) base = Json::array();
  // Only what was there before is meant: a description may have children that share a name.
  const size_t inherited = base.size();
  for (const Json& change : changes) {
    Json* same = nullptr;
    for (size_t i = 0; i < inherited && !same; ++i)
      if (base[i].is_object() && change.is_object() && NameOf(base[i]) == NameOf(change))
        same = &base[i];
    if (same) MergeObject(*same, change);
    else base.push_back(change);
  }
}

void MergeObject(Json& base, const Json& change) {
  for (auto& [key, value] : change.items()) {
    if (key == "children" && value.is_array()) MergeChildren(base[key], value);
    else if (IsComponent(key) && base.contains(key)) MergeComponent(base[key], value);
    else base[key] = value;
  }
}

// What "child/child/Component.field" or "child/property" says, as a change to a description.
Json Change(std::string_view column, const Json& value) {
  // "a/b/Light.range" with 5 becomes a child "a" that has a child "b" with {"Light": {"range":
  // 5}}: each call takes off one name, and the innermost change is wrapped on the way back.
  size_t slash = column.find('/'), dot = column.find('.');
  if (slash != column.npos) {
    Json child = Change(column.substr(slash + 1), value);
    child["name"] = column.substr(0, slash);
    return {{"children", Json::array({child})}};
  }
  if (dot == column.npos) return {{column, value}};
  return {{column.substr(0, dot), {{column.substr(dot + 1), value}}}};
}

Json DescriptionOf(const Data& name) {
  Loaded<Template> found = Resources::Load<Template>(name.Text(), true);
  if (found) return found->description();
  if (!Telling::Knows(typeid(Template), name.Text()))
    name.Fail("expected a template that can be read, found \"" + name.Text() + "\"");
  name.source().Refuse();
  return Json::object();
}

}  // namespace

Json Expand(const Data& data) {
  if (data.IsText()) return DescriptionOf(data);
  if (!data.IsObject()) {
    data.Expect("an object");
    return Json::object();
  }
  Json own = data.json();
  Json whole = data.Has("template") ? DescriptionOf(data["template"]) : Json::object();
  own.erase("template");
  // This has to come before the merge, which overwrites the template's name.
  if (whole.contains("name") && own.contains("name") && whole["name"] != own["name"])
    whole[kWas].push_back(whole["name"]);
  for (const auto& [key, value] : own.items())
    if (IsComponent(key)) whole.erase(kFrom);
  if (data.Has("children")) {
    Data children = data["children"];
    if (!children.IsList()) children.Expect("a list of objects");
    Json expanded = Json::array();
    // Children are expanded first, so that one that takes its name from a template still finds its
    // match by that name.
    for (int i = 0; children.IsList() && i < children.size(); ++i)
      expanded.push_back(Expand(children[i]));
    own["children"] = std::move(expanded);
  }
  MergeObject(whole, own);
  return whole;
}

// What the table says beside its columns and rows holds for every row, and the cells are laid over
// it. The table must have both keys, and the row must exist.
Json Row(const Data& table, const std::string& name) {
  Json object = table.json();
  object.erase("columns");
  object.erase("rows");
  Data columns = table["columns"], rows = table["rows"], row = rows[name];
  if (!row.IsList() || row.size() != columns.size()) row.Expect("a list with a value per column");
  for (int i = 0; i < std::min(columns.size(), row.size()); ++i) {
    std::string column = columns[i].Text();
    // Change calls itself once for each slash, so this bounds how deep it goes: 64 are taken, 65
    // are reported.
    if (std::ranges::count(column, '/') > kDeepest) columns[i].Expect("a thing that isn't so deep");
    else MergeObject(object, Change(column, row[i].json()));
  }
  return object;
}
