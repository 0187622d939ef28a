/*
 * Keeps the limits of each type in one map and checks values against them. KeepsLimits goes from
 * the type up through its bases, so a limit set for a base also holds for what derives from it.
 */
#include "engine/resources/limits.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/log.h"
#include "engine/resources/data.h"

namespace {

std::map<const Type*, std::vector<Limit>>& known() {
  // Made at the first call, because SetLimits may run in the constructor of a global in another
  // file, before globals here are ready.
  static auto* known = new std::map<const Type*, std::vector<Limit>>;
  return *known;
}

bool Keeps(const Limit& limit, const Data& value) {
  bool keeps = true;
  // It doesn't stop at the first fault: with 0 to 200, the list [5, -1, 300] gets two reports.
  for (int i = 0; value.IsList() && i < value.size(); ++i) keeps &= Keeps(limit, value[i]);
  if (!value.json().is_number()) return keeps;
  if (value.Number() >= limit.least && value.Number() <= limit.most) return true;
  value.Expect(Log::Join("a number from ", limit.least, " to ", limit.most).c_str());
  return false;
}

}  // namespace

void SetLimits(const Type& type, std::initializer_list<Limit> limits) {
  for (const Limit& limit : limits) {
    auto is_it = [&limit](const Field& field) { return limit.field == field.name; };
    if (std::ranges::none_of(type.fields, is_it))
      Log::Error(type.name, " limits \"", limit.field, "\", but has no such field of its own");
  }
  known()[&type].assign(limits);
}

bool KeepsLimits(const Type& type, std::string_view field, const Data& value) {
  bool keeps = true;
  for (const Type* one = &type; one; one = one->base)
    if (auto limits = known().find(one); limits != known().end())
      for (const Limit& limit : limits->second)
        if (limit.field == field) keeps &= Keeps(limit, value);
  return keeps;
}
