// Ready answers to the publisher, for whoever has nothing of his own to do with them:
//
//   SDKBridge::loginResultDelegate.Add(handler, &sdkDelegateHandler::getLoginSDKResult);
#pragma once
#include <string>

#include "engine/object/component.h"

class sdkDelegateHandler : public Component {
 public:
  void getInitSDKResult(bool result);
  void getLoginSDKResult(bool result);
  void getLoginSDKSuccessResult();
  void getLoginSDKFailResult(std::string resultCode, std::string resultMsg);
  void getShareSDKResult(bool result, std::string resultCode, std::string resultMsg);

 private:
  BOOST_DESCRIBE_CLASS(sdkDelegateHandler, (Component),
                       (getInitSDKResult, getLoginSDKResult, getLoginSDKSuccessResult,
                        getLoginSDKFailResult, getShareSDKResult),
                       (), ())
};
