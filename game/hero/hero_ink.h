// Ink that drips from the hero's serifs. His clips tell the drips how he moves, by their numbers:
//
//   "events": {"0": {"InkRun": "0-1-2-3"}, "2": {"InkNeutralWithRandomDelay": "0-2"}}
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"

// One drip: it turns a state number into a parameter of its Animator, now or later. Its changes
// come from HeroInkManager, which asks for its state first and leaves it alone if it is already
// there.
class HeroInkController : public Component {
 public:
  void SetAnimator(int inkAnimationindex);
  void SetAnimatorIn(float seconds, int inkAnimationindex);  // in place of a change that waits
  int state() const;
  void SetSpriteRendererActive(bool enable);

  void Start() override;

 private:
  Routine ChangeIn(float seconds, int inkAnimationindex);
  Ref<Animator> inkAnimator;
  // The change that waits, kept so that the next SetAnimatorIn can stop it.
  Running change_;

  BOOST_DESCRIBE_CLASS(HeroInkController, (Component), (), (), ())
};

class HeroInkManager : public Component {
 public:
  // The place in this list is the number that clips use, so a new order here sends their ink to
  // other drips. One digit names one drip, and entries must not be null, since their state is read
  // unchecked.
  std::vector<Ref<HeroInkController>> inkController;

  // These numbers, 0 to 6, are what the drips' Animator gets as its state; they must match the
  // conditions there, and those of the delayed twins below.
  void InkStart(const std::string& animatorIndexes) { Set(animatorIndexes, 0); }
  void InkNeutral(const std::string& animatorIndexes) { Set(animatorIndexes, 1); }
  void InkRun(const std::string& animatorIndexes) { Set(animatorIndexes, 2); }
  void InkWalk(const std::string& animatorIndexes) { Set(animatorIndexes, 3); }
  void InkJump(const std::string& animatorIndexes) { Set(animatorIndexes, 4); }
  void InkFall(const std::string& animatorIndexes) { Set(animatorIndexes, 5); }
  void InkBack(const std::string& animatorIndexes) { Set(animatorIndexes, 6); }
  // Same states as above, but each drip draws its own wait, and a later delayed call replaces one
  // that still waits.
  void InkStartWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 0); }
  void InkNeutralWithRandomDelay(const std::string& animatorIndexes) {
    SetLater(animatorIndexes, 1);
  }
  void InkRunWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 2); }
  void InkWalkWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 3); }
  void InkJumpWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 4); }
  void InkFallWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 5); }
  void InkBackWithRandomDelay(const std::string& animatorIndexes) { SetLater(animatorIndexes, 6); }

 private:
  void Set(const std::string& animatorIndexes, int state);
  void SetLater(const std::string& animatorIndexes, int state);
  std::vector<Ref<HeroInkController>> Drips(const std::string& animatorIndexes, int state) const;

  // Seconds of the last wait given out; it outlives the call, so the first drip of the next call
  // is compared with it too.
  float lastDelay = 0;

  // Clips name these methods as text, so a method that is renamed or left out here no longer
  // matches their events.
  BOOST_DESCRIBE_CLASS(HeroInkManager, (Component),
                       (inkController, InkStart, InkNeutral, InkRun, InkWalk, InkJump, InkFall,
                        InkBack, InkStartWithRandomDelay, InkNeutralWithRandomDelay,
                        InkRunWithRandomDelay, InkWalkWithRandomDelay, InkJumpWithRandomDelay,
                        InkFallWithRandomDelay, InkBackWithRandomDelay),
                       (), ())
};
