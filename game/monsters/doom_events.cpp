// How a doom is placed in a level, and what its clips make happen.
#include "engine/resources/proof.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/doom_monster.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/world/activation_triggers.h"

namespace {

constexpr float kKnockOut = 9;
constexpr float kMusicEnds = 9, kMusicReturns = 0.667f;  // volumes a second

// Beside the trigger that wakes it.
class DoomConfiguration : public Component, public ActivationConfiguration {
 public:
  int doomIndex = 0;
  bool walkAfterLanding = false;
  bool screamSky = false;  // before it looks for anybody
  bool knockoutHero = false;
  float heroKnockoutReactionTime = 0;
  std::string triggerObjectTag;  // of what plays its clip when it lands

  void Configure(const std::vector<Ref<Object>>& things) override {
    for (const Ref<Object>& thing : things)
      if (Ref<DoomMonster> doom = thing->Get<DoomMonster>()) ConfigureDoom(*doom);
  }

  void Check(Proof& proof) override {
    Ref<ActivationTrigger> wakes = object().Get<ActivationTrigger>();
    if (!wakes) return;
    for (const ActivationTrigger::Sleeper& sleeper : wakes->activationObjects)
      if (Ref<Object> thing = sleeper.thing.In(*this))
        proof.Expect(bool(thing->Get<DoomMonster>()), "walkAfterLanding",
                     "a doom to wake, which \"" + sleeper.thing.name() + "\" isn't");
  }

 private:
  void ConfigureDoom(DoomMonster& doom) const {
    doom.doomIndex = doomIndex;
    doom.walkAfterLanding = walkAfterLanding;
    doom.knockoutHero = knockoutHero;
    doom.heroKnockoutReactionTime = heroKnockoutReactionTime;
    if (!triggerObjectTag.empty()) doom.triggerObject = FindTagged(triggerObjectTag);
    doom.animator->SetBool("doom_scream_sky", screamSky);
  }

  BOOST_DESCRIBE_CLASS(DoomConfiguration, (Component),
                       (doomIndex, walkAfterLanding, screamSky, knockoutHero,
                        heroKnockoutReactionTime, triggerObjectTag),
                       (), ())
};

// Stands beside its animator. A mere picture of a doom has no monster behind it.
class DoomMonsterAnimationEvents : public Component {
 public:
  Ref<DoomMonster> doomMonsterScript;

  void InstantiateDustParticles() {
    Instantiate(Load<Template>("particles/doom_landing_smoke"), transform().position());
  }
  void LandDoom() {
    if (!doomMonsterScript) return;
    InstantiateDustParticles();
    if (Ref<Object> thing = doomMonsterScript->triggerObject)
      thing->GetBelow<Animator>()->SetTrigger("activate");
    if (!HeroController::heroDied) KnockOutHero();
  }
  void KnockOutHero() {
    if (doomMonsterScript->knockoutHero && World::myHeroController)
      World::myHeroController->KnockOutHero(kKnockOut, -doomMonsterScript->transform().scale().x,
                                            doomMonsterScript->heroKnockoutReactionTime);
  }
  void HitMuseShield() { Tell(&DoomMonster::HitMuseShield); }

  // ---- what it does next
  void CheckHeroCondition() {
    Tell(HeroController::heroDied ? &DoomMonster::GoToIdle : &DoomMonster::ActivateLookAtHero);
  }
  void ActivateWalk() { Tell(&DoomMonster::ActivateWalk); }
  void GoToWalk() { Tell(&DoomMonster::GoToWalk); }

  // ---- where whoever hears music is safe
  void StopPrologueMusic() {
    if (!StopsMusic()) return;
    Menu::MusicVolumeUp(false, kMusicEnds);
    Menu::StopMusic();
  }
  void ChangePrologueMusic() {
    Ref<Audio> music = StopsMusic() ? World::Instance()->baseMusicAudio : nullptr;
    if (int theme = music ? music->Find("theme") : -1; theme >= 0)
      object().Get<Audio>()->ChangeMainAudio_AudioIndex(theme);
  }
  void PrologueMusicUp() {
    if (StopsMusic()) Menu::MusicVolumeUp(true, kMusicReturns);
  }

 private:
  void Tell(void (DoomMonster::*what)()) {
    if (doomMonsterScript) (*doomMonsterScript.*what)();
  }
  bool StopsMusic() const { return doomMonsterScript && Holds(Rule::doom_stops_music); }

  BOOST_DESCRIBE_CLASS(DoomMonsterAnimationEvents, (Component),
                       (doomMonsterScript, InstantiateDustParticles, LandDoom, KnockOutHero,
                        HitMuseShield, CheckHeroCondition, ActivateWalk, GoToWalk,
                        StopPrologueMusic, ChangePrologueMusic, PrologueMusicUp),
                       (), ())
};

COMPONENTS(DoomConfiguration, DoomMonsterAnimationEvents);

}  // namespace
