/*
 * Turns a ground's json file into a GroundKind, or into nullptr when the file can't be read,
 * doesn't parse or holds lengths that are too small. Parsing, reading and checking report to one
 * DataSource, and the kind is handed out only if that is still sound at the end.
 */
#include "game/land/ground_kind.h"

#include <nlohmann/json.hpp>

namespace {

constexpr float kClosest = 0.1f;  // what comes more often takes all memory

// Both run in the same order, so a complaint lands on the very entry of the file. A range is
// judged by its least value: every from 0.05 to 2 fails.
void Check(const std::vector<Strewn>& all, const Data& data) {
  for (size_t i = 0; i < all.size(); ++i) {
    const Strewn& one = all[i];
    Data place = data[static_cast<int>(i)];
    if (one.pictures.empty()) place.Fail("it has no pictures");
    if (one.every.least < kClosest) place["every"].Expect("0.1 or more");
    if (one.rows != 0 && one.rows < kClosest) place["rows"].Expect("0.1 or more, or 0: just once");
    if (one.size.least < kClosest) place["size"].Expect("0.1 or more");
    if (one.apart < 0) place["apart"].Expect("0 or more");
  }
}

}  // namespace

std::shared_ptr<GroundKind> GroundKind::Open(const std::string& path) {
  std::string text;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path, ".json"), text)) return nullptr;
  DataSource source(Log::Join(kFolder, "/", path, ".json"));
  Json parsed = ParseJson(text, source);
  auto kind = std::make_shared<GroundKind>();
  if (!source.sound()) return nullptr;
  Data data(parsed, source);
  Read(*kind, data);
  if (!source.sound()) return nullptr;
  if (kind->grain < kClosest) data["grain"].Expect("0.1 or more");
  if (kind->layer < kClosest) data["layer"].Expect("0.1 or more");
  // A list that the file leaves out keeps its empty default and needs no check.
  for (auto [name, things] : {std::pair("holds", &kind->holds), std::pair("hangs", &kind->hangs),
                              std::pair("grows", &kind->grows)})
    if (data.Has(name)) Check(*things, data[name]);
  return source.sound() ? kind : nullptr;
}
