#include "game/world/trigger.h"

#include "game/foundation/instantiation.h"
#include "game/foundation/object_tree.h"
#include "game/machines/destroy_pillar.h"
#include "game/machines/elevator.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/activation_triggers.h"

COMPONENTS(Trigger);

namespace {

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
};

}  // namespace

void Trigger::Start() {
  animator_ = myClasses::AnimationManager::GetMainAnimator(object());
  if (activatePhysics) ActivatePillarPhysics();
}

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
  CallIn(kTutorialSound, &Trigger::PlayClip);
}

void Trigger::GoDown() {
  Elevator::ActivateElevator(animator_);
  if (World::myHeroController) World::myHeroController->blockJump.By(*animator_);
  object().SetLayer(World::main);
  Menu::MusicVolumeUp(false, kMusicDown);
}

// ---- its word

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
