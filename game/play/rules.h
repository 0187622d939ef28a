// What holds only in one segment, or only in one chapter. Its file says so by name,
//
//   "WorldTriggers": {"rules": ["heavy_words"]}      or for the whole chapter, in its "World"
//
// and whoever minds it asks:  if (Holds(Rule::heavy_words)) ...
#pragma once
#include <boost/describe/enum.hpp>
#include <vector>

enum class Rule {
  // ---- how it begins and ends
  opening,     // an opening makes the first hero, a bare head; elsewhere he is there at once
  first_grip,  // the play waits until he takes hold of a letter, and hints explain themselves
  farewell,    // when a scene has played he needs no buttons any more
  fire_run,    // a death there is remembered
  lies_count,  // whoever makes a lie here is a bit more of a liar
  thick_gas,   // it takes his breath nearly twice as fast

  // ---- words
  first_gap,     // a hint stands at the gap that draws a letter in, so no button lights up
  words_rise,    // ESCAPE and RAIN rise with their letters, and don't come back
  teaches_lie,   // one that was wasted can be made again, and PEN is only a part of OPEN
  heavy_words,   // the letters of a word move alike, and it may stand there twice
  on_a_stage,    // he sees every word from where he stands, and reacts to it
  word_travels,  // one that works has to come along: he is told that he can, and a golden one holds
  way_on_right,  // and to the right: what the board leaves over lies on the word's left

  // ---- music and sounds
  opening_music,     // has an end, and leads into the next one
  doom_stops_music,  // whoever hears it again is safe
  hate_music,        // sounds on top of the chapter's
  hate_and_fear,     // a fight with both, which has a music of its own
  silent_hate,       // it doesn't scream
  cave,              // its tracks follow the light and the stings
  works_gate,        // the works are heard once SPLIT has opened them,
  works_hammers,     // and in each of their parts other tracks
  works_depths,
  works_heart,
  loud_distance,  // what passes far away is heard

  // ---- the picture
  whole_distance,  // all of it is there as soon as play begins
  poison_fades,    // after a death by gas the light comes back slowly
};
BOOST_DESCRIBE_ENUM(Rule, opening, first_grip, farewell, fire_run, lies_count, thick_gas, first_gap,
                    words_rise, teaches_lie, heavy_words, on_a_stage, word_travels, way_on_right,
                    opening_music, doom_stops_music, hate_music, hate_and_fear, silent_hate, cave,
                    works_gate, works_hammers, works_depths, works_heart, loud_distance,
                    whole_distance, poison_fades)

bool Holds(Rule rule);  // where he plays now
// Only these hold from now on.
void LetHold(const std::vector<Rule>& of_chapter, const std::vector<Rule>& of_segment = {});
