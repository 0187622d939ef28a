/*
 * Checks the sound, overlay and camera helpers by the values they leave on the components. Objects
 * are mostly made in code, and the mixer comes from a scene. Several effects arrive late, at the
 * next call or at the end of the frame, so the order of calls and of Frames matters throughout.
 */
#include "game/camera/camera_tools.h"
#include "game/camera/overlay.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/sound_tools.h"
#include "tests/stage.h"

namespace {

using namespace myClasses;
using PresentationToolsTest = Stage;

TEST_F(PresentationToolsTest, TheLastMixersVolumeScalesAllButPlainSounds) {
  Give("scenes/hall.json",
       R"({"objects": [{"name": "mixer", "AudioMixer": {"masterVolume": 0.5}}]})");
  AudioSource& source = MakeObject("source")->Add<AudioSource>();
  // Opening the hall would otherwise take the source away with the old scene.
  source.object().KeepAcrossScenes();
  // Plays the source twice, without and with the flag. The first volume is copied at once because
  // the second call overwrites it.
  auto volumes = [&] {
    Sound::PlayAudio(source, 0.5f);
    float plain = source.volume;
    Sound::PlayAudio(source, 0.5f, true);
    return Log::Join(plain, " ", source.volume);
  };
  // Without a mixer a plain sound keeps its 0.5, while a flagged one is silent until some mixer
  // has set a volume. Once the mixer is gone the plain sound is back at 0.5, but the flagged one
  // still uses the last mixer's: 0.5 * 0.5 = 0.25.
  EXPECT_EQ(volumes(), "0.5 0");
  ASSERT_TRUE(Open("hall"));
  EXPECT_EQ(volumes(), "0.25 0.25");
  Destroy(FindNamed("mixer"));
  Frames(1);
  EXPECT_EQ(volumes(), "0.5 0.25");
}

TEST_F(PresentationToolsTest, ASourceThatHasGoneStopsNobody) {
  Ref<AudioSource> gone;
  Sound::PlayAudio(gone, 1);
  Sound::PlayAudio(gone, 1, true);
  Sound::ReplaceClipAndPlayAudio(gone, nullptr, 1);
  AudioMixer::Play(gone, {{}}, 0);
  Happens("went on");
  EXPECT_EQ(Take(), "went on\n");
}

TEST_F(PresentationToolsTest, AnOpacityShowsFromTheNextChangeOn) {
  ColorManager::ChangeOverlayColor(1, 0, 2);  // nobody is there to be tinted
  Ref<Object> sheet = MakeObject("paper");
  sheet->SetTag("paper_overlay");
  // The tag sits on the parent and the Overlay on its child, so the search has to look below the
  // tagged object.
  Overlay& overlay = MakeObject("sheet", sheet)->Add<Overlay>();
  overlay.predefinedColors = {{1, 1, 1, 1}, {1, 0, 0, 0.2f}};
  // 153 of 255 is 0.6, but this call still shows the predefined 0.2. The new opacity appears with
  // the following call.
  ColorManager::ChangeOverlayColor(1, 51 * 3, 2);
  EXPECT_EQ(overlay.overlayColor.a, 0.2f);
  EXPECT_EQ(overlay.colorLerpSpeed, 2);
  ColorManager::ChangeOverlayColor(1, 0, 2);
  EXPECT_EQ(overlay.overlayColor.a, 0.6f);
}

TEST_F(PresentationToolsTest, TheOverlayGoesToAnotherCameraAtTheEndOfTheFrame) {
  Ref<Object> rig = MakeObject("rig"), holder = MakeObject("holder", rig);
  Camera& main = MakeObject("camera", holder)->Add<Camera>();
  main.main = true;
  Ref<Object> sheet = MakeObject("paper_overlay", rig);
  Overlay& overlay = sheet->Add<Overlay>();
  Camera& other = MakeObject("other")->Add<Camera>();
  other.Run(CameraManager::PassPaperOverlay(sheet->transform(), other));
  EXPECT_EQ(sheet->parent(), rig);
  Frames(1);
  EXPECT_EQ(sheet->parent(), Ref<Object>(other.object()));
  EXPECT_EQ(overlay.myCamera, Ref<Camera>(other));
  EXPECT_TRUE(overlay.lerpToCero);

  // Puts the sheet back near the main camera, where the next call looks for it. The Ref turns
  // empty once the frame has passed.
  sheet->SetParent(rig);
  CameraManager::DestroyMainCameraPaperOverlay();
  Frames(1);
  EXPECT_FALSE(sheet);
}

}  // namespace
