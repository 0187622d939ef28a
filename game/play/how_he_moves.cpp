#include "game/play/how_he_moves.h"

#include <nlohmann/json.hpp>

#include "engine/physics/physics.h"
#include "engine/resources/resources.h"
#include "engine/time/time.h"

namespace {

constexpr const char* kName = "how_he_moves";

// ---- of a letter that flies: what it leaves his hands with, and what it has a second later
constexpr vec2 kLetterGravity{5, 4};  // times the world's
constexpr vec2 kLetterDrag{1, 1.5f};
constexpr float kLetterLies = 0.83f;  // its middle, above the ground
constexpr float kLongestThrow = 10;   // seconds

bool IsAboveZero(float number) { return number > 0; }
bool IsAboveZero(vec2 speeds) { return speeds.x > 0 && speeds.y > 0; }

class MovesFile : public Resource {
 public:
  static constexpr const char* kFolder = "hero";
  static std::shared_ptr<MovesFile> Open(const std::string&) {
    auto file = std::make_shared<MovesFile>();
    file->Reopen();
    return file;
  }

  // Where it is broken he moves as before.
  bool Reopen() override {
    DataSource source(Log::Join(kFolder, "/", kName, ".json"));
    std::string text;
    if (!Resources::ReadFile(Resources::FilePath(kFolder, kName, ".json"), text))
      return source.Report("", "can't be read"), false;
    Json parsed = ParseJson(text, source);
    if (!source.sound()) return false;
    Data data(parsed, source);
    HowHeMoves now;
    Read(now, data);
    if (!source.sound()) return false;
    boost::mp11::mp_for_each<
        boost::describe::describe_members<HowHeMoves, boost::describe::mod_public>>([&](auto D) {
      if (!data.Has(D.name)) data.Fail(Log::Join("lacks \"", D.name, "\""));
      else if (!IsAboveZero(now.*D.pointer)) data[D.name].Expect("more than 0");
    });
    if (source.sound()) moves = now;
    return source.sound();
  }

  // What was sound last, also when the file is opened anew while somebody edits it.
  static inline HowHeMoves moves;
};

}  // namespace

const HowHeMoves& HowHeMoves::Get() {
  static const Loaded<MovesFile> held = Load<MovesFile>(kName);  // or each death would read it anew
  return held->moves;
}

float HowHeMoves::Falls() const { return -Physics::kGravity * gravity; }

// In steps he gets a little less high than on a smooth curve.
float HowHeMoves::TakeOff(float height) const {
  return std::sqrt(2 * Falls() * height) + Falls() * Time::kStep / 2;
}

float HowHeMoves::JumpWidth(float rise) const {
  float up = TakeOff(jumpHeight) / Falls();
  float down = std::sqrt(2 * std::max(0.0f, jumpHeight - rise) / Falls());
  return runningSpeed * (up + down);
}

float HowHeMoves::FallWidth(float drop) const {
  return runningSpeed * std::sqrt(2 * drop / Falls());
}

float HowHeMoves::ThrowWidth() const {
  vec2 place = kThrowsFrom, speed = throwForce;
  for (float time = 0; place.y > kLetterLies && time < kLongestThrow; time += Time::kStep) {
    float recovered = Clamp01(time);
    speed.y +=
        Physics::kGravity * Lerp(kLetterGravity.x, kLetterGravity.y, recovered) * Time::kStep;
    speed /= 1 + Lerp(kLetterDrag.x, kLetterDrag.y, recovered) * Time::kStep;
    place += speed * Time::kStep;
  }
  return place.x;
}
