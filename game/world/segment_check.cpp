// What a segment's file can say and nobody can play. Each thing in it speaks for itself; here
// stands what only the segment knows.
#include <algorithm>

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "engine/resources/scenes.h"
#include "game/camera/moods.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/environment/afloat.h"
#include "game/foundation/special_prefabs.h"
#include "game/foundation/text_tools.h"
#include "game/land/earth.h"
#include "game/machines/teleporter_configurator.h"
#include "game/monsters/lie.h"
#include "game/monsters/lie_spawner.h"
#include "game/play/how_he_moves.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_source.h"
#include "game/words/lexicon.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"
#include "game/world/chapter.h"
#include "game/world/footing.h"
#include "game/world/hidden_word.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kDeepestFall = Earth::kDepth;  // below that none is drawn
constexpr float kDeepestPlace = 60;  // units below what is above it: further down is an abyss
constexpr float kApart = 0.5f;       // units between two places where the ground is looked at
constexpr float kFerry = 12;         // units that carry a whole word, at least

bool IsZoom(float zoom) { return zoom > 0 && zoom < 40; }

using Letters = std::vector<Ref<Letter>>;

bool IsKnown(std::string_view word) {
  static const Lexicon lexicon;
  return lexicon.Contains(std::string(word)) || OwnWord::Of(word).counts_as;
}

// A word that gives light is taken along for it.
bool Shines(std::string_view word) {
  static const WordList golden = WordCraft::GetWordsFromTxt("GoldenWords/goldenWords");
  return golden.Contains(std::string(word));
}

// Whole words go along on rafts, on long lifts and through tubes.
bool HasFerry(const Object& segment) {
  std::vector<Ref<Collider>> all = segment.GetAllBelow<Collider>(Include::Everything);
  return segment.GetBelow<Afloat>(Include::Everything) ||
         segment.GetBelow<TeleporterConfigurator>(Include::Everything) ||
         std::any_of(all.begin(), all.end(), [](const Ref<Collider>& one) {
           return one->object().tag() == World::movingGroundTag && one->bounds().size().x > kFerry;
         });
}

bool HasLadder(const Object& segment) {
  return std::ranges::any_of(segment.GetAllBelow<Collider>(Include::Everything),
                             [](auto& one) { return one->object().tag() == "ladder"; });
}

float FloorBelow(vec2 place) { return place.y - footing::Below(place, kDeepestPlace); }

// Whether the word can be said where its thing hears it. Loose letters are carried there, from
// wherever they lie if there is a ferry or the word shines; carved ones may stand on a boat.
bool CanBeHeard(std::string_view word, const Object& thing, const Letters& letters,
                const std::string& to_come, bool ferry) {
  bool any = ferry || Shines(word);
  for (char character : word) {
    bool loose = to_come.find(character) != to_come.npos, heard = loose;
    for (const Ref<Letter>& letter : letters) {
      if (letter->thisLetter != std::string(1, character)) continue;
      loose |= !letter->carved() || letter->object().GetAbove<Afloat>();
      heard |= WordCraft::IsInReach(thing, letter->transform().position());
    }
    if (!loose && !heard) return false;
    any |= heard;
  }
  return any;
}

}  // namespace

void WorldTriggers::Check(Proof& proof) {
  if (!Chapter::Instance()) {
    if (::Find<WorldTriggers>().get() == this)
      proof.Expect(false, "name", "a Chapter in the scene that lists it");
    return proof.EndHere();
  }
  if (!proof.ExpectOnly("the segment \"" + object().name() + "\"", "name") || !CheckName(proof))
    return proof.EndHere();
  CheckPlaces(proof);
  from_start_ = true;
  Spawn(true);
  CheckEnd(proof);
  CheckWords(proof);
  CheckZones(proof);
}

