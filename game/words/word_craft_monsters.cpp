// Words that turn into monsters. Their letters glide into the figure that the word becomes, and are
// parked out of sight when it comes to life.
#include "engine/animation/animator.h"
#include "game/environment/moving_platform_parenting.h"
#include "game/foundation/special_prefabs.h"
#include "game/monsters/hate_monster.h"
#include "game/monsters/lie.h"
#include "game/monsters/monster_build_up.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/simple_animation_events.h"

namespace {

constexpr float kGlideSpeed = 2;         // share of the way, a second
constexpr float kComesToLife = 1.4f;     // seconds after the word was found
constexpr float kLettersParked = 1.8f;   // and from then on: letters,
constexpr float kLieStands = 0.62f;      // the Lie's first step,
constexpr float kLieIsKnown = 1.6f;      // the tag by which others know it,
constexpr float kHateIsReleased = 3.2f;  // and, after that, who had to wait for it
constexpr float kMonsterColor = 0.5f;
constexpr int kWordHunter = 1;

// Where a monster stands: beside one letter of its word, in half heights of it above its middle.
struct Monster {
  const char *word, *source;
  int letter;
  float aside, above;
  bool looksAtHero;
};
constexpr Monster kMonsters[] = {
    {"lie", "Lie_Monster_WC", 1, 0, -1, false},
    {"hate", "HATE_BUILDUP", 2, 0, 1, false},
    {"doom", "DOOM_BUILDUP", 1, 1, -1, true},
    {"fear", "FEAR_BUILDUP", 1, 1, 0, true},
};

// It sleeps until its letters have reached it.
Ref<Object> MakeSleeping(const Monster& monster, const WordCraft::Letters& letters) {
  const LetterBehaviour& beside = *letters[monster.letter]->letterBehaviour;
  vec3 offset(monster.aside, monster.above * beside.halfscale.y, 0);
  Ref<Object> made = InstantiateInactive(SpecialPrefabs::Named(monster.source),
                                         beside.transform().position() + offset);
  if (!made) return nullptr;
  World::destroyOnDeathAdditionalGameObjects.push_back(made);
  if (Ref<MovingPlatformParenting> rider = made->Get<MovingPlatformParenting>())
    rider->IniTialize();
  return made;
}

void Glide(const WordCraft::Letters& letters, const std::vector<Ref<Transform>>& places) {
  for (size_t i = 0; i < letters.size(); ++i)
    letters[i]->letterBehaviour->LerpToDefinedPosition(places.at(i), kGlideSpeed);
}

// Monsters of hate know of a Lie that comes to life; none: it is done.
void TellHate(Ref<Object> lie) {
  for (const Ref<Object>& object : FindAllTagged("monster"))
    if (Ref<HateMonster> hate = object->Get<HateMonster>()) {
      hate->buildingLie = static_cast<bool>(lie);
      if (lie) hate->BuildingLieEvent(lie);
    }
}

bool IsWhole(const WordCraft::Letters& letters) {
  return std::all_of(letters.begin(), letters.end(), [](const Ref<Letter>& letter) {
    return letter && !letter->letterBehaviour->letterDestroyed;
  });
}

// Back into play, as if the word had never been found.
void Release(Letter& letter) {
  LetterBehaviour& body = *letter.letterBehaviour;
  body.SetBuildingLieFailed(true);
  body.SetShouldBePartOfLie(false);
  letter.fixedLetter = body.absoluteFixed = body.forceKinematic = body.buildingMonster = false;
  body.object().SetLayer(World::letter);
  letter.WcTriggerEnabled(true);
  letter.letterActive = !body.letterDestroyed;  // a broken one must not spell the word again
  letter.addLetterToWc = true;
  letter.AddLetterToWC();
}

}  // namespace

bool WordCraft::TransformerWordcraft(const std::string& wordCraft) {
  return wordCraft == "rain" ||
         std::any_of(std::begin(kMonsters), std::end(kMonsters),
                     [&wordCraft](const Monster& monster) { return wordCraft == monster.word; });
}

