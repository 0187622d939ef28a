// How the last fight begins: his letter completes a name, the Maw hears it, and the bars before him
// sink. Behind them he steps over a threshold, and it comes up. Then the fight begins its first
// phase: fenrir_fight.h.
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_follow.h"
#include "game/fight/fenrir_fight.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"

namespace {

constexpr float kMusicGoes = 10;     // volume a second
constexpr float kBarsSinkAfter = 3;  // seconds: so long the Maw listens

void Announce(const Object& voice) {
  Ref<Audio> audio = voice.Get<Audio>();
  if (!audio) return;
  audio->MusicVolumeDown(kMusicGoes);
  audio->Sound("begin");
}

// He stands still until that is over.
void Begin(Assets& engine, bool on, const std::string&) {
  Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  if (!on || !fight || engine.IsOn()) return;
  engine.SetFlag("activate", true);
  // The word is in nobody's way any more.
  if (Ref<Object> segment = engine.object().parent())
    for (const Ref<LetterBehaviour>& letter : segment->GetAllBelow<LetterBehaviour>())
      letter->IgnoreHero();
  if (World::GetMemorizedPhase() >= 0) return;  // he has come back into the middle of it
  fight->fenrirAnimator->SetTrigger("hearItsName");
  fight->useMachine->FirstBossFightActivation();
  fight->ActivateStartCinematicInSeconds(kBarsSinkAfter);
  if (Ref<HeroController> hero = HeroController::Instance()) {
    hero->ClearLetter();
    hero->BlockHorizontalMovement(true, true, true);
    hero->CeroOutHorizontalMovement(true);
  }
  Announce(engine.object());
}

const Register<ThingKind> kind{{"Boss_Fight", {.act = Begin}}};

// The threshold of the arena: from here on there is no way back.
class CoverUp : public Component {
 public:
  Ref<Animator> opening;  // is told to "activate"

  void TriggerEnter(Collider& other) override {
    Ref<HeroController> hero = other.object().Get<HeroController>();
    if (!hero || World::GetMemorizedPhase() >= 0 || std::exchange(triggerEntered, true)) return;
    hero->BlockHorizontalMovement(true, true, false);
    hero->blockMovent.By({}, {.runs = hero->runningSpeed()});
    opening->SetTrigger("activate");
    CameraFollow::resetCamera = false;
    Announce(object());
  }

 private:
  bool triggerEntered = false;
  BOOST_DESCRIBE_CLASS(CoverUp, (Component), (opening), (), ())
};

// Whoever has seen once how the Maw comes up, and what it can't bear, only has to press a key: then
// it is there at once. That is kept with his progress.
class SeenOpening : public Component {
 public:
  void HasSeenIt() {  // its last frame
    SaveGameWrapper& saves = SaveGameWrapper::getInstance();
    if (saves.GetInt(kSeen)) return;
    saves.SetInt(kSeen, 1);
    saves.SaveGameStorage();
  }

  void Frame() override {
    Animator& maw = *object().Get<Animator>();
    if (maw.state() != "opening" || !MyInput::PlayerGoesOn()) return;
    if (SaveGameWrapper::getInstance().GetInt(kSeen)) maw.SetTrigger("skip");
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "skip", "Animator");
  }

 private:
  static constexpr const char* kSeen = "mawSeen";

  BOOST_DESCRIBE_CLASS(SeenOpening, (Component), (HasSeenIt), (), ())
};

COMPONENTS(CoverUp, SeenOpening);

}  // namespace
