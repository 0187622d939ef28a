/*
 * Turns the segments of the story from one form into another: a place in a chapter, a running
 * number over all chapters, and the number by which they are stored. Known() reads their order
 * from the scene files and their stored numbers from segment_numbers.json, and the other functions
 * look them up there. Progress goes out through Stored, StoredReach and Trail and comes back
 * through FromStored and FromStoredReach. A stored number that no segment has any more leads to a
 * neighbour.
 */
#include "game/play/story.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/resources/resources.h"

namespace story {
namespace {

constexpr std::array kScenes{"prologue", "chapter1", "chapter2", "chapter3", "epilogue"};
constexpr const char* kSharesProgress = "feet";  // with the one before it

// Stored numbers run on from chapter to chapter. Within one they count from its first one.
constexpr std::array kFirstNumbers{0, 9, 19, 35};
constexpr int kLastNumber = 99;  // a trail has two digits for it
constexpr int kEverything = 48;  // the reach of whoever may go anywhere: no segment has it

constexpr const char* kNumbers = "segment_numbers.json";

// ---- reading

// Its segments stand in a folder of its name.
Scene ReadScene(const std::string& name) {
  Scene scene{name};
  std::string text;
  Resources::ReadFile(Resources::FilePath("scenes", name, ".json"), text);
  constexpr bool kThrows = false, kComments = true;  // a broken one is reported when it is played
  const Json file = Json::parse(text, nullptr, kThrows, kComments);
  // A broken file parses to a discarded value, which is no object, so its scene has no segments.
  if (!file.is_object() || !file.contains("objects")) return scene;
  bool is_chapter = false;
  for (const Json& object : file["objects"]) {
    const bool builds_on = object.is_object() && object.contains("template");
    const Json& path = builds_on ? object["template"] : object;  // no copy: it may be deep
    if (!path.is_string()) continue;
    const std::string base = path;
    is_chapter |= base == "chapter";
    scene.hasHud |= base == "hud";
    // In chapter1 an entry "chapter1/roof" adds the segment "roof". The order in the file is the
    // order of play.
    if (base.starts_with(name + "/")) scene.segments.push_back(base.substr(name.size() + 1));
  }
  // ScenesWithSegments relies on this to leave out scenes that aren't chapters.
  if (!is_chapter) scene.segments.clear();
  return scene;
}

// The numbers may include names that no chapter lists any more. MissingNumber offers those as
// former names.
struct Table {
  std::string root;  // of the content that it was read from
  std::array<std::vector<std::string>, kEpilogue> segments;
  std::map<std::string, int, std::less<>> numbers;  // by which they are stored
  std::vector<std::string> missing;                 // numbers: they have some until they get theirs
};

// Starts above kEverything: if the file has nothing higher, the first segment without a number
// gets 49 and the next one 50.
int FreeNumber(const Table& table) {
  int last = kEverything;
  for (const auto& [name, number] : table.numbers) last = std::max(last, number);
  return last + 1;
}

void ReadNumbers(Table& table) {
  DataSource source(kNumbers);
  std::string text;
  if (!Resources::ReadFile(table.root + "/" + source.file(), text)) return;
  const Json parsed = ParseJson(text, source);
  const Data data(parsed, source);
  if (!source.sound()) return;
  if (!data.IsObject()) return data.Expect("an object with the number of each segment");
  // With this entry 48 is refused like any number that is taken already, so no segment can be
  // mistaken for the full reach.
  std::map<int, std::string_view> whose{{kEverything, "whoever has seen all"}};
  data.ForEach([&](std::string_view segment, const Data& number) {
    // Anything but a whole number becomes -1 and fails the range check below, before the cast.
    const double read = number.json().is_number_integer() ? number.Number() : -1;
    if (read < 0 || read > kLastNumber)
      return number.Expect(Log::Join("a whole number from 0 to ", kLastNumber).c_str());
    auto [other, is_free] = whose.emplace(static_cast<int>(read), segment);
    if (!is_free) return number.Expect(Log::Join("another than ", other->second, " has").c_str());
    table.numbers.emplace(segment, static_cast<int>(read));
  });
}

Table ReadTable() {
  Table table{Resources::root()};
  ReadNumbers(table);
  for (int chapter = 0; chapter < kEpilogue; ++chapter) {
    table.segments[chapter] = ReadScene(kScenes[chapter]).segments;
    for (const std::string& name : table.segments[chapter]) {
      if (table.numbers.contains(name)) continue;
      table.missing.push_back(name);
      table.numbers[name] = FreeNumber(table);
    }
  }
  // Only content with segments that lack a number needs the file, so without any its absence isn't
  // reported.
  const bool has_story = !table.missing.empty();
  if (has_story && !std::filesystem::exists(table.root + "/" + kNumbers))
    DataSource(kNumbers).Report("", "can't be read");
  return table;
}

// Read again when the content root changes. What Segments gave out refers into this table, so its
// content changes along with it.
const Table& Known() {
  static Table table;
  if (table.root != Resources::root()) table = ReadTable();
  return table;
}

bool IsChapter(int chapter) { return chapter >= 0 && chapter < kEpilogue; }

// By which it is stored; none: it is no segment of the story.
std::optional<int> StoredNumber(Place place) {
  auto known = Known().numbers.find(Name(place));
  if (known == Known().numbers.end()) return {};
  return known->second;
}

// Where the segment with this number stands now. When it's gone: where the one that followed it
// does, or the last one. Only the places from begin to end count.
int NumberOfStored(int number, int begin, int end) {
  // Looks for the smallest number above the wanted one. If 12 is gone and the places have 9, 11,
  // 14 and 13, first 14 and then 13 is taken. Numbers from 48 on never count as following, and if
  // none follows the last place stays.
  int next = kEverything, found = std::max(begin, end - 1);
  for (int i = begin; i < end; ++i) {
    int other = StoredNumber(At(i)).value_or(kEverything);
    if (other == number) return i;
    if (other > number && other < next) {
      next = other;
      found = i;
    }
  }
  return found;
}

// The third segment of chapter 1 with the stored number 11 is stored as {1, 2}, which makes 102.
// Trail takes it apart again with / 100 and % 100.
int TrailTo(Place place) {
  Place stored = Stored(place);
  return stored.chapter * 100 + stored.segment;
}

}  // namespace

// ---- by their names

const std::vector<std::string>& Segments(int chapter) {
  static const std::vector<std::string> none;
  return IsChapter(chapter) ? Known().segments[chapter] : none;
}

std::optional<Place> Find(std::string_view segment) {
  for (int chapter = 0; chapter < kEpilogue; ++chapter) {
    const std::vector<std::string>& all = Segments(chapter);
    auto found = std::ranges::find(all, segment);
    if (found != all.end()) return Place{chapter, static_cast<int>(found - all.begin())};
  }
  return {};
}

std::string Name(Place place) {
  const std::vector<std::string>& all = Segments(place.chapter);
  return place.segment >= 0 && place.segment < std::ssize(all) ? all[place.segment] : "";
}

// ---- in their order

int Count() { return NumberOf({kEpilogue - 1, static_cast<int>(Segments(kEpilogue - 1).size())}); }

// With 9 and 10 segments in the first two chapters, {2, 1} is 1 + 9 + 10 = 20. For the epilogue
// nothing is added, which is why Print gives it the last number itself.
int NumberOf(Place place) {
  int number = place.segment;
  for (int i = 0; IsChapter(place.chapter) && i < place.chapter; ++i)
    number += static_cast<int>(Segments(i).size());
  return number;
}

Place At(int number) {
  // A number out of range gives the first or last segment. With 9 segments in the prologue and 10
  // in chapter 1, 12 becomes {1, 3}.
  Place place{0, std::clamp(number, 0, std::max(0, Count() - 1))};
  for (; place.segment >= std::ssize(Segments(place.chapter)) && place.segment > 0; ++place.chapter)
    place.segment -= static_cast<int>(Segments(place.chapter).size());
  return place;
}

int Print(Place place) { return place.chapter == kEpilogue ? Count() - 1 : NumberOf(place); }

Place WhereToReturn(Place place) {
  return Name(place) == kSharesProgress ? At(NumberOf(place) - 1) : place;
}

Place Browse(Place from, int steps, int reached) {
  if (steps == 0) return WhereToReturn(from);
  int begin = Print(from);
  if (steps > 0 && begin >= reached) return from;
  int end = steps > 0 ? std::min(begin + steps, reached) : begin + steps;
  Place place = At(end);
  // Forward onto the shared segment he has to go one further, or he would be sent back to where he
  // came from. If "feet" is number 5, one step from 4 leads to 6, but back to 4 when only 5 is
  // reached.
  bool beyond = place != WhereToReturn(place) && steps > 0 && end < reached;
  return beyond ? At(end + 1) : WhereToReturn(place);
}

// ---- as they are stored

Place Stored(Place place) {
  std::optional<int> number = StoredNumber(place);
  if (!number) return place;
  // One that has gone over to another chapter since is stored as ever.
  int chapter = place.chapter;
  // The ranges in kFirstNumbers tell the chapter only below 48. A higher number can belong to any
  // chapter, so it counts from the first number of the one where it stands now: 49 in chapter 1 is
  // stored as {1, 40}.
  if (*number < kEverything)
    chapter =
        static_cast<int>(std::ranges::upper_bound(kFirstNumbers, *number) - kFirstNumbers.begin()) -
        1;
  return {chapter, *number - kFirstNumbers[chapter]};
}

Place FromStored(Place stored) {
  // An exact match in any chapter comes first, for a segment may have moved. Only then is a
  // neighbour sought, within the stored chapter.
  for (int i = 0; i < Count(); ++i)
    if (Stored(At(i)) == stored) return At(i);
  int chapter = std::clamp(stored.chapter, 0, kEpilogue);
  int count = static_cast<int>(Segments(chapter).size());
  // The epilogue ends here, too: it has no segments, and no entry in kFirstNumbers.
  if (count == 0) return {chapter, 0};
  int begin = NumberOf({chapter, 0});
  int number = kFirstNumbers[chapter] + std::clamp(stored.segment, 0, kEverything);
  return At(NumberOfStored(number, begin, begin + count));
}

int StoredReach(int reached) {
  return reached >= Count() ? kEverything : StoredNumber(At(reached)).value_or(reached);
}

int FromStoredReach(int stored) {
  int reached = NumberOfStored(stored, 0, Count());
  // Stored as 48, or as a higher number that no segment has any more, it counts as everything
  // reached.
  bool has_it = stored < kEverything || StoredNumber(At(reached)) == stored;
  return has_it ? reached : Count();
}

std::optional<int> Trail(std::optional<int> stored, Place entered) {
  // Without a trail, entering the last segment counts as having walked the whole one. Otherwise a
  // trail begins with the second segment, as the first is taken for the last one entered.
  if (!stored && TrailTo(entered) == WholeTrail()) return WholeTrail();
  Place last = FromStored({stored.value_or(0) / 100, stored.value_or(0) % 100});
  // Only the segment right after the last one continues the trail; any other gives none. The
  // epilogue is ruled out first because NumberOf would make it 0, and the second segment would
  // seem to follow.
  if (last.chapter == kEpilogue || NumberOf(entered) != NumberOf(last) + 1) return {};
  return TrailTo(entered);
}
int WholeTrail() { return TrailTo(At(Count() - 1)); }

// Stored places {0, 0} and {0, 1} both give "001", {0, 2} gives "002" and {1, 2} gives "103".
std::string Stage(Place place) {
  auto [chapter, segment] = Stored(place);
  bool joined = chapter == 0 && segment > 0;  // its first two count as one
  std::string number = std::to_string(joined ? segment : segment + 1);
  return std::to_string(chapter) + (segment + 1 < 10 ? "0" : "") + number;
}

// Gives nothing for a segment that has its number. Otherwise it names the provisional one, and
// those of names that are in no chapter now, in case it was renamed.
std::string MissingNumber(const std::string& segment) {
  const Table& known = Known();
  if (std::ranges::find(known.missing, segment) == known.missing.end()) return "";
  std::string missing = Log::Join("\"", segment, "\": ", known.numbers.at(segment));
  for (const auto& [name, number] : known.numbers)
    if (!Find(name)) missing += Log::Join(", or ", number, " if that was \"", name, "\" before");
  return missing;
}

// ---- the scenes that they are played in

const char* SceneOf(int chapter) { return kScenes[std::clamp(chapter, 0, kEpilogue)]; }

std::vector<Scene> ScenesWithSegments() {
  std::vector<Scene> all;
  std::error_code none;
  for (const auto& file : std::filesystem::directory_iterator(Resources::root() + "/scenes", none))
    if (Scene scene = ReadScene(file.path().stem()); !scene.segments.empty())
      all.push_back(std::move(scene));
  // The directory comes in no particular order.
  std::ranges::sort(all, {}, &Scene::name);
  return all;
}

}  // namespace story
