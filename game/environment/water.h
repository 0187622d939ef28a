// A body of water: a rectangle about its object, whose surface swings in columns. Whatever falls in
// dents it, the dent runs on to both sides, and what was thrown up splashes as it comes down.
//
//   {"template": "water", "name": "river", "position": [32, -1.6],
//    "Water2D": {"width": 18, "height": 1.8}}
//
// Three rows of columns swing side by side: the water itself, and the back and the front of its
// surface, which are what one sees. Their two pictures hang on objects of their own.
#pragma once
#include <array>
#include <vector>

#include "engine/graphics/particles.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_clip.h"
#include "game/environment/water_columns.h"

class Body;
class BoxCollider3D;
class LineRenderer;
class MeshRenderer;
class SpriteRenderer;
class WaterPrecedualValues;
class WaterRings;

class Water2D : public Component {
 public:
  float width = 100, height = 100;
  int waterSubdivisions = 0;  // columns, but for the last one; 0: two in every unit

  // ---- how it swings: the water, the back and the front of its surface
  std::array<float, 3> Tension{0.05f, 0.04f, 0.06f}, Dampening{0.06f, 0.08f, 0.05f};
  std::array<float, 2> surfaceSmoothIndex{0.7f, 1};  // the surface's shares of a push
  float Spread = 0.25f;                              // between neighbours, each time
  int neighbours = 8;                                // so many times in each swing
  float objectSizeDampening = 1;            // how much less is pushed beside the middle of a thing
  float maxWaterForceApplied = 50;          // however fast a thing falls
  float idleFactor = 0;                     // a wave that runs along and begins anew; 0: none
  float idleWavesSpeed = 0;                 // columns a second
  float heightLimitToSplashParticles = 10;  // columns thrown up so high splash as they fall

  // ---- how it looks
  Color surfaceColor, deepColor{0.2f, 0.2f, 0.2f, 1};
  vec2 uvAnimationSpeed{1, 0};  // units a second by which its picture flows
  float surfaceLineWidth = 1;   // 0: there is no line
  Color surfaceLineColor{0, 0, 0.8f, 0.5f};
  float linePositionCorrectionIndex = 0;                  // how much higher the line lies
  std::vector<Ref<WaterPrecedualValues>> surfaceObjects;  // the back, the front

  // ---- what it throws up
  Loaded<Template> waterSplash, afterPeakwaterSplash, bubbles;
  Loaded<Template> rainSplash, rainBoubbles;  // where drops fall on it
  std::vector<Loaded<AudioClip>> splashSounds;
  Ref<ParticleSystem> rainParticleSystem;  // of the level: its drops end on this water,
  float rainParticleLifetime = 0;          // after so long,
  bool setRainParticleLifetime = false;    // while a clip says so

  // ---- its shape in the play
  bool createCollider = true;  // unless its object has one
  bool use2DPhysics = false;   // for heroes and letters; else for what has depth
  float colliderZsize = 100;
  bool drawDebugInfo = false;  // developers see it, and each of its columns

  // ---- set by clips and levels; who falls in floats while it rises or sinks
  bool drainingWater = false, watterFillingUp = false;
  void WaterFillingUp(bool _condition) { watterFillingUp = _condition; }
  void SetHeight(float _newHeight);  // of its surface above the object; its ground stays

  // Pushes the surface at a place in the world: up, or down with a speed below 0. The size is half
  // the width of what does it.
  void AplyForceToSprings(vec3 _position, float _speed, float _size, bool _emitParticles);
  void MoveSpring(int _springIndex, float _speed);
  void AplyRecursiveForceToSprings();  // a small wave somewhere, by itself

  int columns() const { return layers_[kWater].count(); }
  float ColumnHeight(int column) const { return layers_[kWater].height(column); }
  // The height of the surface as it is seen, above or below that place.
  float SurfaceAt(float x) const;
  float RestHeight() const;  // when nothing moves it
  int ColumnNear(float x) const;
  static Water2D* Above(vec2 ground);  // that stands on it; none: it is dry there
  void CatchDrop(float x);             // of rain

