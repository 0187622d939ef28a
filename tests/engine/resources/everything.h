// A component with a field of every kind that data can fill.
#pragma once
#include "engine/graphics/light.h"
#include "engine/resources/template.h"
#include "engine/resources/text.h"
#include "engine/ui/binding.h"

enum class Mood { Calm, Wild };
BOOST_DESCRIBE_ENUM(Mood, Calm, Wild)

struct Wave {
  float height = 0;
  std::vector<int> counts;
  BOOST_DESCRIBE_CLASS(Wave, (), (height, counts), (), ())
};

// A field can be filled from data only if it also stands in the description at the end, so a new
// one has to be added in both places.
struct Everything : Component {
  bool on = false;
  int count = 0;
  float speed = 0;
  std::string word;
  vec2 size{0};
  vec3 place{0};
  Color color;
  Rect area;
  Mood mood = Mood::Calm;
  std::vector<Wave> waves;
  // Holds two numbers at most, each from 0 to 9; a longer list is refused.
  std::array<int, 2> pair{};
  Ref<Object> friend_there;
  // Takes the name of an object or a place relative to its own object.
  Ref<Transform> spot;
  Ref<Light> light;
  Loaded<TextFile> text;
  // Takes the name of a template or a whole description on the spot.
  Loaded<Template> other;
  Binding call;

  void Create() override;
  void Frame() override;

  BOOST_DESCRIBE_CLASS(Everything, (Component),
                       (on, count, speed, word, size, place, color, area, mood, waves, pair,
                        friend_there, spot, light, text, other, call),
                       (), ())
};
