// What tells this build of the game from others, and what it runs on.
//
// The values are those of the mobile build. Whoever starts the game may choose others before the
// first scene; from then on they stay as they are.
#pragma once
#include <string>
#include <string_view>

#include "engine/device.h"

class DeveloperCfg {
 public:
  static constexpr int mBuildMajor = 1, mBuildMinor = 9;
  static constexpr const char* mBuildDate = "18.07.17";
  static constexpr const char* mBuildSufix = "";      // for two builds of one day
  static constexpr int mStorageStructureVersion = 2;  // of the saved data

  static inline bool mTestMode = false, mBetaMode = false, mEventMode = false;
  static inline bool mPlayerbuild = false;  // developer keys are on, the logos are skipped
  static inline bool debug = false;         // chapters tell what goes on in them
  static inline bool mobile = true;         // touch controls and the HUD in place of the menu pages
  static inline std::string platform = Device::platform();

  static std::string GetBuildVersion() {
    return std::to_string(mBuildMajor) + "." + std::to_string(mBuildMinor) + "." + mBuildDate +
           " " + mBuildSufix;
  }
  // What stands behind the version, unless the build is everybody's.
  static const char* GetBuildKind() {
    return mPlayerbuild ? "(Player)"
           : mBetaMode  ? "(Beta)"
           : mEventMode ? "(Eventbuild)"
           : mTestMode  ? "(Testbuild)"
                        : "";
  }
  // "player", "beta", "event" or "test"; false: there is no such kind.
  static bool BuildAs(std::string_view kind) {
    if (kind == "player") return mPlayerbuild = true;
    if (kind == "beta") return mBetaMode = true;
    if (kind == "event") return mEventMode = true;
    return kind == "test" && (mTestMode = true);
  }
  static bool ShouldResetEverything() {
    return mBetaMode || mPlayerbuild || mEventMode || mTestMode;
  }
  static bool ShouldSkipLogos() { return mPlayerbuild || mEventMode; }
  static bool ShouldHideMouseCursor() { return !mPlayerbuild; }
  static bool ShouldQoutesBeAlwaysNotFound() { return mPlayerbuild; }
  static bool ShouldUseAsiaTranslations() { return IsPS4(); }

  static bool IsMobile() { return mobile; }
  static bool IsLinux() { return platform == "Linux"; }
  static bool IsIOS() { return platform == "iOS"; }
  static bool IsOSX() { return platform == "Mac OS X"; }
  static bool IsPS4() { return platform == "PlayStation 4"; }
  static bool IsXBoxOne() { return platform == "Xbox One"; }
};
