// Stones that hang together until somebody has struck them often enough. They are the
// DestroyPillars among the children of a Trigger, which brings this along.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/object/component.h"

class FallingStones : public Component {
 public:
  bool fallAtOnce = false;

  // True when they have come down: the strike after so many. Dust comes from the places.
  bool StrikeRocks(int strikeCount, const std::string& heroReactionAtStrikes,
                   const std::string& heroReactionAtFinalStrike,
                   const std::vector<std::string>& particleNames = {},
                   const std::vector<vec3>& positions = {}, SortingLayer sortingLayer = {},
                   int sortingOrder = 0);
  void StrikeRocksWithStrikeCount(int strikeCount) { StrikeRocks(strikeCount, "", ""); }

  void Start() override;

 private:
  void Fall();

  int strikes_ = 0;

  BOOST_DESCRIBE_CLASS(FallingStones, (Component), (StrikeRocksWithStrikeCount), (), ())
};
