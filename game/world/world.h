// The master of a chapter's scene.
#pragma once
#include <string>
#include <vector>

#include "engine/object/list.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"
#include "engine/resources/resources.h"
#include "engine/sound/audio_source.h"

class Audio;
class HeroController;
class HeroEasterEggs;
class LevelBoundaries;
class Template;

class World : public Component {
 public:
  // Layers that the play moves objects to.
  enum LayerNames { main = 0, ground = 9, letter = 10, ignoreCollisions = 13 };

  static Ref<World> Instance();              // of the object tagged "world"
  static Ref<LevelBoundaries> Boundaries();  // of its child "level boundaries", if it has one

  // ---- set by the scene
  Layers groundLayer;  // all that letters and heroes stand on
  Layers justGround;   // walls only
  Layers wCGround;     // what stops a pushed word

  // ---- the hero: none between a death and the next life
  static inline Ref<Object> hero;
  static inline Ref<HeroController> myHeroController;
  static inline Ref<HeroEasterEggs> myHeroEasterEggs;
  static inline bool heroIsIntoxicated = false;
  static inline bool playingIntro = false;
  static inline bool death = false;  // his is over: the picture fades, and the next one comes
  static inline bool bodyAndHead = false, headBodyAndFeet = false, completeHero = true;  // his form
  static inline bool debugHeroConfig = false;  // play began where he is whole already
  static inline bool bossFightWon = false;

  // ---- letters
  static inline Ref<Transform> letterBeingTouched;    // the body that the hero pushes or leans on
  static inline Ref<Transform> letterLifted;          // the one that he carries
  static inline Ref<Object> lettersRespawnContainer;  // where new letters appear, if it matters
  static Loaded<Template> LetterPrefab(const std::string& letter);  // "a" to "z"
  static inline const std::string letterTag = "letter", movingLetterTag = "moving_letter",
                                  movingGroundTag = "moving_ground";

  // ---- the segment
  Ref<Transform> spawnParent;  // what belongs to the segment hangs here
  static inline List<Ref<Object>> spawnObjects, spawnWcObjects;  // by their places in its tables
  static inline List<Ref<Object>> additionalGameObjects;  // made in play; they go with the segment
  static inline List<Ref<Object>> destroyOnDeathAdditionalGameObjects;  // these with the hero
  static int GetMemorizedPhase() { return fenrirFightPhase; }  // of the boss fight; -1: none yet

  // ---- music and ambience
  Ref<Audio> baseMusicAudio;  // holds the chapter's music
  Ref<AudioSource> bomberAmbient;
  Loaded<Template> ambientAudioPrefab;  // of the set that is heard
  Ref<Object> ambientAudio;
  void PlayMusicDeaf();

  // ---- the picture
  static inline bool poisonColorEffectActive = false;  // it has changed the light
  // Moving things of the background that go their own way, apart from their pictures.
  static inline List<Ref<Object>> backgroundAnimations;

  // ---- copies of what stands above, for those who don't know the world
  static inline Layers staticGroundLayer, staticJustGround, staticWCGround;
  static inline std::vector<Ref<AudioSource>> audioSources;  // 0 plays death chords, 1 words
  static inline vec3 inactiveSonarPositions{0};              // where unused lights wait

  void Create() override;
  void Start() override;

 private:
  static inline int fenrirFightPhase = -1;

  BOOST_DESCRIBE_CLASS(World, (Component),
                       (groundLayer, justGround, wCGround, spawnParent, baseMusicAudio,
                        bomberAmbient, PlayMusicDeaf),
                       (), ())
};
