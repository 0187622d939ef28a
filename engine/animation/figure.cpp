/*
 * Rewrites the short texts for poses and moves as the curves that a clip reader expects.
 * ExpandLayer builds a Figure from a layer's parts and poses, or passes on the one from the layer
 * above, and gives it each clip and state. Expand then parses the move into keys, each with a full
 * pose, and makes one curve for each property of the first pose. Times stay in the file's own
 * unit, and faults go to the shared DataSource.
 */
#include "engine/animation/figure.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/log.h"
#include "engine/number.h"

namespace {

constexpr size_t kMostKeys = 1000;  // of a move
constexpr float kLatest = 2e4f;     // nothing is beyond, as in all files

std::string_view Trim(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
  return text.substr(0, text.find_last_not_of(' ') + 1);
}

// Takes what stands before the next mark; marks in brackets don't count.
std::string_view Cut(std::string_view& text, char mark) {
  // The mark itself is dropped. Without a mark the piece is the whole text and nothing remains,
  // which is what ends the loops that cut until the text is empty. The comma in "duck 3 (O 12, E
  // 5), stand 9" that stands in brackets doesn't split the move.
  int depth = 0;
  size_t end = 0;
  for (; end < text.size() && (text[end] != mark || depth > 0); ++end)
    depth += (text[end] == '(') - (text[end] == ')');
  std::string_view piece = Trim(text.substr(0, end));
  text = Trim(text.substr(std::min(end + 1, text.size())));
  return piece;
}

// Takes the last word.
std::string_view CutLast(std::string_view& text) {
  size_t space = text.rfind(' ');
  // With a single word, space is npos and npos + 1 wraps to 0, so the word is the whole text.
  std::string_view word = text.substr(space + 1);
  text = space == text.npos ? "" : Trim(text.substr(0, space));
  return word;
}

struct Key {
  float time;
  Json pose;
};

// Halfway between two keys a curve has all but stopped at neither.
Json Between(const Json& a, const Json& b, float part) {
  // Eases the part: 0.25 becomes 0.0625 * 2.5, about 0.16, while 0, 0.5 and 1 stay as they are.
  part *= part * (3 - 2 * part);
  auto mix = [part](float from, float to) { return from + part * (to - from); };
  if (!a.is_array()) return mix(a.get<float>(), b.get<float>());
  Json both = a;
  for (size_t i = 0; i < a.size(); ++i) both[i] = mix(a[i].get<float>(), b[i].get<float>());
  return both;
}

class Figure {
 public:
  Figure(const Json& parts, const Json& poses, DataSource& source, const std::string& place)
      : source_(source) {
    if (!parts.is_object() || !poses.is_object()) {
      Fail(place + "poses", "a figure has \"parts\" and \"poses\" by their names");
      return;
    }
    for (const auto& [name, things] : parts.items()) {
      auto& paths = parts_[name];
      for (const Json& thing : things.is_array() ? things : Json::array({things}))
        if (thing.is_string()) paths.push_back(thing);
        else Fail(place + "parts." + name, "expected the path of a thing, or a list of them");
    }
    for (const auto& [name, text] : poses.items()) {
      std::string here = place + "poses." + name;
      if (!text.is_string()) {
        Fail(here, "expected a text such as \"E 0 1 -3, O 12\"");
        continue;
      }
      poses_[name] = Pose(text.get<std::string>(), rest_, here);
      // While rest_ is empty, Pose starts from nothing and lets any property in. Afterwards each
      // pose starts as a copy of the first and may only change what that one has. Parts must be
      // known before this loop, since Pose looks them up.
      if (rest_.empty()) rest_ = poses_[name];
    }
  }

  // Puts a clip's move among its curves.
  void Expand(Json& clip, const std::string& place) {
    if (clip.is_string()) clip = {{"move", clip}};
    if (!clip.is_object() || !clip.contains("move")) return;
    Json move = std::move(clip["move"]), late = clip.value("late", Json::object());
    clip.erase("move");
    clip.erase("late");
    if (rest_.empty()) return;  // as was reported
    if (!move.is_string()) return Fail(place + ".move", "expected a text such as \"stand 0\"");
    float loop = 0;
    std::vector<Key> keys = Keys(move.get<std::string>(), loop, place + ".move");
    if (keys.empty()) return;
    if (loop > 0) clip["loop"] = true, clip["length"] = loop;
    Json& curves = clip["curves"];
    if (!curves.is_null() && !curves.is_object()) return;  // its reader will say so
    std::map<std::string, float> delays = Delays(late, loop > 0 ? loop : keys.back().time, place);
    for (const auto& [property, usual] : rest_.items()) {
      size_t slash = property.rfind('/');
      auto delay = delays.find(property.substr(0, slash == property.npos ? 0 : slash));
      // For "chest/position.x" this is "chest/position": a curve that the clip has for the whole
      // position keeps the move's x and y out. The delay is looked up by the path before the last
      // slash, here "chest", or "" for the object itself.
      std::string whole = property.substr(0, property.find('.', slash + 1));
      if (curves.contains(whole)) continue;  // it knows better
      curves[property] =
          Curve(keys, property, usual, loop, delay == delays.end() ? 0 : delay->second);
    }
  }