// The story knows a segment by its file.
bool WorldTriggers::CheckName(Proof& proof) const {
  const int chapter = Chapter::Instance()->chapterIndex;
  const std::string &scene = Scenes::name(), &name = object().name();
  if (scene != story::SceneOf(chapter)) return true;  // it is no part of the story
  std::optional<story::Place> place = story::Find(name);
  if (!proof.Expect(place && place->chapter == chapter, "name",
                    Log::Join("that of its file in templates/", scene, ", found \"", name, "\"")))
    return false;
  const std::string number = story::MissingNumber(name);
  proof.Expect(number.empty(), "name",
               "a number in segment_numbers.json, by which saves know it: " + number);
  Ref<Moods> air = ::Find<Moods>();
  if (air && !air->moods.For(name))
    proof.Mention("name", "it has no light of its own among the moods, and keeps the one before");
  return true;
}

// Nobody gets to what comes behind a thing that loads the next chapter.
void WorldTriggers::CheckEnd(Proof& proof) const {
  const std::vector<Ref<WorldTriggers>>& all = Chapter::Instance()->worldTriggers;
  if (this == all.back().get()) return;
  const Entered<HeroReaction> ends("LoadChapter");
  for (const auto& scene : object().GetAllBelow<HeroCinematicReactions>(Include::Everything))
    proof.Expect(scene->reactions != ends, "things",
                 Log::Join("what ends the chapter in its last segment: nobody gets to \"",
                           all.back()->object().name(), "\""));
}

void WorldTriggers::CheckPlaces(Proof& proof) const {
  auto at = [this](vec2 place) { return vec2(transform().ToWorld(vec3(place, 0))); };
  proof.Expect(footing::IsAt(at(newStartPoint)), "newStartPoint", footing::kExpected);
  proof.Expect(newStartPoint.x < exit.x, "exit", "a place to the right of newStartPoint");

  if (this != Chapter::Instance()->worldTriggers.back().get()) CheckExit(proof);

  for (const auto& [name, view] : {std::pair("zoom", zoom), {"tabletZoom", tabletZoom}}) {
    proof.Expect(view.places.x <= view.places.y, name, "the place to the left first");
    proof.Expect(IsZoom(view.sizes.x) && IsZoom(view.sizes.y), name, "zooms above 0 and below 40");
  }
  if (camMinMaxY != vec2(0)) {
    if (proof.Expect(camMinMaxY.x <= camMinMaxY.y, "camMinMaxY",
                     "the lower bound before the upper one"))
      proof.Expect(Shows(at(newStartPoint), camMinMaxY), "camMinMaxY",
                   "bounds that show who stands at newStartPoint");
  }
  Ref<Audio> chapter = World::Instance()->baseMusicAudio;
  if (chapter && !music.empty())
    proof.Expect(!Named(chapter->audioClips, music).empty(), "music",
                 Log::Join("one of ", NamesOf(chapter->audioClips), ", found \"", music, "\""));
}

// The next one begins there. Whoever walks back finds nothing that lifts him any more, unless it
// remains: so he mustn't fall, or the road has to end so high that he can't go back.
void WorldTriggers::CheckExit(Proof& proof) const {
  const vec2 end(exit_position());
  const float jump = HowHeMoves::Get().jumpHeight;
  float road = FloorBelow(end + vec2(-kApart, kDeepestFall)) - end.y;
  if (!proof.Expect(road >= -jump, "exit",
                    "a place at the end of the ground, no higher than he can jump"))
    return;
  const WorldTriggers& next = *Chapter::Instance()->worldTriggers[triggerNumber + 1];
  bool jumps_down = road > jump || next.newStartPoint.y < -jump;
  if (jumps_down || HasLadder(object()) || HasRemains() || next.HasRemains()) return;
  std::optional<float> pit = PitBehind(end.x - kApart, end.y + road);
  proof.Expect(!pit, "exit",
               Log::Join("a place 6 below the end of its ground: whoever walks back falls at ",
                         pit.value_or(0), ", where nothing lifts him any more"));
}

