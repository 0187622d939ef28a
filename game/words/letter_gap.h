// Where a carved word lacks a letter: one that he lets go beside it slips in, for in the dark
// nobody can see how well it fits.
#pragma once
#include <optional>
#include <string>

#include "engine/object/object.h"

class Letter;

class LetterGap : public Component {
 public:
  std::string only;    // this letter, and once its word works; none: any
  float reach = 1.3f;  // to either side: less than from one letter of a word to the next

  // The place of one that is open to any letter, and so near that he means it.
  static std::optional<float> OpenBeside(vec2 place);

  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  struct Guest {
    Ref<Transform> letter;
    float way = 0;  // that it has to go
  };
  Guest Nearest() const;  // whichever lies in it keeps the next one out
  bool Suits(const Letter& letter) const;

  BOOST_DESCRIBE_CLASS(LetterGap, (Component), (only, reach), (), ())
};
