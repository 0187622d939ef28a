// The sounds of a place: a set of tracks and how loud each of them is.
#pragma once
#include "engine/object/component.h"

class AudioVolumes : public Component {
  BOOST_DESCRIBE_CLASS(AudioVolumes, (Component), (), (), ())
};
