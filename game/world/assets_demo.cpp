#include "game/world/assets.h"

namespace {

// A thing for show: it looks like any of its kind, but no word drives it. What would stand still
// until then goes on by itself.
//
//   {"template": "things/wheel", "Assets_Demo": {"assetType": "rotor"}}
class Assets_Demo : public Assets {
 public:
  void ActivateAsset(bool, const std::string&, Ref<Transform>) override {}

  void Start() override {
    Assets::Start();
    SetSpeed(1);
  }

 private:
  BOOST_DESCRIBE_CLASS(Assets_Demo, (Assets), (), (), ())
};

COMPONENTS(Assets_Demo);

}  // namespace
