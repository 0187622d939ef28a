// The master of a chapter's scene. It begins the chapter in the segment that was asked for; after
// every death it lets the screen go black, mends that segment and makes the next hero.
//
// Whoever shares something with the rest of a chapter finds it here. What is static and goes with
// the chapter is `PerChapter`, and what goes with the hero `PerHero`: see renewed.h.
#pragma once
#include <string>
#include <vector>

#include "engine/object/list.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"
#include "engine/resources/resources.h"
#include "engine/sound/audio_source.h"
#include "game/foundation/renewed.h"

class Audio;
class HeroController;
class HeroEasterEggs;
class LevelBoundaries;
class MainCamera;
class Sprite;
class Template;
class WorldTriggers;

class World : public Component {
 public:
  // Layers that the play moves objects to.
  enum LayerNames { main = 0, ground = 9, letter = 10, ignoreCollisions = 13 };

  static Ref<World> Instance();              // of the object tagged "world"
  static Ref<LevelBoundaries> Boundaries();  // of its child "level boundaries", if it has one

  // ---- set by the scene
  int chapterIndex = 0;         // 0 is the prologue
  bool worldIsDemo = false;     // of the prologue: he begins complete
  Loaded<Template> heroPrefab;  // what every death brings back
  Ref<Transform> startPoint;    // where he appears: segments and checkpoints move it
  Loaded<Sprite> blackFiller;   // the night between two lives
  Layers groundLayer;           // all that letters and heroes stand on
  Layers justGround;            // walls only
  Layers wCGround;              // what stops a pushed word
  Layers lieCheckAssets;        // what a lie looks for

  // ---- the hero: none between a death and the next life
  static inline PerChapter<Ref<Object>> hero;
  static inline PerChapter<Ref<HeroController>> myHeroController;
  static inline PerChapter<Ref<HeroEasterEggs>> myHeroEasterEggs;
  static inline PerChapter<bool> death = false;  // he has died: the screen goes black
  static inline PerChapter<bool> heroIsIntoxicated = false;
  static inline PerChapter<bool> playingIntro = false;  // it makes the first hero by itself
  // His form; a bare head, when all are false.
  static inline PerChapter<bool> bodyAndHead = false, headBodyAndFeet = false, completeHero = true;
  static inline PerChapter<bool> debugHeroConfig = false;  // he is complete without an intro
  void CompleteHeroBools();
  void ChapeterOneSegmentOneBools();
  static void DebugHeroInstantiation();

  // ---- letters
  static inline PerChapter<Ref<Transform>> letterBeingTouched;    // the body that the hero leans on
  static inline PerChapter<Ref<Transform>> letterLifted;          // the one that he carries
  static inline PerChapter<Ref<Object>> lettersRespawnContainer;  // where new ones appear, if any
  static Loaded<Template> LetterPrefab(const std::string& letter);  // "a" to "z"
  static inline const std::string letterTag = "letter", movingLetterTag = "moving_letter",
                                  groundTag = "ground", movingGroundTag = "moving_ground";

  // ---- the segments
  static inline std::string startSegment;  // play begins there; by name, else by the menu's number
  std::vector<Ref<WorldTriggers>> worldTriggers;  // in order; each begins where the last one ends
  static inline PerChapter<Ref<WorldTriggers>> segment;  // that is played
  Ref<Transform> spawnParent;                            // what belongs to it hangs here
  static inline PerChapter<List<Ref<Object>>> additionalGameObjects;  // they go with the segment
  static inline PerChapter<List<Ref<Object>>> destroyOnDeathAdditionalGameObjects;  // or the hero

  // ---- the boss fight
  static inline PerChapter<bool> bossFightReached = false, bossFightWon = false;
  static inline PerChapter<List<std::string>> bossFightGoldenWords, bossFightUsedGoldenWords;
  static int GetMemorizedPhase() { return fenrirFightPhase; }  // -1: none yet
  static void MemorizePhase(int phase) { fenrirFightPhase = phase; }
  static constexpr vec3 inactiveMonstersPosition{-200, -500, 0};  // where they wait

  // ---- music and ambience
  Ref<Audio> baseMusicAudio;  // holds the chapter's music
  Ref<AudioSource> bomberAmbient;
  Loaded<Template> ambientAudioPrefab;  // of the set that is heard
  Ref<Object> ambientAudio;
  bool resetAmbientAudio = false;  // a death makes it anew
  void SpawnAmbientAudio();
  void SwitchMusicClip(int newMusicIndex, float crossFadeTimeInSeconds);
  void PlayMusicDeaf();

  // ---- the picture
  Color guiColor{0, 0, 0, 1};                                      // of the night
  static inline PerChapter<bool> poisonColorEffectActive = false;  // it has changed the light
  static inline PerChapter<bool> raining = false;
  static constexpr float mainBrightness = 0.25f;  // of the darkest places
  // Back to the chapter's own light, and so much of the sun's.
  static void ChangeRenderColor(const Color& newColor, float sunLightMultiplicator);
  static inline PerChapter<List<Ref<Object>>> lightningMasks;
  // Moving things of the background that go their own way, apart from their pictures.
  static inline PerChapter<List<Ref<Object>>> backgroundAnimations;

  // ---- death and return: world_death.cpp
  static inline PerChapter<bool> fearEffectWasActive = false;  // the next hero is afraid as well
  // Letters that ride on it go back to where they belong first.
  static void CheckChildrenLettersAndDestroy(Ref<Object> object);

  // ---- copies of what stands above, for those who don't know the world
  static inline Layers staticGroundLayer, staticJustGround, staticWCGround, staticLieCheckAssets;
  static inline std::vector<Ref<AudioSource>> audioSources;  // 0 plays death chords, 1 words
  static inline vec3 inactiveSonarPositions{0};              // where unused lights wait

  void Create() override;
  void Start() override;
  void Frame() override;
  void DrawGui() override;
  void Destroyed() override;

 private:
  void PlaceSegments();
  int FirstSegment() const;
  void BeginPlay();
  void SwitchOpeningMusic();
  static void SwitchTime(float scale);

  // ---- world_death.cpp
  void FadeNight();
  void Restart();
  void RemoveHero();
  void InstantiateHero();
  static void PassFear(MainCamera& eye);
  void ResetObjects();
  void ResetWords();

  static inline PerChapter<int> fenrirFightPhase = -1;
  bool firstInstantiationLoop = true;  // nothing has to be mended for the first hero
  bool menu_allowed_ = false;          // since the night is over
  bool night_served_ = false;          // what has to be done once in each

  BOOST_DESCRIBE_CLASS(World, (Component),
                       (chapterIndex, worldIsDemo, heroPrefab, startPoint, blackFiller, groundLayer,
                        justGround, wCGround, lieCheckAssets, spawnParent, baseMusicAudio,
                        bomberAmbient, PlayMusicDeaf),
                       (), ())
};
