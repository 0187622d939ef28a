// All of a segment in one picture: what stands there, by its names, and what stops and notices him.
#pragma once
#include <string>

#include "engine/graphics/photo.h"
#include "engine/math.h"

// What lies about a place of the world, so many units up and down, whatever the camera shows.
Photo Photograph(vec2 middle, float half_height, int width, int height);

void SaveMap(const std::string& file);  // of the segment that is played
