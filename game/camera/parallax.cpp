/*
 * Moves strips of three tiles by a weighted share of the camera's way and lets tiles that fall out
 * of range leap to the other side with another picture. Start builds the strips from the scene's
 * lists; from then on Step scrolls them, and once all layers are in range it sets them to their
 * starting places. A tile's position is its strip's anchor, its slot and the jumps it has made, so
 * nothing else may move the roots for long. Pictures are loaded at the start or, with
 * loadingTimeOptimization, when a tile first needs them.
 */
#include "game/camera/parallax.h"

#include <charconv>

#include "engine/graphics/camera.h"
#include "engine/log.h"
#include "engine/time/time.h"
#include "game/foundation/wait.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/rules.h"

COMPONENTS(BackgroundParallax);

namespace {

constexpr float kTile = 60;  // its width
// Whole strips, so that a jump keeps the order of the tiles. The range is half of it: a tile that
// leaves on one side lands within range on the other.
constexpr float kJump = 3 * kTile;
constexpr float kRange = 90;          // from the camera
constexpr int kForegroundLayer = 2;   // that the foreground goes against
// Like kForegroundLayer, these count from 0 at the nearest layer, not by the numbers in the
// pictures' names.
constexpr std::array kDetails{1, 4};  // layers that weak devices do without

// How far a layer has gone, in its first place, for a camera that is 10000 units along.
constexpr float kAlong = 10000;
constexpr std::array<vec2, 7> kStartPlaces{{{800, 799.8f},
                                            {1714.8f, 1599.6f},
                                            {2678.7f, 2399.5f},
                                            {3675.8f, 3199.3f},
                                            {4698.5f, 3999.2f},
                                            {5741.9f, 9959},
                                            {9921.3f, 2400}}};

// The number at the end of "background_2_13"; of one or two digits.
int NumberOf(const std::string& name) {
  // Stays 0 if no digits follow the last underscore.
  int number = 0;
  size_t at = name.rfind('_');
  if (at != name.npos) std::from_chars(name.data() + at + 1, name.data() + name.size(), number);
  return number;
}

Ref<Object> PictureOf(const Object& root) {
  for (Object* child : root.children())
    if (child->name().find("background") != std::string::npos ||
        child->name().find("foreground") != std::string::npos)
      return child;
  return root.Child(0);
}

}  // namespace

void BackgroundParallax::Create() {
  isUnloading = false;
  if (Ref<Camera> camera = Camera::Main()) mainCamera = camera->transform();
}

void BackgroundParallax::Start() {
  if (!mainCamera) Create();
  // From the origin, so the first Scroll counts the camera's whole way. The farthest layer keeps
  // that result, as PlaceForStart leaves it out.
  previousCamPos = vec3(0);
  startParallaxDefined = false;
  size_t count = backGroundsCount.size();
  if (leftBackgrounds.size() != count || centerBackgrounds.size() != count ||
      rightBackgrounds.size() != count)
    return Log::Error(object().path(), ": BackgroundParallax has pictures for ", count,
                      " layers, so it needs as many left, center and right tiles");

  for (size_t i = 0; i < count; ++i) {
    // Two orders meet here: tiles are listed from the nearest layer, picture counts from the
    // farthest. With 6 layers, i = 0 takes the first tiles, but "background_6" and the last count.
    size_t layer = count - i;
    layers_.push_back(MakeStrip("background_" + std::to_string(layer), backGroundsCount[layer - 1],
                                {leftBackgrounds[i], centerBackgrounds[i], rightBackgrounds[i]}));
    auto distance = static_cast<float>(i + 1);
    layers_[i].weight =
        vec2(std::pow(distance, xParallaxPower), std::pow(distance, yParallaxPower)) *
        parallaxScale * parallaxReductionFactor * Clamp01(smoothing * Time::kStep);
  }
  // It goes against the camera, so its tiles stand the other way round.
  if (foregrounds.size() == 3)
    foreground_ = MakeStrip("foreground_1", foregroundCount,
                            {foregrounds[2], foregrounds[1], foregrounds[0]});

  if (loadingTimeOptimization) {
    // Here the placeholders give way at once, except in the farthest layer. Otherwise one stays
    // until its tile jumps or its replacement is asked for by name.
    if (Menu::BeginsChapter() || Holds(Rule::whole_distance)) {
      for (const Ref<Transform>& root : foregrounds)
        ReplacePlaceboForegroundWithRealForeground(root->object().name());
      for (const auto* roots : {&leftBackgrounds, &centerBackgrounds, &rightBackgrounds})
        for (size_t i = 0; i + 1 < count; ++i)
          ReplacePlaceboBackgroundWithRealBackground((*roots)[i]->object().name());
    }
    for (const Ref<Instantiator>& instantiation : instantiations) instantiation->Execute();
  }

  OnQualityChanged();
  Hud::OnQualityChanged.Add(this, &BackgroundParallax::OnQualityChanged);
}

