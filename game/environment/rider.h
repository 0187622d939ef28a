// Whoever stands on moving ground, or is carried, hangs below it and so goes along. When what he
// hangs on ends, he stays.
#pragma once
#include "engine/object/object.h"

class Rider {
 public:
  virtual ~Rider() = default;
  virtual void GetOff() = 0;  // back to where he hung before
};

// Hangs a rider, or what he consists of, on the thing that carries him.
void Carry(Object& carrier, Object& rider);
void LetGoOfRiders(Object& carrier);  // before it ends
