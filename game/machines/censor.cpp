#include "game/machines/censor.h"

#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/look_at_object.h"
#include "game/foundation/object_tree.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

COMPONENTS(Censor);

namespace {

constexpr float kCast = 20;        // of the way to a letter, a second, and faster as it goes
constexpr float kRetract = 10;     // of the way that is left, a second
constexpr float kShortest = 1.5f;  // units: a beam that is hardly to be seen goes out
constexpr float kStrikes = 0.18f;  // seconds for a letter, then it looks at the next
constexpr float kComesBack = 2;    // seconds until the letter lies where it began
constexpr float kStops = 100;      // of its speed, a second: at once

void Look(Assets& censor, bool on, const std::string&) {
  censor.SetFlag("activate", on);
  censor.object().Send("ActivateCensor", on);
}

void LookOrRest(Assets& censor, bool, const std::string& word) {
  Look(censor, !censor.IsOn(), word);
  myClasses::TellFirst(censor.object(), "Deactivate");
}

// One looks while its word stands, the other changes its mind with each word that comes or goes.
const Register<ThingKind> kinds{
    {"censor", {.act = Look, .flag = "activate"}},
    {"toggle_censor",
     {.act = LookOrRest,
      .begin = [](Assets& censor) { Look(censor, censor.isActivatedAtStart, ""); },
      .flag = "activate"}},
};

}  // namespace

void Censor::Create() {
  animator_ = object().GetBelow<Animator>();
  pupil_ = object().GetBelow<LookAtObject>();
  if (eyeAxe) end_ = eyeAxe->position();
  if (censorBeam) censorBeam->SetEnabled(false);
  if (sight && sight->sprite && object().Get<Collider>()) ShowSight();
}

void Censor::ShowSight() {
  Bounds seen = object().Get<Collider>()->bounds();
  vec2 picture = sight->sprite->size();
  float height = sight->transform().position().y - seen.min.y;
  sight->transform().SetLocalScale(vec2(seen.size().x, height) / picture);
}

void Censor::Check(Proof& proof) {
  proof.Expect(!!eyeAxe, "eyeAxe", "where its beam begins");
  proof.Expect(!!censorBeam, "censorBeam", "a line");
  proof.Expect(!!object().Get<Collider>(), "eyeAxe", "a collider beside it, which is what it sees");
  proof.ExpectParameter(animator_, "lockOn", "eyeAxe");
}

// ---- whom it sees

void Censor::TriggerEnter(Collider& other) {
  Ref<LetterBehaviour> letter = censorActive ? LetterOf(other) : nullptr;
  if (!letter || std::find(letters_.begin(), letters_.end(), letter) != letters_.end()) return;
  if (letter->letterDestroyed || letter->ignoreAllUpdates || letter->buildingMonster ||
      letter->letterIsInAnimationContainer)
    return;
  Choose(*letter);
}

// He brings along what he carries.
Ref<LetterBehaviour> Censor::LetterOf(const Collider& other) {
  Ref<Hero> hero = World::myHeroController;
  if (other.object().tag() != "Player") return other.object().Get<LetterBehaviour>();
  return hero && hero->liftedLetter ? hero->liftedLetter->object().GetBelow<LetterBehaviour>()
                                    : nullptr;
}

// From now on it is part of no word, and nobody lifts it any more.
void Censor::Choose(LetterBehaviour& letter) {
  Letter& says = *letter.letterScript;
  letter.monsterCraftingLocked = true;
  if (says.horizontalListIndex != -1)
    WordCraft::ResetHorizontalListIndexes(says.horizontalListIndex);
  says.RemoveFromWCForEver();
  says.keptDown = true;
  letters_.push_back(&letter);
}

// ---- what it does about it

void Censor::Frame() {
  if (censoring_) return SetBeam(end_);  // it may be on its way
  while (!letters_.empty() && !letters_.front()) letters_.pop_front();
  bool aims = !letters_.empty();
  animator_->SetBool("lockOn", aims);
  if (!aims) {
    Ref<Hero> hero = World::myHeroController;
    LookAt(hero ? &hero->transform() : nullptr);  // he feels it
    return RetractBeam();
  }
  Ref<LetterBehaviour> letter = letters_.front();
  LookAt(letter->transform());
  if (CastCensorBeam(letter->transform().position())) censoring_ = Run(DoCensorLetter(letter));
}

void Censor::LookAt(Ref<Transform> whom) {
  if (!pupil_) return;
  pupil_->lookAtTransform = whom;
  pupil_->activateLookAt = !!whom;
}

// The first one takes it a moment. Then it knows the way.
bool Censor::CastCensorBeam(vec3 at) {
  beam_ = Clamp01(beam_ + beam_ * beam_ * beam_ + kCast * Time::delta());
  SetBeam(Lerp(eyeAxe->position(), at, beam_));
  return beam_ == 1;
}

void Censor::RetractBeam() {
  if (!censorBeam->enabled()) return;
  vec3 eye = eyeAxe->position();
  if (glm::distance(end_, eye) > kShortest) SetBeam(Lerp(end_, eye, kRetract * Time::delta()));
  else censorBeam->SetEnabled(false);
}

void Censor::SetBeam(vec3 end) {
  end_ = end;
  censorBeam->points = {eyeAxe->position(), end};
  censorBeam->SetEnabled(true);
}

void Censor::letterCensored(const Ref<LetterBehaviour>& letter) {
  if (censoring_ && letters_.front() == letter) censoring_.Stop();
  std::erase(letters_, letter);
}

Routine Censor::DoCensorLetter(Ref<LetterBehaviour> letter) {
  if (!letter->letterDestroyed) {
    Ref<Hero> hero = World::myHeroController;
    if (hero && hero->IsLetterLifted(*letter)) hero->DropLetter();
    letter->DestroyLetter(kComesBack, "censor");
    letter->BrakeLetter(kStops);
    co_await Seconds(kStrikes);
  }
  if (letter) letter->IgnoreHero();
  letters_.pop_front();
}
