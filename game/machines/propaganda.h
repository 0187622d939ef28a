// Three trumpets on one pole ("machines/trumpets"), which blow the hero away as soon as he comes
// near, and letters, too. A bullet in its mouth silences one, and the others sink down to where it
// was; with the third one all of it gives in. Where it has a collider of its own, he is in its lee.
//
// Its clips say when it stands and when it is over. What else they say, and a zone of its own in
// which it blows, is for a PropagandaTrigger beside its animator.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"

class AudioSource;
class Collider;
class Hero;
class LetterBehaviour;

class Propaganda : public Component {
 public:
  // ---- set by the template
  float blowEffectDistance = 20;  // he is out of its reach there; some steps nearer it begins
  float blowAwaySpeed = 8, blowAcceleration = 3;
  Loaded<Template> dust;  // streams from under all that stands in its breath

  void HitPropaganda(int trumpetIndex);
  void BlowLetterAway(LetterBehaviour& letter);  // one that lies in its breath

  // ---- for its clip
  bool buildReady = false;           // it stands, and can blow
  bool ankerDown = false;            // before that it does so however far he is
  void EnableAllTrumpetParticles();  // one breath
  void BlowAtOnce();                 // wherever he is
  void KillPropaganda();
  void PlayPropagandaMusic();  // a march, for as long as it stands; for who wakes it, too

  void Create() override;
  void Frame() override;
  void Disabled() override;
  void Check(Proof& proof) override;

 private:
  void EndMusic();
  void FadeMusic();
  bool Minds(const Hero& hero) const;
  void BlowHeroAway(Hero& hero, float away);
  void StopBlowingHeroAway();
  bool LeansAgainstIt() const;
  void RaiseDust(const Collider& foot, float seconds) const;

  Ref<Animator> animator_;
  Ref<AudioSource> music_;
  bool music_plays_ = false;
  bool blowHeroAway = false;
  double letters_fly_until_ = 0, shouts_until_ = 0, speechless_until_ = 0;

  BOOST_DESCRIBE_CLASS(Propaganda, (Component),
                       (blowEffectDistance, blowAwaySpeed, blowAcceleration, dust, KillPropaganda,
                        PlayPropagandaMusic),
                       (), ())
};
