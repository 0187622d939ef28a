// What the doom's clips make happen.
#include "engine/random.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/doom_monster.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/audio_volumes.h"

namespace {

constexpr float kKnockOut = 9;             // units a second: how he is thrown back
constexpr float kDustRises = 0.9f;         // units above its soles
constexpr float kBlowShake = 0.04f;        // how strongly the picture shakes,
constexpr float kBlowShakeEnds = 0.0005f;  // and how much less each frame
constexpr float kGatherShake = 0.003f;
constexpr float kGatherShakeEnds = 0.0001f;
constexpr float kPlaceFallsSilent = 2;   // volume a second
constexpr int kTracksOfPlace = 4;        // of its ambience fall silent,
constexpr int kDread = 4;                // and this one is heard
constexpr float kMusicEnds = 9;          // volume a second
constexpr float kMusicReturns = 0.667f;  // volume a second

// Stands beside its animator. A mere picture of a doom has no monster behind it.
class DoomMonsterAnimationEvents : public Component {
 public:
  Loaded<Template> splatterParticles;

  void Create() override { doomMonsterScript = object().GetAbove<DoomMonster>(); }

  void InstantiateDustParticles() {
    Instantiate(Load<Template>("particles/doom_landing_smoke"),
                transform().position() + vec3(0, kDustRises, 0));
  }
  void InstantiateSplatterParticles() {
    if (Ref<Object> ink = Instantiate(splatterParticles, transform().position()))
      ink->SetParent(object());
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
  void SwallowHero() { Tell(&DoomMonster::SwallowHero); }
  void HitMuseShield() { Tell(&DoomMonster::HitMuseShield); }

  // ---- its blows: all that is heard there holds its breath before the first
  void HitShakeBegin() {
    MainCamera::ShakeCamera(kGatherShake, kGatherShakeEnds);
    Ref<AudioVolumes> place = doomMonsterScript ? doomMonsterScript->doomAmbientAudio : nullptr;
    if (!place) return;
    place->StartVolumesDown(kPlaceFallsSilent, kTracksOfPlace);
    place->PlayAudioSource(kDread);
  }
  void HitShakeStrong() {
    MainCamera::ShakeCamera(kBlowShake, kBlowShakeEnds);
    Tell(&DoomMonster::StrikeRocks);
  }
  // The wall shakes, or falls.
  void BreakWall() {
    std::vector<Ref<Object>> walls = FindAllTagged("DoomStones");
    auto nearest = std::ranges::min_element(walls, {}, [this](const Ref<Object>& wall) {
      return glm::distance(wall->transform().position(), transform().position());
    });
    if (!doomMonsterScript || nearest == walls.end()) return;
    if (Ref<Animator> stones = (*nearest)->GetBelow<Animator>()) stones->SetTrigger("activate");
  }
  void RandomizeBreakWall() { Tell(&DoomMonster::ChangeBreakWallAnimationIndex); }
  void Charge(float speed) {
    if (doomMonsterScript) doomMonsterScript->Charge(speed);
  }
  void EndDoomJump() { Tell(&DoomMonster::EndDoomJump); }
  void JumpAwayNotAllowed() { Tell(&DoomMonster::JumpAwayNotAllowed); }

  // Which of so many ways it has to pass the time comes next.
  void RandomIndex1(int count) { Choose("random_index_1", count); }
  void RandomIndex2(int count) { Choose("random_index_2", count); }

  // ---- what it does next
  void CheckHeroCondition() {
    Tell(HeroController::heroDied ? &DoomMonster::GoToIdle : &DoomMonster::ActivateLookAtHero);
  }
  void ActivateLookAtHero() { Tell(&DoomMonster::ActivateLookAtHero); }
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
  Ref<DoomMonster> doomMonsterScript;

  void Choose(const char* parameter, int count) const {
    auto chosen = static_cast<float>(Whim::Int(0, count));
    object().Get<Animator>()->SetFloat(parameter, chosen / static_cast<float>(count - 1));
  }
  void Tell(void (DoomMonster::*what)()) {
    if (doomMonsterScript) (*doomMonsterScript.*what)();
  }
  bool StopsMusic() const { return doomMonsterScript && Holds(Rule::doom_stops_music); }

  BOOST_DESCRIBE_CLASS(DoomMonsterAnimationEvents, (Component),
                       (splatterParticles, InstantiateDustParticles, InstantiateSplatterParticles,
                        LandDoom, KnockOutHero, SwallowHero, HitMuseShield, HitShakeBegin,
                        HitShakeStrong, BreakWall, RandomizeBreakWall, Charge, EndDoomJump,
                        RandomIndex1, RandomIndex2, JumpAwayNotAllowed, CheckHeroCondition,
                        ActivateLookAtHero, ActivateWalk, GoToWalk, StopPrologueMusic,
                        ChangePrologueMusic, PrologueMusicUp),
                       (), ())
};

COMPONENTS(DoomMonsterAnimationEvents);

}  // namespace