BackgroundParallax::Strip BackgroundParallax::MakeStrip(std::string series, int pictures,
                                                        std::array<Ref<Transform>, 3> roots) const {
  Strip strip{.series = std::move(series)};
  strip.pictures.resize(std::max(pictures, 0));
  if (!loadingTimeOptimization)
    myClasses::ResourceManager::LoadTransforms(strip.series, backGroundsPath, strip.pictures);
  for (size_t i = 0; i < roots.size(); ++i) {
    Ref<Object> picture = PictureOf(roots[i]->object());
    // The name tells which picture the tile begins with, wrapped into the series: 13 in a series
    // of 5 counts as 3.
    int number = picture && pictures > 0 ? std::max(NumberOf(picture->name()), 0) % pictures : 0;
    strip.tiles[i] = {roots[i], picture, number};
  }
  return strip;
}

void BackgroundParallax::Destroyed() {
  Hud::OnQualityChanged.Remove(this, &BackgroundParallax::OnQualityChanged);
}

void BackgroundParallax::OnQualityChanged() {
  Hud::QUALITY_MODE mode = Hud::GetQualityMode();
  Log::Game("OnQualityChanged ", static_cast<int>(mode));
  for (size_t detail : kDetails)
    if (detail < layers_.size())
      for (const Tile& tile : layers_[detail].tiles)
        tile.root->object().SetActive(mode != Hud::LOW);
}

void BackgroundParallax::Step() {
  // previousCamPos rests meanwhile too, so the first step after a menu makes up for all of the
  // camera's way.
  if (!mainCamera || Menu::menuActive || isUnloading) return;
  Scroll();
  bool settled = std::all_of(layers_.begin(), layers_.end(),
                             [](const Strip& layer) { return layer.in_range; });
  if (!startParallaxDefined && settled) PlaceForStart();
}

void BackgroundParallax::Scroll() {
  vec3 camera = mainCamera->position();
  for (Strip& layer : layers_) {
    // Old place minus new, so a layer goes along with the camera where its weight is negative: 2
    // units to the right at -0.1 move it 0.2 to the right.
    layer.anchor += vec2(previousCamPos - camera) * layer.weight;
    Place(layer);
  }
  if (!layers_.empty()) RepeatUpwards(layers_.back());
  if (foreground_.tiles[0].root && layers_.size() > kForegroundLayer) {
    // Must follow the loop above, which moves the layer that is mirrored here.
    foreground_.anchor = -layers_[kForegroundLayer].anchor;
    Place(foreground_);
  }
  previousCamPos = camera;
}

void BackgroundParallax::Place(Strip& strip) {
  float place = -kTile;
  for (Tile& tile : strip.tiles) {
    // Judges the tile by where it was put last time; the jump shows in the position set next.
    CatchUp(strip, tile);
    tile.root->SetPosition(vec3(strip.anchor.x + tile.jumps + place, strip.anchor.y, 0));
    place += kTile;
  }
}

