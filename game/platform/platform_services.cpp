/*
 * Holds the one PlatformServices in use and, until Set puts another in its place, a stand-by that
 * answers login, exit and sharing with success through queued messages.
 */
#include "game/platform/platform_services.h"

#include <utility>

#include "engine/engine.h"
#include "engine/log.h"

namespace {

// Answers as a publisher would to whom everybody says yes.
class Nobody : public PlatformServices {
 public:
  void Call(const std::string& method, const std::vector<std::string>& arguments) override {
    if (method == "login") messages_.push_back({"LoginCallBack", "true"});
    if (method == "exit") messages_.push_back({"OnExitCallBack", "0"});
    if (method == "closeGame") Engine::Quit();
    if (method == "shareWithFb") {
      messages_.push_back({"ShareCallBack", R"({"platform": "FB", "result": "success"})"});
      if (!arguments.at(1).empty()) Log::Note("the picture to share lies in ", arguments[1]);
    }
  }
  std::vector<Message> TakeMessages() override { return std::exchange(messages_, {}); }

 private:
  // These wait for the first TakeMessages. The order matters: SDKBridge lets no call through
  // before it has heard "onCreate".
  std::vector<Message> messages_{{"SdkLife", "onCreate"}, {"InitCallBack", "true"}};
};

std::unique_ptr<PlatformServices>& Services() {
  static std::unique_ptr<PlatformServices> services = std::make_unique<Nobody>();
  return services;
}

}  // namespace

PlatformServices& PlatformServices::Get() { return *Services(); }
// Goes by the type of the current service, so the answer changes as soon as Set is called.
bool PlatformServices::anybody_there() { return !dynamic_cast<Nobody*>(&Get()); }
void PlatformServices::Set(std::unique_ptr<PlatformServices> services) {
  Services() = std::move(services);
}
