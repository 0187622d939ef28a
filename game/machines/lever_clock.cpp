// What shows how long a lever stays over.
#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/machines/lever.h"

namespace {

constexpr float kEach = 0.5f;    // seconds for a mark
constexpr float kRadius = 3.3f;  // units from the lever's foot: above its end
constexpr float kFan = 50;       // degrees to each side
constexpr float kGrows = 0.12f;  // seconds until they are there
constexpr float kTrembles = 2;   // so many marks before its end they tremble:
constexpr float kShakes = 5;     // degrees,
constexpr float kQuick = 60;     // and how fast

// The marks around it: one goes out every half second, and the last ones tremble.
class LeverClock : public Component {
 public:
  Loaded<Template> mark;
  std::vector<Loaded<AudioClip>> ticks;  // in turn

  void ActivateTimer() {
    if (marks_.empty()) MakeMarks();
    Run(RunDown());
  }

 private:
  void MakeMarks() {
    int count = std::max(2, static_cast<int>(object().Get<Lever>()->secondsOver / kEach));
    for (int i = 0; i < count; ++i) {
      Ref<Object> made = Instantiate(mark);
      if (!made) return;
      made->SetParent(object(), Keep::LocalPose);
      float angle = kFan - 2 * kFan * static_cast<float>(i) / static_cast<float>(count - 1);
      float around = Radians(angle);
      made->transform().SetLocalPosition(kRadius * vec2(-std::sin(around), std::cos(around)));
      made->transform().SetLocalAngle(angle);
      marks_.push_back({made->transform(), angle});
    }
  }

  // They go out from the left, as one reads.
  Routine RunDown() {
    float whole = object().Get<Lever>()->secondsOver;
    size_t before = marks_.size();
    for (float time = 0; time < whole; time += Time::delta()) {
      auto lit = static_cast<size_t>(
          std::ceil((whole - time) / whole * static_cast<float>(marks_.size())));
      if (lit < before && !ticks.empty())
        object().Get<AudioSource>()->PlayOver(ticks[lit % ticks.size()]);
      before = lit;
      bool trembles = (whole - time) < kTrembles * kEach;
      for (size_t i = 0; i < marks_.size(); ++i) {
        bool on = marks_.size() - i <= lit;
        float size = on ? std::min(1.0f, time / kGrows) : 0;
        marks_[i].place->SetLocalScale({size, size, 1});
        float shake = trembles ? kShakes * std::sin(kQuick * time + static_cast<float>(i)) : 0;
        marks_[i].place->SetLocalAngle(marks_[i].angle + shake);
      }
      co_await NextFrame();
    }
    for (const Mark& gone : marks_) gone.place->SetLocalScale({0, 0, 1});
  }

  struct Mark {
    Ref<Transform> place;
    float angle;
  };
  std::vector<Mark> marks_;

  BOOST_DESCRIBE_CLASS(LeverClock, (Component), (mark, ticks, ActivateTimer), (), ())
};

// A clock anywhere else: see Lever::myTimeManager.
class TimerManager : public Component {
 public:
  void ActivateTimer() {
    if (Ref<Animator> clock = object().GetBelow<Animator>()) clock->SetTrigger("activate");
  }

 private:
  BOOST_DESCRIBE_CLASS(TimerManager, (Component), (ActivateTimer), (), ())
};

COMPONENTS(LeverClock, TimerManager);

}  // namespace
