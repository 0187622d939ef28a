#include "engine/object/ref.h"

#include <vector>

#include "engine/object/component.h"

namespace {
// Constructed on first use: static Refs and components of other files may come before this one.
struct Slots {
  std::vector<uint32_t> generations;
  std::vector<uint32_t> free;
};
Slots& slots() {
  static Slots* slots = new Slots;
  return *slots;
}
}  // namespace

uint32_t* Referable::generations_ = nullptr;

Referable::Referable() {
  Slots& all = slots();
  if (all.free.empty()) {
    all.free.push_back(static_cast<uint32_t>(all.generations.size()));
    all.generations.push_back(1);
    generations_ = all.generations.data();
  }
  slot_ = all.free.back();
  all.free.pop_back();
}

void Referable::EndReferences() {
  if (ended_) return;
  ended_ = true;
  ++generations_[slot_];
}

// Whoever took hold of it after its end misses it from now on.
Referable::~Referable() {
  ++generations_[slot_];
  slots().free.push_back(slot_);
}

void ThrowMissing(const std::type_info& type, const void* used) {
  throw Missing("used a missing " + describe::ClassName(type), used);
}
