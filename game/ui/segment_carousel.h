// The pictures of all segments, hung in a row: the chosen one in the light, its neighbours smaller
// and a little askew. It stands in the main menu's scene, where it also sees to it that there is a
// menu, and on a touch screen it comes along into every chapter.
#pragma once
#include <vector>

#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/template.h"

class GameFlow;

class MenuSegmentCuts : public Component {
 public:
  Loaded<Template> menuPrefab;
  Ref<Object> allCuts;  // the row hangs here
  // In the story's order. What a scene doesn't give is the segment's print, if it has one.
  std::vector<Loaded<Sprite>> cutSprites;
  Loaded<Sprite> notAchievedCutSprite;
  Ref<Object> mOrsavelLogo, mVellixLogo;  // the maker's and the game's
  Ref<Object> healthNotice;               // in place of the maker's, for whoever reads Chinese
  Ref<Object> mVellixLogoChinese, mVellixLogoChineseTrad;  // in place of the game's, if given
  Ref<Object> menuFogs;      // its children are the title's fog, and that for Halloween
  bool worldIsDemo = false;  // see GameFlow::isDemoMenu
  vec3 m_Offset{0};          // a finger has drawn the row so far, less than a step

  void StartSetup();           // as the player's progress stands now
  void EnableCuts(bool show);  // over whatever else is seen

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  struct Cut {
    Ref<Transform> transform;
    Ref<SpriteRenderer> picture;
    float tilt = 0, angle = 0;  // at rest and now, in degrees
  };

  Routine LoadPrints();
  Routine ConfigureMenuDelayed();
  Ref<Object> Title() const;
  void ConfigureCutTransforms(float part);  // of the way to where they belong
  void SceneLoadingIsDone();

  Ref<GameFlow> menu;
  Ref<Camera> m_SegmentCamera;  // sees the row alone, which hangs far from every level
  std::vector<Cut> cuts_;
  bool mEveryThingConfigured = false;

  BOOST_DESCRIBE_CLASS(MenuSegmentCuts, (Component),
                       (menuPrefab, allCuts, cutSprites, notAchievedCutSprite, mOrsavelLogo,
                        mVellixLogo, healthNotice, mVellixLogoChinese, mVellixLogoChineseTrad,
                        menuFogs, worldIsDemo),
                       (), ())
};
