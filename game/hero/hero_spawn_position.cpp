// A checkpoint within a segment, in the template "checkpoint". From the first time that the hero
// comes by, deaths bring him back there, or to where he was last of those that lie on a way to and
// fro ("again"); what else they bring can be changed by components beside
// it: see spawn_changes.cpp.
#include "engine/graphics/camera.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/footing.h"
#include "game/world/world_triggers.h"

namespace {

class HeroSpawnPosition : public Component {
 public:
  Ref<Transform> newStartPoint;           // none: where it stands itself
  Ref<Transform> zoomPointA, zoomPointB;  // without both the camera sees as much as before
  float zoomA = 0, zoomB = 0, cameraStartZoom = 0;
  bool mDoNotResetZoom = false;
  bool useAlternativeValues = false;  // on the nearly square screens of tablets
  float altZoomA = 0, altZoomB = 0, altCameraStartZoom = 0;
  bool checkFearEffect = false;  // who is afraid here will be so after a death
  std::string letters;           // it opens once all of these lie in it, whoever brought them
  bool again = false;            // each time that he comes by

  void Create() override {
    if (!useAlternativeValues || !AspectUtility::IsTabletAspect()) return;
    zoomA = altZoomA;
    zoomB = altZoomB;
    cameraStartZoom = altCameraStartZoom;
  }

  void TriggerEnter(Collider&) override {
    if (letters.empty()) ComeBy();
  }
  void TriggerStay(Collider&) override {
    if (!entered_ && !letters.empty() && AreHere()) ComeBy();
  }

  void Check(Proof& proof) override {
    vec2 place(newStartPoint ? newStartPoint->position() : transform().position());
    proof.Expect(footing::IsAt(place), "newStartPoint", footing::kExpected);
    if (Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>())
      proof.Expect(segment->Holds(place), "newStartPoint", "a place within its segment");
  }

 private:
  void ComeBy() {
    if (Hero::heroDied || IsBehindHim()) return;  // what opens as he dies is too late for him
    if (!std::exchange(entered_, !again)) {
      Transform& place = newStartPoint ? *newStartPoint : transform();
      World::Instance()->startPoint->SetPosition(place.position());
      object().SendToAny("ChangeResetsInWorldArray");
      object().SendToAny("ReplaceAsset");
      World::fearEffectWasActive = checkFearEffect && MainCamera::FearEffectActive();
    }
    PassZoomPointsToCamera();
  }

  // Whoever begins in a later segment and goes back comes by for the first time, too. What helps
  // him on there is gone: he would die before it for ever.
  bool IsBehindHim() const {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    return segment && World::segment && segment != World::segment;
  }

  bool AreHere() const {
    const Bounds room = object().Get<Collider>()->bounds();
    return std::ranges::all_of(letters, [&room](char asked) {
      return std::ranges::any_of(WordCraft::segmentLetters, [&](const Ref<Letter>& letter) {
        return letter && letter->thisLetter[0] == asked &&
               room.Contains(vec2(letter->masterTransform->position()));
      });
    });
  }

  void PassZoomPointsToCamera() const {
    Ref<Camera> camera = Camera::Main();
    if (!zoomPointA || !zoomPointB || mDoNotResetZoom || !camera || camera->size == cameraStartZoom)
      return;
    Log::Game("Pass Zoom Points to Camera: ", cameraStartZoom, " zoom.x: ", zoomA);
    CameraFollow::cameraStartZoom = cameraStartZoom;
    CameraFollow::cameraZoom = {zoomA, zoomB};
    CameraFollow::zoomPositions = {zoomPointA->position().x, zoomPointB->position().x};
  }

  bool entered_ = false;

  BOOST_DESCRIBE_CLASS(HeroSpawnPosition, (Component),
                       (newStartPoint, zoomPointA, zoomPointB, zoomA, zoomB, cameraStartZoom,
                        mDoNotResetZoom, useAlternativeValues, altZoomA, altZoomB,
                        altCameraStartZoom, checkFearEffect, letters, again),
                       (), ())
};

COMPONENTS(HeroSpawnPosition);

}  // namespace
