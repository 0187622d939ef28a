// The machine that splits words. From its first word on the works are heard.
#include "game/sound/ambient_setup.h"
#include "game/sound/audio_volumes.h"
#include "game/world/assets.h"

namespace {

void BeginWorksAmbience() {
  Ref<Object> ambience = FindTagged("ambient_audio");
  Ref<AudioVolumes> tracks = ambience ? ambience->Get<AudioVolumes>() : nullptr;
  constexpr int kLast = 3;  // of those that he begins. The cave has fewer, and goes on as it is.
  if (!tracks || std::ssize(tracks->tracks) <= kLast || tracks->tracks[0].fadeVolumeIn) return;
  tracks->PlayClips(0, kLast);
  tracks->Fade(0, true);
  if (tracks->ambientAudioSetup) tracks->ambientAudioSetup->SplitWordCrafted();
}

void Split(Assets& machine, bool on, const std::string&) {
  machine.ReverseUnlessKept(on);
  BeginWorksAmbience();
}

const Register<ThingKind> kind{
    {"split_machine",
     {.act = Split, .frame = [](Assets& machine) { machine.GoOnIfKept(); }, .flag = "activate"}}};

}  // namespace
