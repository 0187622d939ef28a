/*
 * Covers how found words are matched to the things that wait for them: which word drives a thing,
 * how far it reaches, what becomes of copies, which marks the letters bear and which finds are
 * remembered. ConfigureSegment pairs entries such as "up-down" with objects by their number and
 * lists plain words apart. A test then lays letters with Spell, and Check reads the words once and
 * returns what the things were told since the last look. Most rules show in two places, that text
 * and the marks on the letters, so both are compared. Each Check uses up its messages, so the
 * order of calls matters.
 */
#include "game/words/word_craft.h"
#include "engine/animation/controller.h"
#include "game/play/rules.h"

#include "engine/storage/preferences.h"
#include "game/foundation/special_prefabs.h"
#include "game/sound/audio_mixer.h"
#include "game/words/sonar.h"
#include "game/words/word_switches.h"
#include "game/world/world_triggers.h"
#include "tests/engine/sound/wav.h"
#include "tests/game/words/word_stage.h"

namespace {

struct WordCraftTest : WordStage {
  // One thing at the origin that waits for these words.
  void WaitFor(const std::string& entry) {
    lift = MakeThing("lift", {0, 0});
    WordCraft::ConfigureSegment({entry}, {Ref<Object>(lift->object())}, {});
  }
  std::string Check() {
    words->CheckWordCrafts();
    return Take();
  }
  Ref<Thing> lift;
};

TEST_F(WordCraftTest, AWordDrivesItsThingWhileItStandsNearEnough) {
  WaitFor("up-down");
  auto up = Spell("up", {25, 0});
  EXPECT_EQ(Check(), "lift on: up p\n");
  // The number is that of the entry that waits for the word, not of the word among those that were
  // found.
  EXPECT_EQ(Marks(up), "up shines for 0");
  EXPECT_EQ(Check(), "") << "it is told once";

  Move(up, {25.01f, 0});
  // The message ends in p here because the word is whole and merely out of reach. When a letter is
  // taken away, as below, it ends in a dash.
  EXPECT_EQ(Check(), "lift off: up p\n");
  EXPECT_EQ(Marks(up), "up is too far from 0");
  // 15 across and 20 up are 25 in a straight line, so the word is at the limit again.
  Move(up, {15, 20});
  EXPECT_EQ(Check(), "lift on: up p\n");

  // While time stands still the broken word is left as it was, and the change is told by the first
  // check after that.
  Time::SetScale(0);
  Move(*up[1], {40, 0});
  EXPECT_EQ(Check(), "") << "nothing changes while time stands still";
  Time::SetScale(1);
  EXPECT_EQ(Check(), "lift off: up -\n");
  EXPECT_EQ(Marks(up), "up");

  // The word is whole again but out of reach from its first moment. It never drove the lift, so
  // there is nothing to switch off.
  Move(up, {30, 0});
  EXPECT_EQ(Check(), "") << "too far from the beginning";
  EXPECT_EQ(Marks(up), "up is too far from 0");

  Move(up, {15, 0});
  EXPECT_EQ(Check(), "lift on: up p\n");
  up[0]->object().SetActive(false);
  EXPECT_EQ(Check(), "lift off: up -\n") << "half of it isn't there any more";
}

TEST_F(WordCraftTest, StraysThatTouchAWordDoItNoHarm) {
  WaitFor("hope-rope");
  WordCraft::strays = "rh";
  // Both words are wanted, so a stray at the edge must be dropped and not read into the other one:
  // "rhope" is "hope" and "hrope" is "rope". An "a" is no stray and spoils the row, and strays
  // alone are no word.
  for (auto [row, tells] : {std::pair("rhope", "hope p"),
                            {"hrope", "rope p"},
                            {"ropeh", "rope p"},
                            {"ahope", ""},
                            {"rh", ""}}) {
    auto letters = Spell(row, {0, 0});
    const std::string told = Check();
    EXPECT_EQ(told, *tells ? Log::Join("lift on: ", tells, "\n") : "") << row;
    // Taken away and checked, so that the message about its end doesn't turn up in the next round.
    Move(letters, {0, 500});
    Check();
  }
  // The "h" could be dropped as a stray here too, which would leave "air". As no thing wants that,
  // the longer word stands.
  Spell("hair", {0, 0});
  Check();
  EXPECT_NE(WordCraft::GetHWCI("hair"), -1) << "nobody waits for AIR, which is a hidden word";
}

TEST_F(WordCraftTest, AThingThatHasNotBegunYetHearsOfItsWordLater) {
  Spell("up", {5, 0});
  Ref<Object> object = MakeObject("door");
  // Added by hand and not through MakeThing, so that it has not started until Start is called
  // below. The word is kept for it meanwhile and not lost.
  Thing& door = object->Add<Thing>();
  WordCraft::ConfigureSegment({"up"}, {object}, {});
  EXPECT_EQ(Check(), "") << "its beginning would undo what the word did";
  door.Start();
  EXPECT_EQ(Check(), "door on: up p\n");
}

TEST_F(WordCraftTest, OfTwoWordsTheNearerOneDrivesTheThing) {
  WaitFor("up-down");
  auto down = Spell("down", {-12, 0}), up = Spell("up", {15, 0});
  Check();
  // Both are within 25, and 12 is nearer than 15. The second word keeps quiet and bears no mark.
  EXPECT_EQ(Marks(down, up), "down shines for 0, up");
  Move(up, {13, 0});
  EXPECT_EQ(Check(), "") << "still farther away";
  // At 10 it is nearer than the other at 12. The old word is switched off before the new one is
  // switched on.
  Move(up, {10, 0});
  EXPECT_EQ(Check(), "lift off: down -\nlift on: up p\n");
  EXPECT_EQ(Marks(down, up), "down, up shines for 0");
  Spell("on", {-20, 5});  // another word comes first now, so "up" gets a new number
  // The numbers of the words have shifted, but the lift must still know its word. Comparing by
  // number alone would switch it off and on again.
  EXPECT_EQ(Check(), "");
  Move(*up[0], {40, 0});
  EXPECT_EQ(Check(), "lift off: up -\nlift on: down w\n");
}

TEST_F(WordCraftTest, ASecondCopyIsDestroyed) {
  WaitFor("up");
  auto first = Spell("up", {10, 0});
  Check();
  // The copy comes later, and that decides. Its distance of 5 against 10 does not help it.
  auto copy = Spell("up", {-5, 0});  // even if it is nearer
  EXPECT_EQ(Check(), "");
  EXPECT_FALSE(first[0]->letterBehaviour->letterDestroyed);
  EXPECT_TRUE(copy[0]->letterBehaviour->letterDestroyed);
  // Two of the four letters are left; the broken ones are out of the list at once.
  EXPECT_EQ(WordCraft::segmentLetters.size(), 2u);
  EXPECT_EQ(Check(), "lift off: up -\nlift on: up p\n") << "the one that is left counts anew";
  EXPECT_EQ(Check(), "");

  // The same word from other letters takes the place of a broken one.
  Move(first, {10, 50});
  // This letter can never again be part of a word, so the pair that follows is a replacement and
  // not a copy, and nothing may break.
  first[0]->RemoveFromWCForEver();
  auto other = Spell("up", {10, 0});
  EXPECT_EQ(Check(), "lift off: up -\nlift on: up p\n");
  EXPECT_FALSE(other[0]->letterBehaviour->letterDestroyed);
}

TEST_F(WordCraftTest, SignsDriveNothingUntilTheyAreMadeWholeAndNeverBreak) {
  auto carve = [](const WordCraft::Letters& letters) {
    for (const Ref<Letter>& letter : letters)
      letter->specialDescription = LetterPart::absolute_fixed;
  };
  auto breaks = [](const WordCraft::Letters& letters) {
    return std::ranges::any_of(letters,
                               [](auto& l) { return l->letterBehaviour->letterDestroyed; });
  };
  WaitFor("up");
  // Two words are made of fixed letters. One is complete from the beginning and drives nothing;
  // the other lacks its first letter, which is loose, and counts once he puts it back.
  auto scenery = Spell("up", {-5, 0}), sign = Spell("up", {-15, 0});
  carve(scenery);
  carve({sign[1]});
  Move(*sign[0], {-15, 50});
  EXPECT_EQ(Check(), "");
  auto loose = Spell("up", {10, 0});
  EXPECT_EQ(Check(), "lift on: up p\n");
  // Back in its place, the letter makes the sign a second "up" while the loose one is at work.
  // Neither breaks: the sign never does, and the loose one was there first.
  Move(*sign[0], {-16, 0});
  EXPECT_EQ(Check(), "");
  EXPECT_FALSE(breaks(scenery) || breaks(sign) || breaks(loose));

  Move(*loose[0], {10, 50});
  EXPECT_EQ(Check(), "lift off: up -\nlift on: up p\n") << "the sign takes over";
  Move(loose, {10, 0});
  Check();
  // Now the sign was at work when the loose word came back, so it is the loose one that counts as
  // the copy.
  EXPECT_TRUE(breaks(loose));
  EXPECT_FALSE(breaks(sign));
}

TEST_F(WordCraftTest, AWordInReachWinsOverOneThatIsTooFarAway) {
  WaitFor("up-down");
  auto far = Spell("up", {40, 0});
  // Out of reach at 40, it holds the entry without driving anything. That is why the nearer copy
  // at 5 may take its place, and the older word breaks instead.
  EXPECT_EQ(Check(), "") << "it never worked, so nothing stops";
  auto up = Spell("up", {5, 0});
  EXPECT_EQ(Check(), "lift on: up p\n") << "a copy";
  EXPECT_FALSE(up[0]->letterBehaviour->letterDestroyed);
  EXPECT_TRUE(far[0]->letterBehaviour->letterDestroyed);
  Check();
  Take();

  // 1 is nearer than 5 across, but the word is 60 away upwards and so out of reach altogether.
  Spell("down", {1, 60});
  EXPECT_EQ(Check(), "") << "another word, nearer only sideways";
  EXPECT_EQ(Marks(up), "up shines for 0");
}

TEST_F(WordCraftTest, EachOfTwoThingsGoesItsOwnWay) {
  Ref<Object> lift = MakeThing("lift", {0, 0})->object(),
              lamp = MakeThing("lamp", {60, 0})->object();
  // "up" stands in both entries, so the same word can serve two things. They are 60 apart, so a
  // word at 5 reaches the lift alone and one at 55 the lamp alone.
  WordCraft::ConfigureSegment({"up-down", "up-on"}, {lift, lamp}, {});
  auto up = Spell("up", {5, 0});
  EXPECT_EQ(Check(), "lift on: up p\n");
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(Marks(up), "up shines for 0") << "that it is too far from the lamp doesn't show";
  auto other = Spell("up", {55, 0});
  EXPECT_EQ(Check(), "lamp on: up p\n");
  // Two equal words stand here, but each drives a thing of its own, so neither is a copy that has
  // to break.
  EXPECT_FALSE(up[0]->letterBehaviour->letterDestroyed ||
               other[0]->letterBehaviour->letterDestroyed);
  up[0]->letterBehaviour->DestroyLetter(2, "smash");
  EXPECT_EQ(Take() + Check(), "lift off: up -\n") << "once";
}

TEST_F(WordCraftTest, LettersShineAsLongAsAnyMarkCallsForIt) {
  Give("animations/letter.json", R"({"states": {"here": {}},
    "parameters": {"activate": false, "justWord": false}})");
  lift = MakeThing("lift", {0, 0});
  // "up" and "ups" are both plain words, so the first two letters are called for by either of
  // them.
  WordCraft::ConfigureSegment({"love"}, {Ref<Object>(lift->object())}, {"up", "ups"});
  auto love = Spell("love", {0, 0}), ups = Spell("ups", {0, 10});
  for (const auto& letters : {love, ups})
    for (const Ref<Letter>& letter : letters)
      letter->animator->controller = Load<Controller>("letter");
  auto lit = [](const WordCraft::Letters& letters, const char* state) {
    return std::all_of(letters.begin(), letters.end(),
                       [state](const auto& letter) { return letter->animator->GetBool(state); });
  };
  Check();
  Frames(30);
  EXPECT_TRUE(lit(love, "activate") && lit(ups, "justWord"));

