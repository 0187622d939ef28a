/*
 * Collects a noted resource once, in the holder whose Watch is innermost; the outer one takes over
 * again afterwards.
 */
#include "engine/resources/holder.h"

#include <algorithm>
#include <utility>

static Holder* watching = nullptr;

void Holder::Watch(const std::function<void()>& use) {
  Holder* outer = std::exchange(watching, this);
  use();
  watching = outer;
}

void Holder::Note(const std::shared_ptr<Resource>& resource) {
  if (watching && std::ranges::count(watching->held_, resource) == 0)
    watching->held_.push_back(resource);
}
