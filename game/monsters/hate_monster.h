// What the word "hate" turns into.
#pragma once
#include "engine/object/object.h"

class HateMonster : public Component {
 public:
  bool buildingLie = false;  // one comes to life near by

  void BuildingLieEvent(Ref<Object> _lieObj) { lie_ = _lieObj; }

 private:
  Ref<Object> lie_;

  BOOST_DESCRIBE_CLASS(HateMonster, (Component), (), (), ())
};
