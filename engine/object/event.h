// Something that happens, and the components that want to hear of it. A listener is a component and
// one of its methods: it is removed by the same pair, and goes when the component goes.
#pragma once
#include <cstring>
#include <vector>

#include "engine/object/component.h"

template <class... A>
class Event {
 public:
  template <class C, class B>
  void Add(C* component, void (B::*method)(A...)) {
    listeners_.push_back(Listener(component, static_cast<void (C::*)(A...)>(method)));
  }
  template <class C, class B>
  void Remove(C* component, void (B::*method)(A...)) {
    Listener gone(component, static_cast<void (C::*)(A...)>(method));
    for (Listener& listener : listeners_)
      if (listener == gone) {
        listener.component = nullptr;  // swept below, so that a call under way is not disturbed
        return;
      }
  }
  // Calls all listeners in the order in which they were added.
  void operator()(A... arguments) {
    ++calls_;
    for (size_t i = 0, n = listeners_.size(); i < n; ++i) {
      Listener listener = listeners_[i];
      if (Component* component = listener.component.get())
        Guarded(*component, "event",
                [&] { listener.call(*component, listener.method, arguments...); });
    }
    if (--calls_ > 0) return;  // a listener raised it again, and those after that one still wait
    std::erase_if(listeners_, [](const Listener& listener) { return !listener.component; });
  }
  bool empty() const {
    return std::none_of(listeners_.begin(), listeners_.end(),
                        [](const Listener& listener) { return bool(listener.component); });
  }

 private:
  struct Listener {
    using Bytes = std::array<char, 2 * sizeof(void*)>;
    template <class C>
    Listener(C* c, void (C::*m)(A...)) : component(c) {
      static_assert(sizeof m <= sizeof method);
      std::memcpy(method.data(), &m, sizeof m);
      call = [](Component& self, const Bytes& bytes, A... arguments) {
        void (C::*m)(A...);
        std::memcpy(&m, bytes.data(), sizeof m);
        (static_cast<C&>(self).*m)(arguments...);
      };
    }
    bool operator==(const Listener& o) const {
      return component == o.component && method == o.method && call == o.call;
    }
    Ref<Component> component;
    Bytes method{};
    void (*call)(Component&, const Bytes&, A...);
  };
  std::vector<Listener> listeners_;
  int calls_ = 0;  // under way
};
