/*
 * Turns JSON text into a tree and reads typed values out of it. A Data is a view of one node that
 * also points to the Data it was taken from, so that a fault can name its place; the parent must
 * therefore outlive the part. What is absent becomes a null node instead of an error, and it is
 * the Read functions that complain. Except for Value, they leave the target as it was when the
 * kind of node is wrong, so defaults survive.
 */
#include "engine/resources/data.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/object/object.h"

namespace {
constexpr double kGreatest = 2e4;  // no place, size, time or pitch is beyond: a slip of the hand is
constexpr const char* kExpectsLess = "a number from -20000 to 20000";

// Static, because a Data keeps the address of its node.
const Json& Null() {
  static const Json null;
  return null;
}
}  // namespace

// Empty pieces take their colon with them: without a context, the place "size[1]" gives "file:
// size[1]: fault", and without a place it is "file: fault".
void DataSource::Report(const std::string& place, const std::string& fault) {
  ++errors_, ++faults_;
  std::string context = Context();
  Log::Error(file_, context.empty() ? "" : ": ", context, place.empty() ? "" : ": ", place, ": ",
             fault);
}

bool Data::IsObject() const { return node_->is_object(); }
bool Data::IsList() const { return node_->is_array(); }
bool Data::IsText() const { return node_->is_string(); }
// The library counts a text or a number as 1 element; here they have none, so that loops over them
// do nothing.
int Data::size() const { return static_cast<int>(node_->is_structured() ? node_->size() : 0); }
bool Data::Has(std::string_view key) const { return node_->is_object() && node_->contains(key); }

Data Data::operator[](int index) const {
  Data part(IsList() && index < size() ? (*node_)[index] : Null(), *source_);
  part.parent_ = this;
  part.index_ = index;
  return part;
}

// A missing key, or a node that is no object, gives a null part that still knows its key, so a
// later complaint can say what was missing.
Data Data::operator[](std::string_view key) const {
  auto found = node_->is_object() ? node_->find(key) : node_->end();
  Data part(found == node_->end() ? Null() : *found, *source_);
  part.parent_ = this;
  part.key_ = key;
  return part;
}

// Lets a loop treat lists and objects alike; for a list the key stays untouched. For an object the
// index must be below size(), as nothing checks it here, and the key is a view into the tree,
// valid only as long as the tree is.
Data Data::Member(int index, std::string_view& key) const {
  if (!node_->is_object()) return (*this)[index];
  const auto& member = node_->get_ref<const Json::object_t&>().begin()[index];
  key = member.first;
  Data part(member.second, *source_);
  part.parent_ = this;
  part.key_ = key;
  return part;
}

std::string Data::Text() const { return IsText() ? node_->get<std::string>() : std::string(); }
double Data::Number() const { return node_->is_number() ? node_->get<double>() : 0; }

std::string Data::place() const {
  std::string place = parent_ ? parent_->place() : "";
  if (index_ >= 0) {
    place += Log::Join("[", index_);
    if (Has("name")) place += Log::Join(" \"", (*this)["name"].Text(), "\"");
    return place + "]";
  }
  if (!key_.empty()) place += Log::Join(place.empty() ? "" : ".", key_);
  return place;
}

void Data::Expect(const char* what) const {
  // With the default handler, dump throws on text that is not valid UTF-8, and the report would be
  // lost.
  std::string found = node_->dump(-1, ' ', false, Json::error_handler_t::replace);
  if (found.size() > 60) found = found.substr(0, 60) + "...";
  Fail(Log::Join("expected ", what, ", found ", found));
}

Json ParseJson(std::string_view text, DataSource& source) {
  if (text.substr(0, 3) == "\xef\xbb\xbf") text.remove_prefix(3);
  bool too_deep = false;
  std::vector<std::vector<std::string>> keys;  // of the objects that are open
  std::string twice;
  auto watch = [&](int depth, Json::parse_event_t event, Json& part) {
    too_deep |= depth > kDeepestFile;
    if (event == Json::parse_event_t::object_start) keys.emplace_back();
    if (event == Json::parse_event_t::key) keys.back().push_back(part.get<std::string>());
    if (event == Json::parse_event_t::object_end) {
      std::vector<std::string> all = std::move(keys.back());
      keys.pop_back();
      // The library keeps one value per key, so an object with the keys a, b, a has seen three but
      // holds two; sorting brings the equal ones together. Past the depth limit parts are thrown
      // away, and a smaller size would no longer prove a repeated key.
      if (!too_deep && all.size() > part.size() && twice.empty()) {
        std::ranges::sort(all);
        twice = *std::ranges::adjacent_find(all);
      }
    }
    return !too_deep;
  };
  try {
    constexpr bool kThrows = true, kComments = true;
    Json parsed = Json::parse(text, watch, kThrows, kComments);
    // A repeated key is reported, but the tree is still returned. Text that is nested too deep or
    // can't be parsed gives null.
    if (!twice.empty()) source.Report("", Log::Join("says \"", twice, "\" twice in one place"));
    if (!too_deep) return parsed;
    source.Report("", Log::Join("nested more than ", kDeepestFile, " levels deep"));
  } catch (const Json::exception& fault) {
    // "[json.exception...] parse error at line 3, column 5: ..."
    std::string_view what = fault.what();
    size_t said = what.find("line ");
    source.Report("", std::string(said == what.npos ? what : what.substr(said)));
  }
  return Json();
}

