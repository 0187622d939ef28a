/*
 * Writes lines to stderr and to the listener, one thread at a time, and counts the errors. While
 * an Aside lives, errors of its thread go to it instead.
 */
#include "engine/log.h"

#include <charconv>
#include <cstdio>
#include <mutex>
#include <utility>

namespace Log {
namespace {
bool game_log = true;
int error_count = 0;
thread_local Aside* aside = nullptr;
// Pictures are read beside the play. It is there before anything begins, for that can fail, too: a
// name that is entered twice.
constinit std::mutex one_at_a_time;
// Never freed, so a line written while the program ends still finds it.
std::function<void(Level, std::string_view)>& listener() {
  static auto* listener = new std::function<void(Level, std::string_view)>;
  return *listener;
}
}  // namespace

// Narrowed to float, so that 0.1f reads 0.1 and not 0.10000000149011612.
std::string Piece(double number) {
  char digits[32];
  auto end = std::to_chars(digits, digits + sizeof digits, static_cast<float>(number)).ptr;
  return {digits, end};
}

void Write(Level level, std::string_view line) {
  // Neither printed nor counted: errors() doesn't know of it.
  if (level == Level::Error && aside) return aside->errors.emplace_back(line), void();
  std::lock_guard lock(one_at_a_time);
  if (level == Level::Game && !game_log) return;
  if (level == Level::Error) ++error_count;
  const char* mark = level == Level::Error ? "error: " : level == Level::Note ? "note: " : "";
  std::fprintf(stderr, "%s%.*s\n", mark, static_cast<int>(line.size()), line.data());
  if (listener()) listener()(level, line);
}

// Asides nest: the end of the inner one puts the outer one back.
Aside::Aside() : outer_(std::exchange(aside, this)) {}
Aside::~Aside() { aside = outer_; }

void SwitchGameLog(bool on) { game_log = on; }
int errors() { return error_count; }
void Listen(std::function<void(Level, std::string_view)> to) { listener() = std::move(to); }

}  // namespace Log
