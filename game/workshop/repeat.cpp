#include "engine/object/component.h"
#include "engine/resources/scenes.h"

namespace {

// Begins the scene anew when a clip says so.
class Repeat : public Component {
 public:
  void Again() { Scenes::Load(Scenes::name()); }

 private:
  BOOST_DESCRIBE_CLASS(Repeat, (Component), (Again), (), ())
};

COMPONENTS(Repeat);

}  // namespace
