// A telephone's loudspeaker plays nothing below 350 Hz: what lives from its depth is hardly heard.
#pragma once
#include <vector>

#include "tools/render_sound/synthesis.h"

// How much softer a sound is there, in LU: as loud as it seems to an ear, over its louder parts.
double LostOnTelephone(const std::vector<Samples>& channels);
