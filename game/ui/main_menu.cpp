#include "engine/ui/canvas.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/switches.h"

namespace {

// A page over every scene, for buttons to show and hide. It stays from the first scene that brings
// one, and there is no second.
class MainMenu : public Component {
 public:
  static inline Ref<MainMenu> Instance;

  void Show() { object().Get<Canvas>()->SetEnabled(true); }
  void Hide() { object().Get<Canvas>()->SetEnabled(false); }

  void Create() override {
    if (Instance) Destroy(object());
    else Instance = this;
  }
  void Start() override {
    object().KeepAcrossScenes();
    Hide();
  }

 private:
  BOOST_DESCRIBE_CLASS(MainMenu, (Component), (Show, Hide), (), ())
};

// Of three pictures it leaves the one that shows what this device is played with.
class MenuControlsScript : public Component {
 public:
  Ref<Object> mPS4Controls, mXBoxControls, mPCControls;

  void Create() override {
    for (const Ref<Object>& picture : {mPS4Controls, mXBoxControls, mPCControls})
      Switch(picture, false);
    Switch(DeveloperCfg::IsPS4()       ? mPS4Controls
           : DeveloperCfg::IsXBoxOne() ? mXBoxControls
                                       : mPCControls,
           true);
  }

 private:
  BOOST_DESCRIBE_CLASS(MenuControlsScript, (Component), (mPS4Controls, mXBoxControls, mPCControls),
                       (), ())
};

COMPONENTS(MainMenu, MenuControlsScript);

}  // namespace
