// A wall on which the shadow of what a Lie swallows can be seen. A shadow can't lie: it says the
// opposite, before the Lie does.
//
//   {"template": "monsters/true_shadow", "position": [0, 5]}    so high on the wall
//
// That of a monster is seen before, from when a Lie has been made until one of them is gone. It
// goes wherever that goes. In a cave the wall needs a light, or else there is nothing darker:
//
//   {"template": "monsters/true_shadow", "position": [0, 5],
//    "TrueShadow": {"monster": "hate", "color": "#0a0402", "blur": 2, "before": 0.2}}
//
// That one can be guessed at before there is a Lie.
//
// So is that of a word which something wears, for as long as its first letter is there and a Lie is
// after it:
//
//   {"template": "monsters/true_shadow", "TrueShadow": {"word": "evil", "letter": "E"}}
//
// A Lie that has a word in mind carries such a shadow along, until it swallows another one:
//
//   {"template": "monsters/true_shadow", "position": [0, 5], "TrueShadow": {"word": "yes"}}
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/text_mesh.h"
#include "game/world/thing.h"  // it names one

class TrueShadow : public Component {
 public:
  ThingRef monster;    // of its segment
  std::string word;    // or this one,
  Ref<Object> letter;  // which begins there, if it is anywhere
  Color color{0.17f, 0.13f, 0.08f};
  float blur = 1;    // how far its edges spread
  float before = 0;  // how much of a monster's is seen while nobody lies
  float room = 35;   // units to each side, where nothing else hangs on the wall

  // On the wall behind that place, if there is one.
  static void Cast(const std::string& truth, float x);

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  void Await();
  void AwaitWord();
  void Announce(const std::string& lie);
  void Show(float strength);

  struct Pane {  // many faint ones, a little apart, have soft edges
    Ref<TextMesh> text;
    float alpha;
  };
  std::vector<Pane> panes_;
  float wall_ = 0;       // its middle
  float seen_for_ = -1;  // seconds; below 0: there is none
  float clear_ = 1;      // how much of it is seen

  BOOST_DESCRIBE_CLASS(TrueShadow, (Component), (monster, word, letter, color, blur, before, room),
                       (), ())
};