  Move(love, {60, 0});  // too far away for the lift, and golden all the same
  // Only "up" is left of the longer word. Its letters are called for by one mark less but must
  // never go dark in between.
  Move(*ups[2], {50, 50});
  Check();
  EXPECT_TRUE(lit(love, "activate"));
  EXPECT_TRUE(lit({ups[0], ups[1]}, "justWord")) << "not dark for a moment";
  EXPECT_FALSE(ups[2]->animator->GetBool("justWord"));

  // The marks are reset while the word still stands, and it breaks before the next check. The
  // letter must be dark in the end, though nothing was left to tell it so.
  words->ResetBubbleIndexes();  // he dies, and the word breaks before anybody looks
  Move(*love[0], {-50, 50});
  Check();
  Check();
  EXPECT_FALSE(love[0]->animator->GetBool("activate"));
}

TEST_F(WordCraftTest, OfAnOngineOnlyTheOnShines) {
  Give("animations/letter.json", R"({"states": {"here": {}}, "parameters": {"activate": false}})");
  WaitFor("ongine-engine");
  for (std::string word : {"engine", "ongine"}) {
    auto letters = Spell(word, {0, 0});
    for (const auto& letter : letters) letter->animator->controller = Load<Controller>("letter");
    Check();
    Frames(50);
    std::string shine;
    // Puts together the letters that shine. "engine" gives all six, "ongine" just the first two,
    // although the entry holds both words.
    for (const auto& letter : letters)
      if (letter->animator->GetBool("activate")) shine += letter->thisLetter;
    EXPECT_EQ(shine, word == "ongine" ? "on" : word);
    Move(letters, {0, 500});
    Check();
  }
}

