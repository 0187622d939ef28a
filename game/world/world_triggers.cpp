/*
 * Brings a segment to life as the hero nears it, makes it the current one when he enters, and
 * mends it after his death. Frame may start the making early, and TriggerEnter clears what lies
 * behind and hands over to ConfigureSegment. BindWords has to come before Make, which files each
 * object under its thing's entry. made_ counts what is made and turns to kAwake once Finish is
 * through, which tells the other methods whether anything is still pending. Things are made asleep
 * and woken together, and Reset replaces them by the same two steps.
 */
#include "game/world/world_triggers.h"

#include <nlohmann/json.hpp>

#include "engine/graphics/renderer.h"
#include "engine/log.h"
#include "engine/number.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_follow.h"
#include "game/foundation/intervall.h"
#include "game/hints/hint_area.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/reverb_zones_manager.h"
#include "game/words/carved_word.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/chapter.h"
#include "game/world/respawn_container.h"

COMPONENTS(WorldTriggers);

namespace {
constexpr float kFar = 40;        // no hero comes higher, or lower
constexpr float kBeforeHint = 3;  // whoever begins here stands in it
constexpr float kUnseen = 12;     // units beyond the picture: it is made there
}  // namespace

void Read(Zoom& out, const Data& data) {
  out = {};
  if (!data.IsObject()) {
    Read(out.sizes.x, data);
    out.sizes.y = out.sizes.x;
    return;
  }
  if (data.size() != 2) return data.Expect("a number, or two places with one each");
  int end = 0;
  // The size was checked above, so end stays 0 or 1. From {"16": 9, "32": 12} come places (16, 32)
  // and sizes (9, 12), and halfway at 24 the zoom is 10.5.
  data.ForEach([&](std::string_view place, const Data& size) {
    if (!ReadNumber(place, out.places[end])) size.Fail("a place is a number");
    Read(out.sizes[end++], size);
  });
}

void WorldTriggers::Create() {
  if (tabletZoom.places != vec2(0) && AspectUtility::IsTabletAspect()) zoom = tabletZoom;
  PlaceHint();
}

// It helps from the entrance to the exit, and is offered a few steps after he has come in.
void WorldTriggers::PlaceHint() {
  Ref<Object> set = object().Child("hint");
  if (!set) return;
  // Without a hint the whole set goes, so its area can't offer anything.
  if (hint < 0) return Destroy(set);
  set->Get<HintArea>()->id = hint;
  set->Get<HintArea>()->next = nextHint;
  set->Get<Intervall>()->min->SetLocalPosition({0, -kFar});
  set->Get<Intervall>()->max->SetLocalPosition({exit.x, kFar});
  set->Child("Hint_In")->transform().SetLocalPosition(newStartPoint - vec2(kBeforeHint, 0));
}

// ---- the hero comes in

// What lies ahead of him is there before he sees it.
void WorldTriggers::Frame() {
  if (entered_ || made_ahead_ || !World::segment || !Camera::Main()) return;
  // Only the segment right after the current one is made ahead.
  if (triggerNumber != World::segment->triggerNumber + 1) return;
  const Camera& eye = *Camera::Main();
  // With the camera at 100 and a reach of 16, making starts once the segment begins at 128 or
  // nearer.
  if (eye.transform().position().x + eye.reach().x + kUnseen < transform().position().x) return;
  made_ahead_ = true;
  BindWords();
  spawning_ = Run(SpawnOverTime());
}

void WorldTriggers::TriggerEnter(Collider&) {
  // Walking back into an earlier segment, or into this one again, changes nothing.
  if (entered_ || (World::segment && triggerNumber < World::segment->triggerNumber)) return;
  if (doNotDestroyAditionalGameObjects) World::additionalGameObjects = {};
  else if (World::segment) World::segment->TakeLeftovers();
  if (destroyObsoleteObjects) ClearBehindHim();
  ConfigureSegment(false);
}

// entered_ is not yet set for the segment he is entering, so it can't clear itself. The count is
// tested last and thus falls only for segments that really go: with 2 allowed and three waiting,
// the first two in the chapter's order are cleared.
void WorldTriggers::ClearBehindHim() const {
  int left = numberOfObsoleteSegments;
  for (const Ref<WorldTriggers>& segment : Chapter::Instance()->worldTriggers)
    if (segment->entered_ && !segment->cleared_ && left-- > 0) segment->Clear();
}