// Where somebody who goes to the left falls deeper than he can jump, and lives.
std::optional<float> WorldTriggers::PitBehind(float from, float floor) const {
  const float jump = HowHeMoves::Get().jumpHeight;
  for (float x = from; x > transform().position().x; x -= kApart) {
    float here = FloorBelow({x, floor + jump});
    bool wall = here >= floor + jump, abyss = std::isinf(here);
    if (wall || abyss) return {};
    if (floor - here > jump && footing::IsAt({x - 2 * kApart, here}))
      return x - transform().position().x;
    floor = here;
  }
  return {};
}

bool WorldTriggers::HasRemains() const {
  return std::ranges::any_of(things, &SegmentThing::remains);
}

bool WorldTriggers::Shows(vec2 place, vec2 bounds) const {
  place -= vec2(transform().position());
  float view = zoom.At(place.x), middle = place.y + footing::kHero / 2;
  return bounds.x - view < middle && middle < bounds.y + view;
}

void WorldTriggers::CheckWords(Proof& proof) const {
  Letters letters = object().GetAllBelow<Letter>(Include::Everything);
  std::string lying, to_come;
  for (const Ref<Letter>& letter : letters) lying += letter->thisLetter;
  for (const Ref<LetterSource>& source : object().GetAllBelow<LetterSource>(Include::Everything))
    to_come += source->letters_to_come();
  const bool ferry = HasFerry(object());
  for (const std::string& word : wordsAlreadyCraftedinScene)
    proof.Expect(IsKnown(word), "wordsAlreadyCraftedinScene",
                 "English words, found \"" + word + "\"");
  // It leaves the opposite of whatever word it swallows.
  bool lies = Lexicon::CanSpell("lie", lying) || object().GetBelow<Lie>(Include::Everything) ||
              object().GetBelow<LieSpawner>(Include::Everything);
  for (const SegmentThing& thing : things)
    for (std::string_view word : Split(thing.words, "-")) {
      if (word.empty() || !thing.object) continue;
      std::string it = Log::Join("\"", word, "\" for \"", thing.name, "\"");
      if (!proof.Expect(IsKnown(word), "things", "an English word, found " + it) || lies) continue;
      if (proof.Expect(Lexicon::CanSpell(word, lying + to_come), "things",
                       Log::Join("all letters of ", it, ", found ", lying, to_come)))
        proof.Expect(CanBeHeard(word, *thing.object, letters, to_come, ferry), "things",
                     "the letters of " + it + " nearer to it");
    }
  CheckSurprises(proof, lying);
}

// Such a word does something wherever it stands, also where it has another meaning.
void WorldTriggers::CheckSurprises(Proof& proof, const std::string& letters) const {
  auto tell = [&](const std::string& word, const char* what) {
    if (Lexicon::CanSpell(word, letters) && std::ranges::count(surprises, word) == 0)
      proof.Mention("surprises", Log::Join("\"", word, "\" can be spelled here, and ", what,
                                           ": add it if that is all right"));
  };
  for (const std::string& word : HiddenWord::All()) tell(word, "is a hidden word");
  for (const auto& [word, monster] : Register<WordMonster>::All())
    if (SpecialPrefabs::Listed(monster.figure)) tell(word, "a monster comes out of it");
}

// Whoever waits for somebody to come in has to be where somebody comes by.
void WorldTriggers::CheckZones(Proof& proof) const {
  for (const Ref<Collider>& zone : object().GetAllBelow<Collider>()) {
    const Object& owner = zone->object();
    bool placed = owner.parent().get() == &object() && !zone->body();  // and nothing moves it
    if (!placed || !owner.Hears(kTriggerEnter)) continue;
    proof.Expect(zone->trigger, "things",
                 "zones that let him in: \"" + owner.name() + "\" has no \"trigger\": true");
    Bounds box = zone->bounds();
    bool passable = false;
    for (float x : {box.min.x, box.center().x, box.max.x}) {
      float below = footing::Below({x, box.max.y}, kDeepestPlace);
      bool abyss = below > kDeepestPlace, buried = below <= 0;
      passable |=
          Holds({x, box.max.y}) && !buried && (abyss || below < box.size().y + footing::Reach());
    }
    proof.Expect(passable, "things",
                 "zones where he comes by, but \"" + owner.name() + "\" lies elsewhere");
  }
}