TEST_F(WordCraftTest, PlacesCanStandForTheDistance) {
  WaitFor("up");
  auto& places = lift->object().Add<WCDistanceTrigger>();
  auto up = Spell("up", {25, 0});
  // With no volumes in its list the component changes nothing: the word is exactly 25 from the
  // lift itself.
  EXPECT_EQ(Check(), "lift on: up p\n") << "no place is given";
  BoxCollider& place = MakeObject("place")->Add<BoxCollider>();
  place.transform().SetPosition({60, 0});
  place.SetSize({10, 1});
  places.volumeTriggers = {Ref<Collider>(place)};
  // The place covers 55 to 65, so the word at 25 is 30 from its near side. Its distance from the
  // lift no longer matters.
  EXPECT_EQ(Check(), "lift off: up p\n") << "30 away";
  // The reach is the box made larger by 25 on every side: 55 - 25 = 30 across and 0.5 + 25 = 25.5
  // up. In a straight line this corner would be about 35 away and would not count.
  Move(up, {30, 25.5f});
  EXPECT_EQ(Check(), "lift on: up p\n") << "the corner of its reach";
}

TEST_F(WordCraftTest, AWordThatComesBackByItselfIsSofterEachTime) {
  // One second of silence will do, since the test reads the volume of the source and not the
  // sound.
  WriteWav(folder_ / "sounds/light.wav", std::vector<float>(kHeardRate), kHeardRate);
  AudioMixer::staticWordCraftSound = {{Load<AudioClip>("light")}};
  AudioMixer::staticMasterVolume = 1;
  Check();
  auto heard = [this](vec2 place) {
    words->PlayWordCraftSound("light", place);
    return World::audioSources[1]->volume;
  };
  EXPECT_EQ(heard({0, 0}), 1);
  float second = heard({0, 0});
  EXPECT_LT(second, 0.7f);
  EXPECT_LT(heard({0, 0}), second);
  EXPECT_EQ(heard({2, 0}), 1) << "a letter further on";
  // Six seconds in steps of a tenth, after which the same place sounds at full volume again.
  Frames(60, 0.1f);
  EXPECT_EQ(heard({2, 0}), 1) << "it is news again";
  AudioMixer::staticWordCraftSound.clear();
  AudioMixer::staticMasterVolume = 0;  // as before any mixer
}

