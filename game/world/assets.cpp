#include "game/world/assets.h"

#include "engine/graphics/particles.h"
#include "game/flow/menu.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/ui/vellix_achievement.h"
#include "game/words/word_list.h"

COMPONENTS(Assets);

void Assets::SetWCList(const std::string& assetName, const std::string& words) {
  mName = assetName;
  for (std::string_view word : Split(words, "-")) mVersatileWords.emplace_back(word);
}

void Assets::Start() {
  if (!myAnimator && assetType != multiple && assetType != shoot_machine)
    myAnimator = myClasses::AnimationManager::GetMainAnimator(object());
  if (assetType != multiple && assetType != shoot_machine) Activate(isActivatedAtStart);
  BeginKind();
}

void Assets::ActivateAsset(bool condition, const std::string& wordCraft, Ref<Transform>) {
  if (condition && assetType != wcs_as_bools && !(Menu::IsIn(2, 8) && wordCraft == "close"))
    CheckAchivement(wordCraft);
  ActAsKind(condition, wordCraft);
}

void Assets::CheckAchivement(const std::string& word) {
  bool counts =
      std::find(mVersatileWords.begin(), mVersatileWords.end(), word) != mVersatileWords.end();
  if (mVersatileWords.size() > 1 && counts)
    VellixAchievement::SolvedPuzzle(mName, Menu::chapterNumber, Menu::segmentNumber, word);
}

void Assets::Frame() { ContinueKind(); }

// ---- for clips

void Assets::Activate(bool condition) {
  if (myAnimator) myAnimator->SetBool("activate", condition);
}
void Assets::Trigger(const std::string& animationState) {
  if (myAnimator) myAnimator->SetTrigger(animationState);
}

void Assets::WaterToLow() { HeroController::waterToLow = true; }
void Assets::WaterNotToLow() { HeroController::waterToLow = false; }
void Assets::WaterFillingUp() { myClasses::TellFirst(object(), "WaterFillingUp", true); }
void Assets::WaterNotFillingUp() { myClasses::TellFirst(object(), "WaterFillingUp", false); }

void Assets::EmitParticles() { SetParticlesEmission(true); }
void Assets::StopParticlesEmition() { SetParticlesEmission(false); }
void Assets::SetParticlesEmission(bool on) {
  if (!particlesParent) return;
  for (Object* child : particlesParent->object().children())
    if (Ref<ParticleSystem> particles = child->Get<ParticleSystem>()) particles->emission = on;
}
