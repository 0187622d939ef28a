// A sound on paper: all its frequencies over the time, and how loud it is below them.
#pragma once
#include <string>
#include <vector>

#include "tools/filming/sheet.h"
#include "tools/listening/ears.h"

// `lines` say what happens, and at which second.
Sheet DrawSound(const Hearing& heard,
                const std::vector<std::pair<double, std::string>>& lines = {});