TEST_F(WordCraftTest, PlainWordsOnlyLightUp) {
  lift = MakeThing("lift", {0, 0});
  WordCraft::ConfigureSegment({"up"}, {Ref<Object>(lift->object())}, {"on", "sky"});
  auto up = Spell("up", {0, 0}), on = Spell("on", {0, 5}), sky = Spell("sky", {0, 10});
  EXPECT_EQ(Check(), "lift on: up p\n");
  // Words that drive things and plain words are numbered apart, so "up" and "on" both have 0, and
  // the end of one must not touch the mark of the other.
  EXPECT_EQ(Marks(up, on, sky), "up shines for 0, on glows for 0, sky glows for 1");
  Move(*up[0], {40, 0});
  EXPECT_EQ(Check(), "lift off: up -\n");
  EXPECT_EQ(Marks(on), "on glows for 0") << "it has the same number, and nothing to do with it";
  WordCraft::RemoveFromJustWords("on");
  // The plain words close up when one is removed. The mark of "sky" has to follow from 1 to 0, and
  // the one on "on" has to go.
  EXPECT_EQ(Marks(on, sky), "on, sky glows for 0");
  Move(*sky[0], {40, 10});
  Check();
  EXPECT_EQ(Marks(sky), "sky");
}

TEST_F(WordCraftTest, OneOfTwoPlainCopiesIsLitAsLongAsAnyStands) {
  WordCraft::ConfigureSegment({}, {}, {"on", "on"});  // switches can add a word again
  auto first = Spell("on", {-10, 0}), copy = Spell("on", {5, 0});
  Check();
  // The entry stands twice in the list, and still one row glows. It has to be the same one at the
  // next check, or the light would jump between the copies.
  EXPECT_EQ(Marks(first, copy), "on glows for 0, on");
  Check();
  EXPECT_EQ(Marks(first, copy), "on glows for 0, on");
  Move(*first[0], {-40, 5});
  Check();
  EXPECT_EQ(Marks(first, copy), "on, on glows for 0");
}

