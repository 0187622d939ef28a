// A word of the scenery that lacks a letter. What stands in brackets is carved, and nobody moves
// it; its middle stands at the object's place:
//
//   {"template": "carved_word", "position": [20, 0], "CarvedWord": {"word": "g[low]"}}
//
// With a Gap beside it, it waits for that letter: see game/world/gap.h.
#pragma once
#include <string>
#include <vector>

#include "engine/object/object.h"

class Letter;
class LetterBehaviour;

class CarvedWord : public Component {
 public:
  struct Text {
    std::string carved, missing;  // the missing letter is the first or the last
    bool missing_first = false;
    std::string whole() const { return missing_first ? missing + carved : carved + missing; }
  };
  Text word;
  bool solid = false;   // it bars the way
  bool silent = false;  // nobody spells anything with its letters

  std::vector<Ref<Letter>> letters;  // from left to right; none where one is missing
  int gap_slot() const { return word.missing_first ? 0 : static_cast<int>(letters.size()) - 1; }
  Ref<Transform> gap;                            // the place of that one
  void MakeRoom(const LetterBehaviour& letter);  // as much as it needs

  void Create() override;

 private:
  void OpenGap(float half_of_letter);

  float half_width_ = 0;  // of what is carved

  BOOST_DESCRIBE_CLASS(CarvedWord, (Component), (word, solid, silent), (), ())
};
void Read(CarvedWord::Text& out, const Data& data);
