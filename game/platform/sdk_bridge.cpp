/*
 * Carries requests from the game to the publisher and answers back to the game. Requests go
 * through Call, which drops them until the publisher has reported "onCreate". Each frame the
 * waiting messages are sent to the bridge's own object, where the method named in the message
 * turns its text into a yes or no. Tell then passes that to the listener given with the request
 * and to those of the matching event.
 */
#include "game/platform/sdk_bridge.h"

#include <nlohmann/json.hpp>

#include "engine/object/object.h"
#include "game/platform/platform_services.h"

COMPONENTS(SDKBridge);

namespace {

struct Listeners {
  SDKBridge::SDKLifeDelegate create;
  SDKBridge::SDKResultDelegate init, login, share, exit;
} heard;
bool bound = false;  // the publisher has said that it is there

// What is asked too early is dropped, not kept for later. That goes for QebLog too.
void Call(const std::string& method, const std::vector<std::string>& arguments = {}) {
  if (bound) PlatformServices::Get().Call(method, arguments);
}

// The type_identity_t keeps the result out of deduction, so A comes from the listener and the
// event alone.
template <class... A>
void Tell(const std::function<void(A...)>& asked, Event<A...>& others,
          std::type_identity_t<A>... result) {
  // A listener may ask for something again and so replace the very function that is running; the
  // copy keeps it alive until it returns.
  auto copy = asked;  // it may be exchanged meanwhile
  if (copy) copy(result...);
  others(result...);
}

}  // namespace

// Messages go by the object's name. It outlives every scene, so that none is lost.
void SDKBridge::Create() {
  // A second bridge removes its own object, so that messages aren't taken by two of them.
  if (instance_) return Destroy(object());
  instance_ = this;
  object().SetName("sdkBridge");
  if (!object().parent()) object().KeepAcrossScenes();
}

void SDKBridge::Frame() {
  // The method in a message is the name of one of the handlers at the end, such as LoginCallBack,
  // so renaming a handler breaks its answer.
  for (const PlatformServices::Message& message : PlatformServices::Get().TakeMessages())
    object().Send(message.method, message.argument);
}

// ---- what the game asks --------------------------------------------------------------------

void SDKBridge::SetSdkOnCreateDelegate(SDKLifeDelegate listener) {
  heard.create = std::move(listener);
}
void SDKBridge::SdkInit(SDKResultDelegate listener) { heard.init = std::move(listener); }

void SDKBridge::SetLoginDelegate(SDKResultDelegate listener) {
  QebLog("SetLoginDelegate");
  heard.login = std::move(listener);
}
void SDKBridge::Login() {
  QebLog("Login");
  Call("login");
}
void SDKBridge::ShareWithFb(const std::string&, const std::string& imgPath,
                            SDKResultDelegate listener) {
  // Set before the request goes out, so that it is in place when the answer comes.
  heard.share = std::move(listener);
  QebLog("shareWithFb.........");
  // The picture's path has to be the second argument; the first is sent empty.
  Call("shareWithFb", {"", imgPath});
}
void SDKBridge::RateUs() { Call("rateUs"); }
void SDKBridge::ExitGame(SDKResultDelegate listener) {
  heard.exit = std::move(listener);
  QebLog("ExitGame");
  Call("exit");
}
void SDKBridge::CloseGame() {
  QebLog("CloseGame");
  Call("closeGame");
}
// Asks first, and closes the game only if the answer is yes.
void SDKBridge::LeaveGame() {
  ExitGame([](bool sure) {
    if (sure) CloseGame();
  });
}
void SDKBridge::TrackStage(const std::string& curStage) {
  QebLog("TrackStage");
  Call("trackStage", {curStage});
}
void SDKBridge::TrackGameOver(const std::string& curStage, const std::string& reason) {
  QebLog("TrackGameOver");
  Call("trackGameOver", {curStage, reason});
}
void SDKBridge::ShowLeaderboards() {
  QebLog("ShowLeaderboards");
  Call("showLeaderboards");
}
void SDKBridge::OnFinishNewRoleTutorial() {
  QebLog("OnFinishNewRoleTutorial");
  Call("onFinishNewRoleTutorial");
}
void SDKBridge::QebLog(const std::string& msg) { Call("qebLog", {"qebLog:" + msg}); }

// ---- what it answers -----------------------------------------------------------------------

void SDKBridge::SdkLife(std::string stage) {
  if (stage != "onCreate") return;
  // Set before the listeners are told, so that their own requests already get through.
  bound = true;
  Tell(heard.create, sdkOnCreateDelegate);
}
void SDKBridge::InitCallBack(std::string result) {
  QebLog("initCallBack:" + result);
  Tell(heard.init, initResultDelegate, result == "true");
}
void SDKBridge::LoginCallBack(std::string result) {
  QebLog("LoginCallBack:" + result);
  Tell(heard.login, loginResultDelegate, result == "true");
}
void SDKBridge::ShareCallBack(std::string result) {
  QebLog("shareCallBack:" + result);
  // With exceptions turned off, broken text gives a value that is no object. Both members then
  // read as "", and nobody is told.
  auto answer = nlohmann::json::parse(result, nullptr, false);
  auto text = [&](const char* member) {
    bool there = answer.is_object() && answer.contains(member) && answer[member].is_string();
    return there ? answer[member].get<std::string>() : "";
  };
  if (text("platform") == "FB")
    Tell(heard.share, fbShareResultDelegate, text("result") == "success");
}
void SDKBridge::OnExitCallBack(std::string status) {
  QebLog("OnExitCallBack：" + status);
  // Here yes is "0", not "true" as for init and login.
  Tell(heard.exit, exitResultDelegate, status == "0");
}