TEST_F(WordCraftTest, ADestroyedLetterForgetsItsWord) {
  WaitFor("up");
  Spell("on", {-10, 0});
  // "on" is further left and is number 0, so "up" is number 1. Once it breaks there is a single
  // word, and a letter that still held a 1 would reach past the end of the list.
  auto up = Spell("up", {5, 0});  // the second word: there won't be one any more
  Check();
  up[0]->letterBehaviour->DestroyLetter(2, "smash");
  EXPECT_EQ(Take(), "lift off: up -\n");
  Check();
  up[0]->letterBehaviour->ThrowLetterLeft();
  Frames(1);
  EXPECT_EQ(Check(), "");
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(WordCraftTest, ItsMarkStaysWithAWord) {
  Give("templates/mark.json", R"({"name": "mark", "Sonar": {}})");
  words->wordcraftSonarPrefab = Load<Template>("mark");
  auto followed = [] {
    std::string all;
    for (Ref<Sonar> sonar : FindAll<Sonar>())
      if (sonar->thisisWcSonar && sonar->hWcI >= 0)
        all += WordCraft::horizontalWordCrafts.at(sonar->hWcI) + " ";
    return all;
  };
  WaitFor("up");
  auto up = Spell("up", {5, 0});
  Check();
  EXPECT_EQ(followed(), "up ");
  Spell("on", {-10, 0});
  Check();
  // The mark holds the number of its word, so it has to be moved from 0 to 1 when "on" comes
  // before it.
  EXPECT_EQ(followed(), "up ") << "though it is the second word now";
  Move(up, {40, 0});
  Check();
  // Exactly one "up": the mark from before no longer follows the word when the new one is made.
  EXPECT_EQ(followed(), "up ") << "a new mark says that it is too far away";
}

TEST_F(WordCraftTest, WhatAWordDidEndsWithItsEntry) {
  Give("templates/mark.json", R"({"name": "mark", "Sonar": {}})");
  words->wordcraftSonarPrefab = Load<Template>("mark");
  lift = MakeThing("lift", {0, 0});
  Ref<Object> gate = MakeThing("gate", {0, 0})->object();
  // Three ways in which an entry can end while its word still stands. After each of them the
  // letters are dark and the mark follows nothing, but the lift is not told to stop.
  const std::pair<const char*, std::function<void()>> kEnds[] = {
      {"the next segment", [&] { WordCraft::ConfigureSegment({"sky"}, {gate}, {}); }},
      {"another entry", [] { WordCraft::SwitchJustWordToAllowed("up", "sky", false); }},
      {"a death", [&] { WordCraft::PassRespawnedAssets({gate}); }},
  };
  auto up = Spell("up", {5, 0});
  for (const auto& [what, ends] : kEnds) {
    SCOPED_TRACE(what);
    WordCraft::ConfigureSegment({"up"}, {Ref<Object>(lift->object())}, {});
    EXPECT_EQ(Check(), "lift on: up p\n");
    Ref<Sonar> mark = FindNamed("mark(Clone)")->Get<Sonar>();
    EXPECT_EQ(mark->hWcI, 0);
    ends();
    EXPECT_EQ(Marks(up), "up");
    EXPECT_EQ(mark->hWcI, -1);
    EXPECT_EQ(Take(), "") << "the lift stays where it is";
    // Gone before the next round, which looks a mark up by name and would otherwise find this one.
    Destroy(mark->object());
    Frames(1);
  }
}

TEST_F(WordCraftTest, WordsBecomePlainOnesAndComeBack) {
  WaitFor("up-down");
  auto& switcher = MakeObject("switcher", lift->object())->Add<WcToJustWordsSwitcher>();
  switcher.word = "up-down";
  switcher.toWord = "up";
  auto down = Spell("down", {0, 0});
  Check();
  // The entry "up-down" shrinks to "up", and "down" moves to the plain words. The lift is kept
  // activated, as the word that drove it no longer can.
  switcher.Run(switcher.KeepActivatedAndSwitchtoJustWordsAfterTime(0));
  Frames(1);
  EXPECT_TRUE(lift->keepActivated);
  Check();
  EXPECT_EQ(WordCraft::allowedWords[0], "up");
  EXPECT_EQ(Marks(down), "down glows for 0");

  // The other way round: the entry changes from "up" to "down", which leaves the plain words, and
  // so the word that has been standing there drives the lift again.
  switcher.SwitchJustWordsToAllowedAndKeepSwitch_justWord_allowed("up_down");
  EXPECT_EQ(Check(), "lift on: down w\n");
  EXPECT_EQ(Marks(down), "down shines for 0");
  EXPECT_TRUE(WordCraft::justWords.empty());
  WordCraft::ResetAllowedWords();
  EXPECT_EQ(WordCraft::allowedWords[0], "down") << "it outlives a death";
  // Here the entry itself is restored for the thing with number 0, which undoes both switches at
  // once.
  WordCraft::ResetWCForObject(0);
  EXPECT_EQ(WordCraft::allowedWords[0], "up-down") << "unless the thing is made anew";
}

TEST_F(WordCraftTest, AClipTakesAWordFromItsThingAndLeavesTheOthers) {
  lift = MakeThing("lift", {0, 0});
  Ref<Object> gate = MakeThing("gate", {0, 0})->object();
  WordCraft::ConfigureSegment({"up", "on"}, {Ref<Object>(lift->object()), gate}, {});
  auto up = Spell("up", {5, 0}), on = Spell("on", {-5, 0});
  Check();
  // Called by its name with the word as a string, the way an animation clip does it.
  words->object().Send("RemoveWcWordFromWc", std::string("up"));
  EXPECT_EQ(Check(), "") << "what the lift did, it has done";
  EXPECT_EQ(Marks(up), "up glows for 0");
  // Its number is still 1, so the entry of the lift keeps its place in the list although its word
  // is gone. The numbers have to go on matching the objects.
  EXPECT_EQ(Marks(on), "on shines for 1");
  WordCraft::ResetAllowedWords();
  EXPECT_EQ(Check(), "lift on: up p\n") << "a death gives it back";
}

TEST_F(WordCraftTest, LettersCanShineWithoutAWord) {
  auto up = Spell("up", {0, 0});
  // The map runs by rising x and not as written: -3.7, -1.5, -0.5, 12.9. The earlier lights
  // remain, but the letters show the number of the latest. It is not x with its fraction cut off:
  // -1.5 gives -2, though -3.7 gives -3.
  for (const auto& [x, marks] : std::map<float, std::string>{{-3.7f, "up shines for -3"},
                                                             {12.9f, "up shines for 12"},
                                                             {-0.5f, "up shines for 0"},
                                                             {-1.5f, "up shines for -2"}}) {
    auto& light = MakeObject("light")->Add<ForceWCLetters>();
    light.transform().SetPosition(vec2(x, 0));
    light.letters = up;
    light.forceWCOnStart = true;
    Frames(1);
    EXPECT_EQ(Marks(up), marks);
  }
}

TEST_F(WordCraftTest, AThingTakesAWordInLetterByLetter) {
  Give("templates/hole.json", R"({"name": "Escape_Float_Container", "children": [{"name": "slots",
    "children": [{"name": "0", "children": [{"name": "a"}]}, {"name": "1", "children": [{"name": "b"}]}]
    }]})");
  // The hole has to be known as a prefab before the word is checked, because it is made at that
  // moment to take the letters in.
  MakeObject("templates")->Add<SpecialPrefabs>().specialPrefabs = {Load<Template>("hole")};
  FindNamed("templates")->Get<SpecialPrefabs>()->Create();
  LetHold({Rule::words_rise});
  WaitFor("escape");
  WordCraft::Letters letters{MakeLetter('e'), MakeLetter('s')};
  // The second letter carries the rest of the word, so two letters spell all of "escape" and the
  // template needs no more than two slots.
  letters[1]->thisLetter = "scape";  // two slots will do
  Move(letters, {5, 2});
  EXPECT_EQ(Check(), "lift on: escape s\n");

  for (int i : {0, 1}) {
    const LetterBehaviour& body = *letters[i]->letterBehaviour;
    // The letter hangs two levels below the slot, and the first one belongs in "a", the second in
    // "b".
    EXPECT_EQ(body.object().parent()->parent()->name(), i == 0 ? "a" : "b") << "its slot";
    EXPECT_TRUE(body.taken && body.letterIsInAnimationContainer);
  }
  EXPECT_TRUE(WordCraft::segmentLetters.empty());
  // Its letters have left the list, so for the lift the word is over, although they are still to
  // be seen.
  EXPECT_EQ(Check(), "lift off: escape -\n");
}

