/*
 * Watches words turn into monsters: a check of the words takes the letters away and makes a
 * sleeping object, and over the next seconds the letters move into its slots, it wakes and they
 * disappear. The fixture writes small templates for the monsters, registers them as prefabs and
 * sets up a hero at the origin. The tests then read the newest entry in World's list of additional
 * objects through Built, at chosen moments of that course, or disturb it halfway. The prefabs have
 * to be created before the first check.
 */
#include "engine/animation/animator.h"
#include "game/foundation/special_prefabs.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/lie.h"
#include "game/world/simple_animation_events.h"
#include "tests/game/words/word_stage.h"

namespace {

struct MonsterWordsTest : WordStage {
  using Letters = WordCraft::Letters;

  MonsterWordsTest() {
    Give("animations/figure.json",
         R"({"parameters": {"mirrowed": false, "buildUp": false}, "states": {"standing": {}}})");
    // The three letter slots are 3 above the middle of the monster, at -1, 0 and 1, which is where
    // the letters are expected later on.
    Give("templates/monsters/lie.json", R"({
      "name": "Lie_Monster_WC", "Body": {"kinematic": true}, "CircleCollider": {},
      "Lie": {"lieAnimatedLetters": ["0", "1", "2"], "justMonsterSprites": "sprites"},
      "Animator": {"controller": "figure"},
      "children": [{"name": "sprites"}, {"name": "0", "position": [-1, 3]},
                   {"name": "1", "position": [0, 3]}, {"name": "2", "position": [1, 3]}]})");
    Give("templates/build_ups.json", R"({
      "MonsterBuildUp": {"buildUpLetters": ["slot", "slot", "slot", "slot"]},
      "SimpleAnimationEvents": {}, "Animator": {"controller": "figure"},
      "children": [{"name": "slot"}],
      "columns": ["name"],
      "rows": {"hate": ["HATE_BUILDUP"], "doom": ["DOOM_BUILDUP"], "fear": ["FEAR_BUILDUP"]}})");
    Give("templates/monsters/doom_build_up.json", R"({"template": "build_ups/doom"})");
    Give("templates/monsters/hate_build_up.json", R"({"template": "build_ups/hate"})");
    Give("templates/monsters/fear_build_up.json", R"({"template": "build_ups/fear"})");
    auto& prefabs = MakeObject("prefabs")->Add<SpecialPrefabs>();
    for (const char* monster : {"monsters/lie", "monsters/hate_build_up", "monsters/doom_build_up",
                                "monsters/fear_build_up"})
      prefabs.monsterPrefabs.push_back(Load<Template>(monster));
    prefabs.Create();

    // The list is static and would still hold what an earlier test built, which Built would then
    // take for its own.
    World::destroyOnDeathAdditionalGameObjects.clear();
    hero = MakeObject("hero")->Add<HeroController>();
    World::hero = hero->object();
    World::myHeroController = hero;
  }

  // Rounded and not cut off, since the quotient may come out just below a whole number and a frame
  // would be lost.
  void Play(float seconds) { Frames(static_cast<int>(std::lround(seconds / Time::kStep))); }
  // What was built for the word, even while it sleeps.
  static Ref<Object> Built() {
    List<Ref<Object>>& built = World::destroyOnDeathAdditionalGameObjects;
    return built.empty() ? nullptr : built[built.size() - 1];
  }

  Ref<HeroController> hero;
};

