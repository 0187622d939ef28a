// For whoever writes a level: plays the scene again as soon as a file of the content has changed.
// A broken file is reported, and the play goes on.
#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "engine/engine.h"

class Editing {
 public:
  explicit Editing(const Options& options);
  void Look();  // once a frame

 private:
  using Moments = std::map<std::string, std::filesystem::file_time_type>;
  static Moments Files();

  const Options& options_;
  Moments files_;  // when each was changed
  double next_look_ = 0;
};