// Hears of found words.
struct Reader : Component {
  void Hear(const std::string& word, bool isNew) { Happens(word, isNew ? " is new" : ""); }
  void Nod() { Happens("nods"); }
  BOOST_DESCRIBE_CLASS(Reader, (Component), (Nod), (), ())
};
// Makes the type known by name, which the template below needs; the description in the class does
// the same for Nod, which the animation calls.
COMPONENTS(Reader);

TEST_F(WordCraftTest, AWordThatMeansNothingHereIsAnsweredOnce) {
  Give("animations/reader.json", R"({"parameters": {"answer": "trigger"}, "states": {
    "listens": {"to": {"nods": "answer"}},
    "nods": {"length": 0.1, "events": {"0": "Nod"}, "to": {"listens": "end"}}}})");
  Give("templates/reader.json",
       R"({"Reader": {}, "OtherWord": {}, "Animator": {"controller": "reader"}})");
  auto after = [this](float seconds) {
    Frames(static_cast<int>(seconds / Time::kStep));
    return Take();
  };
  WaitFor("up");
  Instantiate(Load<Template>("reader"));
  Spell("sky", {40, 0});
  Spell("up", {10, 0});
  // "up" gets no nod because a thing waits for it, and "sky" at 40 is too far from the reader at
  // the origin.
  EXPECT_EQ(after(3), "lift on: up p\n") << "the other one is too far away";
  auto on = Spell("on", {-10, 0});
  // The answer is held back: nothing after 0.3 seconds, then one nod within the next three, and no
  // second one while the word goes on standing there.
  EXPECT_EQ(after(0.3f), "") << "it may only pass by";
  EXPECT_EQ(after(3), "nods\n");
  Move(*on[0], {-10, 50});
  EXPECT_EQ(after(3), "");
  // Laid down anew it is answered again, so what was answered is forgotten once the word is
  // broken.
  Move(on, {-10, 0});
  EXPECT_EQ(after(3), "nods\n");
}

