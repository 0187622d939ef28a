// The background of a chapter: layers of pictures that go along with the camera, the farther the
// more, and a strip before the play that goes against it.
//
// Every layer is three tiles side by side. One that falls far behind the camera jumps ahead and
// shows the next picture but two of its series, so that a few pictures serve a level of any length.
// Pictures are templates: <backGroundsPath>background_2_0 is the first one of layer 2. Layer 1 is
// the farthest; it also repeats upwards.
//
// The tiles of a scene come from content/templates/camera/parallax.json.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/foundation/instantiation.h"

class BackgroundParallax : public Component {
 public:
  static inline Ref<Transform> mainCamera;  // that it goes along with
  static inline vec3 previousCamPos{0};
  static inline bool startParallaxDefined = false;  // or else all layers find their places anew

  // ---- before the scene goes: nothing moves any more, and pictures can be freed
  bool isUnloading = false;
  void UnloadBackgrounds();
  void UnloadForegrounds();

  // Puts the picture that a tile's placeholder is named after in its place. Tiles go by their
  // names, such as "left background 3".
  void ReplacePlaceboBackgroundWithRealBackground(std::string backgroundRoot);
  void ReplacePlaceboForegroundWithRealForeground(std::string backgroundRoot) {
    ReplacePlaceboBackgroundWithRealBackground(std::move(backgroundRoot));
  }

  // ---- of the scene
  std::string backGroundsPath;
  std::vector<int> backGroundsCount;  // pictures of each layer, from layer 1 on
  int foregroundCount = 0;
  // The tiles, nearest layer first.
  std::vector<Ref<Transform>> leftBackgrounds, centerBackgrounds, rightBackgrounds;
  std::vector<Ref<Transform>> foregrounds;      // left, centre, right
  std::vector<Ref<Transform>> backGroundsCero;  // go above or below the farthest layer's tiles

  // The nearest layer moves by scale x reduction x smoothing / 50 for each unit of the camera's
  // way, and layer n from there by that times n to the power.
  float parallaxScale = 0, parallaxReductionFactor = 0, smoothing = 0;
  float xParallaxPower = 0, yParallaxPower = 0;

  // Pictures are loaded when they are needed, and tiles may begin with placeholders.
  bool loadingTimeOptimization = false;
  std::vector<Ref<Instantiator>> instantiations;  // what is then made at the start

  void Create() override;
  void Start() override;
  void Step() override;
  void Destroyed() override;

 private:
  struct Tile {
    Ref<Transform> root;
    Ref<Object> picture;
    int number = 0;   // of the picture that it should show
    float jumps = 0;  // the way that it has jumped
  };
  struct Strip {
    std::string series;  // "background_2": its pictures have an underscore and a number more
    std::vector<Loaded<Template>> pictures;
    std::array<Tile, 3> tiles;  // from left to right, where none has jumped
    vec2 anchor{0};             // and where the middle one would be
    vec2 weight{0};             // how far it goes for each unit of the camera's way
    bool in_range = false;      // the tile that was looked at last
  };
  Strip MakeStrip(std::string series, int pictures, std::array<Ref<Transform>, 3> roots) const;

  void Scroll();
  void Place(Strip& strip);
  void CatchUp(Strip& strip, Tile& tile);
  void RepeatUpwards(Strip& farthest);
  void PlaceForStart();
  void Show(Strip& strip, Tile& tile);
  static void Replace(const Strip& strip, Tile& tile);
  void OnQualityChanged();

  std::vector<Strip> layers_;  // nearest first
  Strip foreground_;

  BOOST_DESCRIBE_CLASS(BackgroundParallax, (Component),
                       (backGroundsPath, backGroundsCount, foregroundCount, leftBackgrounds,
                        centerBackgrounds, rightBackgrounds, foregrounds, backGroundsCero,
                        parallaxScale, parallaxReductionFactor, smoothing, xParallaxPower,
                        yParallaxPower, loadingTimeOptimization, instantiations,
                        ReplacePlaceboBackgroundWithRealBackground,
                        ReplacePlaceboForegroundWithRealForeground),
                       (), ())
};
