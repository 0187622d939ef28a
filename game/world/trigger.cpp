#include "game/world/trigger.h"

#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/flow/menu.h"
#include "game/foundation/instantiation.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/machines/destroy_pillar.h"
#include "game/machines/elevator.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/activation_triggers.h"
#include "game/world/world.h"

COMPONENTS(Trigger);

namespace {

constexpr float kPull = 10, kHurried = 2;  // of the way that is left, in a second
constexpr float kWordStays = 1.4f;
constexpr float kTutorialSound = 5.1f;
constexpr float kMusicDown = 3;
constexpr float kFallGravity = 10;

// Who sets a kind off: an empty tag means anybody. Most do so once, until they are armed again.
struct Rule {
  Trigger::Kind kind;
  const char* guest;
  bool once;
};
constexpr Rule kRules[] = {
    {Trigger::simple_trigger, "", true},
    {Trigger::simple_hero_trigger, "Player", true},
    {Trigger::monster_stones_trigger, "monster", true},
    {Trigger::pillar, "Player", true},
    {Trigger::craft_platform, "", true},
    {Trigger::trap, "", false},
    {Trigger::elevator_down, "Player", true},
    {Trigger::parent_letter, "", false},
};

}  // namespace

void Trigger::Start() {
  animator_ = myClasses::AnimationManager::GetMainAnimator(object());
  if (activatePhysics) ActivatePillarPhysics();
}

void Trigger::Frame() { LerpLetter(); }

void Trigger::TriggerEnter(Collider& other) {
  if (!triggerActive) return;
  for (const Rule& rule : kRules) {
    if (rule.kind != triggerType || (*rule.guest && other.object().tag() != rule.guest)) continue;
    triggerActive = !rule.once;
    Act(other);
  }
}

void Trigger::Act(Collider& other) {
  switch (triggerType) {
    case pillar: animator_->SetBool("activate", true); break;
    case craft_platform: OpenTutorialGate(); break;
    case trap:
      distanceObjects.push_back(other.transform());
      animator_->SetBool("idle", true);
      break;
    case elevator_down: GoDown(); break;
    case parent_letter: ParentLetter(other); break;
    default: animator_->SetTrigger("activate_trigger");
  }
}

void Trigger::TriggerExit(Collider& other) {
  if (triggerType != trap) return;
  auto left =
      std::find(distanceObjects.begin(), distanceObjects.end(), Ref<Transform>(other.transform()));
  if (left != distanceObjects.end()) distanceObjects.erase(left);
  animator_->SetBool("idle", false);
}

void Trigger::OpenTutorialGate() {
  AdditionalObjectsToTrigger::TriggerAnimation(AdditionalObjectsToTrigger::TUTORIAL_GATE);
  if (Menu::wordScramblerTutButtonTextShownDone) return animator_->SetTrigger("activate_trigger");
  if (Ref<Audio> voice = object().Get<Audio>()) voice->PlayAudio_Source_Audio("1-1");
  HeroController::inScrambleTutorialCinematic = true;
  CallIn(kTutorialSound, "PlayClip");
}

void Trigger::GoDown() {
  Elevator::ActivateElevator(animator_);
  if (World::myHeroController) World::myHeroController->blockJump = true;
  object().SetLayer(World::main);
  Menu::MusicVolumeUp(false, kMusicDown);
}

// ---- its word

Ref<WordCraft> Trigger::words() const {
  Ref<World> world = World::Instance();
  return world ? world->object().Get<WordCraft>() : nullptr;
}

Ref<LetterBehaviour> Trigger::LetterIn(const Collider& other) {
  return other.object().Get<LetterBehaviour>();
}

void Trigger::Fill(int slot, Ref<Letter> letter) {
  if (slot < word_length()) wordCraftLetters[slot] = letter;
}

void Trigger::ActivateWordCraft(int startIndex, int endIndex, bool playWordCraftSound) {
  Ref<WordCraft> engine = words();
  if (!engine) return;
  WordCraft::Letters letters;
  for (int i = startIndex; i < std::min(endIndex, word_length()); ++i)
    if (wordCraftLetters[i]) letters.push_back(wordCraftLetters[i]);
  WordCraft::DefineSpecialLetterWordCraftIndex(letters, WordCraft::specialWcIndex, false);
  engine->AnimateLetters(letters, "activate", 0, false);
  if (playWordCraftSound) engine->PlayWordCraftSound(0, transform().position());
}

