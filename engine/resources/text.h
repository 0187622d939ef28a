// A text resource, UTF-8 without a byte-order mark.
#pragma once
#include <string>

#include "engine/resources/resources.h"

class TextFile : public Resource {
 public:
  static constexpr const char* kFolder = "text";
  static std::shared_ptr<TextFile> Open(const std::string& path);
  bool Reopen() override;
  static inline int reopened = 0;  // for whoever keeps what he made of one
  std::string text;
};
