// Before the last fight and after it, he only watches. The camera draws back until it sees all of
// the arena, and stays there. On a telephone he would be a comma in it: there it goes with him,
// closest in the tunnel, and draws back only to let him see what becomes of his word.
#pragma once
#include "engine/object/object.h"

class CinematicTrigger;
class FenrirFight;
class HeroCinematicReactions;

class PlayShowdownCinematic : public Component {
 public:
  Ref<FenrirFight> fenrirFight;
  Ref<CinematicTrigger> startCinematicTrigger, endCinematicTrigger;
  Ref<HeroCinematicReactions> startCinematicHeroReaction, endCinematicHeroReaction;
  // Where he stops before it; after it that is wherever the second reaction stands.
  Ref<Transform> heroCinematicReactionsLerpDestination;
  Ref<Object> showdownCinematic;   // what is there only before it
  Ref<Transform> cinematicCamera;  // from where all can be seen

  void ExecuteBeforeFight();
  void FinishIntro();
  void ExecuteAfterFight();
  void AdjustIntimeZoomToAspectRatio();

  void Frame() override;
  void Late() override;
  void Check(Proof& proof) override;

 private:
  bool StaysCloseToHim() const;
  float HeightInView() const;  // half of it
  bool WatchesTheMeal() const;
  void Execute(CinematicTrigger& trigger);
  void ZoomToArena();
  void Zoom(float seconds);

  bool films_ = false;
  float height_ = 0;  // half of what it sees; 0: it has yet to come there

  BOOST_DESCRIBE_CLASS(PlayShowdownCinematic, (Component),
                       (fenrirFight, startCinematicTrigger, endCinematicTrigger,
                        startCinematicHeroReaction, endCinematicHeroReaction,
                        heroCinematicReactionsLerpDestination, showdownCinematic, cinematicCamera,
                        ExecuteAfterFight),
                       (), ())
};