void Trigger::ResetWordCraftLetters() {
  for (const Ref<Letter>& letter : wordCraftLetters)
    if (letter) {
      letter->horizontalWCIndex = -1;
      if (letter->animator) letter->animator->SetBool("activate", false);
    }
}

// ---- the letter that it lacks

void Trigger::ParentLetter(Collider& other) {
  Ref<LetterBehaviour> letter = LetterIn(other);
  if (!letter || letter->letterScript->thisLetter != triggerLetter) return;
  if (Ref<WordCraft> engine = words(); engine && !resultingWordCraft.empty())
    engine->AddToCreatedWords(resultingWordCraft);
  letter->forceKinematic = true;
  letter->MakeKinematic();
  letter->object().SetParent(lerpPosition->object());
  Fill(0, letter->letterScript);
  Pull(letter, kHurried);
  ResetWordCraftLetters();
  ActivateWordCraft(0, word_length(), true);
  CallIn(kWordStays, "ResetWordCraftLetters");
  animator_->SetTrigger("activate");
}

void Trigger::Pull(Ref<LetterBehaviour> letter, float speed) {
  pulled_ = letter;
  pull_speed_ = speed;
}

// It waits while the hero holds it, and is let go when somebody has taken it away.
void Trigger::LerpLetter() {
  if (!pulled_ || !lerpPosition || ObjectIsBetween()) return;
  if (World::letterBeingTouched == Ref<Transform>(pulled_->transform())) return;
  Ref<Object> holder = pulled_->object().parent();
  if (holder != &lerpPosition->object() && holder != &pulled_->originalParent->object()) {
    StopPull();
    ResetWordCraftLetters();
    return ActivateWordCraft(0, word_length() - 1, true);
  }
  float t = Time::delta() * kPull * pull_speed_;
  pulled_->transform().SetPosition(
      Lerp(pulled_->transform().position(), lerpPosition->position(), t));
}

bool Trigger::ObjectIsBetween() const {
  return rayLength > 0 && Physics::Ray(transform().position(), {1, 0}, rayLength, objectMask);
}

// ---- stones

bool Trigger::StrikeRocks(int strikeCount, const std::string& heroReactionAtStrikes,
                          const std::string& heroReactionAtFinalStrike,
                          const std::vector<std::string>& particleNames,
                          const std::vector<vec3>& positions, SortingLayer sortingLayer,
                          int sortingOrder) {
  animator_->SetTrigger("activate_trigger");
  myClasses::ParticleManager::InstatiatePGParticles(particleNames, positions, sortingLayer,
                                                    sortingOrder);
  bool last = strikes_ >= strikeCount;
  const std::string& reaction = last ? heroReactionAtFinalStrike : heroReactionAtStrikes;
  Ref<HeroController> hero = World::myHeroController;
  if (hero && !reaction.empty()) {
    hero->animator->SetTrigger(reaction);
    if (last) hero->ChangePhysics(kFallGravity, 0);
  }
  if (last) ActivatePillarPhysics();
  else ++strikes_;
  return last;
}

void Trigger::ActivatePillarPhysics() {
  for (Ref<Object> stone : object().children())
    if (Ref<DestroyPillar> fall = stone->Get<DestroyPillar>()) fall->Fall();
}

// ---- for clips

void Trigger::Deactivate() {
  if (HeroController::heroHitByTrap) return;
  ResetActivation();
  triggerActive = true;
}
void Trigger::ResetActivation() { animator_->SetBool("activate", false); }
void Trigger::PlayClip() { animator_->SetTrigger("activate_trigger"); }

void Trigger::DestroyTriggerObjects() {
  for (const Ref<Object>& thing : triggerObjects)
    if (thing) Destroy(thing);
}

void Trigger::ResetTriggerObjectsAnimators() {
  for (const Ref<Object>& thing : triggerObjects)
    if (Ref<Animator> clips = thing ? thing->Get<Animator>() : nullptr)
      clips->SetTrigger("resetTrigger");
}

void Trigger::ActivateColliders(const Object& parent, bool condition) {
  for (Ref<Object> child : parent.children())
    if (Ref<Collider> collider = child->Get<Collider>()) collider->SetEnabled(condition);
}
