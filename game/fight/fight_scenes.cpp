// What the Maw's clips make happen in the scenes before the last fight and after it.
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/tubes.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kMusicStops = 4;   // volume a second
constexpr float kStrolls = 0.55f;  // of his running speed
constexpr float kFastest = 1.7f;   // of his running speed
constexpr float kHurries = 0.7f;   // units a second, for each that he is behind
constexpr int kMorning = 5;        // the phase after the last: the towers have that light, too

class FightScenes : public Component {
 public:
  Ref<Transform> lastPlace;       // from where he sees the last word
  std::vector<Ref<Object>> gone;  // by then, and so are the levers
  Ref<Object> emptyPage;          // is there instead
  Ref<Transform> goBefore;        // on his way home

  // ---- before it: what goes in there, what it can't bear, and where his current comes from
  void Gasp() {
    if (Ref<HeroController> hero = HeroController::Instance()) hero->animator->SetTrigger("gasp");
  }
  void BringHound() { Fight().myGarmrController->GarmrActive(true); }
  void HoundThrows(const std::string& word) {
    Fight().myGarmrController->SetGarmrTrigger("throw_letters");
    Fight().teleporterConfiguratorFenrirScript->SetWordText(word);
    Fight().teleporterConfiguratorFenrirScript->SetWordColor(FenrirFight::WordType::BAD);
  }
  void LightWall(bool condition) { Fight().wallIsLit = condition; }
  void StrikeAtHisBoard() { Fight().SetFenrirTrigger("strikeAtHisBoard"); }

  // ---- after it
  void ShowBars() { CinematicOverlayCamera::Show(); }  // nothing lies over the last word
  void HushHound() { Fight().myGarmrController->Hush(); }
  void StopMusic() { Menu::MusicVolumeUp(false, kMusicStops); }
  // Nobody sees it: the picture is white. Wherever he was when the word was eaten, he stands before
  // it now, and there is nothing else.
  void PlaceHero() {
    emptyPage->SetActive(true);
    for (const Ref<Object>& thing : gone) thing->SetActive(false);
    for (const ThingRef& lever : Fight().levers)
      if (Ref<Object> thing = lever.In(Fight())) thing->SetActive(false);
    Ref<HeroController> hero = HeroController::Instance();
    if (hero) hero->DropLetter();
    // Its name, too: four words go home that way, and want to be read.
    const Object& segment = object().GetAbove<WorldTriggers>()->object();
    for (const Ref<LetterBehaviour>& letter : segment.GetAllBelow<LetterBehaviour>()) {
      WordCraft::BreakWordsWith(*letter->letterScript);
      letter->object().SetActive(false);
    }
    if (!hero) return;
    hero->thisRigidBody->velocity = vec2(0);
    hero->transform().SetPosition(lastPlace->position());
    hero->Flip(1);
    hero->BlockMovementToIdle();
  }
  void LetHimPlay() {
    CinematicOverlayCamera::Hide();
    if (Ref<HeroController> hero = HeroController::Instance()) hero->AllowMovement();
  }
  void HoldHim() {
    Stage::bars.By(*this);
    if (Ref<HeroController> hero = HeroController::Instance()) hero->BlockMovementToIdle();
  }
  void WakeTowers() { Fight().healthBar->SetHealth(kMorning); }
  // That is to the left, behind four small words. He may have thrown the dot from anywhere.
  void GoHome() {
    Ref<HeroController> hero = HeroController::Instance();
    if (!hero) return;
    hero->Flip(-1);
    hero->AllowMovement();  // by that hand he is stopped at home, so it has to be the newer one
    hero->blockMovent.By(*this, {.runs = -hero->runningSpeed() * kStrolls});
    Run(CatchUp(hero));
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(lastPlace), "lastPlace", "a place before the last word");
    proof.Expect(bool(goBefore), "goBefore", "whom he follows home");
    proof.Expect(bool(emptyPage), "emptyPage", "what covers the tunnel then");
  }

 private:
  static FenrirFight& Fight() { return *FenrirFight::PreviouslyCreatedInstance(); }

  Routine CatchUp(Ref<HeroController> hero) {
    for (; hero && hero->errand().runs != 0; co_await NextFrame()) {
      float behind = hero->transform().position().x - goBefore->position().x;
      float speed = hero->runningSpeed() * kStrolls + kHurries * std::max(behind, 0.0f);
      hero->blockMovent.By(*this, {.runs = -std::min(speed, hero->runningSpeed() * kFastest)});
    }
  }

  BOOST_DESCRIBE_CLASS(FightScenes, (Component),
                       (lastPlace, gone, emptyPage, goBefore, Gasp, BringHound, HoundThrows,
                        LightWall, StrikeAtHisBoard, ShowBars, HushHound, StopMusic, PlaceHero,
                        LetHimPlay, HoldHim, WakeTowers, GoHome),
                       (), ())
};

COMPONENTS(FightScenes);

}  // namespace
