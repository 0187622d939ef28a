#include "engine/log.h"
#include "engine/object/object.h"
#include "game/platform/platform_services.h"

namespace {

constexpr float kSettles = 0.7f;  // seconds until a device has taken note of an answer

// Pictures of the screen lie where a telephone asks its owner first.
class MyPermissionCheck : public Component {
 public:
  static constexpr const char* STORAGE_PERMISSION = "android.permission.READ_EXTERNAL_STORAGE";

  static bool CheckPermissions() { return PlatformServices::Get().Allows(STORAGE_PERMISSION); }
  void OnGrantButtonPress() {
    PlatformServices::Get().AskFor(STORAGE_PERMISSION, &MyPermissionCheck::Browse);
  }
  void OnBrowseGalleryButtonPress() { Browse(); }

 private:
  static void Browse() {
    if (CheckPermissions()) Log::Game("Browsing Gallery...");
    else
      Log::Note("Missing permission to browse device gallery, please grant the permission first");
  }

  BOOST_DESCRIBE_CLASS(MyPermissionCheck, (Component),
                       (OnGrantButtonPress, OnBrowseGalleryButtonPress), (), ())
};

// Asks as soon as it is there, unless he has allowed it before.
class AndroidPermissions : public Component {
 public:
  void CheckPermission() {
    auto check = object().Get<MyPermissionCheck>();
    if (check && !check->CheckPermissions()) check->OnGrantButtonPress();
  }
  void checkPermissionDelayed() { CallIn(kSettles, &AndroidPermissions::CheckPermission); }

  void Create() override { CheckPermission(); }

 private:
  BOOST_DESCRIBE_CLASS(AndroidPermissions, (Component), (CheckPermission, checkPermissionDelayed),
                       (), ())
};

COMPONENTS(MyPermissionCheck, AndroidPermissions);

}  // namespace
