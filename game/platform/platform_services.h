// What the publisher of a device offers: sharing, rating, leaving, and hearing how far people play.
// This one interface is all that differs from device to device.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class PlatformServices {
 public:
  struct Message {
    std::string method, argument;
  };

  static PlatformServices& Get();  // on a plain computer nobody is there, and all ends well
  static void Set(std::unique_ptr<PlatformServices> services);
  static bool anybody_there();
  virtual ~PlatformServices() = default;

  // Asks for something; whatever there is to answer is among the next messages.
  virtual void Call(const std::string& method, const std::vector<std::string>& arguments) = 0;
  virtual std::vector<Message> TakeMessages() = 0;

  // What the player has to allow, by the device's name for it. A plain computer doesn't ask.
  virtual bool Allows(const std::string&) const { return true; }
  virtual void AskFor(const std::string&, std::function<void()> allowed) { allowed(); }
};
