/*
 * Does nothing: all three calls return at once, keeping no state.
 */
#include "engine/sound/sound.h"
void Sound::Open(bool) {}
void Sound::Advance(float) {}
void Sound::Close() {}
