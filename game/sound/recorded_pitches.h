// Remembers how high each sound was last, so that many of a kind don't sound alike. A sound goes by
// the name of its object. Every scene that holds one of these begins anew.
#pragma once
#include <map>
#include <string>

#include "engine/object/component.h"

class RecordedPitches : public Component {
 public:
  static float GetLastRecordedPitch(const std::string& element);  // 1 at first
  static void RecordPitch(const std::string& element, float pitch);
  // Walks through a series of so many pitches, once a call: 0, 1, 2, 0, 1...
  static int GetArrayIndex(const std::string& element, int arrayLength);

  void Start() override;

 private:
  static inline std::map<std::string, float> lastrecordedPitches;
  static inline std::map<std::string, int> fixedArrayIndexes;

  BOOST_DESCRIBE_CLASS(RecordedPitches, (Component), (), (), ())
};
