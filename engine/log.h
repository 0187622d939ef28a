// The development log: what went wrong or is worth knowing, for whoever can mend it.
// It is always on. The game's own chatter goes through Log::Game and can be switched off.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Log {

enum class Level { Game, Note, Error };

// Joins its parts into one line; numbers are written the same in every locale.
std::string Piece(double number);
inline std::string_view Piece(std::string_view text) { return text; }
inline std::string_view Piece(const char* text) { return text; }
inline std::string_view Piece(const std::string& text) { return text; }
inline std::string Piece(bool value) { return value ? "true" : "false"; }
inline std::string Piece(int value) { return std::to_string(value); }
inline std::string Piece(unsigned value) { return std::to_string(value); }
inline std::string Piece(long value) { return std::to_string(value); }
inline std::string Piece(unsigned long value) { return std::to_string(value); }
template <class... Parts>
std::string Join(const Parts&... parts) {
  std::string line;
  (line.append(Piece(parts)), ...);
  return line;
}

void Write(Level level, std::string_view line);

// Something is broken: a run that wrote an error has failed its check.
template <class... Parts>
void Error(const Parts&... parts) {
  Write(Level::Error, Join(parts...));
}
// Something is odd but play goes on as it should.
template <class... Parts>
void Note(const Parts&... parts) {
  Write(Level::Note, Join(parts...));
}
template <class... Parts>
void Game(const Parts&... parts) {
  Write(Level::Game, Join(parts...));
}

void SwitchGameLog(bool on);
int errors();  // written since the program began

// While one lives, errors of its thread wait here for somebody who says them in another way.
class Aside {
 public:
  Aside();
  Aside(const Aside&) = delete;
  ~Aside();
  std::vector<std::string> errors;

 private:
  Aside* outer_;
};

// Sends every line to a listener of the tests as well; an empty one ends that.
void Listen(std::function<void(Level, std::string_view)> listener);

}  // namespace Log
