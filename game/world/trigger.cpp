#include "game/world/trigger.h"

#include "engine/log.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/foundation/instantiation.h"
#include "game/foundation/object_tree.h"
#include "game/machines/destroy_pillar.h"
#include "game/machines/elevator.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/activation_triggers.h"

COMPONENTS(Trigger);

namespace {

constexpr float kPull = 10;  // of the way that is left, in a second
constexpr float kWordStays = 1.4f;
constexpr float kTutorialSound = 5.1f;
constexpr float kMusicDown = 3;
constexpr float kFallGravity = 10;

// Who sets a kind off: an empty tag means anybody. Most do so once, until they are armed again.
struct Manner {
  Trigger::Kind kind;
  const char* guest;
  bool once;
};
constexpr Manner kManners[] = {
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
  if (triggerType == parent_letter) NeedWord(false);
}

void Trigger::Frame() { LerpLetter(); }

void Trigger::TriggerEnter(Collider& other) {
  if (!triggerActive) return;
  for (const Manner& manner : kManners) {
    if (manner.kind != triggerType || (*manner.guest && other.object().tag() != manner.guest))
      continue;
    triggerActive = !manner.once;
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
  if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("open");
  Hero::inScrambleTutorialCinematic = true;
  CallIn(kTutorialSound, "PlayClip");
}

void Trigger::GoDown() {
  Elevator::ActivateElevator(animator_);
  if (World::myHeroController) World::myHeroController->blockJump.By(*animator_);
  object().SetLayer(World::main);
  Menu::MusicVolumeUp(false, kMusicDown);
}

// ---- its word

Ref<LetterBehaviour> Trigger::LetterIn(const Collider& other) {
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  return letter && !letter->absoluteFixed ? letter : nullptr;
}

void Trigger::NeedWord(bool shines) {
  word_ = object().Get<CarvedWord>();
  if (!word_ || word_->word.missing.empty())
    return Log::Error(object().path(),
                      " waits for a letter: it needs a CarvedWord that lacks one, "
                      "such as \"g[low]\"");
  wordCraftLetters = word_->letters;
  shines_ = shines;
  if (shines) Run(ShineFromTheStart());
}
Routine Trigger::ShineFromTheStart() {
  co_await EndOfFrame();
  ActivateWordCraft(false);
}

void Trigger::ActivateWordCraft(bool playWordCraftSound) {
  Ref<WordCraft> engine = WordCraft::Instance();
  if (!engine) return;
  WordCraft::Letters letters;
  for (const Ref<Letter>& letter : wordCraftLetters)
    if (letter) letters.push_back(letter);
  WordCraft::DefineSpecialLetterWordCraftIndex(letters, WordCraft::specialWcIndex, false);
  engine->AnimateLetters(letters, "activate", 0, false);
  if (playWordCraftSound) engine->PlayWordCraftSound("light", transform().position());
}

void Trigger::ResetWordCraftLetters() {
  for (const Ref<Letter>& letter : wordCraftLetters)
    if (letter) {
      letter->horizontalWCIndex = -1;
      if (letter->animator) letter->animator->SetBool("activate", false);
    }
}

// ---- the letter that it lacks

bool Trigger::IsMissing(const LetterBehaviour& letter) const {
  return word_ && letter.letterScript && letter.letterScript->thisLetter == word_->word.missing;
}

void Trigger::ParentLetter(Collider& other) {
  Ref<LetterBehaviour> letter = LetterIn(other);
  if (!letter || taken_ || !IsMissing(*letter)) return;
  TakeIn(letter, kHurried);
  if (!shinesOn) CallIn(kWordStays, "ResetWordCraftLetters");
  if (animator_) animator_->SetTrigger("activate");  // the word itself may be enough
}

void Trigger::TakeIn(Ref<LetterBehaviour> letter, float speed) {
  taken_ = letter;
  pull_speed_ = speed;
  letter->forceKinematic = true;
  letter->MakeKinematic();
  word_->MakeRoom(*letter);
  letter->ParentTo(word_->gap);
  if (Ref<WordCraft> engine = WordCraft::Instance()) engine->AddToCreatedWords(word_->word.whole());
  wordCraftLetters.at(word_->gap_slot()) = letter->letterScript;
  ResetWordCraftLetters();
  ActivateWordCraft(true);
}

void Trigger::LetOut() {
  Ref<LetterBehaviour> letter = std::exchange(taken_, nullptr);
  ResetWordCraftLetters();
  wordCraftLetters.at(word_->gap_slot()) = nullptr;
  if (shines_) ActivateWordCraft(true);
  if (!letter) return;
  letter->forceKinematic = letter->keepAlienParenthood = false;
  letter->MakeDynamic();
}

// It waits while the hero holds it, and is let go when he has lifted it away.
void Trigger::LerpLetter() {
  if (!taken_) return;
  if (taken_->letterLifted || taken_->letterDestroyed) return LetOut();
  taken_->MakeKinematic();  // words that break set their letters free
  if (ObjectIsBetween()) return;
  if (World::letterBeingTouched == Ref<Transform>(taken_->transform())) return;
  float t = Time::delta() * kPull * pull_speed_;
  Transform& place = taken_->transform();
  place.SetPosition(Lerp(place.position(), word_->gap->position(), t));
  place.SetAngle(Lerp(std::remainder(place.angle(), 360.0f), 0, t));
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
  Ref<Hero> hero = World::myHeroController;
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
  if (Hero::heroHitByTrap) return;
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
