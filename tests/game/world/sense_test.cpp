// Changes as a hasty level builder makes them: each file still loads, and none can be played.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/resources/proof.h"
#include "tests/linked_content.h"
#include "tests/playground.h"

namespace {

// A lift that says UP, and all that a segment may have besides.
constexpr const char* kSound = R"({
  "template": "segment", "name": "sound",
  "RespawnContainer": {"places": [[14, 3]]},
  "WorldTriggers": {
    "exit": [60, 0], "newStartPoint": [5, 0], "camMinMaxY": [5, 20], "zoom": {"14": 8, "32": 9},
    "things": [
      {"template": "letters/u", "position": [14, 1]},
      {"template": "letters/p", "position": [18, 1]},
      {"template": "prologue/plate", "name": "plate", "position": [31, 0], "words": "up"}
    ]
  },
  "children": [{"template": "ground", "Ground": {"floors": [[40, 0], [60, 1]]}}]
})";

// One change to the sound segment and what has to be said about it. A change should spoil a single
// thing, because the test accepts exactly one fault for it. Whatever depends on a changed value
// has to be moved along: the pit lowers the exit to -6 together with its ground.
struct Change {
  // Becomes the name of the segment, and the test finds its faults by it. No name may begin with
  // another one of the table, or the shorter one would collect the faults of both.
  const char* name;
  // Lists in it replace the whole list of the segment, while objects are merged field by field: a
  // zoom of {"14": 50} leaves "32": 9 as it was, but new children take the old ground away. The
  // short keys, among them "words" and "at" for the plate, spare a change from repeating a list.
  const char* patch;  // of the segment; "add" is one more thing, "stand" one more child
  // Part of the expected fault, without the file and the segment in front. It is nullptr where the
  // change is allowed and nothing may be reported, as with the hidden word that its segment lists
  // among its surprises.
  const char* message;
};
// clang-format off
constexpr Change kChanges[] = {
  {"floors out of order", R"({"children": [{"template": "ground", "Ground": {"floors": [[40, 0], [20, 1], [60, 0]]}}]})",
   "ground: Ground.floors: expected each end further right than the last, found 20 after 40"},
  {"a pit", R"({"WorldTriggers": {"exit": [60, -6]}, "children": [{"template": "ground", "Ground": {"floors": [[36, 0], [46, -4], [60, 0]]}}]})",
   "Ground.floors: expected a ladder or another way out of the pit that ends at 46"},
  {"buried start", R"({"WorldTriggers": {"newStartPoint": [5, -2]}})", "WorldTriggers.newStartPoint: expected a place on the ground"},
  {"start in the air", R"({"WorldTriggers": {"newStartPoint": [5, 4]}})", "WorldTriggers.newStartPoint: expected a place on the ground"},
  {"start in thorns", R"({"stand": {"name": "thorns", "tag": "spikes_death", "position": [5, 1], "BoxCollider": {"trigger": true}}})",
   "WorldTriggers.newStartPoint: expected a place on the ground, neither in it nor in the air, where nothing kills him"},
  {"exit too high", R"({"WorldTriggers": {"exit": [60, 8]}})", "WorldTriggers.exit: expected a place at the end of the ground"},
  {"exit too far", R"({"WorldTriggers": {"exit": [90, 0]}})", "WorldTriggers.exit: expected a place at the end of the ground"},
  {"no way back", R"({"WorldTriggers": {"exit": [60, 9]}, "children": [{"template": "ground", "Ground": {"floors": [[38, 0], [60, 9]]}}]})",
   "WorldTriggers.exit: expected a place 6 below the end of its ground: whoever walks back falls at 37.5"},
  {"too far away", R"({"WorldTriggers": {"zoom": {"14": 50}}})", "WorldTriggers.zoom: expected zooms above 0 and below 40"},
  {"bounds out of order", R"({"WorldTriggers": {"camMinMaxY": [20, 5]}})", "WorldTriggers.camMinMaxY: expected the lower bound before the upper one"},
  {"he is below the picture", R"({"WorldTriggers": {"camMinMaxY": [15, 20]}})", "WorldTriggers.camMinMaxY: expected bounds that show who stands at newStartPoint"},
  {"no such music", R"({"WorldTriggers": {"music": "polka"}})", "WorldTriggers.music: expected one of morning, theme, found \"polka\""},
  {"misspelled word", R"({"words": "upp"})", "WorldTriggers.things: expected an English word, found \"upp\" for \"plate\""},
  {"a hidden word", R"({"add": {"letters": {"o": 20, "l": 22.5, "d": 25}}})", "WorldTriggers.surprises: \"old\" can be spelled here, and is a hidden word"},
  {"a known one", R"({"WorldTriggers": {"surprises": ["old"]}, "add": {"letters": {"o": 20, "l": 22.5, "d": 25}}})", nullptr},
  {"misspelled find", R"({"WorldTriggers": {"wordsAlreadyCraftedinScene": ["upp"]}})", "WorldTriggers.wordsAlreadyCraftedinScene: expected English words, found \"upp\""},
  {"letter missing", R"({"words": "up-lid"})", "WorldTriggers.things: expected all letters of \"lid\" for \"plate\", found up"},
  {"out of reach", R"({"WorldTriggers": {"exit": [160, 0]}, "children": [{"template": "ground", "Ground": {"floors": [[160, 0]]}}], "at": [100, 0]})",
   "WorldTriggers.things: expected the letters of \"up\" for \"plate\" nearer to it"},
  {"no such flag", R"({"add": {"name": "door", "Assets": {"assetType": "simple"}, "Animator": {"controller": "odd"}}})",
   "door: Assets.assetType: expected a parameter of animations/odd, found \"activate\"; it has"},
  {"no such state", R"({"add": {"name": "door", "Assets": {"animationStates": ["opne"]}, "Animator": {"controller": "odd"}}})",
   "door: Assets.animationStates: expected a state of animations/odd, found \"opne\"; it has"},
  {"no such tag", R"({"add": {"name": "rung", "tag": "laddr"}})", "rung: tag: expected one of the tags in project.json, found \"laddr\""},
  {"layer that meets nobody", R"({"stand": {"template": "checkpoint", "layer": "ignoreCollisions", "position": [20, 0]}})",
   "checkpoint: layer: expected a layer that meets others, found \"ignoreCollisions\""},
  {"checkpoint elsewhere", R"({"stand": {"template": "checkpoint", "position": [20, 0], "HeroSpawnPosition": {"newStartPoint": [75, 0]}}})", "checkpoint: HeroSpawnPosition.newStartPoint: expected a place within its segment"},
  {"buried zone", R"({"stand": {"template": "thumb_lesson", "position": [20, -10], "TutorialTrigger": {"triggerIndex": 1}}})",
   "WorldTriggers.things: expected zones where he comes by, but \"thumb lesson\" lies elsewhere"},
  {"solid zone", R"({"stand": {"name": "gate", "position": [20, 3], "BoxCollider": {}, "ControllTrigger": {}}})",
   "WorldTriggers.things: expected zones that let him in: \"gate\" has no \"trigger\": true"},
  {"buried letter", R"({"add": {"template": "letters/s", "position": [22, -3]}})", "letter: LetterChilds.masterLetter: expected a place in the segment, above its ground, found the s at buried letter@22"},
  {"letter in a letter", R"({"add": {"template": "letters/s", "position": [18, 1]}})", "letter: LetterChilds.masterLetter: expected a place where no other letter lies"},
  {"saying out of reach", R"({"stand": {"template": "quotation", "position": [20, 12], "QuoteInstantiator": {"quoteIndex": 5}}})", "quotation: QuoteInstantiator.quoteIndex: expected ground below it"},
  {"view elsewhere", R"({"stand": {"template": "view", "position": [20, 0], "CameraBounds": {"camMinMaxY": [30, 40]}}})",
   "view: CameraBounds.camMinMaxY: expected bounds that show who stands there"},
  {"no such saying", R"({"stand": {"template": "quotation", "position": [20, 0], "QuoteInstantiator": {"quoteIndex": 99}}})", "quotation: QuoteInstantiator.quoteIndex: expected one of the"},
  {"no such hint", R"({"stand": {"template": "hint", "HintArea": {"id": 999}}})", "hint: HintArea.id: expected a line of text/HintSystem/hints, found 999"},
  {"a hint", R"({"stand": {"template": "hint", "HintArea": {"id": 10}}})", nullptr},
  {"the same hint", R"({"stand": {"template": "hint", "HintArea": {"id": 10}}})", "hint: HintArea.id: expected another than the hint 10, which scenes/odd.json has in the scene \"odd\""},
  {"ladder that ends too low", R"({"stand": {"template": "ladder/3", "position": [39.4, -2.8]}})", "ladder: LadderSetup.end: expected one at least as high as the ledge beside it"},
  {"no such lesson", R"({"stand": {"template": "thumb_lesson", "position": [20, 0], "TutorialTrigger": {"triggerIndex": 9}}})", "TutorialTrigger.triggerIndex: expected a lesson from 1 to 4, found 9"},
  {"no such track", R"({"stand": {"name": "quiet", "AmbientAudioTrigger": {"crossFadeMainAudio": true, "newMusicIndex": 5}}})",
   "quiet: AmbientAudioTrigger.newMusicIndex: expected one of the chapter's 2, counted from 0, found 5"},
  {"polka", R"({"stand": {"name": "quiet", "AmbientAudioTrigger": {"crossFadeMainAudio": true, "newMusic": "polka"}}})",
   "quiet: AmbientAudioTrigger.newMusic: expected one of the chapter's: morning, theme; found \"polka\""},
  {"a span that carries nobody", R"({"stand": {"name": "span", "Accordion": {"plate": {}, "stroke": {}}}})",
   "span: Accordion.plate: expected a template with a collider that carries him"},
  {"a turret that can't turn", R"({"stand": {"template": "machines/turret", "position": [20, 0], "children": [{"name": "axis", "Shoot": {"rotationAxes": ["sight"]}}]}})",
   "axis: Shoot.rotationAxes: expected two parts that turn, the barrel last"},
  {"a misspelled call", R"({"stand": {"name": "cue", "Cue": {"whom": ".", "call": "Giev"}}})", "cue: Cue.call: expected somebody who answers \"Giev\", which \"cue\" doesn't"},
  {"a death that he hasn't", R"({"stand": {"name": "thorn", "Danger": {"death": {"animation": "spiked"}}}})",
   "thorn: Danger.death.animation: expected a parameter of animations/hero/hero, found \"spiked\""},
  {"an end with more behind it", R"({"stand": {"name": "end", "HeroCinematicReactions": {"reactions": "LoadChapter", "chapterToLoad": 2}}})",
   "WorldTriggers.things: expected what ends the chapter in its last segment: nobody gets to"},
  {"a danger that he only stands on", R"({"stand": {"name": "thorn", "BoxCollider": {}, "Danger": {"death": "spikes_death"}}})",
   "thorn: Danger.death: expected a trigger beside it: what is solid he only stands on"},
  {"no such echo", R"({"stand": {"name": "far", "Animator": {"controller": "even"}, "Echo": {"thing": "plate", "flag": "rises"}}})", "far: Echo.flag: expected a parameter of"},
  {"wakes what can't wake", R"({"stand": {"template": "wake", "position": [20, 0], "ActivationTrigger": {"activationObjects": ["stone"]}}, "add": {"name": "stone"}})",
   "wake: ActivationTrigger.activationObjects: expected somebody who answers \"Activate\", which \"stone\" doesn't"},
  {"no such mood", R"({"stand": {"name": "dusk", "Mood": {"mood": "dusky", "air": "."}, "Animator": {"controller": "odd"}}})", "dusk: Mood.mood: expected a state of animations/odd, found \"dusky\""},
  {"letters fall back into the ground", R"({"RespawnContainer": {"places": [[14, -3]]}})", "RespawnContainer.places: expected places of its segment with ground below them, found [14, -3]"},
  {"writing without a line", R"({"add": {"name": "band", "LineOfWriting": {"text": "quotes.opening"}}})", "band: LineOfWriting.line: expected places that it runs along"},
  {"sound", "{}", "WorldTriggers.name: expected another than the segment \"sound\""},
  {"exit before start", R"({"WorldTriggers": {"newStartPoint": [50, 1], "exit": [40, 0]}})", "WorldTriggers.exit: expected a place to the right of newStartPoint"},
};
// clang-format on

