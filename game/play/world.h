// What everybody in a chapter asks: who the hero is and what he holds, what is ground and what a
// letter, which segment is played, and what goes with it or with him.
//
// What is static and goes with the chapter is `PerChapter`: see renewed.h. Who conducts the chapter
// is its Chapter.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/object/list.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"
#include "engine/resources/resources.h"
#include "engine/sound/audio_source.h"
#include "game/foundation/renewed.h"
#include "game/play/form.h"

class Audio;
class Hero;
class HeroEasterEggs;
class Template;
class WorldTriggers;

class World : public Component {
 public:
  // Layers that the play moves objects to, as content/project.json numbers them.
  enum LayerNames {
    main = 0,
    ground = 9,
    letter = 10,
    ignoreCollisions = 13,
    rope_letter = 20,
    passed_lever = 21,   // meets letters, and not him
    fallen_letter = 27,  // meets the ground, and nothing else
    press_wall = 28
  };

  static Ref<World> Instance();  // of the object tagged "world"

  // ---- the hero: none between a death and the next life
  static inline PerChapter<Ref<Object>> hero;
  static inline PerChapter<Ref<Hero>> myHeroController;
  static inline PerChapter<Ref<HeroEasterEggs>> myHeroEasterEggs;
  static inline PerChapter<bool> death = false;  // he has died: the screen goes black
  static inline PerChapter<bool> heroIsIntoxicated = false;
  static inline PerChapter<bool> fearEffectWasActive = false;  // the next one is afraid as well
  static inline PerChapter<bool> playingIntro = false;         // it makes the first hero by itself
  static inline PerChapter<Form> form = Form::Whole;           // the next one has it
  static inline FormFlag bodyAndHead{form, Form::Body}, headBodyAndFeet{form, Form::Legs};
  static inline FormFlag completeHero{form, Form::Whole};
  Ref<Transform> startPoint;  // where he appears: segments and checkpoints move it

  // ---- the ground
  Layers groundLayer;     // all that letters and heroes stand on
  Layers justGround;      // walls only
  Layers wCGround;        // what stops a pushed word
  Layers lieCheckAssets;  // what a lie looks for
  static inline Layers staticGroundLayer, staticJustGround, staticWCGround, staticLieCheckAssets;
  static inline const std::string groundTag = "ground", movingGroundTag = "moving_ground";

  // ---- letters
  static inline const std::string letterTag = "letter", movingLetterTag = "moving_letter";
  static inline PerChapter<Ref<Transform>> letterBeingTouched;    // the body that the hero leans on
  static inline PerChapter<Ref<Transform>> letterLifted;          // the one that he carries
  static inline PerChapter<Ref<Object>> lettersRespawnContainer;  // where new ones appear, if any
  static inline vec3 inactiveSonarPositions{0};                   // where unused lights wait
  static Loaded<Template> LetterPrefab(const std::string& letter);  // "a" to "z"

  // ---- the segment that is played
  static inline std::string startSegment;  // play begins there; by name, else by the menu's number
  static inline std::optional<float> startPlace;  // in the middle of it
  static inline PerChapter<Ref<WorldTriggers>> segment;
  Ref<Transform> spawnParent;                // what belongs to it hangs here
  static void GiveToSegment(Object& thing);  // if any is played
  // What it rides on: a boat, a lift. All that stands there belongs to that, such as letters.
  static Object* VehicleOf(const Ref<Transform>& thing);
  static inline PerChapter<List<Ref<Object>>> additionalGameObjects;  // they go with it
  static inline PerChapter<List<Ref<Object>>> destroyOnDeathAdditionalGameObjects;  // or the hero
  static Ref<Object> MakeForThisLife(const Loaded<Template>& prefab, vec3 place);   // one of these

  // ---- the boss fight
  static inline PerChapter<bool> bossFightReached = false, bossFightWon = false;
  static inline PerChapter<List<std::string>> bossFightGoldenWords, bossFightUsedGoldenWords;
  static int GetMemorizedPhase() { return fenrirFightPhase; }  // -1: none yet
  static void MemorizePhase(int phase) { fenrirFightPhase = phase; }
  static constexpr vec3 inactiveMonstersPosition{-200, -500, 0};  // where they wait

  // ---- what is heard
  static inline std::vector<Ref<AudioSource>> audioSources;  // 0 plays death chords, 1 words
  Ref<Audio> baseMusicAudio;                                 // holds the chapter's music
  Ref<AudioSource> bomberAmbient;
  Loaded<Template> ambientAudioPrefab;  // of the set that is heard
  Ref<Object> ambientAudio;
  bool resetAmbientAudio = false;  // a death makes it anew

  // ---- the picture
  static inline PerChapter<bool> poisonColorEffectActive = false;  // it has changed the light
  static inline PerChapter<bool> raining = false;
  static constexpr float mainBrightness = 0.25f;  // of the darkest places
  static inline PerChapter<List<Ref<Object>>> lightningMasks;
  // Moving things of the background that go their own way, apart from their pictures.
  static inline PerChapter<List<Ref<Object>>> backgroundAnimations;

  void Create() override;
  void Start() override;
  void Destroyed() override;

 private:
  static inline PerChapter<int> fenrirFightPhase = -1;

  BOOST_DESCRIBE_CLASS(World, (Component),
                       (startPoint, groundLayer, justGround, wCGround, lieCheckAssets, spawnParent,
                        bomberAmbient),
                       (), ())
};
