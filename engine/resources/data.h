// A value in a scene, template or animation file, and the readers that turn it into fields.
//
// Readers never throw: what they can't read they report with file and place, and leave the field as
// it was. The loader refuses the whole file once anything was reported.
#pragma once
#include <array>
#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"
#include "engine/object/list.h"
#include "engine/object/ref.h"

using Json = nlohmann::ordered_json;
class Object;

constexpr int kDeepestFile = 64;  // levels of one that are still sound

// The file that is being read, and what was found wrong in it.
class DataSource {
 public:
  explicit DataSource(std::string file) : file_(std::move(file)) {}
  virtual ~DataSource() = default;
  const std::string& file() const { return file_; }
  bool sound() const { return errors_ == 0; }
  void Report(const std::string& place, const std::string& fault);
  // For what was told elsewhere. Something is missing then, so nobody has to look for it here.
  void Refuse() { ++errors_, ++faults_, whole_ = false; }
  bool whole() const { return whole_; }
  static int faults() { return faults_; }  // of all files that this thread has read so far
  // The object that a reference names: the nearest of that name, looked for below the object that
  // is being read, then below its parents, then in the whole file. None when there is no such
  // object.
  virtual Object* Find(const std::string&) { return nullptr; }
  virtual Object* Place(vec3) { return nullptr; }     // an empty child of the object that is read
  virtual std::string Context() const { return ""; }  // what is being read, for reports

 private:
  std::string file_;
  int errors_ = 0;
  bool whole_ = true;
  static inline thread_local int faults_ = 0;
};

class Data {
 public:
  Data(const Json& node, DataSource& source) : node_(&node), source_(&source) {}

  const Json& json() const { return *node_; }
  DataSource& source() const { return *source_; }

  bool IsObject() const;
  bool IsList() const;
  bool IsText() const;
  int size() const;
  bool Has(std::string_view key) const;

  // A part of this value. It refers to its parent for its place, so keep it no longer than that.
  Data operator[](int index) const;
  Data operator[](std::string_view key) const;  // must exist: see Has
  template <class F>
  void ForEach(F visit) const {  // visit(key, value) over the members of an object
    for (int i = 0, n = size(); i < n; ++i) {
      std::string_view key;
      Data member = Member(i, key);
      visit(key, member);
    }
  }

  std::string Text() const;   // empty unless it is a text
  double Number() const;      // 0 unless it is a number
  std::string place() const;  // such as "objects[3].components[1].speed"
  void Fail(const std::string& fault) const { source_->Report(place(), fault); }
  void Expect(const char* what) const;  // reports "expected <what>, found <value>"

 private:
  Data Member(int index, std::string_view& key) const;

  const Json* node_;
  DataSource* source_;
  const Data* parent_ = nullptr;
  std::string_view key_;
  int index_ = -1;
};

// Reads a whole file's text, which may hold comments. A file that is cut off, too deeply nested or
// no JSON at all is reported with the line, and gives a null value.
Json ParseJson(std::string_view text, DataSource& source);

// "#rrggbb" or "#rrggbbaa"; anything else leaves the colour as it is.
bool ParseColor(std::string_view text, Color& out);

void Read(bool& out, const Data& data);
void Read(int& out, const Data& data);
void Read(float& out, const Data& data);
void Read(std::string& out, const Data& data);
void Read(vec2& out, const Data& data);
void Read(vec3& out, const Data& data);
void Read(Color& out, const Data& data);  // [r, g, b, a] from 0 to 1, or "#rrggbb" or "#rrggbbaa"
void Read(Rect& out, const Data& data);

// The object that a reference names, reported when there is none.
Object* ReadObject(const Data& data);

template <class T>
void Read(Ref<T>& out, const Data& data);  // in object.h
template <class T>
void Read(std::vector<T>& out, const Data& data);
template <class T>
void Read(List<T>& out, const Data& data);
template <class T, size_t N>
void Read(std::array<T, N>& out, const Data& data);
template <class T>
requires std::is_enum_v<T>
void Read(T& out, const Data& data);
template <class T>
requires(std::is_class_v<T>&& boost::describe::has_describe_members<T>::value) void Read(
    T& out, const Data& data);

// ---- templates -----------------------------------------------------------------------------

template <class T>
void Read(std::vector<T>& out, const Data& data) {
  if (!data.IsList()) return data.Expect("a list");
  out.clear();
  for (int i = 0; i < data.size(); ++i) {
    T item{};
    Read(item, data[i]);
    out.push_back(std::move(item));
  }
}
template <class T>
void Read(List<T>& out, const Data& data) {
  std::vector<T> items;
  Read(items, data);
  out = List<T>(std::move(items));
}
template <class T, size_t N>
void Read(std::array<T, N>& out, const Data& data) {
  if (!data.IsList()) return data.Expect("a list");
  if (data.size() > static_cast<int>(N)) return data.Expect("a shorter list");
  for (int i = 0; i < data.size(); ++i) Read(out[i], data[i]);
}
template <class T>
requires std::is_enum_v<T>
void Read(T& out, const Data& data) {
  if (boost::describe::enum_from_string(data.Text().c_str(), out)) return;
  std::string names;
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
      [&names](auto D) { names += (names.empty() ? "one of " : ", ") + std::string(D.name); });
  data.Expect(names.c_str());
}
template <class T>
requires(std::is_class_v<T>&& boost::describe::has_describe_members<T>::value) void Read(
    T& out, const Data& data) {
  if (!data.IsObject()) return data.Expect("an object");
  data.ForEach([&](std::string_view key, const Data& member) {
    bool known = false;
    boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_any_access>>(
        [&](auto D) {
          if (key != D.name) return;
          known = true;
          Read(out.*D.pointer, member);
        });
    if (!known) member.Fail("no such field");
  });
}
