// Conducts a chapter's scene. It begins the chapter in the segment that was asked for; after every
// death it lets the night fall, mends that segment and makes the next hero.
//
// What others ask about the chapter stands in game/play/world.h.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/resources.h"
#include "game/play/rules.h"  // its files name them

class LetterBehaviour;
class MainCamera;
class Sprite;
class Template;
class World;
class WorldTriggers;

class Chapter : public Component {
 public:
  // ---- set by the scene
  int chapterIndex = 0;         // 0 is the prologue
  bool worldIsDemo = false;     // it opens at once: he is complete, and no music leads into another
  std::vector<Rule> rules;      // that hold in all its segments
  Loaded<Template> heroPrefab;  // what every death brings back
  Loaded<Sprite> blackFiller;   // the night between two lives

  std::vector<Ref<WorldTriggers>> worldTriggers;  // in order; each begins where the last one ends

  static Ref<Chapter> Instance();        // none in a showroom
  static void DebugHeroInstantiation();  // he is complete, whatever he has found so far

  // ---- music and light
  void SpawnAmbientAudio();
  void SwitchMusicClip(int newMusicIndex, float crossFadeTimeInSeconds);
  void PlayMusicDeaf();
  // Back to the chapter's own light, and so much of the sun's.
  static void ChangeRenderColor(const Color& newColor, float sunLightMultiplicator);

  // ---- death and return: chapter_nights.cpp
  float night = 1;  // how dark it is: 1 is black, and nobody sees what is mended
  // What he held as he died lies there again in his next life: as it fell it may have got past what
  // he didn't, and no death does his work.
  void TakeBack(Ref<LetterBehaviour> letter, vec3 place) { taken_back_ = {letter, place}; }
  static std::vector<Ref<LetterBehaviour>> LettersOf(const Object& thing);  // it may be one itself
  // Letters that ride on it go back to where they belong first.
  static void CheckChildrenLettersAndDestroy(Ref<Object> object);

  void Create() override;
  void Start() override;
  void Frame() override;
  void DrawGui() override;
  void Check(Proof& proof) override;

 private:
  World& world() { return *object().Get<World>(); }
  void PlaceSegments();
  void SetBoundaries();
  int FirstSegment() const;
  void BeginPlay();
  void SwitchOpeningMusic();
  static void SwitchTime(float scale);

  // ---- chapter_nights.cpp
  void FadeNight();
  void Restart();
  static void TakeStock();
  void RemoveHero();
  void InstantiateHero();
  static void PassFear(MainCamera& eye);
  void ResetObjects();
  void LayDownAgain();
  void ResetWords();

  bool first_night_ = true;  // nothing has to be mended in it
  bool seen_ = false;        // whoever leaves it waits for the next one to be
  struct {
    Ref<LetterBehaviour> letter;
    vec3 place{0};
  } taken_back_;

  BOOST_DESCRIBE_CLASS(Chapter, (Component),
                       (chapterIndex, worldIsDemo, rules, heroPrefab, blackFiller, PlayMusicDeaf),
                       (), ())
};
