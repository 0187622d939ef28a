// Figures: things of many parts, with a line for each pose and a line for each move. They belong to
// the file of a controller:
//
//   "parts": {"E": "chest", "O": "chest/head", "S": ["rear leg", "front leg"]},
//   "poses": {
//     "stand":  "E 0 1 -3 x1 1, O .05 .93 -5, S 0^.5 0^.5",     how every part rests
//     "stride": "E .07 .95 -6, S -15 14^.03",                   the rest is as in the first one
//     "duck":   "E .05 .8 -9 x1.1 .9, O 12"},
//   "states": {
//     "walking": "stride 0, stand 4, stride 9 (S 14 -15^.03), stand 13, loop 18",
//     "afraid":  {"move": "stand 0, duck 3-9, duck ~ stand 12-40 by 2, stand 60",
//                 "late": {"O": 3}, "to": {"walking": "end"}} }
//
// In a pose, a part has one number: its angle; two: x and y; or three: x, y and angle. "^" lifts it
// above its place in the first pose, and "x" scales it. A part of several things has an angle for
// each of them. The first pose says all that poses can move.
//
// A move says when which pose is reached, and changes in brackets what is different about it there.
// "3-9" holds a pose, "a ~ b 12-40 by 2" trembles between two, and "loop" leads back to the first.
// Whatever is "late" follows the others by so much: in a loop always, else it begins late and ends
// with them; who leads (-2) begins with them and is there first.
//
// A move may stand beside "curves" and "events", whose curves know better than its poses. One of
// the "layers" can have "parts" and "poses" of its own: an eye that breathes while everything
// moves.
#pragma once
#include "engine/resources/data.h"

// Turns the poses and moves in a controller's file into curves.
void ExpandFigure(Json& controller, DataSource& source);
