// Data that holds values by numbers, such as the seconds of a curve: {"0": 1, "0.5": 2}.
#pragma once
#include <algorithm>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/number.h"
#include "engine/resources/data.h"

// Calls visit(moment, value) for each of them, in the order of their numbers. One other key may
// stand `beside` them.
template <class F>
void ForEachMoment(const Data& data, F visit, std::string_view beside = "") {
  if (!data.IsObject() && !data.json().is_null()) return data.Expect("values by their times");
  std::vector<std::pair<float, std::string_view>> moments;
  data.ForEach([&](std::string_view key, const Data& value) {
    float moment;
    if (ReadNumber(key, moment)) moments.emplace_back(moment, key);
    else if (key != beside) value.Fail("stands where a number should, such as \"0.5\"");
  });
  std::stable_sort(moments.begin(), moments.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  for (size_t i = 0; i < moments.size(); ++i) {
    Data value = data[moments[i].second];
    if (i > 0 && moments[i].first == moments[i - 1].first) value.Fail("is there twice");
    visit(moments[i].first, value);
  }
}