TEST_F(WordCraftTest, TheWordOfAThingIsHeardBackwardsToo) {
  Reader& reader = MakeObject("reader")->Add<Reader>();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  WaitFor("up");
  Spell("pu", {10, 0});
  Spell("xu", {20, 0});
  // "pu" is "up" backwards and is reported, though not as new, and the lift does not hear of it.
  // "xu" is nothing either way.
  EXPECT_EQ(Check(), "pu\n");
}

TEST_F(WordCraftTest, KnowsTheOneLetterThatIsOutOfPlace) {
  WaitFor("bridge-ridge");
  // In "birdge" the "r" at index 2 has to go before the "i" to make "bridge".
  EXPECT_EQ(WordCraft::OutOfPlace("birdge", ""), 2);
  // Letters left aside are counted on after the row: five in "bridg", then "x" is 5 and "e" is 6.
  EXPECT_EQ(WordCraft::OutOfPlace("bridg", "xe"), 6) << "it was left aside";
  // There is nothing to point at when the word is already right, when it merely reads backwards,
  // or when a letter is missing and none is at hand.
  for (const char* row : {"bridge", "egdirb", "bridg"})
    EXPECT_EQ(WordCraft::OutOfPlace(row, ""), -1) << row;
}

TEST_F(WordCraftTest, AWordThatIsRefusedIsFoundOnlyWhereItWorks) {
  Reader& reader = MakeObject("reader")->Add<Reader>();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  WaitFor("up");
  auto up = Spell("up", {40, 0});
  // At 40 the lift refuses the word, so it is heard but not counted as a find. That is saved for
  // the moment when it works.
  EXPECT_EQ(Check(), "up\n");
  Move(up, {10, 0});
  EXPECT_EQ(Check(), "up is new\nlift on: up p\n");
}