 private:
  void Fail(const std::string& place, const std::string& fault) { source_.Report(place, fault); }

  // ---- poses

  // "E .03 .99 -3 x1 1, S -15 14^.03", as it differs from another pose.
  Json Pose(std::string_view text, const Json& usual, const std::string& place) {
    Json pose = usual;
    while (!text.empty()) {
      std::string_view words = Cut(text, ','), part = Cut(words, ' ');
      auto found = parts_.find(part);
      if (found == parts_.end()) {
        Fail(place, Log::Join("there is no part \"", part, "\""));
        continue;
      }
      if (!PosePart(words, found->second, pose))
        Fail(place, Log::Join("\"", part, "\" expects numbers such as 0 1 -3^.1 x1 .9"));
    }
    for (const auto& [property, value] : pose.items())
      if (!rest_.empty() && !rest_.contains(property))
        Fail(place, Log::Join("the first pose doesn't say the ", property));
    return pose;
  }

  // Whether the words can be understood.
  bool PosePart(std::string_view words, const std::vector<std::string>& things, Json& pose) {
    // A part that is one thing gathers up to three numbers, sorted out after the loop: one is the
    // angle, two are x and y, three are both. With several things each word is the angle of the
    // next thing.
    bool alone = things.size() == 1;
    std::vector<float> numbers, scale;  // of a part that is one thing
    for (size_t thing = 0; !words.empty(); thing += !alone) {
      std::string_view word = Cut(words, ' ');
      // Once a word begins with "x", those after it belong to the scale too: "x1.1 .9" is 1.1 by
      // 0.9, and "x1.1" alone counts for both. words is trimmed and not empty, so word has a first
      // character.
      bool scales = word[0] == 'x' || !scale.empty();
      if (word[0] == 'x') word.remove_prefix(1);
      size_t mark = std::min(word.find('^'), word.size());
      float number = 0, lift = 0;
      if (mark > 0 && !ReadNumber(word.substr(0, mark), number)) return false;
      if (mark < word.size() && !ReadNumber(word.substr(mark + 1), lift)) return false;
      if (scales) {
        scale.push_back(number);
        continue;
      }
      if (thing >= things.size()) return false;
      if (mark > 0 && alone) numbers.push_back(number);
      if (mark > 0 && !alone) pose[things[thing] + "/angle"] = number;
      std::string height = things[thing] + "/position.y";
      // Heights count from the first pose. There rest_ is still empty, so "0^.5" puts y at 0.5; in
      // a later pose "14^.03" makes it 0.53. A part of several things returns to its resting
      // height when "^" is left out, so that changes in brackets can put down a leg that the pose
      // lifts.
      if (lift != 0 || (!alone && rest_.contains(height)))
        pose[height] = rest_.value(height, 0.0f) + lift;
    }
    if (numbers.size() > 3 || scale.size() > 2) return false;
    if (numbers.size() > 1) {
      pose[things[0] + "/position.x"] = numbers[0];
      pose[things[0] + "/position.y"] = numbers[1];
    }
    if (numbers.size() % 2) pose[things[0] + "/angle"] = numbers.back();
    for (const std::string& thing : things)
      if (!scale.empty()) pose[thing + "/scale"] = {scale.front(), scale.back()};
    return true;
  }

  // ---- moves

  // "stand 0, duck 3-9 (O 12), duck ~ stand 12-40 by 2, loop 60"
  std::vector<Key> Keys(std::string_view text, float& loop, const std::string& place) {
    std::vector<Key> keys;
    while (!text.empty()) {
      std::string_view whole = Cut(text, ','), changes = whole, item = Cut(changes, '(');
      if (changes.ends_with(')')) changes.remove_suffix(1);
      float from = 0, to = 0, step = 0;
      if (size_t by = item.rfind(" by "); by != item.npos)
        if (ReadNumber(item.substr(by + 4), step)) item = Trim(item.substr(0, by));
      // Only a last word that reads as a time is taken off. Otherwise it stays in the name, so
      // "stand 9-3" is reported as an unknown pose.
      if (std::string_view name = item; ReadTime(CutLast(name), from, to)) item = name;
      std::string_view second = item, first = Cut(second, '~');
      if (first == "loop") {
        loop = from;
        continue;
      }
      if (second.empty()) second = first;
      auto a = poses_.find(first), b = poses_.find(second);
      if (a == poses_.end() || b == poses_.end())
        return Fail(place, Log::Join("there is no such pose: \"", whole, "\"")), keys;
      if (!keys.empty() && from <= keys.back().time)
        return Fail(place, Log::Join("\"", whole, "\" comes too early")), keys;
      // "3-9" becomes one step of 6, with keys at 3 and 9; "stand 0" gets a single key. "12-40 by
      // 2" makes 14 steps and 15 keys that alternate between the poses. The added 0.01 keeps
      // rounding from losing the last key.
      if (step <= 0) step = std::max(to - from, 1.0f);
      float steps = (to - from) / step + 0.01f;
      // Checked before the item's first key is made, so a tiny step can't fill the memory.
      if (steps > kMostKeys || to > kLatest) return Fail(place, "takes too many steps"), keys;
      for (int i = 0; i <= steps; ++i)
        keys.push_back({from + step * i, Pose(changes, (i % 2 ? b : a)->second, place)});
    }
    if (keys.empty()) Fail(place, "expected poses with their times, such as \"stand 0, duck 3\"");
    else if (loop > 0 && keys.back().time >= loop) Fail(place, "loops before its last pose");
    return keys;
  }

