// A crusher goes on by itself: words slow it down or stop it.
#include "game/world/assets.h"

namespace {

constexpr float kSlow = 0.2f;  // of its speed
constexpr std::string_view kStops[] = {"wait", "halt", "stop", "still", "stall", "hold"};
constexpr std::string_view kSlows[] = {"slow", "slower", "sloth"};

void SlowDown(Assets& crusher, bool on, const std::string& word) {
  auto is_one_of = [&word](const auto& words) {
    return std::find(std::begin(words), std::end(words), word) != std::end(words);
  };
  if (is_one_of(kStops)) crusher.SetSpeed(on ? 0 : 1);
  if (is_one_of(kSlows)) crusher.SetSpeed(on ? kSlow : 1);
}

const Register<ThingKind> kind{{"crush_chapter_2", {.act = SlowDown}}};

}  // namespace
