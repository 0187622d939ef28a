// What hidden words do: for each kind of reaction how it begins and ends.
#include "game/world/world_easter_eggs.h"

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/random.h"
#include "game/camera/main_camera.h"
#include "game/environment/follow_transform.h"
#include "game/environment/goo_controller.h"
#include "game/environment/simple_movement.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/hidden_word.h"
#include "game/world/letter_easter_egg.h"

COMPONENTS(WorldEasterEggs);

namespace {

// ---- seconds
constexpr float kPastBegins = 0.15f;
constexpr float kPastEnds = 0.1f;
constexpr float kWindFades = 2;
constexpr float kDustFades = 1;
constexpr float kSwarmFades = 2;
constexpr float kGooSticksAfter = 0.2f;

// ---- where things begin, in units
constexpr vec2 kWindFrom{20, 10};   // from its last letter
constexpr vec2 kRaveAbove{0, 12};   // from its middle one
constexpr float kStoneAbove = 12;   // him
constexpr float kSpiderAbove = 11;  // the picture
constexpr float kMeteorAbove = 8;   // the picture

// Each plant gets one of the two names and an offset drawn from these ranges. Grow takes a Growth
// as its template argument, so each one has to be a constant with static storage.
struct Growth {
  int onEachLetter;
  std::array<const char*, 2> plants;  // either
  vec2 aside, above;                  // between these, from the middle of the letter
  bool carried = true;                // by the letter
};
// Not being carried, roots stay where they grew when the letter moves away.
constexpr Growth kRoots{3, {"root_1", "root_2"}, {-0.5f, 0.5f}, {-0.12f, -0.07f}, false};
constexpr Growth kSpirea{3, {"spirea_1", "spirea_2"}, {-0.8f, 0.8f}, {-1, 0}};
constexpr Growth kMushrooms{4, {"mushroom_1", "mushroom_2"}, {-0.8f, 0.8f}, {-1, 0}};
// Both names are the same, so the draw between them changes nothing here.
constexpr Growth kGrass{4, {"grass", "grass"}, {-0.8f, 0.8f}, {-1, -0.2f}};
constexpr Growth kSeed{5, {"sprout", "sprout"}, {-0.8f, 0.8f}, {-1, -0.2f}};
constexpr Growth kIvy{4, {"ivy", "ivy"}, {-0.8f, 0.8f}, {-0.4f, 0}};
constexpr Growth kClover{2, {"clover", "clover"}, {-0.8f, 0.8f}, {-1, 0}};
// The two animals stand at -0.36 and 0.36, thus 0.72 apart.
constexpr float kPair = 0.36f;        // from the middle of a letter to either of two on it
constexpr vec2 kHurries{0.5f, 1.5f};  // how fast a plant grows, at least and at most

// The result is used without a check, so every letter that gets here needs a LetterEasterEgg.
LetterEasterEgg& On(const Letter& letter) { return *letter.object().Get<LetterEasterEgg>(); }

Bounds View() {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->view() : Bounds();
}

using Eggs = WorldEasterEggs;
using Letters = HiddenWord::Letters;

// Names are compared with the whole path, so "plants/ivy" finds "EasterEggs/plants/ivy". A name
// that Create didn't load gives null, and callers have to expect that.
Ref<Object> Make(const Eggs& eggs, const std::string& name, vec2 place) {
  for (const Loaded<Template>& prefab : eggs.easterEggPrefabs)
    if (prefab && prefab->path() == "EasterEggs/" + name)
      return Instantiate(prefab, vec3(place, 0));
  return nullptr;
}

// ---- things that hang on the ends of the word

void LetFade(Eggs& eggs, int egg, float seconds) {
  // Letters may have gone since the word was spelled, so empty ones are skipped. New particles
  // stop first, and those in the air get the given seconds.
  for (const Ref<Letter>& letter : eggs.letterLists[egg]) {
    if (!letter) continue;
    On(*letter).ResetLetterMovementEmision();
    On(*letter).DestroyParticlesIn(seconds);
  }
}

// The offset is half a letter's height downwards, which is its lower edge. The first letter's
// height serves for both ends, and the word must not be empty.
void HangBelowEnds(Eggs& eggs, int egg, const Letters& letters, const char* prefab) {
  float below = letters.front()->letterBehaviour->halfscale.y;
  for (const Ref<Letter>& letter : {letters.front(), letters.back()})
    if (Ref<Object> thing = Make(eggs, prefab, letter->masterTransform->position()))
      On(*letter).ParentToLetter(thing->transform(), {0, -below});
  eggs.letterLists[egg] = {letters.front(), letters.back()};
}
void Pen(Eggs& eggs, int egg, const Letters& letters) { HangBelowEnds(eggs, egg, letters, "pen"); }
void PenEnds(Eggs& eggs, int egg) {
  for (const Ref<Letter>& letter : eggs.letterLists[egg])
    if (letter) On(*letter).DestroyTrailRenderer();
}
// HangBelowEnds has just filled the list with both ends, so it can be walked here without checks
// for null.
void Rasp(Eggs& eggs, int egg, const Letters& letters) {
  HangBelowEnds(eggs, egg, letters, "rasp");
  for (const Ref<Letter>& letter : eggs.letterLists[egg]) On(*letter).LetterMovementEmision();
}
void RaspEnds(Eggs& eggs, int egg) { LetFade(eggs, egg, kDustFades); }

// The last letter is remembered even if no wind could be made, and WindEnds finds it by that.
void Wind(Eggs& eggs, int egg, const Letters& letters) {
  if (Ref<Object> wind = Make(eggs, "wind", letters.back()->transform().position()))
    On(*letters.back()).ParentToLetter(wind->transform(), kWindFrom);
  eggs.letterLists[egg] = {letters.back()};
}
void WindEnds(Eggs& eggs, int egg) { LetFade(eggs, egg, kWindFades); }

// ---- things that know how to go

void SwitchOff(Eggs& eggs, int egg) {
  // Nothing is destroyed here. ResetEasterEggs forgets the objects right afterwards, so how they
  // leave is up to their animators.
  for (const Ref<Object>& object : eggs.easterEggObjects[egg])
    if (Ref<Animator> animator = object ? object->GetBelow<Animator>() : nullptr)
      animator->SetBool("off", true);
}

// The third letter is the middle of five. With fewer than three, at() throws.
void Rave(Eggs& eggs, int egg, const Letters& letters) {
  const Letter& middle = *letters.at(2);
  Ref<Object> ball = Make(eggs, "rave", middle.transform().position());
  if (ball) On(middle).ParentToLetter(ball->transform(), kRaveAbove);
  eggs.easterEggObjects[egg] = {ball};
}

// The place comes from the second letter, one unit to its right and level with its lower edge: at
// (10, 5) with half a height of 1 that is (11, 4). The rose then moves with the third letter.
void Rose(Eggs& eggs, int egg, const Letters& letters) {
  const LetterBehaviour& beside = *letters.at(1)->letterBehaviour;
  vec2 place = beside.transform().position();
  Ref<Object> rose = Make(eggs, "rose", place + vec2(1, -beside.halfscale.y));
  if (rose) rose->SetParent(letters.at(2)->masterTransform->object());
  eggs.easterEggObjects[egg] = {rose};
}

// Each Growth yields a function of its own with the same parameters as the others, so the table of
// words can hold it directly.
template <const Growth& growth>
void Grow(Eggs& eggs, int egg, const Letters& letters) {
  // The old list is emptied and kept by reference, so each plant pushed below lands in the map,
  // where SwitchOff looks for it.
  std::vector<Ref<Object>>& all = eggs.easterEggObjects[egg] = {};
  // The rustling is not put in the list, so neither SwitchOff nor DestroyAllEasterEggs reaches it.
  Make(eggs, "rustling", letters[letters.size() / 2]->masterTransform->position());
  float aside = 0;
  for (const Ref<Letter>& letter : letters)
    for (int i = 0; i < growth.onEachLetter; ++i) {
      float next = Random::Real(growth.aside.x, growth.aside.y);
      // Two numbers of the same sign have a positive product, and then the new one is turned over.
      // After 0.3 a drawn 0.5 becomes -0.5, and after that a drawn 0.2 stays. The side carries
      // over from letter to letter, and the ranges must be symmetric for this to stay within them.
      aside = next * aside > 0 ? -next : next;  // on this side and on that
      vec2 place = letter->masterTransform->position();
      place += vec2(aside, Random::Real(growth.above.x, growth.above.y));
      // The upper bound is left out of the draw, so the index is 0 or 1.
      Ref<Object> plant = Make(eggs, Log::Join("plants/", growth.plants[Random::Int(0, 2)]), place);
      if (!plant) continue;
      // Half of the plants are mirrored, so that two of a kind look less alike.
      plant->transform().SetLocalScale(vec2(Random::Int(0, 2) ? 1 : -1, 1));
      if (Ref<Animator> animator = plant->GetBelow<Animator>())
        animator->speed = Random::Real(kHurries.x, kHurries.y);
      if (growth.carried) plant->SetParent(letter->masterTransform->object());
      all.push_back(plant);
    }
}

// Two of each kind.
void Ark(Eggs& eggs, int egg, const Letters& letters) {
  // As in Grow, the list starts empty and is filled through the reference. The rustling needs a
  // second letter.
  std::vector<Ref<Object>>& all = eggs.easterEggObjects[egg] = {};
  const char* kinds[] = {"bird", "camel", "snake"};
  Make(eggs, "rustling", letters[1]->masterTransform->position());
  for (size_t i = 0; i < letters.size(); ++i)
    for (float aside : {-kPair, kPair}) {
      Transform& deck = *letters[i]->masterTransform;
      // Half the letter's height above its middle is its upper edge, where the animals stand.
      vec2 place = vec2(deck.position()) + vec2(aside, letters[i]->letterBehaviour->halfscale.y);
      // The kinds repeat after three letters: the first gets birds, the second camels, the third
      // snakes, and a fourth would get birds again.
      Ref<Object> animal = Make(eggs, Log::Join("animals/", kinds[i % std::size(kinds)]), place);
      if (!animal) continue;
      animal->SetParent(deck.object());
      all.push_back(animal);
    }
}

// ---- things that come from outside the picture

void Swarm(Eggs& eggs, int egg, const Letters&) {
  if (!World::hero) return;
  Bounds view = View();
  // It starts two units right of the picture, halfway between its middle and its top. With a view
  // from 0 to 20 in height that is 15.
  Ref<Object> swarm = Make(eggs, "swarm", {view.max.x + 2, (view.center().y + view.max.y) / 2});
  if (!swarm) return;
  Ref<Hero> hero = World::myHeroController;
  // A hero without a head of his own is followed as a whole.
  Ref<Transform> target = hero && hero->heroHead ? hero->heroHead : &World::hero->transform();
  swarm->Get<FollowTransform>()->SetTheTransform(target, 6, true, 0.4f, true);
  eggs.easterEggObjects[egg] = {swarm};
}
// It lets go of the hero and makes no new particles, but is destroyed only later, so those still
// flying don't vanish at once.
void SwarmEnds(Eggs& eggs, int egg) {
  for (const Ref<Object>& object : eggs.easterEggObjects[egg]) {
    if (!object) continue;
    object->Get<FollowTransform>()->ResetTheTransform();
    for (const Ref<ParticleSystem>& particles : object->GetAllBelow<ParticleSystem>())
      particles->emission = false;
    Destroy(object, kSwarmFades);
  }
}

void Meteor(Eggs& eggs, int, const Letters&) {
  Bounds view = View();
  // The base is halfway between the left edge and the middle. In a view from 0 to 40 that is 10,
  // and the whole number added to it shifts it to somewhere from 2 to 29.
  float x = (view.center().x + view.min.x) / 2 + static_cast<float>(Random::Int(-8, 20));
  Ref<Object> meteor = Make(eggs, "meteor", {x, view.max.y + kMeteorAbove});
  Ref<SimpleMovement> fall = meteor ? meteor->GetBelow<SimpleMovement>() : nullptr;
  // Without a part that falls there is nothing to set. The meteor is not remembered, so the end of
  // the word doesn't touch it.
  if (!fall) return;
  fall->SetRandomVerticalSpeed(-25, -30);
  fall->Set2DRandomScale(0.5f, 0.7f);
  fall->SetRandomEulerAnglesInZ(10, 40);
}

void Spider(Eggs& eggs, int, const Letters&) {
  Bounds view = View();
  float x = view.center().x + static_cast<float>(Random::Int(-15, 15));
  Make(eggs, "spider", {x, view.max.y + kSpiderAbove});
}

// The stone is listed twice: here for SwitchOff when the word ends, and in the world's list so
// that ResetObjects takes it away after a death.
void Tombstone(Eggs& eggs, int egg, const Letters&) {
  if (!World::hero || Menu::IsWordHunt()) return;
  Ref<Object> stone =
      Make(eggs, "tombstone", vec2(World::hero->transform().position()) + vec2(0, kStoneAbove));
  if (stone) World::destroyOnDeathAdditionalGameObjects.push_back(stone);
  eggs.easterEggObjects[egg] = {stone};
  if (Ref<Hero> hero = World::myHeroController) hero->BalanceOut();
  WordCraft::BrakePushedWord();
}

// ---- letters that change

// Their clips can tell for which word they change, in the moment when they begin.
Routine ForgetIndex(Ref<Animator> animator) {
  co_await EndOfFrame();
  // A frame's end lies between, so the animator may be gone by now.
  if (animator) animator->SetInt("easterEgg_index", -1);
}
// The index has to be there before the switch is set, and ForgetIndex takes it back at the end of
// the frame. HostelEnds only turns the switch off.
void Hostel(Eggs& eggs, int egg, const Letters& letters) {
  for (const Ref<Letter>& letter : letters)
    if (letter->animator) {
      letter->animator->SetInt("easterEgg_index", egg);
      letter->animator->SetBool("easterEgg_word_craft", true);
      eggs.Run(ForgetIndex(letter->animator));
    }
  eggs.letterLists[egg] = letters;
}
void HostelEnds(Eggs& eggs, int egg) {
  for (const Ref<Letter>& letter : eggs.letterLists[egg])
    if (letter && letter->animator) letter->animator->SetBool("easterEgg_word_craft", false);
}

// Most letters never need any, so it comes with the first word.
Ref<GooController> GooOf(const Letter& letter) {
  // Goo from an earlier word is used again, so a letter never gets a second one here.
  Object& body = letter.letterBehaviour->object();
  if (Ref<GooController> goo = body.GetBelow<GooController>()) return goo;
  Ref<Object> made = Instantiate(Load<Template>("EasterEggs/goo"), body.transform().position());
  if (!made) return nullptr;
  made->SetParent(body);
  Ref<GooController> goo = made->Get<GooController>();
  goo->myLetterBehaviour = letter.letterBehaviour;
  return goo;
}
// Each letter sticks to the next one.
void Goo(Eggs& eggs, int egg, const Letters& letters) {
  // The word is walked from its end, because each letter needs the goo of the one after it. In a
  // word of three, the third only becomes a target, the second sticks to it, and the first to the
  // second. A letter without goo is passed over, and the one before it sticks to the one behind.
  Ref<GooController> next;
  for (auto letter = letters.rbegin(); letter != letters.rend(); ++letter) {
    Ref<GooController> goo = GooOf(**letter);
    if (!goo) continue;
    if (next) {
      goo->SetGoosTargets(next->GetThisTargets());
      eggs.Run(goo->GooifyInSeconds(kGooSticksAfter, true));
    }
    goo->FixRotation(true);
    next = goo;
  }
  eggs.letterLists[egg] = letters;
}
// The goo stays on the letter for the next word, it only lets go and turns freely again.
void GooEnds(Eggs& eggs, int egg) {
  for (const Ref<Letter>& letter : eggs.letterLists[egg]) {
    Ref<GooController> goo =
        letter ? letter->letterBehaviour->object().GetBelow<GooController>() : nullptr;
    if (!goo) continue;
    goo->StopRoutines();
    goo->Gooify(false);
    goo->FixRotation(false);
  }
}

// ---- an old picture

void ShowPast(Eggs& eggs, float seconds, bool condition) {
  if (Ref<MainCamera> camera = MainCamera::Instance())
    eggs.Run(camera->ActivatePastEffectIn(seconds, condition));
}
void Past(Eggs& eggs, int, const Letters&) {
  // With two such words standing the count is 2. When one breaks it falls to 1 and the picture
  // stays old, and only the last one ends it.
  ++eggs.pasts;
  ShowPast(eggs, kPastBegins, true);
}
// Wherever he is by now. Another word may still want it.
void PastEnds(Eggs& eggs, int) {
  if (--eggs.pasts == 0) ShowPast(eggs, kPastEnds, false);
}

// What words do that differ; others do the same as one of them.
const Register<HiddenWord> words{
    {"pen", {Pen, PenEnds}},
    {"wind", {Wind, WindEnds}},
    {"rasp", {Rasp, RaspEnds}},
    {"rave", {Rave, SwitchOff}},
    {"past", {Past, PastEnds}},
    {"swarm", {Swarm, SwarmEnds}},
    {"meteor", {Meteor}},
    {"root", {Grow<kRoots>, SwitchOff}},
    {"rose", {Rose, SwitchOff}},
    {"spider", {Spider}},
    {"hostel", {Hostel, HostelEnds}},
    {"rip", {Tombstone, SwitchOff}},
    {"spirea", {Grow<kSpirea>, SwitchOff}},
    {"mushroom", {Grow<kMushrooms>, SwitchOff}},
    {"grass", {Grow<kGrass>, SwitchOff}},
    {"seed", {Grow<kSeed>, SwitchOff}},
    {"ivy", {Grow<kIvy>, SwitchOff}},
    {"clover", {Grow<kClover>, SwitchOff}},
    {"ark", {Ark, SwitchOff}},
    {"goo", {Goo, GooEnds}},
};

}  // namespace

