// What words do to a turret: they are its target, or it overlooks the hero, or it breaks down.
#include "game/machines/turret.h"
#include "game/platform/vellix_achievement.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

namespace {

using Words = std::vector<std::string_view>;
const Words kTargets{"prey", "mark", "target"};
const Words kOverlooks{"ignore", "stealth", "evade", "hide", "avoid"};
const Words kBreaks{"error", "irritate", "distract", "glitch", "failure",
                    "jam",   "stall",    "disable",  "damage", "deactivate"};

bool IsOneOf(const Words& words, const std::string& word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// It aims at the letter in the middle, for as long as the word stands.
Ref<Transform> MiddleOf(int hWcI) {
  if (hWcI == -1 || !WordCraft::DoesIndexStillExist(hWcI)) return nullptr;
  const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[hWcI];
  return letters[letters.size() / 2]->masterTransform;
}

void React(Assets& asset, bool on, const std::string& word) {
  Ref<Shoot> turret = asset.object().GetBelow<Shoot>();
  if (IsOneOf(kTargets, word)) {
    turret->target = on ? MiddleOf(asset.hWcI) : nullptr;
    VellixAchievement::UnlockTarget();
  } else if (IsOneOf(kOverlooks, word)) {
    turret->ignore = on;
  } else if (IsOneOf(kBreaks, word)) {
    turret->error = on;
    asset.SetFlag("error", on);
    asset.SetFlag(word, on);  // its clip may have something for just this one
  } else if (on) {
    asset.myAnimator->SetTrigger(word);  // what it has for others it shows once
  }
}

const Register<ThingKind> kind{{"turret", {.act = React, .flag = "error"}}};

}  // namespace
