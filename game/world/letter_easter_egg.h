// What a hidden word has hung on a letter, and how it goes along with it.
#pragma once
#include <vector>

#include "engine/object/object.h"

class Letter;
class ParticleSystem;

class LetterEasterEgg : public Component {
 public:
  Ref<Letter> letterScript;

  void ParentToLetter(Transform& thing, vec2 positionCorrection);
  void DestroyTrailRenderer();             // the trail stays where it is and fades
  void DestroyParticlesIn(float seconds);  // the last ones fly on meanwhile
  void DestroyAttachment();                // at once
  void DeparentAllEasterEggs();            // the letter leaves the play: they stay where they are
  void ResetActiveEasterEgg();             // the hero lifts the letter

  // Particles come only while the letter is moved, and fly to the other side each time.
  void LetterMovementEmision();
  void ResetLetterMovementEmision() { emitters_.clear(); }

  void Frame() override;

 private:
  struct Emitter {
    Ref<ParticleSystem> particles;
    float aside = 0;  // its speed to the side when it was hung here
  };
  Ref<Transform> easterEggTransform;
  std::vector<Emitter> emitters_;

  BOOST_DESCRIBE_CLASS(LetterEasterEgg, (Component), (), (), ())
};
