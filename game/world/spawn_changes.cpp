// Checkpoints and clips that change what a death brings back. All are called by their names.
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

namespace {

// A thing as it will be from the next death on.
struct Change {
  ThingRef thing;
  bool reset = true;
  vec3 position{0};  // in the segment; none: where it was before
  float beyond = 0;  // in the segment: a letter that he hasn't brought so far stays where it was
  BOOST_DESCRIBE_CLASS(Change, (), (thing, reset, position, beyond), (), ())
};

SegmentThing* Find(const ThingRef& thing, const Component& asker) {
  Ref<WorldTriggers> segment = asker.object().GetAbove<WorldTriggers>();
  return segment ? segment->Thing(thing.name()) : nullptr;
}

Ref<LetterBehaviour> LetterOf(const SegmentThing& thing) {
  Ref<LetterChilds> halves = thing.object ? thing.object->Get<LetterChilds>() : nullptr;
  return halves ? halves->masterLetter->object().Get<LetterBehaviour>() : nullptr;
}

bool HasCome(const SegmentThing& thing, float beyond, const Component& asker) {
  Ref<LetterBehaviour> letter = LetterOf(thing);
  const Transform& segment = asker.object().GetAbove<WorldTriggers>()->transform();
  return letter && segment.ToLocal(letter->transform().position()).x > beyond;
}

void Apply(const Change& change, const Component& asker) {
  SegmentThing* thing = Find(change.thing, asker);
  if (!thing || (change.beyond != 0 && !HasCome(*thing, change.beyond, asker))) return;
  thing->reset = change.reset;
  if (change.position != vec3(0)) thing->position = change.position;
}

class ChangeResets : public Component {
 public:
  std::vector<Change> changes;

  void ChangeResetsInWorldArray() {
    for (const Change& change : changes) Apply(change, *this);
  }
  void ChangeResetIfHeroNotDead() {
    if (!Hero::heroDied) ChangeResetsInWorldArray();
  }

 private:
  BOOST_DESCRIBE_CLASS(ChangeResets, (Component),
                       (changes, ChangeResetsInWorldArray, ChangeResetIfHeroNotDead), (), ())
};

// Another thing comes back under the old name.
class ReplaceInstantiationAsset : public Component {
 public:
  ThingRef thing;
  Loaded<Template> prefab;
  Ref<Transform> position;  // none: where the old one was
  bool resetAsset = true;

  void ReplaceAsset() {
    SegmentThing* old = Find(thing, *this);
    if (!old) return;
    old->prefab = prefab;
    old->reset = resetAsset;
    if (position)
      old->position = object().GetAbove<WorldTriggers>()->transform().ToLocal(position->position());
  }

 private:
  BOOST_DESCRIBE_CLASS(ReplaceInstantiationAsset, (Component),
                       (thing, prefab, position, resetAsset, ReplaceAsset), (), ())
};

// Letters come back where they are now, or at places of their own; so does the hero.
class ChangeInstantiationPositions : public Component {
  static constexpr float kBeside = 2;  // units before him

 public:
  std::vector<Change> letters;
  vec3 startPoint{0};  // in the segment

  void ChangeRespawnPositionsWithActual() {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    for (SegmentThing& thing : segment->things) {
      Ref<LetterBehaviour> letter = LetterOf(thing);
      if (letter) Move(*segment, thing, PlaceOf(*letter));
    }
    if (World::hero)
      World::Instance()->startPoint->SetPosition(World::hero->transform().position());
  }
  void ChangeRespawnPositionsWithFixed() {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    for (const Change& change : letters)
      if (SegmentThing* thing = segment->Thing(change.thing.name()))
        Move(*segment, *thing, segment->transform().ToWorld(change.position));
    World::Instance()->startPoint->SetPosition(segment->transform().ToWorld(startPoint));
  }

  // Those that a monster was made of are out of sight: they fall in again.
  void GiveLettersBack() {
    constexpr float kFallIn = 0.3f;  // seconds
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    for (const Change& change : letters)
      if (SegmentThing* thing = segment->Thing(change.thing.name()))
        if (Ref<LetterBehaviour> letter = LetterOf(*thing)) letter->DestroyLetter(kFallIn, "");
  }

  // Letters take longer to come back while something is torn apart.
  void TearAnimationRunning() { WordScrambler::tearAnimationRunning = true; }
  void TearAnimationIsOver() { WordScrambler::tearAnimationRunning = false; }

 private:
  // What he carries comes back before him.
  static vec3 PlaceOf(const LetterBehaviour& letter) {
    Ref<Hero> hero = World::myHeroController;
    if (!letter.letterLifted || !hero) return letter.transform().position();
    return hero->transform().position() + vec3(hero->facingRight ? kBeside : -kBeside, 1, 0);
  }
  static void Move(const WorldTriggers& segment, SegmentThing& thing, vec3 position) {
    thing.position = segment.transform().ToLocal(position);
    if (Ref<LetterBehaviour> letter = LetterOf(thing)) letter->ReSpawnPosition(position);
  }

  BOOST_DESCRIBE_CLASS(ChangeInstantiationPositions, (Component),
                       (letters, startPoint, ChangeRespawnPositionsWithActual,
                        ChangeRespawnPositionsWithFixed, GiveLettersBack, TearAnimationRunning,
                        TearAnimationIsOver),
                       (), ())
};

COMPONENTS(ChangeResets, ReplaceInstantiationAsset, ChangeInstantiationPositions);

}  // namespace
