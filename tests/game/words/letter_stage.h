// Letters as they are delivered, in real physics and with the real engine of words.
#pragma once
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

// Builds a small world for letters to fall into: real content and physics, a World object with its
// WordCraft, and one wide piece of ground. Content and physics are opened before the first
// component is added, and the layers are set before any letter is made. MakeLetter then puts a
// letter under "segment", Play runs the frames, and Find fetches whoever says that letter now. The
// destructor fails the test if faults were gathered.
struct LetterStage : Playground {
  static constexpr float kAtRest = 0.75f;  // of a letter's middle above the ground

  LetterStage() {
    Resources::SetRoot("content");
    Project::Open();
    Physics::Open();
    Ref<Object> object = MakeObject("World");
    object->SetTag("world");
    object->Add<AudioSource>();
    object->Add<AudioSource>();
    World& world = object->Add<World>();
    World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
    World::staticJustGround = World::staticWCGround = Layers::Only(World::ground);
    world.spawnParent = &MakeObject("segment")->transform();
    words = object->Add<WordCraft>();
    // Middle -1 and height 2 put the top at y 0, so heights in the tests count from the ground.
    MakeGround("ground", {0, -1}, {60, 2});
  }
  ~LetterStage() override { EXPECT_EQ(faults, std::vector<std::string>()); }

  // Rounds, since a quotient just below a whole number would lose a frame if it were cut.
  void Play(float seconds) { Frames(static_cast<int>(std::lround(seconds / Time::kStep))); }

  static Ref<Object> MakeGround(const char* tag, vec2 middle, vec2 size) {
    Ref<Object> object = MakeObject(tag);
    object->SetTag(tag);
    object->SetLayer(World::ground);
    object->transform().SetPosition(middle);
    object->Add<BoxCollider>().SetSize(size);
    return object;
  }
  static Ref<LetterBehaviour> MakeLetter(const char* letter, vec2 position) {
    Ref<Object> object = Instantiate(World::LetterPrefab(letter), vec3(position, 0));
    object->SetParent(FindNamed("segment"));
    return object->Get<LetterChilds>()->masterLetter->object().Get<LetterBehaviour>();
  }
  // The one that says this now, whichever life it is in.
  static Ref<LetterBehaviour> Find(std::string_view letter) {
    // The first match wins when several say it; null means that nobody does.
    for (Ref<Letter> found : FindAll<Letter>())
      if (found->thisLetter == letter) return found->letterBehaviour;
    return nullptr;
  }

  Ref<WordCraft> words;
};
