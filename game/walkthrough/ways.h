// The texts that say how segments are played, found by their names:
//
//   content/walkthroughs/prologue/ridge.txt              through "ridge" and to its end
//   content/walkthroughs/prologue/ridge.by_mistake.txt   another way through the same segment
#pragma once
#include <string>
#include <vector>

struct Way {
  std::string chapter, segment, name;  // such as "prologue", "ridge", "ridge.by_mistake"
  std::string file;

  static std::vector<Way> All();  // by chapters and names
  // By its name or its segment's. Without a file where nobody has written it yet.
  static Way Find(const std::string& name);

  int deaths() const;  // how often he is told to die
};
