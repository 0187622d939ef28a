// Knowledge that things bring along: each enters what it knows from a file of its own, and whoever
// needs it asks by name. No list has to be told, and the order of the files doesn't matter.
//
//   struct Weather {
//     static constexpr const char* kWhat = "weather";
//     float wind = 0;
//   };
//   static const Register<Weather> storm{{"storm", {.wind = 20}}};   // in storm.cpp
//   Register<Weather>::Find("storm")->wind                           // wherever the wind is felt
#pragma once
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "engine/log.h"
#include "engine/resources/data.h"

template <class Entry>
class Register {
 public:
  using Entries = std::map<std::string, Entry, std::less<>>;

  Register(std::initializer_list<std::pair<const char*, Entry>> entries) {
    for (const auto& [name, entry] : entries)
      if (!Known().emplace(name, entry).second)
        Log::Error("the ", Entry::kWhat, " \"", name, "\" is entered twice");
  }

  static const Entries& All() { return Known(); }
  static const Entry* Find(std::string_view name) {  // none: nobody has entered it
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : &found->second;
  }

 private:
  static Entries& Known() {
    static auto* known = new Entries;
    return *known;
  }
};

// A field that names such an entry. A misspelled one is reported with the names that there are.
template <class Entry>
class Entered {
 public:
  Entered() = default;
  explicit Entered(std::string_view name) : entry_(Register<Entry>::Find(name)) {}
  explicit operator bool() const { return entry_; }
  const Entry* operator->() const { return entry_; }
  bool operator==(const Entered&) const = default;

 private:
  const Entry* entry_ = nullptr;
};

template <class Entry>
void Read(Entered<Entry>& out, const Data& data) {
  Entered<Entry> named(data.Text());
  if (named) return void(out = named);
  std::string names;
  for (const auto& [name, entry] : Register<Entry>::All())
    names += (names.empty() ? "one of " : ", ") + name;
  data.Expect(names.c_str());
}
