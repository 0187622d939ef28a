/*
 * Finds out what can be made out on the screen at this moment. Sight::Now takes two photos of the
 * same view, one with the hero and the letters and one without, and compares them wherever one of
 * these stands. Driven::Unseen is meant to be asked again and again: it remembers for each thing
 * made by a word since when it works, and names those that nobody could see in time. Both look
 * through the main camera.
 */
#include "tools/filming/sight.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

namespace {

constexpr vec2 kHero{1.6f, 2.8f};
constexpr float kGreatSun = 0.5f;     // of the picture's height
constexpr double kNoticedWithin = 5;  // seconds after its word: the picture may only be on its way

// Takes things out of the picture for as long as it lives.
class Hidden {
 public:
  // Makes things transparent instead of switching them off, and notes the alpha they had. A letter
  // in his hands is noted first with 1, then with 0; undone from the end, it is 1 again.
  void Hide(const Object& object) {
    for (const Ref<SpriteRenderer>& one : object.GetAllBelow<SpriteRenderer>()) {
      if (one->object().name() == "halo") continue;  // lies on what is behind it
      hidden_.emplace_back(one, one->color.a);
      one->color.a = 0;
    }
  }
  ~Hidden() {
    // Backwards: what he carries is hidden twice.
    for (size_t i = hidden_.size(); i-- > 0;) hidden_[i].first->color.a = hidden_[i].second;
  }

 private:
  std::vector<std::pair<Ref<SpriteRenderer>, float>> hidden_;
};

// The screen counts y from below and a photo from above, so top and bottom change places: on a
// screen of 360, a thing from 100 to 150 lies between 210 and 260.
Bounds OnPhoto(const Camera& eye, const Bounds& thing) {
  vec2 low = eye.ToScreen(vec3(thing.min, 0)), high = eye.ToScreen(vec3(thing.max, 0));
  auto height = static_cast<float>(Screen::height());
  return {{low.x, height - high.y}, {high.x, height - low.y}};
}

// An edge that looks into the picture isn't noticed.
bool IsSeen(const Ref<Renderer>& one) {
  return one->enabled() && one->shown > 0 &&
         Camera::Main()->view().Contains(one->bounds().center());
}

// The sky and its light belong to the chapter: they are there without anybody's doing.
bool HasDistance() {
  std::vector<Ref<Renderer>> all = FindAll<Renderer>();
  return std::ranges::any_of(all, [](const Ref<Renderer>& one) {
    if (!one->enabled() || one->shown == 0) return false;
    if (!one->bounds().Overlaps(Camera::Main()->view())) return false;
    // A disc is judged by its size alone, whatever its layer: it has to be higher than half the
    // view.
    if (one->object().name() == "disc")
      return one->bounds().size().y > kGreatSun * Camera::Main()->view().size().y;
    // A background counts if it hangs below a segment; others belong to the chapter.
    return one->sortingLayer.name() == "Background" && one->object().GetAbove<WorldTriggers>();
  });
}

}  // namespace

std::vector<std::string> Driven::Unseen() {
  std::vector<std::string> words;
  for (const Ref<Object>& thing : WordCraft::staticWCAssets) {
    const WordCraft::Entry* entry = thing ? WordCraft::EntryOf(*thing) : nullptr;
    if (!entry) continue;
    // Kept between calls, under the address of the thing.
    Begun& begun = begun_[thing.get()];
    bool works = entry->reach == WordCraft::Reach::Near;
    // Starting to work starts the clock anew, even for a thing that was settled before.
    if (works && !begun.works) begun = {.settled = false, .since = Time::now()};
    begun.works = works;
    if (begun.settled) continue;
    std::vector<Ref<Renderer>> pictures = thing->GetAllBelow<Renderer>();
    // One picture in view is enough, and a thing without pictures has nothing to show. Once
    // settled, it isn't looked at again until it starts anew.
    begun.settled = pictures.empty() || std::ranges::any_of(pictures, IsSeen);
    // If it began at second 12, it is left alone until 17.
    if (begun.settled || Time::now() - begun.since < kNoticedWithin) continue;
    // Settled by the complaint as well, or it would come back with every call.
    begun.settled = true;
    words.push_back(entry->word);
    for (char& letter : words.back()) letter = static_cast<char>(std::toupper(letter));
  }
  return words;
}

Sight Sight::Now() {
  const Camera& eye = *Camera::Main();
  // Has to be taken before anything is hidden.
  Photo with = Screen::Photograph(Screen::width(), Screen::height());
  Hidden hidden;
  std::vector<std::pair<std::string, Bounds>> places;
  if (World::hero) {
    // His box stands on his feet: at (10, 0) it reaches from (9.2, 0) to (10.8, 2.8).
    vec2 feet = World::hero->transform().position(), half(kHero.x / 2, 0);
    places.emplace_back("he", Bounds{feet - half, feet + half + vec2(0, kHero.y)});
    hidden.Hide(*World::hero);
  }
  for (const Ref<Letter>& letter : FindAll<Letter>()) {
    const Ref<LetterBehaviour>& behaviour = letter->letterBehaviour;
    if (!behaviour || behaviour->letterDestroyed) continue;
    const Object& body = letter->masterTransform->object();
    Ref<SpriteRenderer> face = body.GetBelow<SpriteRenderer>();
    Ref<Collider> shape = body.GetBelow<Collider>();
    // A letter that is partly transparent is on its way in or out, and one without a face has
    // nothing to judge.
    bool fades = !face || face->color.a < 1;
    bool carved = behaviour->taken;  // with a rim of ink around it, on whatever wall
    if (shape && !fades && !carved && !behaviour->letterLifted)
      places.emplace_back("the " + letter->thisLetter, shape->bounds());
    // Hidden even if it isn't judged, so that no letter is left in the second photo as part of the
    // background.
    hidden.Hide(body);
  }
  Photo without = Screen::Photograph(Screen::width(), Screen::height());
  // Soil is measured without him and the letters, whose own dark parts would count otherwise.
  Sight sight{.soil = DarkShare(without), .distance = HasDistance()};
  // What the edge of the view cuts off is left out: both corners have to be inside.
  for (const auto& [name, place] : places)
    if (eye.view().Contains(place.min) && eye.view().Contains(place.max))
      sight.things.push_back({name, LookAt(with, without, OnPhoto(eye, place))});
  return sight;
}