// A tile that is out of the camera's range jumps over the two others, as often as it takes.
void BackgroundParallax::CatchUp(Strip& strip, Tile& tile) {
  float ahead = mainCamera->position().x - tile.root->position().x;
  strip.in_range = std::abs(ahead) <= kRange;
  if (strip.in_range) return;
  // The fewest jumps that bring it back into range: 100 behind takes one and ends 80 ahead, 300
  // behind takes two and ends 60 ahead.
  int jumps = static_cast<int>(std::ceil((std::abs(ahead) - kRange) / kJump));
  if (ahead < 0) jumps = -jumps;
  float way = static_cast<float>(jumps) * kJump;
  tile.jumps += way;
  // What has a way of its own stays where it is.
  for (Object* child : tile.root->object().children())
    if (child->tag() == "continuousBgAnimation") child->transform().Translate({-way, 0});

  auto count = static_cast<int>(strip.pictures.size());
  if (count == 0) return;
  // Three tiles share the series, so each jump skips three pictures. The second remainder is for
  // jumps to the left: from 1 of 5, one jump gives -2, then 3.
  tile.number = ((tile.number + 3 * jumps) % count + count) % count;
  Show(strip, tile);
}

// The tiles of the farthest layer come again above or below, wherever the camera is nearer.
void BackgroundParallax::RepeatUpwards(Strip& farthest) {
  float above = farthest.anchor.y - mainCamera->position().y;
  for (size_t i = 0; i < backGroundsCero.size() && i < farthest.tiles.size(); ++i) {
    vec3 place = farthest.tiles[i].root->position();
    place.y += above > 0 ? -kTile : kTile;
    backGroundsCero[i]->SetPosition(place);
  }
  // The copies hide the change: with the layer 62 above the camera they are at 2, and with it 58
  // below they are at 2 again. The extra unit keeps it from hopping to and fro at the border.
  if (above > kTile + 1) farthest.anchor.y -= 2 * kTile;
  else if (above < -kTile) farthest.anchor.y += 2 * kTile;
}

// Wherever play begins, a layer stands as if the camera had come there from the origin.
void BackgroundParallax::PlaceForStart() {
  vec2 camera = mainCamera->position();
  for (size_t i = 0; i + 1 < layers_.size() && i < kStartPlaces.size(); ++i) {
    layers_[i].anchor = camera * kStartPlaces[i] / kAlong;
    Place(layers_[i]);
  }
  startParallaxDefined = true;
}

// Until the picture is there, the old one stays.
void BackgroundParallax::Show(Strip& strip, Tile& tile) {
  int number = tile.number;
  if (!loadingTimeOptimization || strip.pictures[number]) return Replace(strip, tile);
  auto load = Resources::LoadLater<Template>(
      myClasses::ResourceManager::InSeries(strip.series, backGroundsPath, number));
  // The tile may have jumped on before the picture comes; then it is only stored. The references
  // need layers_ to keep its size after Start.
  Run(myClasses::Wait::UntilResourceRequestIsDone(load, [load, number, &strip, &tile] {
    strip.pictures[number] = load.result();
    if (tile.number == number) Replace(strip, tile);
  }));
}

void BackgroundParallax::Replace(const Strip& strip, Tile& tile) {
  const Loaded<Template>& picture = strip.pictures[tile.number];
  // With nothing loaded, the tile keeps the picture it has.
  if (!picture) return;
  if (tile.picture) Destroy(tile.picture);
  tile.picture = Instantiate(picture, tile.root->position());
  tile.picture->SetName(strip.series + "_" + std::to_string(tile.number));
  tile.picture->SetParent(tile.root->object());
  tile.picture->transform().SetLocalPosition(vec3(0));
}

void BackgroundParallax::ReplacePlaceboBackgroundWithRealBackground(std::string backgroundRoot) {
  auto replace = [&](Strip& strip) {
    for (Tile& tile : strip.tiles) {
      if (!tile.root || tile.root->object().name() != backgroundRoot || strip.pictures.empty())
        continue;
      std::string path = backGroundsPath + strip.series + "_" + std::to_string(tile.number);
      // Loads on the spot, unlike Show, so the placeholder is gone when the call returns.
      strip.pictures[tile.number] = Load<Template>(path);
      Replace(strip, tile);
    }
  };
  for (Strip& layer : layers_) replace(layer);
  replace(foreground_);
}

void BackgroundParallax::UnloadBackgrounds() {
  // The size stays, because tile numbers index into it. Set isUnloading first, or a jumping tile
  // may load its picture again.
  for (Strip& layer : layers_) layer.pictures.assign(layer.pictures.size(), nullptr);
}

void BackgroundParallax::UnloadForegrounds() {
  foreground_.pictures.assign(foreground_.pictures.size(), nullptr);
}