Json Changed(const Change& change) {
  // Parsed anew at each call, so a change starts from the sound segment and not from what the last
  // one left.
  Json segment = Json::parse(kSound), patch = Json::parse(change.patch);
  // Points into the segment and is used before merge_patch below, which could put another list in
  // its place.
  Json& things = segment["WorldTriggers"]["things"];
  // Uses a short key, if the patch has it, and removes it. A key left in the patch would be merged
  // into the segment as a field of its own, which the game doesn't know.
  auto take = [&patch](const char* key, auto use) {
    if (!patch.contains(key)) return;
    use(patch[key]);
    patch.erase(key);
  };
  // Goes to the end of the list, so the plate keeps index 2 and the two keys below still reach it.
  take("add", [&](const Json& thing) { things.push_back(thing); });
  // Added to the children before the merge. A patch that also brings its own "children" would
  // replace the list and lose this one, so a change uses one or the other.
  take("stand", [&](const Json& child) { segment["children"].push_back(child); });
  take("words", [&](const Json& words) { things[2]["words"] = words; });
  take("at", [&](const Json& place) { things[2]["position"] = place; });
  // Set for each change, even where the patch is empty. The one called "sound" thereby gets the
  // name of the plain segment, and that doubled name is its fault.
  segment["name"] = change.name;
  // What is left of the patch follows the rules of a JSON merge patch: objects are merged, a null
  // removes a field, and lists and plain values are replaced. It comes last, after the short keys
  // are gone.
  segment.merge_patch(patch);
  return segment;
}

