// Pictures, sounds, texts, templates: what the game is given, loaded by path and shared.
//
//   Loaded<Sprite> crate = Load<Sprite>("crate");   // content/art/crate
//
// A missing one gives none, and a line in the log. A resource class says where its files are and
// how one is opened:  static constexpr const char* kFolder;  static std::shared_ptr<T> Open(path).
#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/object/ref.h"
#include "engine/resources/data.h"

class Resource {
 public:
  virtual ~Resource() = default;
  const std::string& path() const { return path_; }  // within its folder
  // Takes what its file holds by now, for all who have it. False: that is broken, or the class
  // can't.
  virtual bool Reopen() { return false; }

 private:
  friend class Resources;
  std::string path_;
};

template <class T>
class Loaded {
 public:
  Loaded() = default;
  Loaded(std::nullptr_t) {}
  explicit Loaded(std::shared_ptr<T> resource) : resource_(std::move(resource)) {}
  explicit operator bool() const { return static_cast<bool>(resource_); }
  T* get() const { return resource_.get(); }
  T* operator->() const {
    if (!resource_) ThrowMissing(typeid(T*), this);
    return resource_.get();
  }
  T& operator*() const { return *operator->(); }
  friend bool operator==(const Loaded&, const Loaded&) = default;

 private:
  std::shared_ptr<T> resource_;
};

// A load that is done some frames after it was asked for, and is prepared beside them.
template <class T>
class Loading {
 public:
  bool done() const { return state_ && state_->done; }
  Loaded<T> result() const { return state_ ? state_->result : nullptr; }

 private:
  friend class Resources;
  struct State {
    bool done = false;
    Loaded<T> result;
  };
  std::shared_ptr<State> state_;
};

// While one of these lives, a broken file is told once, however many are refused because of it.
class Telling {
 public:
  Telling() { ++listeners; }
  Telling(const Telling&) = delete;
  ~Telling();

  static bool Knows(const std::type_info& type, std::string_view path);
  static void Remember(const std::type_info& type, std::string_view path);

 private:
  static inline int listeners = 0;
};

class Resources {
 public:
  // The folder that holds everything the game is given.
  static void SetRoot(std::string folder);
  static const std::string& root();
  static std::vector<std::string> Roots();  // that one, and the one with what the build made of it

  // Where a file of the content is: below the root, or beside it, if the build made it there.
  // Empty when there is none; a path that would leave the root leads to none.
  static std::string FilePath(std::string_view folder, std::string_view path,
                              std::string_view ending = "");
  static bool ReadFile(const std::string& file, std::string& text);
  static std::set<std::string, std::less<>> LoadedPaths(const std::type_info& type);

  template <class T>
  static Loaded<T> Load(std::string_view path, bool quiet = false) {
    if (Telling::Knows(typeid(T), path)) return {};
    const int faults = DataSource::faults();
    Loaded<T> loaded = Share<T>(path, [&path] { return T::Open(std::string(path)); });
    if (!loaded && DataSource::faults() > faults) Telling::Remember(typeid(T), path);
    else if (!loaded && !quiet) Missed(typeid(T), path);
    return loaded;
  }
  // What is known by this path; if there is none, it is made, and kept for the next who asks.
  template <class T, class F>
  static Loaded<T> Share(std::string_view path, F make) {
    if (auto known = Cached(typeid(T), path)) return Loaded<T>(std::static_pointer_cast<T>(known));
    std::shared_ptr<T> made = make();
    if (made) Keep(typeid(T), T::kFolder, path, made);
    return Loaded<T>(made);
  }
  template <class T>
  static Loading<T> LoadLater(std::string path) {
    Loading<T> loading;
    loading.state_ = std::make_shared<typename Loading<T>::State>();
    Later(T::kFolder, path, [state = loading.state_, path] {
      state->result = Load<T>(path);
      state->done = true;
    });
    return loading;
  }

  static void UnloadUnused();
  // The memory is free as soon as nobody uses it; the next load opens the file again.
  template <class T>
  static void Unload(const Loaded<T>& one) {
    if (one) Forget(typeid(T), one->path());
  }
  static void Forget(const std::type_info& type);  // all of this class
  static void Forget(const std::type_info& type, const std::string& path);

  // Opens a file again, if it is in use.
  static void Reopen(std::string_view folder, std::string_view path);
  // Opens all files of these folders again for an attempt. Where it fails, the old ones stay.
  static void Renew(const std::set<std::string>& folders, const std::function<bool()>& attempt);

  static bool loading();      // something that was asked for later isn't there yet
  static void FinishLoads();  // called once a frame: those whose time has come
  static void DropLoads();    // the program ends

  static constexpr int kFramesPerLoad = 3;

 private:
  static std::shared_ptr<Resource> Cached(const std::type_info& type, std::string_view path);
  static void Keep(const std::type_info&, const char* folder, std::string_view path,
                   std::shared_ptr<Resource>);
  static void Missed(const std::type_info& type, std::string_view path);
  static void Later(const char* folder, const std::string& path, std::function<void()> load);
};

template <class T>
Loaded<T> Load(std::string_view path) {
  return Resources::Load<T>(path);
}

template <class T>
void Read(Loaded<T>& out, const Data& data) {
  out = nullptr;
  if (!data.IsText()) return data.Expect("the path of a resource");
  std::string path = data.Text();
  if (path.empty()) return;
  out = Resources::Load<T>(path, true);
  if (Telling::Knows(typeid(T), path)) return data.source().Refuse();
  if (!out) data.Fail(std::string(T::kFolder) + "/" + path + " is missing or broken");
}
