// One thing of a segment: what it is, where it stands, which words drive it, and whether a death
// brings it back. In a segment's file it is an object like any other, with properties of its own:
//
//   {"template": "lift", "name": "lift", "position": [12, 0], "words": "up-rise", "reset": false}
//
// Letters stand in a row, and what differs in nothing is its template's path alone:
//
//   {"letters": {"u": 9, "p": 21, "other-p": [30, 4]}}, "road_behind"
//
// A thing has a name if another one means it:  "ActivationTrigger": {"activationObjects": ["lift"]}
#pragma once
#include <string>
#include <vector>

#include "engine/resources/template.h"

struct SegmentThing {
  std::string name;
  Loaded<Template> prefab;
  vec3 position{0};  // in the segment
  float angle = 0;
  std::string words;           // any of these drives it: "up-rise"
  bool reset = true;           // it is made anew when the hero has died
  bool beforeTrigger = false;  // there only when play begins in this segment
  bool remains = false;        // it stays when he has left for good: he may still come back

  // ---- in play
  Ref<Object> object;  // that stands there now
  int entry = -1;      // its place among those that words drive
};
void Read(SegmentThing& out, const Data& data);
void Read(std::vector<SegmentThing>& out, const Data& data);

// Another thing of the same segment, by its name: whichever stands there now. Who stands in no
// segment means whatever has that name.
class ThingRef {
 public:
  ThingRef() = default;
  explicit ThingRef(std::string name) : name_(std::move(name)) {}
  explicit operator bool() const { return !name_.empty(); }
  const std::string& name() const { return name_; }
  Ref<Object> In(const Component& asker) const;
  template <class T>  // the first that it has
  Ref<T> In(const Component& asker, Include include = Include::Active) const {
    Ref<Object> thing = In(asker);
    return thing ? thing->GetBelow<T>(include) : nullptr;
  }

 private:
  friend void Read(ThingRef& out, const Data& data);
  std::string name_;
};
void Read(ThingRef& out, const Data& data);
