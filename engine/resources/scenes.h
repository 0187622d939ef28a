// Scenes: content/scenes/<name>.json, a list of objects written like templates.
#pragma once
#include <memory>
#include <string>

class SceneLoad {
 public:
  bool done() const { return state_ && state_->done; }
  bool failed() const { return state_ && state_->failed; }  // the scene before it plays on

 private:
  friend class Scenes;
  struct State {
    bool done = false, failed = false;
  };
  std::shared_ptr<State> state_;
};

class Scenes {
 public:
  // Loads take effect at the end of the frame, in the order in which they were asked for. A scene
  // is checked as a whole first: a broken one is refused and the running one stays.
  static SceneLoad Load(int index);  // as the project lists them
  static SceneLoad Load(std::string name);
  // Some frames later: the old scene plays on while the disk is read.
  static SceneLoad LoadLater(std::string name);

  static const std::string& name() { return name_; }

  static void FinishLoads();  // the last phase of a frame
  static void DropLoads();    // the program ends
  static bool loading();      // one has been asked for, and isn't there yet
  // Reads a scene without playing it; what is wrong goes to the log.
  static bool Check(const std::string& name);

 private:
  static SceneLoad Ask(std::string name, bool later);
  static std::string name_;
};
