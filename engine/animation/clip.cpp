/*
 * Finds the value of a curve at a moment, and calls the methods that a clip's events name. Smooth
 * has to run once the keys are complete, because At relies on its slopes for smooth curves.
 */
#include "engine/animation/clip.h"

#include "engine/object/object.h"

float Curve::At(float time) const {
  // Outside its keys a curve holds the first or last value. This also makes sure that the search
  // below ends, and that a lone key never gets that far.
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  const Key* b = keys.data() + 1;
  while (b->time <= time) ++b;
  const Key& a = b[-1];
  if (ease == Ease::Step) return a.value;
  float span = b->time - a.time, t = (time - a.time) / span, rise = b->value - a.value;
  if (ease == Ease::Linear) return a.value + rise * t;
  // Slopes are per unit of time, while t runs from 0 to 1, hence the factor. With flat ends and a
  // rise of 8, a quarter of the way gives 0.0625 * (24 - 4) = 1.25, where a line would give 2.
  float out = a.slope * span, in = b->slope * span;
  return a.value + t * (out + t * (3 * rise - 2 * out - in + t * (out + in - 2 * rise)));
}

void Curve::Smooth(bool loop) {
  auto rise = [this](size_t i) {
    return (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
  };
  // Flat where the direction turns, else between the two rises and closer to the gentler one.
  auto between = [](float a, float b) { return a * b <= 0 ? 0 : 2 * a * b / (a + b); };
  size_t last = keys.size() - 1;
  // Rises of 1 and 3 give a slope of 2 * 3 / 4 = 1.5. The first and last key have one neighbour
  // only and stay flat, except in a closed loop.
  for (size_t i = 1; i < last; ++i) keys[i].slope = between(rise(i - 1), rise(i));
  if (loop && last > 0 && keys[0].value == keys[last].value)
    keys[0].slope = keys[last].slope = between(rise(last - 1), rise(0));
}

const ClipEvent::Answer& ClipEvent::AnswerOf(const Type& type) {
  for (const Answer& answer : answers_)
    if (answer.type == &type) return answer;
  const Method* found = type.FindMethod(method, values.data(), static_cast<int>(values.size()));
  // A class without the method is noted too, so it isn't searched again.
  answers_.push_back({&type, found, found ? found->Fit(values.data()) : Method::Arguments()});
  return answers_.back();
}

bool ClipEvent::Send(Object& object) {
  bool answered = false;
  // Goes by index and asks for the size each time, as a called method may add components.
  for (size_t i = 0; i < object.components().size(); ++i) {
    Component& component = *object.components()[i];
    const Answer& answer = AnswerOf(component.type());
    if (!answer.method) continue;
    answered = true;
    Guarded(component, answer.method->name,
            [&] { answer.method->call(component, answer.values.data()); });
  }
  return answered;
}
