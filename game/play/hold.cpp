/*
 * Tells whether a wish that somebody made still counts. The constructors keep what asks() needs
 * for their kind of asker. Nothing is called when a wish ends: that shows the next time somebody
 * looks.
 */
#include "game/play/hold.h"

#include "engine/animation/animator.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {
constexpr double kEnters = 0.1;  // seconds of play
}

Asker::Asker(const Component& who) : kind_(Kind::Component), who_(who), turn_(who.activation()) {}

Asker::Asker(const Awaitable& wait) : kind_(Kind::Time), until_(Time::now() + wait.seconds) {}

Asker::Asker(const Animator& figure, std::string_view state)
    : kind_(Kind::Clip), who_(figure), state_(state), until_(Time::now() + kEnters) {
  if (!figure.CanBeIn(state))
    Log::Note(figure.object().path(), ": its animator has no state ", state, " that could ask");
}

bool Asker::asks() const {
  if (kind_ == Kind::Scenes) return true;
  if (kind_ == Kind::Routine) return static_cast<bool>(routine_);
  if (kind_ == Kind::Time) return Time::now() < until_;
  if (!who_ || who_->dying()) return false;
  if (kind_ == Kind::Clip)
    return Time::now() < until_ || static_cast<const Animator&>(*who_).state() == state_;
  // A turn of 0 means that it asked before its first activation: it counts until there is one,
  // which is then kept.
  if (!turn_) turn_ = who_->activation();
  return !turn_ || (who_->active() && who_->activation() == turn_);
}

bool Asker::operator==(const Asker& other) const {
  // A deadline only tells timed askers apart, so a clip that asks again renews its entry.
  return kind_ == other.kind_ && who_ == other.who_ && routine_ == other.routine_ &&
         state_ == other.state_ && (kind_ != Kind::Time || until_ == other.until_);
}
