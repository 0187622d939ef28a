// Objects that are used again and again. The pool grows by one whenever all of them are busy.
#pragma once
#include <concepts>
#include <deque>

// What a pool holds: it can make another one like itself, and knows whether it is in use.
template <class T>
concept IPoolableObject = requires(T object) {
  { object.Clone() } -> std::same_as<T>;
  { object.IsActive() } -> std::same_as<bool>;
  object.Dispose();  // gives back what it holds
};

template <IPoolableObject T>
class ObjectPool {
 public:
  explicit ObjectPool(T firstObj) { AddObject(std::move(firstObj)); }

  void AddObject(T obj) { mObjectList.push_back(std::move(obj)); }
  // The first that is free, or a copy of the very first. It stays where it is as the pool grows.
  T& GetNextFree() {
    for (T& object : mObjectList)
      if (!object.IsActive()) return object;
    AddObject(mObjectList.front().Clone());
    return mObjectList.back();
  }
  // Lets go of those that something else has destroyed; says whether any is left.
  template <class F>
  bool DropIf(F destroyed) {
    std::erase_if(mObjectList, destroyed);
    return !mObjectList.empty();
  }
  void Dispose() {
    for (T& object : mObjectList) object.Dispose();
    mObjectList.clear();
  }

 private:
  std::deque<T> mObjectList;
};
