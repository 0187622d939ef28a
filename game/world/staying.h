// Where the hero is stays as it was while somebody edits his world: the scene is built anew around
// him, without a night, an opening or a way back.
#pragma once
#include <functional>

// Notes it, and gives what puts him there again: as soon as the new scene stands, or at the start
// of his segment where the ground has gone.
std::function<void()> StayHere();
