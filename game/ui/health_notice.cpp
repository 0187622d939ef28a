#include "engine/object/component.h"
#include "game/play/game_flow.h"

namespace {

// The notice that China wants to be read before a game begins. Nothing leads on while it stands;
// its clip says when there was time enough.
class ChineseHealthNoticeNotifier : public Component {
 public:
  void Enabled() override { GameFlow::chineseHealthNoticeOver = false; }
  void Disabled() override { HealthNoticeOver(); }
  void HealthNoticeOver() { GameFlow::chineseHealthNoticeOver = true; }

 private:
  BOOST_DESCRIBE_CLASS(ChineseHealthNoticeNotifier, (Component), (HealthNoticeOver), (), ())
};

COMPONENTS(ChineseHealthNoticeNotifier);

}  // namespace
