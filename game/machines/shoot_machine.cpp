#include "game/machines/shoot_machine.h"

#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/object_tree.h"
#include "game/foundation/part_of.h"
#include "game/machines/munition.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/audio.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kMaxSpeed = 7;      // units a second
constexpr float kAcceleration = 2;  // of that, a second; it brakes twice as hard
constexpr float kStands = 0.1f;     // units a second: slower than that it stands

constexpr float kBounceSpeed = 3;  // units a second, back from a wall
constexpr float kBounces = 0.17f;  // seconds that it does so
constexpr float kRecovers = 0.5f;  // seconds until it tries again

constexpr float kFuseBurns = 1.7f;   // seconds: whoever stands in its way gets out of it
constexpr float kLoadsAgain = 1.3f;  // seconds after a shot

constexpr float kHatchOpensAfter = 0.5f;    // seconds, of the loading station
constexpr float kLoads = 2.5f;              // seconds
constexpr float kRestsAfterLoading = 0.5f;  // seconds

// ---- what its word does, and that of its loading station

void Roll(Assets& gun, bool on, const std::string&) {
  gun.object().Send("ActivateMove", on);
  gun.object().Send("GotToMove", on);
  gun.object().Send(on ? "PlayMoveSound" : "PlayStopMoveSound");
}

Routine Load(Ref<Assets> loader) {
  loader->SetFlag("reload", true);
  co_await Seconds(kHatchOpensAfter);
  loader->SwitchObject(0, true);
  co_await Seconds(kLoads);
  loader->SetFlag("reload", false);
  loader->TellChildren(true, "");
  if (!loader->childAssets.empty() && loader->childAssets[0])
    if (Ref<Audio> gun = loader->childAssets[0]->object().GetBelow<Audio>()) gun->Sound("loaded");
  co_await Seconds(kRestsAfterLoading);
  loader->Trigger("activate");
  loader->childAssets.clear();
  loader->alreadyDone = false;
}

// Once, and only while there is a gun in it: else the ball falls on the road.
void LoadOnce(Assets& loader, bool on, const std::string&) {
  if (on && loader.childAssets.empty()) loader.Trigger("spill");
  if (!on || loader.childAssets.empty() || std::exchange(loader.alreadyDone, true)) return;
  loader.Run(Load(loader));
}

const Register<ThingKind> kinds{
    {"shoot_machine", {.act = Roll, .animated = false}},
    {"load_machine", {.act = LoadOnce, .flag = "reload"}},
};

// ---- what it meets

// Feels what comes past the barrel of the gun above it.
class SmWeaponSensor : public PartOf<ShootMachine> {
 public:
  void TriggerEnter(Collider& other) override {
    if (!other.object().Get<Bullet>()) whole().SensorTouched();
  }

 private:
  BOOST_DESCRIBE_CLASS(SmWeaponSensor, (Component), (), (), ())
};

// A place on the gun's way, and what happens to it there.
class ShootMachineConfigurator : public Component {
 public:
  enum SootMachineReactions { EnterLoadMachine, StopMachine, ConfigureWeapon, DoNothing };
  BOOST_DESCRIBE_NESTED_ENUM(SootMachineReactions, EnterLoadMachine, StopMachine, ConfigureWeapon,
                             DoNothing)

  SootMachineReactions smReactions = DoNothing;
  Ref<Assets> station;              // that it enters, or stops in
  Ref<Transform> smPositionMarker;  // where it stops

  void TriggerEnter(Collider& other) override {
    Ref<ShootMachine> gun = other.object().Get<ShootMachine>();
    if (!gun || std::exchange(served_, gun) == gun) return;  // once to each
    switch (smReactions) {
      case EnterLoadMachine: return Enter(*gun);
      case StopMachine: return Stop(*gun);
      case ConfigureWeapon: return Park(*gun);
      case DoNothing: return;
    }
  }

  void Check(Proof& proof) override {
    if (smReactions <= StopMachine) proof.Expect(!!station, "station", "the loading station");
    if (smReactions == StopMachine)
      proof.Expect(!!smPositionMarker, "smPositionMarker", "the place where the gun stops");
  }

 private:
  static bool StaysAfterDeath(const Object& gun) {
    const SegmentThing* thing = World::segment ? World::segment->Thing(gun) : nullptr;
    return thing && !thing->reset;
  }

  // Its word has done its work: from now on it is like any other, and its letters are free.
  void Enter(ShootMachine& gun) const {
    int entry = WordCraft::staticWCAssets.IndexOf(gun.object());
    const std::string word = entry >= 0 ? WordCraft::allowedWords[entry] : "";
    gun.KeepOnMoving(word);
    gun.object().Get<Assets>()->keepActivated = true;
    if (entry >= 0) WordCraft::SwitchAllowedToJustWord(word, "!", StaysAfterDeath(gun.object()));
    station->Trigger("activate");
  }

