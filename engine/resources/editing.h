// For whoever works on the content while it is played: shows and sounds every change at once.
//
// A picture, a sound or a text is made and read again where it is in use. When a scene, a template
// or an animation has changed, the scene is built anew around the player. A broken file is told
// once, in the log and in the picture, and changes nothing until it is whole.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/object/ref.h"
#include "engine/resources/making.h"
#include "engine/resources/watch.h"

class Editing {
 public:
  explicit Editing(const Options& options);
  ~Editing();
  void Look();  // once a frame

 private:
  void Show(const std::string& file);
  void BuildAnew();
  bool Sound(const std::set<std::string>& files);  // any of them
  void Tell(const std::string& file, const std::vector<std::string>& faults);

  const Options& options_;
  Watch watch_;
  Making making_;
  std::set<std::string> changed_;                           // what the scene is built of
  double quiet_at_ = 0;                                     // nothing more is written by then
  bool waits_ = true;                                       // the scene hasn't been built since
  std::map<std::string, std::vector<std::string>> faults_;  // by file; "": of the scene
  Ref<Object> page_;                                        // that shows them
};
