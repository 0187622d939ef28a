/*
 * Lets chance loose on letters and the things around them, and checks that nothing runs away and
 * no letter is lost. The constructor seeds the chance and builds the stage. Then a random deed is
 * done every few frames, and whatever was destroyed is made again before the next one. At the end
 * the things are taken away, the letters fall, and each must lie whole within the boundaries.
 */
#include "engine/random.h"
#include "game/environment/bridge.h"
#include "game/environment/level_boundaries.h"
#include "game/environment/rope.h"
#include "game/environment/water.h"
#include "game/play/hero.h"
#include "tests/game/words/letter_stage.h"

namespace {

// Letters, ropes, lifts, bridges and a pond, and somebody who does anything to them at any time.
class LetterAttackTest : public LetterStage, public testing::WithParamInterface<int> {
 protected:
  // No letter occurs twice, so at the end each can be looked up by its character.
  static constexpr std::string_view kLetters = "abdfhjmopst";
  static constexpr float kEdge = 28;

  LetterAttackTest() {
    // Seeded before anything here is placed, so a failure can be repeated with the same parameter.
    Random::Seed(GetParam());
    Ref<Object> bounds = MakeObject("level boundaries", FindTagged("world"));
    auto& area = bounds->Add<Intervall>();
    // The lower left corner has to come first: the first mark becomes min, as that is still empty,
    // and the second max.
    for (vec2 corner : {vec2(-kEdge, -5), vec2(kEdge, 40)}) {
      Ref<Object> mark = MakeObject("corner", bounds);
      mark->transform().SetPosition(corner);
      (area.min ? area.max : area.min) = &mark->transform();
    }
    bounds->Add<LevelBoundaries>().area = &area;
    for (char letter : kLetters) MakeLetter(std::string(1, letter).c_str(), Place());
    MakeThings();
  }

  // The braces fix the order of the two draws, x before y. All places are at least 8 inside the
  // edges.
  static vec2 Place() { return {Random::Real(-20, 20), Random::Real(1, 12)}; }

  // Makes whatever is missing and leaves the rest alone. As it runs at the start and after each
  // frame, DoAnything can use these things without asking whether they still exist.
  void MakeThings() {
    if (!lift_) {
      lift_ = MakeGround("moving_ground", Place(), {8, 1});
      lift_->Add<Body>().kinematic = true;
    }
    if (!rope_) {
      rope_ = Instantiate(Load<Template>("hanging/r"), vec3(Random::Real(-20, 20), 12, 0));
      rope_->GetBelow<LetterBehaviour>()->doNotRespawn = true;
    }
    if (!bridge_)
      bridge_ = Instantiate(Load<Template>("bridge/breaking"), vec3(Random::Real(-20, 12), 6, 0));
    if (!arm_) arm_ = MakeObject("arm");
    if (!spikes_) {
      spikes_ = MakeGround("spikes_death", Place(), {1, 1});
      spikes_->Get<BoxCollider>()->SetTrigger(true);
    }
    if (!pond_) {
      // Made inactive, so that its size is set before it wakes.
      pond_ = InstantiateInactive(Load<Template>("water"), vec3(Place(), 0));
      pond_->Get<Water2D>()->width = pond_->Get<Water2D>()->height = 4;
      pond_->SetActive(true);
    }
  }

  void DoAnything() {
    std::vector<Ref<LetterBehaviour>> letters = FindAll<LetterBehaviour>();
    if (letters.empty()) return;
    // The upper bound is not included, so the index stays below the size.
    Ref<LetterBehaviour> letter = letters[Random::Int(0, static_cast<int>(letters.size()))];
    if (!letter->originalParent) return;  // it is only now being made
    Ref<Body> body = letter->thisRigisbody2D;
    // Either -1 or 1, for left or right.
    int side = Random::Int(0, 2) * 2 - 1;
    // Gives 0 to 24, so the default is one case in 25, as likely as each of the others.
    switch (Random::Int(0, 25)) {
      case 0: return Destroy(lift_);
      case 1: return lift_->SetActive(!lift_->active_self());
      case 2: return Destroy(arm_);
      case 3: return Destroy(bridge_);
      case 4: return Destroy(rope_);
      case 5: return Destroy(spikes_);
      case 6: return bridge_->Get<HingeJointRelease>()->ReleaseRigidBodys();
      case 7: return letter->DestroyLetter(Random::Real(0, 2), "smash");
      case 8: return letter->DestroyLetterAfter(Random::Real(0, 2), "censor", 0.1f);
      case 9: return letter->Disolve();
      case 10: return letter->EnablePhysics();
      case 11: return letter->MakeKinematic();
      case 12: return letter->MakeDynamic();
      case 13: return letter->ParentToMovingGround(&lift_->transform(), true);
      case 14: return letter->ParentToOriginalParent(false);
      case 15:
        // The letter was picked at random, and may be let go only by the rope that holds it.
        if (Ref<Rope> rope = rope_->GetBelow<Rope>(); rope && rope->ropeLetter == letter)
          letter->DetachFromRope(rope);
        return;
      case 16: return letter->transform().SetAngle(Random::Real(0, 360));
      case 17: return lift_->transform().Translate({Random::Real(-3, 3), Random::Real(-2, 2)});
      case 18: return letter->Release({10, 16}, side);
      case 19: return letter->BecomeSolid();
      case 20:
        if (!letter->hangingLetter) letter->Lift(&arm_->transform(), side);
        return;
      case 21: return Destroy(pond_);
      case 22: Hero::waterToLow = !Hero::waterToLow; return;
      case 23: return pond_->transform().SetPosition(Place());
      default:
        // A letter may be without a body at this moment.
        if (body) body->velocity = {Random::Real(-25, 25), Random::Real(-10, 25)};
    }
  }

  Ref<Object> lift_, rope_, bridge_, arm_, spikes_, pond_;
};

TEST_P(LetterAttackTest, LosesNobodyAndNothingGetsOutOfHand) {
  for (int frame = 0; frame < 3000; ++frame) {
    // Every third of 3000 frames makes 1000 deeds for each seed.
    if (frame % 3 == 0) DoAnything();
    Frames(1);
    MakeThings();
    for (Ref<Body> body : FindAll<Body>()) {
      // The fastest push given by hand is about 35, from 25 to the side and 25 up, so 200 means
      // that something has built up. A speed that is not a number fails here, too.
      ASSERT_LT(glm::length(body->velocity), 200) << frame << " " << body->object().path();
      ASSERT_LT(glm::length(vec2(body->transform().position())), 1e5f) << body->object().path();
    }
  }
  // This is static and may have been left on by the last deed, also for the next seed.
  Hero::waterToLow = false;
  // The things go first, so that no letter is left hanging on them. Then all letters are made
  // dynamic, and 8 seconds let them come to rest.
  for (const Ref<Object>& thing : {spikes_, arm_, lift_, bridge_, rope_, pond_}) Destroy(thing);
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>()) letter->MakeDynamic();
  Play(8);
  for (char character : kLetters) {
    Ref<LetterBehaviour> letter = Find(std::string(1, character));
    // Stops here if a letter is missing, since the checks below look into it.
    ASSERT_TRUE(letter) << character;
    EXPECT_FALSE(letter->letterDestroyed) << character;
    EXPECT_LT(std::abs(letter->transform().position().x), kEdge) << character;
    EXPECT_LT(letter->transform().position().y, 12) << character;
  }
}

// The end is not included: the seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(Seeds, LetterAttackTest, testing::Range(1, 4));

}  // namespace
