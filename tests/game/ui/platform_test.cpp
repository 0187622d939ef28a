/*
 * Checks the talk between the game and its publisher in both directions. What the game calls is
 * written down as lines of text by a publisher made for the test, and what the publisher says is
 * laid into a queue that the bridge empties while frames run. Each test lets something happen,
 * runs some frames and compares the lines taken since the last look.
 */
#include "engine/input/input.h"
#include "engine/storage/preferences.h"
#include "game/platform/platform_services.h"
#include "game/platform/sdk_bridge.h"
#include "game/play/menu.h"
#include "game/ui/screenshot.h"
#include "tests/playground.h"

namespace {

// The publisher is given away to PlatformServices, so the tests reach its messages through this
// global.
std::vector<PlatformServices::Message> to_come;

class Publisher : public PlatformServices {
 public:
  // Each argument gets a space before it, so an empty one shows as two spaces in a row: "" and
  // "a.png" give "shareWithFb  a.png". Log calls are left out, or they would mix with the expected
  // lines.
  void Call(const std::string& method, const std::vector<std::string>& arguments) override {
    if (method == "qebLog") return;
    std::string line = method;
    for (const std::string& argument : arguments) line += " " + argument;
    Happens(line);
  }
  // Handing over the queue also empties it, so a message is heard once.
  std::vector<Message> TakeMessages() override { return std::exchange(to_come, {}); }
};

class PlatformTest : public Playground {
 protected:
  PlatformTest() {
    PlatformServices::Set(std::make_unique<Publisher>());
    Preferences::Open(folder_);
    bridge_ = MakeObject("bridge")->Add<SDKBridge>();
  }
  void Hear(const char* method, const char* argument) {
    to_come = {{method, argument}};
    Frames(1);
  }
  Ref<SDKBridge> bridge_;
};

TEST_F(PlatformTest, AnswersReachWhoeverAsked) {
  auto told = [](bool result) { Happens(result ? "yes" : "no"); };
  SDKBridge::TrackStage("001");  // nobody is there yet
  Hear("SdkLife", "onStart");
  // Neither this call nor the one before onStart leaves a line. Calls get through once onCreate
  // has been heard.
  SDKBridge::TrackStage("001");
  EXPECT_EQ(Take(), "");
  SDKBridge::SetSdkOnCreateDelegate([] { Happens("created"); });
  Hear("SdkLife", "onCreate");
  SDKBridge::TrackGameOver("102", "spikes");
  EXPECT_EQ(Take(), "created\ntrackGameOver 102 spikes\n");

  SDKBridge::ExitGame(told);
  // Here "1" means no and "0" means yes. One request serves for both answers, as the callback
  // stays after the first.
  Hear("OnExitCallBack", "1");
  Hear("OnExitCallBack", "0");
  EXPECT_EQ(Take(), "exit\nno\nyes\n");
  SDKBridge::SdkInit(told);
  Hear("InitCallBack", "True");
  Hear("InitCallBack", "true");
  Hear("LoginCallBack", "true");  // nobody asked
  EXPECT_EQ(Take(), "no\nyes\n");
  SDKBridge::ShareWithFb("", "a.png", told);
  // Five answers come to one no and one yes, so three of them are dropped silently.
  Hear("ShareCallBack", "{");
  Hear("ShareCallBack", "[1]");
  Hear("ShareCallBack", R"({"platform": "other", "result": "success"})");
  Hear("ShareCallBack", R"({"platform": "FB", "result": 3})");
  Hear("ShareCallBack", R"({"platform": "FB", "result": "success"})");
  EXPECT_EQ(Take(), "shareWithFb  a.png\nno\nyes\n");
}

TEST_F(PlatformTest, ThePublisherHearsWhereARunBegins) {
  // The fixture's bridge goes first, so the trackStage expected below can't come from it.
  Destroy(bridge_->object());
  to_come = {{"SdkLife", "onCreate"}};
  Give("preferences.txt",
       "\"segment\" int 4\n\"chapter\" int 2\n\"achievedSegments\" int 23\nend\n");
  Engine::Begin({.scene = "title", .saves = folder_, .headless = true});
  Frames(3);
  EXPECT_EQ(Take(), "trackStage " + Menu::GetSDKSegment() + "\n");
  Engine::End();
}

TEST_F(PlatformTest, NothingIsSharedWithoutAPicture) {
  Hear("SdkLife", "onCreate");
  ScreenshotNow& camera = MakeObject("hud")->Add<ScreenshotNow>();
  camera.Run(camera.ShareQuoteScreenshot());
  std::string first = camera.GetScreenShotPath();
  // One second without a file shares nothing. As soon as the file exists, two frames are enough.
  Frames(50, 0.02f);
  EXPECT_EQ(Take(), "");
  std::ofstream(first) << "a picture";  // a test has no screen
  Frames(2);
  EXPECT_EQ(Take(), "shareWithFb  " + first + "\n");
  camera.Run(camera.ShareQuoteScreenshot());
  // A new path for each picture keeps the old file from passing for the new one.
  EXPECT_NE(camera.GetScreenShotPath(), first);
  Frames(60, 0.1f);
  EXPECT_EQ(Take(), "");
}

}  // namespace
