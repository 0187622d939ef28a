// Words that make the hero react when they are spelled beside him, or give him another shape.
#pragma once
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"

class HeroEasterEggs : public Component {
 public:
  // Places in the lists of text/EasterEggs/EasterEggWords: reactions that bring something along,
  // and his shapes.
  enum HeroReactions {
    NOPE,
    ASPIRE,
    RUN,
    DISPAIR,
    PEACE,
    SPACE,
    SLIT,
    GAP,
    CAPE,
    STAR,
    HERO,
    SUPERHERO,
    SUPERMAN,
    SPRINT,
    HIPPY,
    NEGATIVE
  };
  enum HeroTransforms { FAT, HAT };

  std::vector<Loaded<Template>> justWordsPrefabs;  // the light of "aspire", the cut of "slit"

  int heroTransformsIndex = -1;  // his shape; -1: his own

  void PlayReaction(int reactionIndex);
  void TransformHero(int transformIndex);
  void ResetTransform(int transformIndex);
  void PlayFirstReaction();  // he looks at what has become of him
  void EndLightRay();
  void ResetTransformerReactionsBlend() {
    blend_direction_ = 1;
    held_.Stop();
  }

  void Frame() override;

 private:
  Ref<Animator> animator() const;
  void BeginGesture(const char* trigger);  // it holds his legs
  Routine LetHeroGo(Ref<Animator> his, std::string trigger);
  void InstantiatePrefab(size_t prefabIndex);
  Routine InstantiatePrefabIn(float seconds, size_t prefabIndex);

  Running held_;
  Ref<Object> effect_;         // the last one
  float blend_direction_ = 1;  // his shape shows, or gives way to a reaction

  BOOST_DESCRIBE_CLASS(HeroEasterEggs, (Component),
                       (justWordsPrefabs, ResetTransform, PlayFirstReaction, EndLightRay,
                        ResetTransformerReactionsBlend),
                       (), ())
};