  void Create() override;
  void Enabled() override;
  void Disabled() override;
  void Frame() override;
  void Late() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  enum Layer { kWater, kBack, kFront, kLayers };

  vec3 TopOf(int column) const;  // in the world
  Ref<ParticleSystem> Keep(const Loaded<Template>& particles);
  void Swing();
  void RunIdleWave();
  bool FallsFromHigh(const WaterColumns& layer, int column) const;
  void SplashParticles(int _column, int layer);

  // ---- water_guests.cpp
  struct Look {
    Ref<SpriteRenderer> sprite;
    SortingLayer layer;
    int order;
  };
  struct Guest {
    Ref<Body> body;
    int colliders;
    std::vector<Look> looks;  // on land
  };
  void CreateTrigger();
  bool Welcome(Collider& other);  // whether its body wasn't here before
  bool SeeOff(Collider& other);   // whether nothing of it is left here
  Guest* Find(const Ref<Body>& body);
  void ObJectEnteredWater(Collider& _collider2D);
  static std::vector<Look> ChangeSpritesSortinglayer(const Object& gameObject,
                                                     const SortingLayer& sortingLayer);
  Routine NoticeGuestsAnew();
  Routine BreakColliderFall(Ref<Collider> collider, float waitTime);
  void SinkHero(Body& body) const;
  void Splash(vec3 place, float speed, float half_width);
  void Splash3D(BoxCollider3D& box);

  // ---- water_picture.cpp
  void CreateWaterPlanes();
  void ShapePlanes();
  void Hang(MeshRenderer& mesh, Layer layer, float raised, float down) const;
  void UpdateSurfaceLinePosition();
  float SeenHeight(Layer layer, int column) const;
  void DrawDebugInfo() const;

  std::array<WaterColumns, kLayers> layers_;
  std::vector<uint8_t> may_splash_;  // by column, a bit for each row since something pushed it
  float late_ = 0;                   // how far the next swing has come, 0 to 1
  int swings_ = 0;
  float idleWaveCounter = 0;
  int lastIdleWaveColumn = -1;

  std::vector<Guest> guests_;
  bool was_low_ = false;
  vec2 colliderSpeed{0};  // of what fell in last

  Ref<ParticleSystem> splash_, peak_splash_, bubbles_, rain_splash_, rain_bubbles_;
  Ref<WaterRings> rings_;
  Ref<MeshRenderer> plane_;
  std::array<Ref<MeshRenderer>, 2> bands_;  // the back, the front
  Ref<LineRenderer> line_;

  BOOST_DESCRIBE_CLASS(Water2D, (Component),
                       (width, height, waterSubdivisions, Tension, Dampening, surfaceSmoothIndex,
                        Spread, neighbours, objectSizeDampening, maxWaterForceApplied, idleFactor,
                        idleWavesSpeed, heightLimitToSplashParticles, surfaceColor, deepColor,
                        uvAnimationSpeed, surfaceLineWidth, surfaceLineColor,
                        linePositionCorrectionIndex, surfaceObjects, waterSplash,
                        afterPeakwaterSplash, bubbles, rainSplash, rainBoubbles, splashSounds,
                        rainParticleSystem, rainParticleLifetime, setRainParticleLifetime,
                        createCollider, use2DPhysics, colliderZsize, drawDebugInfo, drainingWater,
                        watterFillingUp, WaterFillingUp, SetHeight, MoveSpring,
                        AplyRecursiveForceToSprings),
                       (), ())
};

// A band that hangs from the water's surface: of its back, or of its front.
class WaterPrecedualValues : public Component {
 public:
  float height = 1;            // 0: down to the water's ground
  float heightCorrection = 0;  // how much higher than the surface it begins
  float flows = 0;             // units a second by which its picture goes on
  Color surfaceColor, deepColor;

 private:
  BOOST_DESCRIBE_CLASS(WaterPrecedualValues, (Component),
                       (height, heightCorrection, flows, surfaceColor, deepColor), (), ())
};
