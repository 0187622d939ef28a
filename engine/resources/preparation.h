// What a load needs, so that no frame takes long. Every picture that its file names is read beside
// the frames, and those of the templates and animations that it names in turn. Then the templates
// are tried out, a few in each frame. The load itself finds all of it ready.
#pragma once
#include <future>
#include <memory>
#include <string>

class Preparation {
 public:
  Preparation();  // of something that is loaded at once
  Preparation(Preparation&&) noexcept;
  Preparation& operator=(Preparation&&) noexcept;
  ~Preparation();
  // For a file of this folder of the content.
  Preparation(const std::string& folder, const std::string& path);

  // Does a frame's share, and says whether nothing is left.
  bool Advance();
  // Simulated time does all at once, so that each run is the same. Real time goes on.
  static void SetPatient(bool on) { patient_ = on; }
  static bool patient() { return patient_; }

 private:
  static inline bool patient_ = true;
  struct Found;
  std::future<std::shared_ptr<Found>> coming_;
  std::shared_ptr<Found> found_;  // kept until the load is done
};
