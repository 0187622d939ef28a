// The game's only way to the device's publisher. What it asks goes there by the name of a method,
// and the answers come back as messages to the object "sdkBridge", each with one text, as the next
// frame begins. Who is behind it stands in platform_services.h.
#pragma once
#include <functional>
#include <string>

#include "engine/object/event.h"

class SDKBridge : public Component {
 public:
  using SDKLifeDelegate = std::function<void()>;
  using SDKResultDelegate = std::function<void(bool result)>;

  static void SetSdkOnCreateDelegate(SDKLifeDelegate heard);
  static void SdkInit(SDKResultDelegate heard);
  static void SetLoginDelegate(SDKResultDelegate heard);
  static void Login();
  static void ShareWithFb(const std::string& url, const std::string& imgPath,
                          SDKResultDelegate heard);
  static void RateUs();
  static void ExitGame(SDKResultDelegate heard);  // asks whether the player means it
  static void CloseGame();
  static void LeaveGame();  // closes it if he does
  static void TrackStage(const std::string& curStage);
  static void TrackGameOver(const std::string& curStage, const std::string& reason);
  static void ShowLeaderboards();
  static void OnFinishNewRoleTutorial();
  static void QebLog(const std::string& msg);

  // Whoever else wants to hear an answer adds himself here.
  static inline Event<> sdkOnCreateDelegate;
  static inline Event<bool> initResultDelegate, loginResultDelegate, fbShareResultDelegate,
      exitResultDelegate;

  // ---- the answers
  void SdkLife(std::string stage);
  void InitCallBack(std::string result);
  void LoginCallBack(std::string result);
  void ShareCallBack(std::string result);
  void OnExitCallBack(std::string status);

  void Create() override;
  void Frame() override;

 private:
  static inline Ref<SDKBridge> instance_;

  BOOST_DESCRIBE_CLASS(SDKBridge, (Component),
                       (SdkLife, InitCallBack, LoginCallBack, ShareCallBack, OnExitCallBack), (),
                       ())
};
