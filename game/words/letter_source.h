// Whoever brings letters in play. A segment whose words need more than lies about is checked with
// these as well.
#pragma once
#include <string>

class LetterSource {
 public:
  virtual ~LetterSource() = default;
  virtual std::string letters_to_come() const = 0;  // such as "ab"
};
