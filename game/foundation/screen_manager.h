// The screen: its size, how finely it is drawn, and which one it is.
#pragma once
#include <vector>

#include "engine/graphics/screen.h"
#include "engine/object/event.h"

class ScreenManager : public Component {
 public:
  // Made by the first call and kept across all scenes.
  static Ref<ScreenManager> GetInstance();

  Event<> OnResoultionChange;  // once a change of the size has been carried out

  // ---- low, medium or high: a size and how finely edges are drawn. Whoever calls these stores it.
  int GetGraphicsSettings() const { return mGraphicsSettings; }  // 0 low, 1 medium, 2 high
  void SetToLow() { Apply(0); }
  void SetToMed() { Apply(1); }
  void SetToHigh() { Apply(2); }
  void SetGraphicQualitySettings();  // as stored; the first time, as fine as this machine can
  static inline bool triesMachine = false;            // or else it can do everything
  static inline bool qualitiyFirstInitToLow = false;  // it was tried, and is slow
  // The three sizes that fit a display, out of those that it supports, smallest first.
  static std::array<Screen::Size, 3> DetermineResolutions(Screen::Size native,
                                                          const std::vector<Screen::Size>& sizes);

  // The whole display; F11 goes there and back.
  void ToogleFullScreen();

  void ToogleVSync();
  static bool IsVSync();

  int GetNumberOfDisplays() const { return Screen::displays(); }
  void ToogleDisplay();  // the next one; it is used from the next start on

  void Create() override;
  void Frame() override;

 private:
  void Apply(int setting);
  Routine TryMachine();

  static inline Ref<ScreenManager> mInstance;

  Running trial_;
  int mGraphicsSettings = 4;  // until one of the three is chosen
  Screen::Size wanted_;

  BOOST_DESCRIBE_CLASS(ScreenManager, (Component), (), (), ())
};
