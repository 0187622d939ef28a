/*
 * Carries a call from a word or a lever to the kind of the thing, whose functions do the acting
 * with the helpers further down. Start finds the animator and lets the kind prepare itself before
 * words may drive the thing. ActivateAsset settles puzzle and hints first and then hands over,
 * while Frame gives the kind its turn if it wants one. The animator's parameter "activate" and the
 * field forwards are the shared memory: the first tells whether the thing has ever set out, the
 * second which way it was sent last.
 */
#include "game/world/assets.h"

#include "engine/graphics/particles.h"
#include "engine/resources/proof.h"
#include "game/foundation/object_tree.h"
#include "game/foundation/text_tools.h"
#include "game/hints/hint_system.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/words/word_craft.h"
#include "game/words/word_switches.h"

COMPONENTS(Assets);

namespace {
constexpr float kWordIsPlainAfter = 1;  // seconds
}

// "up-rise" becomes the two words "up" and "rise". They are added to those already there, so a
// second call does not replace the first.
void Assets::SetWCList(const std::string& assetName, const std::string& words) {
  mName = assetName;
  for (std::string_view word : Split(words, "-")) mVersatileWords.emplace_back(word);
}

void Assets::Start() {
  if (assetType->animated) {
    if (!myAnimator) myAnimator = myClasses::AnimationManager::GetMainAnimator(object());
    // Set before the kind begins, so that begin finds the animator and its parameter in place and
    // can still change them.
    Activate(isActivatedAtStart);
  }
  if (assetType->begin) assetType->begin(*this);
  ready_ = true;
}

void Assets::ActivateAsset(bool condition, const std::string& wordCraft, Ref<Transform>) {
  // The word in noSolution moves the thing and reaches the hints like any other; only the puzzle
  // does not count it.
  if (condition && assetType->solves_puzzle && wordCraft != noSolution) CheckAchivement(wordCraft);
  if (condition) UpdateHintSystem(wordCraft);
  assetType->act(*this, condition, wordCraft);
}

void Assets::Frame() {
  if (assetType->frame) assetType->frame(*this);
}

// The animator is looked up again without being stored, so the check does not depend on Start.
// Where the flag is named by the word, each word needs a parameter of its own. Otherwise a thing
// without an animator passes if it has objects to switch.
void Assets::Check(Proof& proof) {
  Ref<Animator> animator =
      myAnimator ? myAnimator : myClasses::AnimationManager::GetMainAnimator(object());
  if (assetType->flag && assetType->flag == std::string_view(ThingKind::kWord))
    for (const std::string& word : mVersatileWords)
      proof.ExpectParameter(animator, word, "assetType");
  else if (assetType->flag && (animator || triggerObjects.empty()))
    proof.ExpectParameter(animator, assetType->flag, "assetType");
  for (const std::string& state : animationStates)
    proof.ExpectState(animator, state, "animationStates");
  for (const std::string& state : reverseAnimationStates)
    proof.ExpectState(animator, state, "reverseAnimationStates");
}

void Assets::CheckAchivement(const std::string& word) {
  bool counts =
      std::find(mVersatileWords.begin(), mVersatileWords.end(), word) != mVersatileWords.end();
  // Only things with a choice are reported: with "up-rise" either word counts, with "up" alone
  // nothing is sent.
  if (mVersatileWords.size() > 1 && counts)
    VellixAchievement::SolvedPuzzle(mName, Menu::chapterNumber, Menu::segmentNumber, word);
}

void Assets::UpdateHintSystem(const std::string& word) {
  HintSystem::HearOf(word, *this, [this](const std::string& kind) {
    // Compares addresses: a kind is its one entry in the register.
    return Register<ThingKind>::Find(kind) == assetType.operator->();
  });
}

// ---- for its kind

bool Assets::IsOn() const { return myAnimator && myAnimator->GetBool("activate"); }
void Assets::SetFlag(const std::string& name, bool on) const {
  if (myAnimator) myAnimator->SetBool(name, on);
}
void Assets::SetSpeed(float speed) const {
  if (myAnimator) myAnimator->speed = speed;
}

void Assets::Reverse(bool on) {
  // Noted before any return, so GoOnIfKept knows the direction even if nothing could be played.
  forwards = on;
  if (!myAnimator) return;
  if (!IsOn()) {
    if (!on) return;
    myAnimator->SetBool("activate", true);
    myAnimator->SetInt("animationIndex", 0);
    return;
  }
  const auto& states = on ? animationStates : reverseAnimationStates;
  if (states.empty() || (!on && myAnimator->state() == states[0])) return;
  float time = myAnimator->time();
  // Turns the time round to keep the pose: left at 0.25, the other clip starts at 0.75. From
  // either end it starts at 0.
  myAnimator->Play(states[0], time > 0 && time < 1 ? 1 - time : 0);
}

void Assets::ReverseUnlessKept(bool on) {
  // A break that is dropped here leaves forwards true, so GoOnIfKept has nothing to do.
  if (on || !keepActivated) Reverse(on);
}
void Assets::GoOnIfKept() {
  // Reverse sets forwards, so repeated calls send it only once.
  if (keepActivated && !forwards) Reverse(true);
}

void Assets::SwitchObject(size_t index, bool on) const {
  if (index < triggerObjects.size() && triggerObjects[index]) triggerObjects[index]->SetActive(on);
}

void Assets::TellChildren(bool on, const std::string& word) const {
  for (const Ref<Assets>& child : childAssets)
    if (child) child->ActivateAsset(on, word, nullptr);
}

void Assets::TakeLettersIn(bool forGood) {
  SetFlag("activate", true);
  // Without an entry for this object no letters are taken, but the flag above stays set.
  if (const WordCraft::Entry* entry = WordCraft::EntryOf(object()))
    WordCraft::Instance()->WordCraftAndParentToAnimationContainers(object(), entry->number(), 0,
                                                                   true, false, forGood);
}

void Assets::MakeWordPlain() const {
  if (Ref<WcToJustWordsSwitcher> switcher = object().GetBelow<WcToJustWordsSwitcher>())
    switcher->Run(switcher->KeepActivatedAndSwitchtoJustWordsAfterTime(kWordIsPlainAfter));
}

// ---- for clips

void Assets::Activate(bool condition) {
  if (myAnimator) myAnimator->SetBool("activate", condition);
}
void Assets::Trigger(const std::string& animationState) {
  if (myAnimator) myAnimator->SetTrigger(animationState);
}

void Assets::WaterToLow() { Hero::waterToLow = true; }
void Assets::WaterNotToLow() { Hero::waterToLow = false; }
void Assets::WaterFillingUp() { myClasses::TellFirst(object(), "WaterFillingUp", true); }
void Assets::WaterNotFillingUp() { myClasses::TellFirst(object(), "WaterFillingUp", false); }

void Assets::EmitParticles() { SetParticlesEmission(true); }
void Assets::StopParticlesEmition() { SetParticlesEmission(false); }
void Assets::SetParticlesEmission(bool on) {
  if (!particlesParent) return;
  // Only direct children are searched, neither the parent itself nor anything deeper.
  for (Object* child : particlesParent->object().children())
    if (Ref<ParticleSystem> particles = child->Get<ParticleSystem>()) particles->emission = on;
}
