// What is wrong with a segment, in plain words: when, where and what exactly. What lasts for a
// while or comes again is said once, as it was when it was worst.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/graphics/photo.h"
#include "engine/math.h"

struct Moment {
  double time = 0;           // seconds since the film began
  vec2 place{0};             // his, in the segment
  std::string Text() const;  // "31 s, x 56"
};

class Warnings {
 public:
  // `subject` tells one fault from another, and `badness` when it is worst. A photo shows it.
  void Add(const std::string& subject, const Moment& moment, float badness, const std::string& text,
           const Photo& photo = {});

  // On the terminal, as text, and as pictures where there is something to be seen.
  void Save(const std::string& folder) const;

 private:
  struct Warning {
    Moment first, last, worst;
    int times = 0;
    float badness = 0;
    std::string text;
    Photo photo;
    std::string Line() const;
  };
  std::vector<const Warning*> InOrder() const;
  void SavePictures(const std::string& file) const;
  std::map<std::string, Warning> all_;
};
