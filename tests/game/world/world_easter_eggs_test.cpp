/*
 * Spells hidden words with real letters above a bare ground and watches what the easter egg script
 * makes of them. The number of objects in the whole world is the main measure: it grows when a
 * word brings something in, and has to return to its old value once the word is broken, its time
 * is over and the letters are destroyed.
 */
#include "game/world/world_easter_eggs.h"

#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

// With the game's own letters and pictures.
struct WorldEasterEggsTest : Playground {
  using Letters = std::vector<Ref<Letter>>;

  WorldEasterEggsTest() {
    Resources::SetRoot("content");
    Project::Open();
    Physics::Open();
    Instantiate(Load<Template>("world"));
    Ref<Object> camera = MakeObject("camera");
    camera->Add<Camera>().main = true;
    Ref<Object> ground = MakeObject("ground");
    ground->SetLayer(World::ground);
    ground->Add<BoxCollider>().SetSize({200, 2});
    Ref<Object> hero = MakeObject("hero");
    hero->transform().SetPosition({8, 3, 0});
    World::hero = hero;
    Play(0.1f);
  }

  // The cast drops a remainder, so the time is rounded down to whole steps.
  void Play(float seconds) { Frames(static_cast<int>(seconds / Time::kStep)); }

  // Lays the letters side by side from left to right. A letter's width is known only once it
  // exists, so each is made at a provisional place, then x moves on by half its width plus 0.1,
  // the letter is set there, and x moves on by the same again. Neighbouring bodies thus end up 0.2
  // apart.
  static Letters Spell(const std::string& word) {
    Letters letters;
    float x = -static_cast<float>(word.size());
    for (char character : word) {
      Ref<Object> letter =
          Instantiate(World::LetterPrefab(std::string(1, character)), {x, 1.9f, 0});
      letters.push_back(letter->GetBelow<Letter>());
      x += letter->Child("letter_body")->Get<Collider>()->bounds().size().x / 2 + 0.1f;
      letter->transform().SetPosition({x, 1.9f, 0});
      x += letter->Child("letter_body")->Get<Collider>()->bounds().size().x / 2 + 0.1f;
    }
    return letters;
  }

  // Counting from all roots finds a leftover without knowing its name.
  static int Objects() {
    int count = 0;
    for (Object* root : object_search::Roots())
      object_search::Walk(*root, Include::Everything, [&count](const Object&) {
        ++count;
        return false;
      });
    return count;
  }
};

TEST_F(WorldEasterEggsTest, EveryHiddenWordMakesTheWorldReactAndLeavesNothingBehind) {
  WorldEasterEggs& eggs = *WordCraft::worldEasterEggsScript;
  int before = Objects();
  for (int egg = 0; egg <= WordCraft::worldEasterEggWords.IndexOf("lawn"); ++egg) {
    const std::string& word = WordCraft::worldEasterEggWords[egg];
    SCOPED_TRACE(word);
    Letters letters = Spell(word);
    Play(0.1f);
    // Taken once the letters are there, so that they don't pass for the reaction themselves.
    int with_letters = Objects();
    Play(1.2f);
    bool sleeps = letters[0]->animator->GetBool("easterEgg_word_craft");
    // Not every word adds an object: some only set the letters' animation or raise pasts, so one
    // sign of the three is enough.
    EXPECT_TRUE(Objects() > with_letters || sleeps || eggs.pasts > 0);

    // Moving the second letter 40 units away breaks the word, and nine seconds let what it began
    // run out.
    letters[1]->masterTransform->Translate({-40, 0});
    Play(9);
    EXPECT_TRUE(eggs.easterEggObjects.empty() && eggs.letterLists.empty() && eggs.pasts == 0);
    for (const Ref<Letter>& letter : letters) Destroy(letter->object().parent());
    // The list outlives the round, so entries of this word would be carried into the next one.
    World::destroyOnDeathAdditionalGameObjects.clear();
    Play(0.1f);
    EXPECT_EQ(Objects(), before);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(WorldEasterEggsTest, ADeathTakesAllOfItAndTheWordWorksAgain) {
  WorldEasterEggs& eggs = *WordCraft::worldEasterEggsScript;
  for (const char* word : {"ivy", "pen", "slime"}) {
    SCOPED_TRACE(word);
    Letters letters = Spell(word);
    Play(6);
    int egg = WordCraft::worldEasterEggWords.IndexOf(word);
    // An egg can be entered in either of the two containers, under its index in the list of words.
    auto works = [&eggs, egg] {
      return eggs.easterEggObjects.contains(egg) || eggs.letterLists.contains(egg);
    };
    EXPECT_TRUE(works());
    int with = Objects();
    eggs.DestroyAllEasterEggs();
    // The letters still lie there spelled. With the bools reset as well, the same word can begin
    // again without being laid anew.
    WordCraft::ResetEasterEggsActivationBools();
    EXPECT_FALSE(works());
    Play(6);
    EXPECT_TRUE(works());
    EXPECT_LE(Objects(), with) << "nothing is there twice";
    for (const Ref<Letter>& letter : letters) Destroy(letter->object().parent());
    Play(9);
  }
}

TEST_F(WorldEasterEggsTest, StayWhereTheyAreWhenAThingTakesTheirLettersIn) {
  for (const char* word : {"pen", "wind", "rasp"}) {
    SCOPED_TRACE(word);
    int before = Objects();
    Letters letters = Spell(word);
    Play(1);
    const Letter& last = *letters.back();
    // The one child of the last letter is what the word has hung there; the test follows it from
    // here on.
    ASSERT_EQ(last.object().children().size(), 1);
    Ref<Object> hung = last.object().Child(0);
    vec3 place = hung->transform().position();
    WordCraft::Instance()->RemoveLettersFromWordCraft(last.horizontalListIndex, false, 0, false);
    // The letter is moved far up once the word has lost its letters. If the hung object were still
    // attached to it, its place would change too.
    last.letterBehaviour->transform().Translate({0, 30});
    Play(0.1f);
    ASSERT_TRUE(hung);
    EXPECT_EQ(hung->transform().position(), place);
    Play(9);
    for (const Ref<Letter>& letter : letters) Destroy(letter->object().parent());
    Play(0.1f);
    EXPECT_EQ(Objects(), before) << "and they go in their time";
  }
}

}  // namespace
