// A chapter in which words can be spelled: letters are put where they are wanted, and the words are
// checked when the test says so.
#pragma once
#include <string_view>

#include "engine/storage/preferences.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "tests/playground.h"

// Notes how words drive it.
struct Thing : Assets {
  // The centre may be null, and is then noted as "-". Otherwise the name of its object stands
  // last, so a test can tell which letter the word was centred on.
  void ActivateAsset(bool condition, const std::string& word, Ref<Transform> center) override {
    Happens(object().name(), condition ? " on: " : " off: ", word, " ",
            center ? center->object().name() : "-");
  }
  BOOST_DESCRIBE_CLASS(Thing, (Assets), (), (), ())
};

struct WordStage : Playground {
  using Places = std::vector<vec2>;

  // The files are given before the Lexicon and the world are made, so that both find them. A test
  // that needs other words passes its own dictionary, one word to a line.
  explicit WordStage(std::string_view dictionary = "up\ndown\non\nsky\n") {
    Preferences::Open(folder_);
    Give("text/Dictionary/en-vantils.dict", std::string(dictionary));
    Give("text/Dictionary/en-US-antonyms.dic", "");
    Give("templates/light.json", R"({"Sonar": {}, "Animator": {}, "children": [
      {"name": "area", "CircleCollider": {"trigger": true, "radius": 3}}]})");
    Give("templates/world.json",
         R"({"name": "World", "tag": "world", "AudioSource": [{}, {}], "World": {},
      "WordCraft": {"goldenSonarPrefab": "light", "whiteSonarPrefab": "light"}})");
    Give("text/GoldenWords/goldenWords", "love\nfriend\nfriendship\nhope");
    Give("text/WhiteBubbleWords/whiteBubbleWords", "hide");
    Give("text/BadWords/badWords", "evil");
    Give("text/EasterEggs/EasterEggWords/heroReactions", "nope\naspire\nrun");
    Give("text/EasterEggs/EasterEggWords/heroTransforms", "fat\nhat");
    Give("text/EasterEggs/EasterEggWords/worldEasterEggs",
         "pen\nair = wind\nwind\nrasp\nrave\npast");
    Give("text/EasterEggs/easterEggPrefabs", "");
    // This is static and outlives the stage, so each stage puts in a fresh Lexicon rather than
    // going on with the last one's.
    Menu::mLexicon = std::make_shared<Lexicon>();
    MakeWorld();
  }

  // Calls Start by hand instead of waiting for a frame. After a further call `words` points to the
  // WordCraft of the newest world.
  void MakeWorld() {
    Ref<Object> object = Instantiate(Load<Template>("world"));
    object->Get<World>()->Start();
    words = object->Get<WordCraft>();
  }

  // Puts letters side by side, their middle at `center`.
  WordCraft::Letters Spell(std::string_view word, vec2 center) {
    WordCraft::Letters letters;
    for (char letter : word) letters.push_back(MakeLetter(letter));
    Move(letters, center);
    return letters;
  }
  static void Move(const WordCraft::Letters& letters, vec2 center) {
    // Three letters around x = 4 begin at 4 - 2 * 2 / 2 = 2 and stand at 2, 4 and 6. Without
    // letters the size minus one wraps round to a huge number, but the loop doesn't run then, so
    // `left` goes unused.
    float left = center.x - static_cast<float>(letters.size() - 1) * kWidth / 2;
    for (size_t i = 0; i < letters.size(); ++i)
      Move(*letters[i], {left + static_cast<float>(i) * kWidth, center.y});
  }
  // The body and the trigger are siblings below one owner, so neither carries the other along and
  // both have to be moved.
  static void Move(Letter& letter, vec2 to) {
    letter.masterTransform->SetPosition(to);
    letter.transform().SetPosition(to);
  }
  // Builds an owner with two children: the body, named after the character and holding the sprite,
  // and the trigger with the Letter itself, which is what tests get. Setup comes last, when the
  // Letter and its links to the body are in place.
  Ref<Letter> MakeLetter(char character) {
    std::string name(1, character);
    Ref<Object> owner = MakeObject("letter"), body = MakeObject(name, owner);
    MakeObject("letter_sprite", body);
    body->Add<LetterBehaviour>();
    Animator& animator = body->Add<Animator>();
    Letter& letter = MakeObject("02_letterTrigger", owner)->Add<Letter>();
    letter.object().Add<BoxCollider>().SetSize({1.7f, 1.6f});
    letter.thisLetter = name;
    letter.reconfigureTrigger = true;
    letter.masterTransform = &body->transform();
    letter.animator = animator;
    body->Get<LetterBehaviour>()->Setup();
    return &letter;
  }
  Ref<Thing> MakeThing(const char* name, vec2 at) {
    Ref<Object> object = MakeObject(name);
    object->transform().SetPosition(at);
    Thing& thing = object->Add<Thing>();
    thing.Start();
    return &thing;
  }

  // What letters show, and for which thing or plain word: "up shines for 0, on glows for 2, sky".
  template <class... Words>
  static std::string Marks(const Words&... words) {
    std::string all;
    for (const WordCraft::Letters& letters : {words...}) {
      std::string shown;
      for (const Ref<Letter>& letter : letters) {
        std::string now = Shown(*letter);
        // The marks of a run of letters are written once, behind its last letter, so they are
        // added when they change or a new word begins. If only the first letter of "up" shines for
        // 0, this gives "u shines for 0, p"; if both do, "up shines for 0".
        if (letter == letters[0] || now != shown) all += all.empty() ? "" : shown + ", ";
        all += letter->thisLetter;
        shown = now;
      }
      all += shown;
    }
    return all;
  }
  static std::string Shown(const Letter& letter) {
    std::string all;
    // An index of -1 means no mark. A letter with several shows them in the order of the calls
    // below.
    auto mark = [&all](const char* shows, int index) {
      if (index != -1) all += shows + std::to_string(index);
    };
    mark(" shines for ", letter.horizontalWCIndex);
    mark(" is too far from ", letter.horizontalWCToFarIndex);
    mark(" glows for ", letter.justWordsHorizontalIndex);
    return all;
  }

  static constexpr float kWidth = 2;  // from one letter to the next
  Ref<WordCraft> words;
};