void WorldTriggers::ConfigureSegment(bool startMusicPlay) {
  Log::Game("ConfigureSegment");
  Ref<World> world = World::Instance();
  entered_ = true;
  from_start_ = startMusicPlay;
  World::segment = this;
  world->spawnParent = transform();
  // The next hero is made at this point, so from now on a death brings him back here.
  world->startPoint->SetPosition(transform().ToWorld(vec3(newStartPoint, 0)));
  World::lettersRespawnContainer = object().Get<RespawnContainer>() ? &object() : nullptr;
  LetHold(Chapter::Instance()->rules, rules);
  if (startMusicPlay && (debuggingLevelSegment || !World::playingIntro)) {
    Chapter::DebugHeroInstantiation();
    World::form = withoutFeet ? Form::Body : Form::Whole;
  }
  Spawn(startMusicPlay || triggerNumber == 0 || m_SpawnWithoutDelay);
  // The global Holds asks about rules, while the member of that name asks about a place. The rules
  // of this segment were put in force above.
  if (::Holds(Rule::opening) && !World::playingIntro) SkipOpening();
  SetUpRest();
  CameraFollow::CheckCameraParticels();
}

// ---- making

void WorldTriggers::BindWords() {
  driven_ = {}, words_ = {};
  // entry is the shared index into words_ and driven_. Things with the words "up", none and "open"
  // get 0, -1 and 1. Each driven_ slot stays null until Make fills it.
  for (SegmentThing& thing : things) {
    thing.entry = thing.words.empty() ? -1 : words_.size();
    if (thing.entry == -1) continue;
    words_.push_back(thing.words);
    driven_.push_back(nullptr);
  }
  made_ = 0;
}

void WorldTriggers::Spawn(bool atOnce) {
  // What was made ahead is bound already. Binding again would set made_ back to 0 and lose the
  // objects in driven_.
  if (!made_ahead_) BindWords();
  WordCraft::ConfigureSegment(words_, driven_, {});
  WordCraft::SetWordsAlreadyCraftedInScene(wordsAlreadyCraftedinScene);
  WordCraft::strays = strays;
  if (made_ahead_) return FollowHim();
  WordCraft::WORLD_BUILDING_UP = true;
  if (atOnce) Finish();
  else spawning_ = Run(SpawnOverTime());
}

// What nobody saw yet, or what lies behind him now.
void WorldTriggers::FollowHim() {
  // If the making is still going on, the rest is made now. Otherwise Finish has woken what could
  // be seen, and only the others are left to wake.
  if (made_ != kAwake) return Finish();
  for (SegmentThing& thing : things)
    if (!IsSeenAhead(thing)) Wake(thing);
}

Routine WorldTriggers::SpawnOverTime() {
  while (made_ < std::ssize(things)) {
    Make(things[made_++]);
    co_await EndOfFrame();
  }
  Finish();
}

void WorldTriggers::Finish() {
  // Being called again is harmless, and Reset relies on that.
  if (made_ == kAwake) return;
  while (made_ < std::ssize(things)) Make(things[made_++]);
  made_ = kAwake;
  for (SegmentThing& thing : things)
    if (entered_ || IsSeenAhead(thing)) Wake(thing);
  if (!from_start_ && !made_ahead_) appearing_ = Run(Appear());
  if (entered_) WordCraft::WORLD_BUILDING_UP = false;
  // made_ is -1 now, which the loop in SpawnOverTime would take for work left and use as an index.
  // The routine must not run on.
  spawning_.Stop();
}

