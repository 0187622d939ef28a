// The screen: its size and how finely it is drawn.
#pragma once
#include "engine/graphics/screen.h"
#include "engine/object/event.h"

class ScreenManager : public Component {
 public:
  // Made by the first call and kept across all scenes.
  static Ref<ScreenManager> GetInstance();

  Event<> OnResoultionChange;  // once a change of the size has been carried out

  int GetGraphicsSettings() const { return mGraphicsSettings; }  // 0 low, 1 medium, 2 high

  void Create() override;
  void Frame() override;

 private:
  static inline Ref<ScreenManager> mInstance;
  static inline bool mHasBeenCreatedOnce = false;

  int mGraphicsSettings = 4;  // until one of the three is chosen
  Screen::Size wanted_;

  BOOST_DESCRIBE_CLASS(ScreenManager, (Component), (), (), ())
};
