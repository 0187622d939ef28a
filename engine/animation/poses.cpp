/*
 * Replaces the named poses in a controller's JSON by curves. ExpandPoses takes the table of poses
 * out, checks it against the first pose and hands it to the clips and states of the whole and of
 * its layers. Each clip that lists poses by time then gets a curve for each property of the first
 * pose, unless it has that curve already.
 */
#include "engine/animation/poses.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"

namespace {

void ExpandClip(Json& clip, const Json& poses, const std::string& name, DataSource& source) {
  if (!clip.is_object() || !clip.contains("poses")) return;
  Json keys = std::move(clip["poses"]);
  clip.erase("poses");
  if (keys.is_string()) keys = {{"0", keys}};
  if (!keys.is_object()) return source.Report(name, "expected poses by their times");
  for (const auto& [property, usual] : poses.front().items()) {
    if (clip["curves"].contains(property)) continue;  // the clip knows better
    Json& curve = clip["curves"][property];
    for (const auto& [time, pose] : keys.items()) {
      auto found = pose.is_string() ? poses.find(pose.get<std::string>()) : poses.end();
      if (found == poses.end())
        return source.Report(Log::Join(name, ".poses.", time), "there is no such pose");
      // What a pose leaves out comes from the first: if "duck" gives no "chest/angle" and "stand"
      // says -3, the key is -3.
      curve[time] = found->value(property, usual);
    }
  }
}

void ExpandStates(Json& layer, const Json& poses, DataSource& source) {
  for (const char* part : {"clips", "states"})
    if (layer.contains(part) && layer[part].is_object())
      for (auto& [name, clip] : layer[part].items())
        ExpandClip(clip, poses, Log::Join(part, ".", name), source);
}

}  // namespace

void ExpandPoses(Json& controller, DataSource& source) {
  if (!controller.is_object() || !controller.contains("poses")) return;
  Json poses = std::move(controller["poses"]);
  controller.erase("poses");
  // The test for an empty table has to stand before front(), which needs an element.
  if (!poses.is_object() || poses.empty() || !poses.front().is_object())
    return source.Report("poses", "expected poses by their names");
  for (const auto& [name, pose] : poses.items())
    for (const auto& [property, value] : pose.items())
      if (!poses.front().contains(property))
        source.Report(Log::Join("poses.", name, ".", property), "the first pose lacks it");
  ExpandStates(controller, poses, source);
  if (controller.contains("layers"))
    for (Json& layer : controller["layers"]) ExpandStates(layer, poses, source);
}
