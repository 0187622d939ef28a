/*
 * Both maps are static, so whoever asks needs no instance, and Start empties them for everybody.
 */
#include "game/sound/recorded_pitches.h"

COMPONENTS(RecordedPitches);

void RecordedPitches::Start() {
  lastrecordedPitches.clear();
  fixedArrayIndexes.clear();
}

float RecordedPitches::GetLastRecordedPitch(const std::string& element) {
  return lastrecordedPitches.try_emplace(element, 1.0f).first->second;
}

void RecordedPitches::RecordPitch(const std::string& element, float pitch) {
  lastrecordedPitches[element] = pitch;
}

int RecordedPitches::GetArrayIndex(const std::string& element, int arrayLength) {
  auto [index, first] = fixedArrayIndexes.try_emplace(element, 0);
  // A new name stays at 0. The remainder keeps the index in range even if the length shrinks, but
  // the length must not be 0.
  if (!first) index->second = (index->second + 1) % arrayLength;
  return index->second;
}