TEST_F(MonsterWordsTest, ALieComesToLifeInPlaceOfItsWord) {
  Letters letters = Spell("lie", {20, 0});
  words->CheckWordCrafts();
  // The letters are out of the segment's list as soon as the monster is made, long before it
  // wakes, so no later check can read the word again.
  EXPECT_TRUE(WordCraft::segmentLetters.empty());
  ASSERT_TRUE(Built());
  EXPECT_EQ(vec2(Built()->transform().position()), vec2(20, -0.8f));
  EXPECT_FALSE(Built()->active());

  Play(1.3f);
  // The monster stands at (20, -0.8) and its last slot is at (1, 3), which makes (21, 2.2).
  EXPECT_EQ(vec2(letters[2]->masterTransform->position()), vec2(21, 2.2f)) << "in its slot";
  EXPECT_FALSE(Built()->active());
  // 1.5 seconds have gone by since the check: the body appears and the sprites of the letters go
  // in the same stretch.
  Play(0.2f);
  EXPECT_TRUE(Built()->Child("sprites")->active());
  EXPECT_TRUE(Built()->Get<Animator>()->GetBool("buildUp"));
  EXPECT_FALSE(letters[0]->letterBehaviour->letterSprite->active());
  Play(0.7f);
  EXPECT_FALSE(Built()->Get<Body>()->kinematic) << "it stands on its own feet";
  Play(1.2f);
  EXPECT_EQ(Built()->tag(), "lie_monster");
  EXPECT_EQ(letters[0]->masterTransform->position(), vec3(0));
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(MonsterWordsTest, ALieComesToLifeRightBesideWhatItCouldTurnOver) {
  Give("text/opposites", "up - down");
  words->mLexicon = std::make_shared<Lexicon>("Dictionary/en-vantils.dict", "opposites");
  // "up" has an opposite in the list given above and "sky" has none, so "lie" wakes beside the
  // first, on either side, and "skylie" remains one row.
  for (auto [row, wakes] : {std::pair("uplie", true), {"lieup", true}, {"skylie", false}}) {
    // Built returns the newest entry, so a monster from the row before would hide that this one
    // made none.
    World::destroyOnDeathAdditionalGameObjects.clear();
    Letters letters = Spell(row, {20, 0});
    words->CheckWordCrafts();
    EXPECT_EQ(static_cast<bool>(Built()), wakes) << row;
    // The first check took "lie" out of the row. It needs a second one to read the letters that
    // remain as a word of their own.
    words->CheckWordCrafts();
    EXPECT_NE(WordCraft::GetHWCI(wakes ? "up" : row), -1) << "what is left is read again";
    // Out of the way, or the next row would be laid on top of these letters.
    Move(letters, {20, 500});
  }
}

TEST_F(MonsterWordsTest, ALieFallsApartWhenItLosesALetter) {
  Letters letters = Spell("lie", {20, 0});
  words->CheckWordCrafts();
  Play(1);
  // Otherwise the letter could come back and complete the word again, and the count of two at the
  // end would not hold.
  letters[2]->letterBehaviour->doNotRespawn = true;
  letters[2]->letterBehaviour->DestroyLetter(2, "destroy");
  // This ends 1.5 seconds after the check, when an undisturbed lie would be awake.
  Play(0.5f);
  EXPECT_FALSE(Built()->active());
  // The destroyed letter is still counted at first, because it takes a while to vanish; three
  // seconds later two are left.
  EXPECT_EQ(WordCraft::segmentLetters.size(), 3u);
  EXPECT_FALSE(letters[0]->letterBehaviour->taken);
  EXPECT_EQ(letters[0]->masterTransform->object().layer(), World::letter);
  Play(3);
  EXPECT_EQ(World::destroyOnDeathAdditionalGameObjects.size(), 1) << "it is not built again";
  EXPECT_EQ(WordCraft::segmentLetters.size(), 2u);
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(MonsterWordsTest, TheOthersLookAtTheHero) {
  struct {
    const char* word;
    float x;
    vec2 place;
    // The hero is at 0. A word at 20 has him on its left and is mirrored, one at -20 is not;
    // "hate" at 20 stays as it is.
    bool mirrored;
  } cases[] = {
      {"doom", 20, {20, -0.8f}, true},  // beside its second letter, on the ground
      {"doom", -20, {-20, -0.8f}, false},
      {"fear", 20, {20, -0.8f}, true},
      {"hate", 20, {21, -0.8f}, false},  // never turns
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join(c.word, " at ", c.x));
    Spell(c.word, {c.x, 0});
    words->CheckWordCrafts();
    EXPECT_EQ(vec2(Built()->transform().position()), c.place);
    Play(1.5f);
    EXPECT_TRUE(Built()->active());
    EXPECT_EQ(Built()->Get<Animator>()->GetBool("mirrowed"), c.mirrored);
    // The flag must agree with the animator, as both are set from the same look at the hero.
    EXPECT_EQ(Built()->Get<SimpleAnimationEvents>()->mirrowedInstantiation, c.mirrored);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(MonsterWordsTest, SomeWordsStayWords) {
  Letters letters = Spell("lie", {0, 0});
  struct {
    const char* because;
    std::function<void(bool)> set;
  } cases[] = {
      {"the hero carries one of its letters",
       [&](bool on) { World::letterLifted = on ? letters[2]->masterTransform : nullptr; }},
      {"a letter refuses",
       [&](bool on) { letters[1]->letterBehaviour->monsterCraftingLocked = on; }},
      {"words are hunted, not built",
       [](bool on) {
         Menu::mMiniGame = on;
         Menu::mMiniGameSceneIndex = 1;
       }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.because);
    c.set(true);
    words->CheckWordCrafts();
    EXPECT_FALSE(Built());
    // Lifted without a check in between, so that the word is still unbuilt when the next reason is
    // tried.
    c.set(false);
  }
  Ref<Letter> taken = MakeLetter('f');
  // Five above the row, the letter belongs to no part of "lie", so carrying it must not hold the
  // word back as carrying its last letter did.
  Move(*taken, {0, 5});
  World::letterLifted = taken->masterTransform;
  words->CheckWordCrafts();
  EXPECT_TRUE(Built()) << "what he has taken off it is no part of it";
  World::letterLifted = nullptr;
}

TEST_F(MonsterWordsTest, TheHeroMayDieMeanwhile) {
  Spell("lie", {0, 0});
  Spell("fear", {40, 0});
  words->CheckWordCrafts();
  for (const Ref<Object>& built : World::destroyOnDeathAdditionalGameObjects) Destroy(built);
  // Longer than the 3.4 seconds a lie takes to finish, so each later step finds its monster gone.
  // None of them may report a fault.
  Play(4);
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
