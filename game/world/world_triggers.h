// A segment of a chapter: a file in content/templates that builds on the template "segment".
//
//   {"template": "segment", "name": "up",
//    "WorldTriggers": {
//      "exit": [60, 12], "zoom": 9, "hint": 10, "music": "theme",
//      "things": [ {"letters": {"u": 9, "p": 21}}, {"template": "lift", "words": "up", ...} ]},
//    "children": [ {"template": "ground", "Ground": {"floors": [[30, 0], [60, 12]]}} ]}
//
// It begins where the one before it ends, and all its places are seen from there. Whatever can be
// spelled, moved, lost or woken is one of its things (thing.h), and goes when he has left for good;
// what only stands there is a child.
//
// segment_setup.cpp tells the camera, the light and the music that he is here, segment_fades.cpp
// lets its things come and go, and segment_check.cpp finds what nobody could play.
#pragma once
#include <climits>
#include <optional>

#include "game/play/rules.h"  // its files name them
#include "game/world/thing.h"

class RespawnContainer;
class ReverbZonesManager;

// How much the camera sees, as half the height of its view: everywhere the same, or one at a place
// and another further on, {"16": 9, "32": 12}, with all that is between them on the way there.
struct Zoom {
  vec2 places{0}, sizes{7};
  float At(float x) const {
    float way = places.y - places.x;
    return Lerp(sizes.x, sizes.y, way == 0 ? 0 : (x - places.x) / way);
  }
};
void Read(Zoom& out, const Data& data);

class WorldTriggers : public Component {
 public:
  int triggerNumber = 0;  // its place in the chapter

  // ---- where it leads, and what is there
  vec2 exit{0};           // where the next segment begins
  vec2 newStartPoint{0};  // where he begins, and comes back after a death
  std::vector<SegmentThing> things;
  // They don't count as found here, and neither does what stands there as he comes.
  std::vector<std::string> wordsAlreadyCraftedinScene;
  std::string strays;  // letters that may touch a word here without belonging to it
  // Hidden words and those of monsters that can be spelled here; --check tells of any other.
  std::vector<std::string> surprises;
  std::vector<Rule> rules;  // that hold only here
  bool needsWords = true;   // tests try to get on without any

  // ---- what helps him, by its number in text/HintSystem/hints; none: nothing
  int hint = -1;
  int nextHint = -1;  // once the first is solved

  // ---- what is seen of it. His floor tells the camera how high to stand.
  Zoom zoom;
  Zoom tabletZoom;            // on nearly square screens, if it is another one there
  vec2 camMinMaxY{0};         // the camera stays between these heights; none: wherever he is
  vec2 cameraFollowSpeed{0};  // how closely it follows, to the side and upwards; none: as before
  float lerpUpSpeed = 1, lerpDownSpeed = 1;
  Color paperOverlayColor{0, 0, 0, 0};  // none: as before

  // ---- what is heard
  std::string music;                            // one of the chapter's; none: as before
  Loaded<Template> ambientMusicPrefab;          // plays until a segment has none
  bool resetAmbientAudio = false;               // and begins anew after a death
  Ref<ReverbZonesManager> myReverbZoneManager;  // of echoes that several segments share:
  int activeReverbZoneIndex = 0;                // this one is heard here

  // ---- how he comes in
  bool m_SpawnWithoutDelay = false;    // all is there at once, also when he walks in
  bool checkFearEffect = false;        // if he is afraid then, he will be so after each death
  bool withoutFeet = false;            // play that begins here has a hero who is only an O and an E
  bool debuggingLevelSegment = false;  // play that begins here begins behind the opening

  // ---- what he has left behind: it goes when he comes in
  bool destroyObsoleteObjects = true;
  int numberOfObsoleteSegments = INT_MAX;         // of so many segments, the oldest first
  bool doNotDestroyAditionalGameObjects = false;  // what was made in play stays

