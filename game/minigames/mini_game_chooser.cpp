// For scenes in which either mini game may be played.
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/foundation/switches.h"
#include "game/play/menu.h"

namespace {

// Puts the one that was chosen in the menu where it stands.
class MiniGameChooser : public Component {
 public:
  std::vector<Loaded<Template>> mMiniGames;  // by their numbers there

  void Start() override {
    int last = static_cast<int>(mMiniGames.size()) - 1;
    Instantiate(mMiniGames.at(std::clamp(Menu::mMiniGameSceneIndex, 0, last)),
                transform().position());
  }
  void Check(Proof& proof) override {
    proof.Expect(!mMiniGames.empty(), "mMiniGames", "the games' templates");
  }

 private:
  BOOST_DESCRIBE_CLASS(MiniGameChooser, (Component), (mMiniGames), (), ())
};

// A letter machine that bears other signs in the word hunt.
class MiniGame2SpawnsorLabels : public Component {
 public:
  std::vector<Ref<Object>> mMiniGameLabels, mNormalLabels;

  void Create() override {
    for (const Ref<Object>& label : mMiniGameLabels) Switch(label, Menu::IsWordHunt());
    for (const Ref<Object>& label : mNormalLabels) Switch(label, !Menu::IsWordHunt());
  }

 private:
  BOOST_DESCRIBE_CLASS(MiniGame2SpawnsorLabels, (Component), (mMiniGameLabels, mNormalLabels), (),
                       ())
};

COMPONENTS(MiniGameChooser, MiniGame2SpawnsorLabels);

}  // namespace