// The game's own content, with one scene more.
class SenseTest : public Playground {
 protected:
  SenseTest() {
    // The paths listed here are the ones that the test writes itself: its scene and the two
    // animations below.
    LinkContent(folder_, {"scenes", "animations/even.json", "animations/odd.json"});
    // The two animations have the same state but different flags. One has "activate", which a
    // simple thing looks for, and the other has only "lit". A door with the odd one is missed for
    // its flag, and the names in the messages don't depend on an animation of the game.
    Give("content/animations/even.json",
         R"({"parameters": {"activate": false}, "states": {"dark": {}}})");
    Give("content/animations/odd.json",
         R"({"parameters": {"lit": false}, "states": {"dark": {}}})");
  }
};

TEST_F(SenseTest, IsMissedWithFileObjectAndField) {
  // The least that a chapter needs around its segments. The music has two tracks, so the indices 0
  // and 1 would be right and 5 is a fault, and morning and theme are the names that may be asked
  // for.
  Json chapter = Json::parse(R"({"objects": [
    {"name": "World", "tag": "world", "WordCraft": {}, "World": {"startPoint": "start"}, "Chapter": {"heroPrefab": "hero"}},
    {"name": "music", "tag": "base_music", "tag": "base_music", "Audio": {"audioClips": ["music/morning", "music/theme"]}, "AudioSource": {}},
    {"name": "start", "tag": "start_point"}, {"name": "progress", "QuotationManager": {}}]})");
  // The unchanged segment comes first. Its name is that of the change "sound", so a fault in the
  // plain segment would be counted there and fail that case.
  chapter["objects"].push_back(Json::parse(kSound));
  // All changes stand in one scene, in the order of the table, and some need that order. "a hint"
  // uses hint 10 first and is right, so "the same hint" after it is the one at fault. The end of a
  // chapter is only wrong while another segment follows it, so that change can't be the last.
  for (const Change& change : kChanges) chapter["objects"].push_back(Changed(change));
  Give("content/scenes/odd.json", chapter.dump());
  Engine::Begin({.scene = "odd", .content = folder_ / "content", .headless = true});
  // Loading alone must find nothing: each change is well formed, and its fault is one of sense. A
  // fault here would also be mixed with those that the proof adds next.
  EXPECT_EQ(faults, std::vector<std::string>());
  // Reads the scene that is already open and adds what it finds to the same list of faults. It
  // needs the running engine, so it comes before End().
  Proof().Read("odd");
  Engine::End();

  // The proof has run once for all changes. Each one now picks its own lines from the common list,
  // and a failure is shown with the name of the change.
  for (const Change& change : kChanges) {
    SCOPED_TRACE(change.name);
    // File and segment, as each fault begins its message with them. Searching for both keeps out
    // the segment's name where it only appears within another message.
    std::string place = Log::Join("scenes/odd.json: ", change.name), all;
    for (const std::string& fault : faults)
      if (fault.find(place) != fault.npos) all += fault + "\n";
    // Looked for within the line, so a message in the table may stop early, for example before a
    // list of flags or of sayings that can grow.
    if (change.message) EXPECT_NE(all.find(change.message), all.npos) << all;
    // Each fault was given one line end, so the line ends are the number of faults. Exactly one is
    // allowed for a change that has a message and none for one without, so a second complaint
    // about the same change fails as well.
    EXPECT_EQ(std::count(all.begin(), all.end(), '\n'), change.message ? 1 : 0) << all;
  }
}

}  // namespace