  // ---- its life
  void ConfigureSegment(bool startMusicPlay);  // from now on it is the one that is played
  void BeginAt(float x);                       // then he begins there, as if he had walked
  void SkipOpening();                          // he has it behind him
  void Spawn(bool atOnce);                     // or one in each frame, asleep until all are there
  void Reset();                                // after a death
  void TakeLeftovers();                        // what was made in play goes with it
  void Clear();                                // one in each frame, when he has left it for good
  void LeaveRemains();                         // as if he had come by here

  // ---- its things
  SegmentThing* Thing(const std::string& name);  // what a death brings can be changed here
  SegmentThing* Thing(const Object& object);     // which one that is, if any
  Ref<Object> Find(const std::string& name);     // that stands there now
  // A letter that comes back by itself is the same thing as before; false: it was none.
  bool TakePlace(Ref<Object> old, Ref<Object> now);
  static bool LiesAhead(const Object& thing);  // in one that he hasn't entered yet
  static Ref<RespawnContainer> PlacesFor(const Object& letter);  // where it comes back, if said
  std::string NameOf(vec3 place) const;                          // as ./play takes it: "ridge@56"
  vec3 exit_position() const { return transform().ToWorld(vec3(exit, 0)); }
  bool Holds(vec2 place) const {  // between its entrance and its exit
    return transform().position().x <= place.x && place.x <= exit_position().x;
  }

  // Whether the camera, between these bounds, has somebody in its picture who stands there.
  bool Shows(vec2 place, vec2 bounds) const;

  void Create() override;
  void Frame() override;
  void TriggerEnter(Collider&) override;
  void Check(Proof& proof) override;  // segment_check.cpp

 private:
  void PlaceHint();
  void ClearBehindHim() const;
  void BindWords();
  void FollowHim();
  Routine SpawnOverTime();
  void Finish();  // what is being made, at once
  void Make(SegmentThing& thing);
  static bool IsSeenAhead(const SegmentThing& thing);
  static void Wake(SegmentThing& thing);
  Routine Appear();

  // ---- segment_setup.cpp
  void SetUpRest();
  void SetUpCamera();
  void SetUpLight();
  void SetZooms();
  Routine JoinZooms();
  void SetUpMusic();

  // ---- segment_check.cpp
  bool CheckName(Proof& proof) const;
  void CheckEnd(Proof& proof) const;
  void CheckPlaces(Proof& proof) const;
  void CheckExit(Proof& proof) const;
  std::optional<float> PitBehind(float from, float floor) const;
  bool HasRemains() const;
  void CheckWords(Proof& proof) const;
  void CheckSurprises(Proof& proof, const std::string& letters) const;
  void CheckZones(Proof& proof) const;

  List<std::string> words_;               // that drive its things,
  List<Ref<Object>> driven_;              // and those; shared with the word engine
  std::vector<Ref<Object>> left_behind_;  // made in play, and now to go with the segment
  Running spawning_, appearing_, joining_;
  float shown_ = 1;  // how much is seen of its things
  static constexpr int kAwake = -1;
  int made_ = kAwake;        // so many of its things, the others have to wait
  bool from_start_ = false;  // play began here
  bool made_ahead_ = false;  // he saw it before he came
  bool entered_ = false, cleared_ = false;

  BOOST_DESCRIBE_CLASS(WorldTriggers, (Component),
                       (exit, newStartPoint, things, wordsAlreadyCraftedinScene, strays, surprises,
                        rules, needsWords, hint, nextHint, zoom, tabletZoom, camMinMaxY,
                        cameraFollowSpeed, lerpUpSpeed, lerpDownSpeed, paperOverlayColor, music,
                        ambientMusicPrefab, resetAmbientAudio, myReverbZoneManager,
                        activeReverbZoneIndex, m_SpawnWithoutDelay, checkFearEffect, withoutFeet,
                        debuggingLevelSegment, destroyObsoleteObjects, numberOfObsoleteSegments,
                        doNotDestroyAditionalGameObjects),
                       (), ())
};
