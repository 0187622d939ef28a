// The rectangle outside of which heroes die and letters begin anew.
#pragma once
#include "game/foundation/intervall.h"

class LevelBoundaries : public Component {
 public:
  Ref<Intervall> area;

  static Ref<LevelBoundaries> Here();  // the chapter's, if it has any
  bool IsOutside(const Transform& thing) const { return area->DoesNotContain(thing.position()); }

 private:
  BOOST_DESCRIBE_CLASS(LevelBoundaries, (Component), (area), (), ())
};
