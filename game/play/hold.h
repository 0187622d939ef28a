// What several want at once. Nobody sets such a value or puts it back: whoever needs it asks, and
// it is as it was when nobody asks any more. Nobody has to remember to end:
//
//   hero->blockMovent.By(*this);              a component, until it is switched off or gone
//   hero->blockMovent.By(Run(Strike()));      a routine, however it ends
//   hero->blockMovent.By(Seconds(0.5f));      so long, whatever else happens
//   hero->blockMovent.By({figure, "falls"});  a clip, until its figure leaves that state
//   hero->blockMovent = true;                 scenes share one hand, until = false
//   hero->blockMovent.LetGo(*this);           earlier than that
//
// Who takes something and gives it back himself asks as *this; who hands it on to another object
// says = true.
#pragma once
#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/object/component.h"

class Animator;

class Asker {
 public:
  Asker() = default;            // the scenes
  Asker(const Component& who);  // one that asks in Create counts from its first activation on
  Asker(Running routine) : kind_(Kind::Routine), routine_(routine) {}
  Asker(const Awaitable& wait);  // Seconds(...), of game time
  // The state is a literal; its figure enters it when it moves on next.
  Asker(const Animator& figure, std::string_view state);

  bool asks() const;
  bool operator==(const Asker& other) const;  // is it the same one?

 private:
  enum class Kind : char { Scenes, Component, Routine, Time, Clip };
  Kind kind_ = Kind::Scenes;
  Ref<const Component> who_;
  mutable uint64_t turn_ = 0;  // switched on again, it has to ask again
  Running routine_;
  std::string_view state_;
  double until_ = 0;
};

template <class Wish>
class Asked {
 public:
  Asked() = default;
  Asked(const Asked&) = delete;  // nothing is held because something else is
  Asked& operator=(const Asked&) = delete;

  void By(const Asker& who, Wish wish = {}) {
    ForgetWhoLeft();
    auto known = std::ranges::find(all_, who, &Entry::who);
    if (known == all_.end()) all_.push_back({who, std::move(wish)});
    else *known = {who, std::move(wish)};  // it keeps its turn
  }
  void LetGo(const Asker& who) {
    std::erase_if(all_, [&who](const Entry& one) { return one.who == who; });
  }
  operator bool() const {
    ForgetWhoLeft();
    return !all_.empty();
  }
  bool ByOthersThan(const Asker& who) const {
    ForgetWhoLeft();
    return std::ranges::any_of(all_, [&who](const Entry& one) { return one.who != who; });
  }
  // The newest one. Who asks without a wish leaves it to those who have one.
  Wish wish() const {
    ForgetWhoLeft();
    for (size_t i = all_.size(); i-- > 0;)
      if (all_[i].wish != Wish()) return all_[i].wish;
    return {};
  }
  bool operator=(bool ask) {  // by the scenes; it can be said in a row
    if (!ask) LetGo({});
    else if (std::ranges::find(all_, Asker(), &Entry::who) == all_.end()) By({});
    return ask;
  }

 private:
  struct Entry {
    Asker who;
    Wish wish;
  };
  // At once, or a clip that comes again for somebody else would ask for him, too.
  void ForgetWhoLeft() const {
    if (!all_.empty()) std::erase_if(all_, [](const Entry& one) { return !one.who.asks(); });
  }
  mutable std::vector<Entry> all_;
};

struct Nothing {
  bool operator==(const Nothing&) const = default;
};
using Hold = Asked<Nothing>;