// The index counts in the word engine's list of hidden words. The result may be null, which the
// two callers below check for.
const HiddenWord* WorldEasterEggs::WordOf(int egg) {
  return HiddenWord::Named(WordCraft::worldEasterEggWords[egg]);
}

// Prefabs are loaded up front, since Make searches only this list.
void WorldEasterEggs::Create() {
  for (const std::string& name : WordCraft::GetWordsFromTxt("EasterEggs/easterEggPrefabs"))
    if (!name.empty()) easterEggPrefabs.push_back(Load<Template>("EasterEggs/" + name));
}

void WorldEasterEggs::SwitchEasterEggs(int easterEggIndex, const Letters& wordcraftLetters) {
  if (const HiddenWord* word = WordOf(easterEggIndex))
    word->begin(*this, easterEggIndex, wordcraftLetters);
}

// The end reads both lists, so they can be erased only after it.
void WorldEasterEggs::ResetEasterEggs(int easterEggIndex) {
  if (const HiddenWord* word = WordOf(easterEggIndex)) word->end(*this, easterEggIndex);
  easterEggObjects.erase(easterEggIndex);
  letterLists.erase(easterEggIndex);
}

// After a death objects are destroyed outright instead of fading. Letters survive, so they lose
// what hangs on them, and then their word's end sets them back. That end runs inside the loop over
// letterLists and must not erase from it.
void WorldEasterEggs::DestroyAllEasterEggs() {
  for (const auto& [egg, objects] : easterEggObjects)
    for (const Ref<Object>& object : objects)
      if (object) Destroy(object);
  for (const auto& [egg, letters] : letterLists) {
    for (const Ref<Letter>& letter : letters)
      if (letter) On(*letter).DestroyAttachment();
    WordOf(egg)->end(*this, egg);  // letters outlive the hero
  }
  easterEggObjects.clear();
  letterLists.clear();
  // Words that show the past keep no lists, so no end was called for them and the count is cleared
  // by hand. InstantiateHero has turned the picture itself off.
  pasts = 0;
}
