#include "game/land/ground_kind.h"

#include <nlohmann/json.hpp>

std::shared_ptr<GroundKind> GroundKind::Open(const std::string& path) {
  std::string text;
  if (!Resources::ReadFile(Resources::FilePath(kFolder, path, ".json"), text)) return nullptr;
  DataSource source(Log::Join(kFolder, "/", path, ".json"));
  Json parsed = ParseJson(text, source);
  auto kind = std::make_shared<GroundKind>();
  if (source.sound()) Read(*kind, Data(parsed, source));
  return source.sound() ? kind : nullptr;
}
