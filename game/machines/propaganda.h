// Three trumpets on one pole, which blow the hero away as soon as he comes near, and letters, too.
// A bullet in its mouth silences one, and the others sink down to where it was; with the third one
// all of it gives in.
//
// Its clip says when it begins (BuildUpReady, AnkerDown) and when it is over (KillPropaganda).
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"

class AudioSource;
class Hero;
class LetterBehaviour;

class Propaganda : public Component {
 public:
  Ref<Object> propagandaAnker;  // what stays where it stood, if its clip lets go of that

  void HitPropaganda(int trumpetIndex);
  void BlowLetterAway(LetterBehaviour& letter);  // one that lies in its breath

  // ---- for its clip
  void BuildUpReady() { buildReady = true; }
  void AnkerDown() { ankerDown = true; }  // before that it blows however far he is
  void EnableAllTrumpetParticles();       // one breath
  void DeparentPropagandaAnker();
  void KillPropaganda();
  void PlayPropagandaMusic();  // a march, for as long as it stands; for who wakes it, too

  void Create() override;
  void Frame() override;
  void Disabled() override;
  void Check(Proof& proof) override;

 private:
  void EndMusic();
  void FadeMusic();
  void BlowHeroAway(Hero& hero);
  void StopBlowingHeroAway();

  Ref<Animator> animator_;
  Ref<AudioSource> music_;
  bool music_plays_ = false;
  bool buildReady = false, ankerDown = false;
  bool blowHeroAway = false;
  double letters_fly_until_ = 0;

  BOOST_DESCRIBE_CLASS(Propaganda, (Component),
                       (propagandaAnker, BuildUpReady, AnkerDown, EnableAllTrumpetParticles,
                        DeparentPropagandaAnker, KillPropaganda, PlayPropagandaMusic),
                       (), ())
};