void WorldTriggers::Make(SegmentThing& thing) {
  // Such a thing exists only where play began, so its object can be empty, and whoever uses it has
  // to check.
  if (thing.beforeTrigger && !from_start_) return;
  thing.object = InstantiateInactive(thing.prefab, transform().ToWorld(thing.position));
  if (thing.angle != 0) thing.object->transform().SetLocalAngle(thing.angle);
  thing.object->SetParent(&object());
  Ref<LetterChilds> letter = thing.object->Get<LetterChilds>();
  if (letter && letter->masterLetter)
    letter->masterLetter->object().Get<LetterBehaviour>()->origin.prefab = thing.prefab;
  if (thing.entry < 0) return;
  driven_[thing.entry] = thing.object;
  // The object is still inactive, so the search has to include what is asleep.
  for (const Ref<Assets>& asset : thing.object->GetAllBelow<Assets>(Include::Everything))
    asset->SetWCList(thing.object->name(), thing.words);
}

// Else it comes with him, such as what closes the road behind him. A carved word has yet to make
// its letters.
bool WorldTriggers::IsSeenAhead(const SegmentThing& thing) {
  // Positions count from the entrance, so a negative x lies before it.
  return thing.object && thing.position.x >= 0 &&
         (thing.object->GetBelow<Renderer>(Include::Everything) ||
          thing.object->GetBelow<CarvedWord>(Include::Everything));
}

void WorldTriggers::Wake(SegmentThing& thing) {
  // A template may say "active": false, and then its thing stays asleep until something else wakes
  // it.
  if (thing.object && thing.prefab->description().value("active", true))
    thing.object->SetActive(true);
}

// ---- after a death

void WorldTriggers::Reset() {
  // He may die while things are still being made. They are completed first, so the loop below
  // meets a full set.
  Finish();
  if (Ref<RespawnContainer> places = object().Get<RespawnContainer>()) places->BeginAnew();
  for (SegmentThing& thing : things) {
    if (!thing.reset) continue;
    Chapter::CheckChildrenLettersAndDestroy(thing.object);
    Make(thing);
    // Make has to come first, since it puts the new object into the slot this entry names.
    if (thing.entry >= 0) WordCraft::ResetWCForObject(thing.entry);
  }
  // A loop of its own, so nothing wakes before all its neighbours are replaced.
  for (SegmentThing& thing : things)
    if (thing.reset) Wake(thing);
  WordCraft::PassRespawnedAssets(driven_);
  if (joining_) SetZooms();
}

// ---- his way back

void WorldTriggers::LeaveRemains() {
  for (SegmentThing& thing : things) {
    if (!thing.remains) continue;
    Make(thing);
    Wake(thing);
  }
}

// ---- its things

bool WorldTriggers::LiesAhead(const Object& thing) {
  Ref<WorldTriggers> segment = thing.GetAbove<WorldTriggers>();
  return segment && segment->made_ahead_ && !segment->entered_;
}

// A letter within a segment goes by that segment, even if it has no container and the answer is
// null. Only a letter outside of any uses the current one's.
Ref<RespawnContainer> WorldTriggers::PlacesFor(const Object& letter) {
  if (Ref<WorldTriggers> segment = letter.GetAbove<WorldTriggers>())
    return segment->object().Get<RespawnContainer>();
  Ref<Object> here = World::lettersRespawnContainer;
  return here ? here->Get<RespawnContainer>() : nullptr;
}

// For a segment "ridge" that begins at 100, the place 156.3 gives "ridge@56".
std::string WorldTriggers::NameOf(vec3 place) const {
  return Log::Join(object().name(), "@", std::lround(transform().ToLocal(place).x));
}

// The pointer leads into things, so it holds only as long as that vector isn't changed.
SegmentThing* WorldTriggers::Thing(const std::string& name) {
  for (SegmentThing& thing : things)
    if (thing.name == name) return &thing;
  Log::Error(object().name(), " has no thing called \"", name, "\"");
  return nullptr;
}

Ref<Object> WorldTriggers::Find(const std::string& name) {
  SegmentThing* thing = Thing(name);
  return thing ? thing->object : nullptr;
}

// Objects are compared by identity. Not being a thing is an ordinary answer here, so nothing is
// logged.
SegmentThing* WorldTriggers::Thing(const Object& object) {
  for (SegmentThing& thing : things)
    if (thing.object.get() == &object) return &thing;
  return nullptr;
}

bool WorldTriggers::TakePlace(Ref<Object> old, Ref<Object> now) {
  SegmentThing* thing = old ? Thing(*old) : nullptr;
  if (thing) thing->object = now;
  return thing;
}
