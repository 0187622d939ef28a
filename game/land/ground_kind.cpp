#include "game/land/ground_kind.h"

#include <nlohmann/json.hpp>

namespace {

void Check(const std::vector<Strewn>& all, const Data& data) {
  for (size_t i = 0; i < all.size(); ++i) {
    const Strewn& one = all[i];
    Data place = data[static_cast<int>(i)];
    if (one.pictures.empty()) place.Fail("it has no pictures");
    if (!one.repeated && one.every.least <= 0) place.Fail("\"every\" has to be more than 0");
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
  if (kind->grain <= 0 || kind->layer <= 0) data.Fail("grain and layer have to be more than 0");
  for (auto [name, things] : {std::pair("holds", &kind->holds), std::pair("hangs", &kind->hangs),
                              std::pair("grows", &kind->grows)})
    if (data.Has(name)) Check(*things, data[name]);
  return source.sound() ? kind : nullptr;
}