  // "3" or "3-9"
  static bool ReadTime(std::string_view word, float& from, float& to) {
    size_t dash = std::min(word.find('-'), word.size());
    if (!ReadNumber(word.substr(0, dash), from)) return false;
    to = from;
    return dash == word.size() || (ReadNumber(word.substr(dash + 1), to) && to > from);
  }

  std::map<std::string, float> Delays(const Json& late, float length, const std::string& place) {
    std::map<std::string, float> delays;
    // A delay has to be shorter than the move: Curve needs room between begin and end, and in a
    // loop a time that doesn't fall below 0 before fmod. The delay goes to each thing of the part.
    for (const auto& [part, delay] : late.items()) {
      auto things = parts_.find(part);
      if (things == parts_.end() || !delay.is_number() || std::abs(delay.get<float>()) >= length)
        Fail(Log::Join(place, ".late.", part), "expected a part, and less than the move's length");
      else
        for (const std::string& thing : things->second) delays[thing] = delay;
    }
    return delays;
  }

  static Json Curve(const std::vector<Key>& keys, const std::string& property, const Json& usual,
                    float loop, float delay) {
    std::vector<std::pair<float, Json>> curve;
    float length = loop > 0 ? loop : keys.back().time;
    for (const Key& key : keys) {
      // In a loop of 18 that is 3 late, the key at 16 wraps round to 1. Without a loop the keys
      // are squeezed: 3 late in a move of 60, the key at 30 comes at 3 + 30 * 57 / 60 = 31.5; a
      // negative delay makes the end earlier instead.
      float begins = std::max(delay, 0.0f), ends = length + std::min(delay, 0.0f);
      float time = loop > 0 ? std::fmod(key.time + delay + loop, loop)
                            : begins + key.time * (ends - begins) / std::max(length, 1e-6f);
      curve.emplace_back(time, key.pose.value(property, usual));
    }
    if (loop > 0) {
      std::sort(curve.begin(), curve.end(),
                [](const auto& a, const auto& b) { return a.first < b.first; });
      // Wrapping can leave no key at 0, so one is worked out across the seam. With keys from 3 to
      // 16 in a loop of 18 the gap is 5 and 0 lies 2 / 5 into it.
      if (curve.front().first > 0) {
        const auto& [last, from] = curve.back();
        const auto& [first, to] = curve.front();
        curve.emplace(curve.begin(), 0, Between(from, to, (loop - last) / (loop - last + first)));
      }
      // The loop ends on the value it begins with, so it doesn't jump.
      curve.emplace_back(loop, curve.front().second);
    }
    Json values = Json::object();
    for (const auto& [time, value] : curve) values[Log::Join(time)] = value;
    return values;
  }

  DataSource& source_;
  std::map<std::string, std::vector<std::string>, std::less<>> parts_;
  std::map<std::string, Json, std::less<>> poses_;
  Json rest_ = Json::object();  // the first pose
};

// A layer without poses of its own moves the figure of the whole.
void ExpandLayer(Json& layer, Figure* whole, const std::string& place, DataSource& source) {
  if (!layer.is_object()) return;
  std::optional<Figure> own;
  if (layer.contains("poses")) {
    // The Figure copies what it needs, so both members can be erased, and the reader would report
    // them. It lives until the layers below have been expanded with it.
    own.emplace(layer.value("parts", Json()), layer["poses"], source, place);
    layer.erase("parts");
    layer.erase("poses");
  }
  Figure* figure = own ? &*own : whole;
  for (const char* part : {"clips", "states"})
    if (figure && layer.contains(part) && layer[part].is_object())
      for (auto& [name, clip] : layer[part].items())
        figure->Expand(clip, Log::Join(place, part, ".", name));
  if (!layer.contains("layers") || !layer["layers"].is_array()) return;
  for (size_t i = 0; i < layer["layers"].size(); ++i)
    ExpandLayer(layer["layers"][i], figure, Log::Join("layers[", i, "]."), source);
}

}  // namespace

void ExpandFigure(Json& controller, DataSource& source) {
  ExpandLayer(controller, nullptr, "", source);
}