  // The station's own word may stand already.
  void Stop(ShootMachine& gun) const {
    gun.StopAt(smPositionMarker->position());
    station->childAssets = {gun.object().Get<Assets>()};
    const WordCraft::Entry* entry = WordCraft::EntryOf(station->object());
    if (entry && entry->number() != -1)
      station->ActivateAsset(true, std::string(entry->word), nullptr);
  }

  // Whatever carries this place carries the gun along.
  void Park(ShootMachine& gun) const {
    if (Ref<Object> carrier = object().parent()) gun.object().SetParent(carrier);
    gun.Arm();
  }

  Ref<ShootMachine> served_;

  BOOST_DESCRIBE_CLASS(ShootMachineConfigurator, (Component),
                       (smReactions, station, smPositionMarker), (), ())
};

}  // namespace

COMPONENTS(ShootMachine, SmWeaponSensor, ShootMachineConfigurator);

void ShootMachine::Create() {
  animator_ = myClasses::AnimationManager::GetMainAnimator(object());
  audio_ = object().GetBelow<Audio>();
  munition_ = object().GetBelow<Munition>();
}

void ShootMachine::Start() {
  if (weaponActive) Arm();
}

void ShootMachine::Check(Proof& proof) {
  for (const char* parameter : {"move", "weapon_active", "shoot", "collision", "tug"})
    proof.ExpectParameter(animator_, parameter, "weaponActive");
  proof.Expect(munition_ && audio_, "weaponActive", "a Munition and an Audio at or below it");
}

// ---- it rolls

void ShootMachine::GotToMove(bool condition) { animator_->SetBool("move", condition); }
void ShootMachine::PlayMoveSound() { audio_->Sound("roll"); }
void ShootMachine::PlayStopMoveSound() {
  if (keepOnMoving) return;  // only its word has ended
  audio_->StopSound_AudioSource(0);
  audio_->Sound("halt");
}

void ShootMachine::Frame() {
  Drive();
  bool rolls = actualSpeed != 0;
  animator_->SetBool("move", rolls);
  animator_->speed = rolls ? std::abs(actualSpeed) / kMaxSpeed : 1;
  if (!rolls && WordScrambler::mScramblerActive) animator_->speed = 0;  // its fuse waits, too
  Tug();
}

// It is where it belongs: its word gets it no further, but it has heard.
void ShootMachine::Tug() {
  animator_->SetBool("tug", weaponActive && WordCraft::GetHWCI(obeyed_) >= 0);
}

void ShootMachine::Drive() {
  if (bounceBack) {
    actualSpeed = -kBounceSpeed;
  } else if ((moveMachine && !recoverFromBounce) || keepOnMoving) {
    actualSpeed = std::clamp(actualSpeed + kAcceleration * Time::delta(), 0.0f, kMaxSpeed);
  } else {
    actualSpeed -= 2 * kAcceleration * Time::delta();
    if (actualSpeed < kStands) actualSpeed = 0;
  }
  if (actualSpeed != 0) transform().Translate({actualSpeed * Time::delta(), 0});
}

void ShootMachine::TriggerEnter(Collider& other) {
  if (other.object().tag() == World::groundTag) {
    animator_->SetTrigger("collision");
    Run(ActivateBounceBack());
  } else if (other.object().tag() == "activation_trigger") {
    moveMachine = false;
  }
}

Routine ShootMachine::ActivateBounceBack() {
  bounceBack = true;
  actualSpeed = 0;
  co_await Seconds(kBounces);
  recoverFromBounce = true;
  bounceBack = false;
  actualSpeed = 0;
  co_await Seconds(kRecovers);
  recoverFromBounce = false;
}

// ---- it is led

void ShootMachine::SetMoveIndex(float moveBlendIndex) {
  animator_->SetFloat("move_blend_index", moveBlendIndex);
}

void ShootMachine::StopAt(vec3 place) {
  moveMachine = keepOnMoving = false;
  actualSpeed = 0;
  transform().SetPosition(place);
  SetMoveIndex(1);
  PlayStopMoveSound();
}

void ShootMachine::Arm() {
  moveMachine = keepOnMoving = false;
  actualSpeed = 0;
  weaponActive = true;
  animator_->SetBool("weapon_active", true);
  PlayStopMoveSound();
}

void ShootMachine::Disarm() {
  weaponActive = false;
  animator_->SetBool("weapon_active", false);
}

// ---- it fires

void ShootMachine::SensorTouched() {
  if (weaponActive && !shooting_) shooting_ = Run(Shoot());
}

Routine ShootMachine::Shoot() {
  if (!Hero::heroDied) {
    animator_->SetTrigger("shoot");
    for (float burnt = 0; burnt < kFuseBurns; burnt += Time::delta()) {
      co_await NextFrame();
      if (!WordScrambler::mScramblerActive) continue;
      while (WordScrambler::mScramblerActive) co_await NextFrame();
      animator_->SetTrigger("shoot");  // anew: whoever has read needs time to get out of its way
      burnt = 0;
    }
    munition_->Shoot();
  }
  co_await Seconds(kLoadsAgain);
}
