/*
 * Turns a map of values into lines of text and back. Writing goes through the map in its own order
 * and closes with `end`. Reading cuts the text into lines, and small readers each take their part
 * off the front of one. A line is stored only once the whole of it was understood, so a damaged
 * line costs its own value and no other.
 */
#include "engine/storage/values.h"

#include <charconv>

namespace {

// Control characters and 0x7f become \x and two hex digits, a line feed \x0a for example, so a
// text never spans two lines. Bytes from 0x80 up pass unchanged, which leaves UTF-8 as it is.
void WriteText(std::string& out, std::string_view text) {
  constexpr const char* kDigits = "0123456789abcdef";
  out += '"';
  for (unsigned char c : text) {
    if (c == '"' || c == '\\') out += '\\';
    if (c >= ' ' && c != 0x7f) out += static_cast<char>(c);
    else out.append({'\\', 'x', kDigits[c >> 4], kDigits[c & 15]});
  }
  out += '"';
}

template <class T>
void WriteNumber(std::string& out, T number) {
  // Without a format to_chars gives the shortest text that reads back as the same number, so a
  // finite float survives the round trip.
  char digits[32];
  out.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
}

// Readers take what they read off the front of the line; false: it can't be read.

void SkipBlanks(std::string_view& line) {
  // With nothing but blanks the search gives npos, which is cut to the line's size: the line ends
  // up empty.
  line.remove_prefix(std::min(line.find_first_not_of(" \t\r"), line.size()));
}

template <class T>
bool ReadNumber(std::string_view& line, T& out) {
  // A number too large for the type also sets the error, so it fails like one that isn't a number.
  auto [rest, error] = std::from_chars(line.data(), line.data() + line.size(), out);
  line.remove_prefix(rest - line.data());
  return error == std::errc();
}

bool ReadText(std::string_view& line, std::string& out) {
  if (!line.starts_with('"')) return false;
  for (size_t i = 1; i < line.size(); ++i) {
    char c = line[i];
    if (c == '"') {
      line.remove_prefix(i + 1);
      return true;
    }
    if (static_cast<unsigned char>(c) < ' ') return false;  // never written: the disk lost a piece
    if (c == '\\') {
      if (++i == line.size()) return false;
      c = line[i];
      if (c == 'x') {
        unsigned code = 0;
        const char* digits = line.data() + i + 1;
        const char* end = digits + std::min<size_t>(2, line.size() - i - 1);
        // Both characters must be hex digits: \x0a gives 10, while a lone digit before the closing
        // quote stops one short and fails.
        if (std::from_chars(digits, end, code, 16).ptr != digits + 2) return false;
        c = static_cast<char>(code);
        // Onto the second digit; the loop steps past it.
        i += 2;
      }
    }
    out += c;
  }
  return false;
}

bool ReadValue(std::string_view line, Values& values) {
  std::string key, text;
  if (!ReadText(line, key)) return false;
  SkipBlanks(line);
  std::string_view type = line.substr(0, line.find_first_of(" \t"));
  line.remove_prefix(type.size());
  SkipBlanks(line);
  int whole = 0;
  float real = 0;
  Values::mapped_type value;
  if (type == "int" && ReadNumber(line, whole)) value = whole;
  else if (type == "float" && ReadNumber(line, real)) value = real;
  else if (type == "text" && ReadText(line, text)) value = std::move(text);
  else return false;
  SkipBlanks(line);
  // What is left over refuses the line: of `int 3.5` the 3 is read and `.5` remains. Of a key that
  // comes twice the last value stays.
  if (line.empty()) values.insert_or_assign(std::move(key), std::move(value));
  return line.empty();
}

}  // namespace

std::string WriteValues(const Values& values) {
  std::string out;
  for (const auto& [key, value] : values) {
    WriteText(out, key);
    if (auto* whole = std::get_if<int>(&value)) WriteNumber(out += " int ", *whole);
    else if (auto* real = std::get_if<float>(&value)) WriteNumber(out += " float ", *real);
    else WriteText(out += " text ", std::get<std::string>(value));
    out += '\n';
  }
  return out += "end\n";
}

int ReadValues(std::string_view text, Values& values) {
  int number = 0, bad = 0;
  bool ended = false;
  while (!text.empty()) {
    ++number;
    size_t length = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, length);
    // The last line may have no line feed to skip.
    text.remove_prefix(std::min(length + 1, text.size()));
    SkipBlanks(line);
    if (line.empty()) continue;
    // A key starts with a quote, so it can't be taken for the end. ReadValue comes first in its
    // test, so that lines after a bad one are still read.
    if (line.starts_with("end") && line.find_first_not_of(" \t\r", 3) == line.npos) ended = true;
    else if (!ReadValue(line, values) && !bad) bad = number;
  }
  // A missing end counts as a bad line after the last: three good lines without it give 4. An
  // earlier bad line goes first.
  return ended || bad ? bad : number + 1;
}