void Read(bool& out, const Data& data) {
  if (!data.json().is_boolean()) return data.Expect("true or false");
  out = data.json().get<bool>();
}

// 3.0 passes as 3, while 2.5 is refused. The range is checked before the cast, which is undefined
// for a number that no int can hold.
void Read(int& out, const Data& data) {
  double number = data.Number();
  if (!data.json().is_number() || number != std::floor(number))
    return data.Expect("a whole number");
  if (std::abs(number) > kGreatest) return data.Expect(kExpectsLess);
  out = static_cast<int>(number);
}

void Read(float& out, const Data& data) {
  if (!data.json().is_number()) return data.Expect("a number");
  if (std::abs(data.Number()) > kGreatest) return data.Expect(kExpectsLess);
  out = static_cast<float>(data.Number());
}

void Read(std::string& out, const Data& data) {
  if (!data.IsText()) return data.Expect("a text");
  out = data.Text();
}

// Integers are asked for first, since is_number holds for them too: 3 becomes an int, 3.0 a float.
// The new value is put in place before it is read, so a number out of range leaves 0 and not the
// former value.
void Read(Value& out, const Data& data) {
  const Json& json = data.json();
  if (json.is_string()) Read(out.emplace<std::string>(), data);
  else if (json.is_boolean()) Read(out.emplace<bool>(), data);
  else if (json.is_number_integer()) Read(out.emplace<int>(), data);
  else if (json.is_number()) Read(out.emplace<float>(), data);
  else data.Expect("a text, a number, true or false");
}

namespace {
// Writes through a pointer to the first field, so the fields must be floats lying side by side.
// Those the list doesn't reach keep their value: [x, y] leaves the z of a vec3, and three numbers
// leave a colour's alpha. The result tells only that the count fits; a bad element is reported by
// its own Read.
bool ReadNumbers(const Data& data, float* out, int least, int most, const char* what) {
  bool fits = data.IsList() && data.size() >= least && data.size() <= most;
  if (!fits) data.Expect(what);
  for (int i = 0; fits && i < data.size(); ++i) Read(out[i], data[i]);
  return fits;
}
}  // namespace

void Read(vec2& out, const Data& data) { ReadNumbers(data, &out.x, 2, 2, "[x, y]"); }
void Read(vec3& out, const Data& data) { ReadNumbers(data, &out.x, 2, 3, "[x, y] or [x, y, z]"); }
void Read(Rect& out, const Data& data) { ReadNumbers(data, &out.x, 4, 4, "[x, y, width, height]"); }

bool ParseColor(std::string_view text, Color& out) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  // Stopping short of the end means a character that is no hex digit. Eight digits just fill the
  // 32 bits, so nothing overflows.
  if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return false;
  // Six digits get full alpha: "#ff8000" becomes ff8000ff, which is 1, 0.502, 0, 1.
  if (text.size() == 7) value = value << 8 | 255;
  out = {(value >> 24) / 255.0f, (value >> 16 & 255) / 255.0f, (value >> 8 & 255) / 255.0f,
         (value & 255) / 255.0f};
  return true;
}

void Read(Color& out, const Data& data) {
  constexpr const char* kWhat = "[r, g, b], [r, g, b, a] or \"#rrggbb\"";
  if (!data.IsText()) ReadNumbers(data, &out.r, 3, 4, kWhat);
  else if (!ParseColor(data.Text(), out)) data.Expect(kWhat);
}

// Null, a missing key and an empty name all mean no object and are no fault. Only another kind of
// value or an unknown name is reported, so a null result alone doesn't tell the two apart.
Object* ReadObject(const Data& data) {
  if (data.json().is_null()) return nullptr;
  if (!data.IsText()) return data.Expect("the name of an object"), nullptr;
  std::string name = data.Text();
  if (name.empty()) return nullptr;
  Object* object = data.source().Find(name);
  if (!object) data.Fail("there is no object \"" + name + "\"");
  return object;
}
