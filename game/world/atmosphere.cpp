#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/camera/moods.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kFade = 1;  // seconds, between two pieces of music

// A word can change more than a thing: the light of the whole picture, and its music. A clip says
// when; once the thing goes, what its segment had before comes back.
//
//   {"name": "hall", "Atmosphere": {"light": "loved", "music": "love"}}       {"Turn": true}
class Atmosphere : public Component {
 public:
  std::string light;  // one of the chapter's moods
  std::string music;  // one of the chapter's pieces; none: it stays

  void Turn(bool on) {
    if (on == on_) return;
    on_ = on;
    Ref<WorldTriggers> segment = World::segment;
    if (!segment) return;
    TurnLight(on ? light : segment->object().name());
    if (!music.empty()) TurnMusic(on ? music : segment->music);
  }

  // Whoever has gone on to the next segment has the light of that one.
  void Destroyed() override {
    Ref<Moods> moods = Find<Moods>();
    if (on_ && moods && moods->light().segment == light) Turn(false);
  }

  void Check(Proof& proof) override {
    Ref<Moods> moods = Find<Moods>();
    proof.Expect(!moods || moods->moods.For(light), "light",
                 "one of the chapter's moods, found \"" + light + "\"");
    Ref<Audio> pieces = Audio::OfChapter();
    if (pieces && !music.empty())
      proof.Expect(IndexOf(pieces->audioClips, music) >= 0, "music",
                   Log::Join("one of the chapter's: ", NamesOf(pieces->audioClips), "; found \"",
                             music, "\""));
  }

 private:
  static void TurnLight(const std::string& name) {
    Ref<Moods> moods = Find<Moods>();
    if (const SegmentMood* mood = moods ? moods->moods.For(name) : nullptr) moods->TurnTo(*mood);
  }
  void TurnMusic(const std::string& name) const {
    Ref<World> world = World::Instance();
    int piece = world && world->baseMusicAudio ? world->baseMusicAudio->Find(name) : -1;
    if (piece >= 0) Chapter::Instance()->SwitchMusicClip(piece, kFade);
  }

  bool on_ = false;

  BOOST_DESCRIBE_CLASS(Atmosphere, (Component), (light, music, Turn), (), ())
};

COMPONENTS(Atmosphere);

}  // namespace
