/*
 * Hangs riders under a carrier and marks it with a Carrier component, whose Disabled makes them
 * get off.
 */
#include "game/environment/rider.h"

namespace {

class Carrier : public Component {
 public:
  void Disabled() override { LetGoOfRiders(object()); }

 private:
  BOOST_DESCRIBE_CLASS(Carrier, (Component), (), (), ())
};

COMPONENTS(Carrier);

}  // namespace

void Carry(Object& carrier, Object& rider) {
  if (!carrier.active() || carrier.dying()) return;
  // Walks up from the carrier; if the rider is found there, hanging it below would close a loop of
  // parents.
  for (Ref<Object> o = &carrier; o; o = o->parent())
    if (o == &rider) return;  // they stand on one another
  if (!carrier.Get<Carrier>()) carrier.Add<Carrier>();
  rider.SetParent(carrier);
}

void LetGoOfRiders(Object& carrier) {
  // Iterates over a copy, since GetOff may change the parent and with it this list.
  for (Object* child : std::vector<Object*>(carrier.children())) {
    if (child->dying() && !carrier.dying()) continue;  // it goes by itself
    for (const Ref<Rider>& rider : child->GetAllBelow<Rider>(Include::Everything)) rider->GetOff();
  }
}
