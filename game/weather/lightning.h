// Lightning that somebody else can let strike, such as a doom that hits a shield.
#pragma once

class Strikes {
 public:
  virtual ~Strikes() = default;
  // After so many seconds; it loses so much of its strength with each step. Others follow it, for
  // as long as there is a storm.
  virtual void StartLightning(float waitTime, float thisIntensity, float thisDecay) = 0;
};
