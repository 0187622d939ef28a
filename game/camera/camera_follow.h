// Where the picture is, and how much it shows. The camera's rig goes after the hero, within bounds;
// one who walks within its margins is let be. A frame settles the picture in this order:
//
//   Frame   Moods             light and colours: those of the segment in its chapter's air.json
//           Overlay           the tint of the paper before it all: gas, poison, a scene's own
//           MainCamera        shakes and sways, on top of what is settled here
//   Late    CameraFollow      the place of `hero`, whoever that is: a ChangeCameraFocus turns it;
//                             and `cameraZoom`: the segment's "zoom", or a DynamicZoomTrigger's.
//                             As long as anybody films, Stage::shot says both
//           Backdrop, Rain    and whatever else goes by what is seen
//           WordScramblerUI   a little nearer, while the board is open
//   drawn   GammaAndContrast  as bright as the player has set it
//
// The static fields belong to everybody: the camera is steered by writing them.
//
//   CameraFollow::hero = &machine->transform();                     look there
//   CameraFollow::GlideToBoundsYaxe({106, 120});                    stay between these heights
//   CameraFollow::GetInstance()->ZoomToInTime(20, 2);               within 2 seconds
//
// Nobody else writes its place or its size. Whoever films a scene asks for that, before it moves:
//
//   Stage::shot.By(*this, {place, 12});                             half the height that is seen
//
// content/templates/camera/rig.json has all that a scene's camera needs.
#pragma once
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/object/object.h"
#include "game/camera/first_picture.h"
#include "game/camera/floor_in_view.h"

class Body;
class Hero;
struct Shot;

class CameraFollow : public Component {
 public:
  static constexpr int kOrder = -10;                       // World changes what this sets up
  static constexpr int kLateOrder = Camera::kIsThere - 1;  // once all that moves is there, too

  // ---- what it follows
  static inline Ref<Transform> hero;  // not always the hero
  static inline Ref<Transform> view;  // if it is this, he never leaves the picture for it
  static inline float xSmooth = 0.7f, ySmooth = 0.3f;
  static inline float cinematicSpeedFactor = 1;            // of both
  static void SetPace(vec2 smooth, float up, float down);  // these, and the speeds of its bounds
  static inline Ref<Transform> thisTransform;

  // ---- its bounds: (x, y) of the lower left and the upper right corner
  static inline vec2 minXAndY{0}, maxXAndY{0};
  // A floor that was raised above the camera, or a ceiling lowered below it, moves from the old
  // value to the new one.
  static inline float oldminY = 0, newminY = 0, oldmaxY = 0, newmaxY = 0;
  static inline float lerpUpSpeed = 1, lerpDownSpeed = 1;
  static void GlideToBoundsYaxe(vec2 lowest_highest);
  static void CameraBoundsYaxe(float minY, float maxY);  // at once
  static void CameraBoundsXaxe(float minX, float maxX);

  // ---- how much it sees: half the height of its view at two marks, and where they are
  static inline vec2 cameraZoom{0}, zoomPositions{0};
  void ZoomToInTime(float zoomSize, float time);  // wherever it is; the last call counts

  // ---- back to the start of the segment
  static inline bool resetCamera = false;  // or else it stays where it is
  static inline Ref<Transform> startPoint;
  static inline float cameraStartZoom = 0;
  static inline vec2 respawncamMinMaxY{0};
  static void ResetCamera();
  static void CutTo(vec2 place, float size);
  static void SetRespawnBoundsYaxe(float minY, float maxY) { respawncamMinMaxY = {minY, maxY}; }

  // ---- weather that it carries along, by chapter and segment; none in low quality:
  // camera_weather.cpp
  static void CheckCameraParticels();                    // whenever one of these may have changed
  static void SetCameraParticel(int index, bool value);  // an entry of the table
  static bool GetCameraParticelEnabled(int index);

  static Ref<CameraFollow> GetInstance() { return scriptInstance; }

  // ---- of the scene
  float xMargin = 0, yMargin = 0;
  Ref<Transform> startZoomPositionA, startZoomPositionB;
  bool epilogueCamera = false;  // hardly any bounds, and no dynamic zoom

  struct ParticelEntry {
    int system = 0;        // its number in mParticelSystems; the last entry of a system decides
    std::string from, to;  // the first and the last segment that have it
    bool enabled = true;
    BOOST_DESCRIBE_CLASS(ParticelEntry, (), (system, from, to, enabled), (), ())
  };
  std::vector<Ref<ParticleSystem>> mParticelSystems;
  std::vector<ParticelEntry> mParticelEntries;

  void Create() override;
  void Start() override;
  void Late() override;
  void Destroyed() override;
  void Check(Proof& proof) override;

 private:
  void FollowHim();
  void Follow();
  void MeetHero();
  void GlideBounds(float height);
  void Zoom();
  void Film(const Shot& shot);
  void Show(float size);
  bool HeroLeavesMargin() const;
  bool HeroWalks() const;
  void FindHim(float away, float edge);
  void SinkSoftly(float last);
  Routine ZoomOverTime(float zoomSize, float time);
  void OnQualityChanged();
  bool HasParticel(int index) const;

  static inline Ref<CameraFollow> scriptInstance;
  static inline bool m_CheckCameraParticels = true;

  Ref<Camera> myCamera;
  Ref<Body> heroRigidBody;
  Ref<Hero> heroController;
  Running mZoomToInTimeRoutine;
  FirstPicture first_;
  FloorInView floor_;
  float pace_ = 0, left_at_ = 0;  // to the side: its way in the last frame, and where that ended
  float speed_ = 0;               // upwards
  float he_was_at_ = 0;           // in the last frame,
  float in_vain_ = 0;             // and for how many seconds he has stayed there
  bool cut_ = false;              // to another place, and not there yet
  bool lost_ = false;             // he is out of the picture, or was until now
  float size_ = 0;                // that of the camera, before a board draws it nearer
  bool filmed_ = false;           // in the last frame
  float hurry_ = 0;               // that the shot has gained
  vec2 returns_{0};               // what is left of the last one's height and size

  BOOST_DESCRIBE_CLASS(CameraFollow, (Component),
                       (xMargin, yMargin, startZoomPositionA, startZoomPositionB, epilogueCamera,
                        mParticelSystems, mParticelEntries),
                       (), ())
};
