// A lift that a lever drives ("machines/lever_platform"), up or down, for as long as somebody holds
// it, or all the way at one pull. When the hero has died, or something has come into its
// LeverPlatformReset, it goes back to where it began.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"

class LeverPlarform : public Component {
 public:
  float maxHeightMovement = 15;  // above where it began
  float waitsAbove = 0;          // so high until its first LeverPlatformReset: one sees it come
  bool allTheWay = false;        // it goes on when it is let go; pulled above, it comes down
  Ref<Transform> plank;          // what moves, and carries him
  Loaded<AudioClip> begins, halts;

  bool resetPlatform = false;  // it is on its way back
  bool brakePlatform = false;  // it was let go, and runs out

  bool IsUp() const { return plank->local_position().y > startPosition + maxHeightMovement - 0.1f; }
  void Drive(int direction);         // by a lever, in each frame
  void MovePlatform(int direction);  // one step of its own
  void BrakePlatform();

  void Create() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  bool Move();  // false at either end
  void Show(bool moves, float height) const;
  void Sound(bool moves);

  float startPosition = 0;
  float actualSpeed = 0;
  int direction_ = 1;
  bool driven_ = false;
  bool turns_ = false;                           // it was above when this pull began
  std::vector<Ref<AudioSource>> myAudiosources;  // 0 begins and halts, 1 moves

  BOOST_DESCRIBE_CLASS(LeverPlarform, (Component),
                       (maxHeightMovement, waitsAbove, allTheWay, plank, begins, halts), (), ())
};
