// Makes samples from recipes.
#pragma once
#include <string>
#include <vector>

#include "tools/render_sound/recipe.h"

using Samples = std::vector<float>;

// One channel or two. The name decides what chance does, so that a sound stays the same when others
// come and go.
std::vector<Samples> Render(const Recipe& recipe, const Family& family, const std::string& name);
