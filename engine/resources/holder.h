// Keeps what it takes to make something, so that no file has to be read for it in the middle of the
// play:
//
//   holder.Watch([] { Load<Sprite>("crate"); });
#pragma once
#include <functional>
#include <memory>
#include <vector>

class Resource;

class Holder {
 public:
  // Holds all that is asked for while `use` runs, also what was loaded before.
  void Watch(const std::function<void()>& use);
  void LetGo() { held_.clear(); }
  const std::vector<std::shared_ptr<Resource>>& held() const { return held_; }

 private:
  friend class Resources;
  static void Note(const std::shared_ptr<Resource>& resource);

  std::vector<std::shared_ptr<Resource>> held_;
};