TEST_F(WordCraftTest, AWordThatShinesIsFoundHoweverFarItsThingIs) {
  Reader& reader = MakeObject("reader")->Add<Reader>();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  // With "up" on the golden list it is new at the same distance of 40 at which it was refused
  // above, though the lift still hears nothing.
  WordCraft::goldenWords = WordList("up");
  WaitFor("up");
  Spell("up", {40, 0});
  EXPECT_EQ(Check(), "up is new\n");
}

TEST_F(WordCraftTest, WhatStoodThereBeforeHimIsNobodysFind) {
  Reader& reader = MakeObject("reader")->Add<Reader>();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  World::segment = MakeObject("segment")->Add<WorldTriggers>();
  WordCraft::ConfigureSegment({}, {}, {});
  // It stands there right after the segment was set up, and nobody has touched it, so it is taken
  // for part of the place.
  Spell("up", {0, 0});
  EXPECT_EQ(Check(), "");
  World::letterBeingTouched = Spell("sky", {0, 50})[0]->masterTransform;
  EXPECT_EQ(Check(), "sky is new\n") << "he was quick";
  World::letterBeingTouched = nullptr;

  WordCraft::ConfigureSegment({}, {}, {});
  // Three seconds after the segment was set up, a new word counts as his without any touch.
  Frames(static_cast<int>(3 / Time::kStep));
  Take();
  Spell("down", {0, 100});
  EXPECT_EQ(Check(), "down is new\n");
}

TEST_F(WordCraftTest, FoundWordsAreRememberedForGood) {
  Reader& reader = MakeObject("reader")->Add<Reader>();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  WordCraft::SetWordsAlreadyCraftedInScene({"sky"});
  for (const char* word : {"up", "sky", "xx", "ongine"})
    Spell(word, {0, static_cast<float>(word[0])});
  // While the world is being built words are read without being reported, so none is used up: "up"
  // is still new afterwards.
  WordCraft::WORLD_BUILDING_UP = true;
  EXPECT_EQ(Check(), "");
  WordCraft::WORLD_BUILDING_UP = false;
  EXPECT_EQ(Check(), "up is new\n");
  EXPECT_EQ(Check(), "up\n");
  EXPECT_TRUE(words->IsWordCrafted("up"));
  auto carved = Spell("down", {0, 50});
  for (const Ref<Letter>& letter : carved) letter->specialDescription = LetterPart::absolute_fixed;
  EXPECT_EQ(Check(), "up\n") << "what the scenery says is nobody's find";
  // One loose letter among fixed ones is enough to make the word a find.
  carved[0]->specialDescription = LetterPart::none;
  EXPECT_EQ(Check(), "down is new\nup\n") << "until he brings a letter of it";
  Move(carved, {0, 500});
  for (const char* none : {"sky", "xx", "on"}) EXPECT_FALSE(words->IsWordCrafted(none)) << none;

  // From here on as if the game were started again: the words object goes, the preferences are
  // written and opened anew, and a second world is made. "up" is no longer new there, because it
  // was stored.
  Destroy(&words->object());
  Frames(1);
  Preferences::Flush();
  Preferences::Open(folder_);
  MakeWorld();
  words->mWordFoundDelegate.Add(&reader, &Reader::Hear);
  WordCraft::ConfigureSegment({"down", "sky"}, {}, {});
  Spell("up", {0, 0});
  Spell("ongine", {0, 5});
  // Two words are allowed, so there are two rounds. "ongine" is heard as "on", which is new in the
  // first round and known in the second.
  EXPECT_EQ(Check(), "on is new\nup\non\nup\n") << "once for each allowed word";
}

}  // namespace
