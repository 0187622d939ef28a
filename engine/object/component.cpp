#include "engine/object/component.h"

#include <exception>

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/object/play.h"

Transform& Component::transform() const { return object_->transform(); }
bool Component::dying() const { return dying_ || object_->dying(); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (!created_ || dying_) return;  // it joins, or not, when its object enters the play
  if (enabled && object_->active()) Play::Join(*this);
  if (!enabled) Play::Leave(*this);
}

// Who is called may call others, and so on. Whoever comes back to himself is stopped, and with him
// all that the calls around him would still begin.
bool Call(Component& component, std::string_view name, const Value* values, int count) {
  constexpr int kDeepest = 100;
  static int deep = 0;
  static bool endless = false;
  const Method* method = component.type().FindMethod(name, values, count);
  if (!method) return false;
  if (deep == 0) endless = false;
  if (deep == kDeepest && !std::exchange(endless, true))
    Log::Error(Calling::Now(), ": calls ", name, " without end");
  if (endless) return true;
  Method::Arguments fitted = method->Fit(values);
  ++deep;
  Guarded(component, method->name, [&] { method->call(component, fitted.data()); });
  --deep;
  return true;
}

std::string Calling::Now() {
  if (!now_) return "outside of any call";
  const Component& component = now_->component_;
  return Log::Join(component.object().path(), ": ", component.type().name, ".", now_->call_);
}

bool ReportNumber(const char* what, float number) {
  Log::Error(Calling::Now(), ": ", what, " can't be ", number);
  return false;
}

namespace {

// So that whoever reads of it knows what to fill in. None: it isn't his own, or one of a list.
std::string NameOfField(const Component& component, const void* place) {
  for (const Type* type = &component.type(); type; type = type->base)
    for (const Field& field : type->fields)
      if (field.at(const_cast<Component&>(component)) == place)
        return Log::Join(", its \"", field.name, "\"");
  return "";
}

}  // namespace

void ReportFault(const Component& component, const char* call) {
  const std::string& file = component.object().file();
  std::string place = Log::Join(file, file.empty() ? "" : ": ", component.object().path(), ": ",
                                component.type().name, ".", call);
  try {
    throw;
  } catch (const Missing& missing) {
    Log::Note(place, " ended: ", missing.what(), NameOfField(component, missing.used));
  } catch (const std::exception& fault) {
    Log::Error(place, " ended: ", fault.what());
  }
}