void WordCraft::BuildMonster(const std::string& wordCraft, int hWcI) {
  if (Menu::mMiniGame && Menu::mMiniGameSceneIndex == kWordHunter) return;
  const Letters letters = horizontalWordsLetters[hWcI];
  if (std::any_of(letters.begin(), letters.end(), [](const Ref<Letter>& letter) {
        return letter->letterBehaviour->monsterCraftingLocked;
      }))
    return;
  auto monster = std::find_if(std::begin(kMonsters), std::end(kMonsters),
                              [&wordCraft](const Monster& m) { return wordCraft == m.word; });
  if (monster == std::end(kMonsters)) return;
  Ref<Object> made = MakeSleeping(*monster, letters);
  if (!made) return;

  WordcraftMonsterLetters(letters, hWcI);
  if (Ref<Lie> lie = made->Get<Lie>()) {
    TellHate(made);
    Glide(letters, lie->lieAnimatedLetters);
    Run(ActivateLie(lie, letters));
  } else {
    Glide(letters, made->Get<MonsterBuildUp>()->buildUpLetters);
    Run(ActivateBuildUp(made, letters, monster->looksAtHero));
  }
  RemoveLettersFromWordCraft(hWcI, false, 0, true);
}

void WordCraft::WordcraftMonsterLetters(const Letters& monsterLetters, int hWcI) {
  DefineSpecialLetterWordCraftIndex(monsterLetters, specialWcIndex, true);
  for (const Ref<Letter>& letter : monsterLetters)
    if (letter->horizontalWCToFarIndex != -1 || letter->justWordsHorizontalIndex != -1)
      ResetLetter(*letter, "justWord");
  AnimateLetters(monsterLetters, "activate", kMonsterColor, false);
  PlayWordCraftSound("light", WordCenter(hWcI));
}

// The Lie needs its letters until it lives: if one is destroyed before, there will be no Lie.
Routine WordCraft::ActivateLie(Ref<Lie> lieScript, Letters lieLetters) {
  lieScript->justMonsterSprites->SetActive(false);
  for (const Ref<Letter>& letter : lieLetters) {
    letter->letterBehaviour->SetBuildingLieFailed(false);
    letter->letterBehaviour->SetShouldBePartOfLie(true);
  }
  co_await Seconds(kComesToLife);
  if (lieScript) lieScript->object().SetActive(true);
  co_await EndOfFrame();
  if (lieScript && IsWhole(lieLetters)) {
    HideLetters(lieLetters);
    lieScript->enableColliders = false;
    lieScript->MakeKinematic();
    lieScript->GoToBuildUp();
    if (!lieScript->lieDied) lieScript->justMonsterSprites->SetActive(true);
    lieScript->Run(lieScript->EnableAllColliders(true, kLieStands, false));
    co_await Seconds(kLieIsKnown);
    if (lieScript) lieScript->object().SetTag("lie_monster");
    co_await Seconds(kHateIsReleased);
  } else if (lieScript) {
    lieScript->object().SetActive(false);
    for (const Ref<Letter>& letter : lieLetters)
      if (letter) {
        Run(ResetAllAnimations(letter, 0));
        Release(*letter);
      }
  }
  TellHate(nullptr);
}

Routine WordCraft::ActivateBuildUp(Ref<Object> monsterBuildUp, Letters wsletters,
                                   bool hasMirrowedBuildUp) {
  co_await Seconds(kComesToLife);
  if (!monsterBuildUp) co_return;  // the hero died meanwhile
  monsterBuildUp->SetActive(true);
  HideLetters(wsletters);

  Ref<Hero> hero = World::myHeroController;
  bool mirrored = hasMirrowedBuildUp && hero &&
                  monsterBuildUp->transform().position().x > hero->transform().position().x;
  Ref<SimpleAnimationEvents> events = monsterBuildUp->GetBelow<SimpleAnimationEvents>();
  events->doNotReplaceInstantiationAsset = true;
  if (!mirrored) co_return;
  events->mirrowedInstantiation = true;
  for (const Ref<Animator>& animator : monsterBuildUp->GetAllBelow<Animator>())
    animator->SetBool("mirrowed", true);
}

void WordCraft::HideLetters(const Letters& letters) {
  for (const Ref<Letter>& letter : letters) {
    if (!letter) continue;
    Ref<LetterBehaviour> body = letter->letterBehaviour;
    Run(ResetAllAnimations(letter, 0));
    Run(body->EnableLetterSprite(false, 0));
    Run(EnableLetterColliders(body, false, 0));
    Run(PositionToZero(letter, kLettersParked));
  }
}
