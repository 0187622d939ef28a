// A list that its copies share: whoever changes it changes it for all of them. The loader fills it
// like a vector.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

template <class T>
class List {
 public:
  using value_type = T;

  List() : items_(std::make_shared<std::vector<T>>()) {}
  List(std::initializer_list<T> items) : items_(std::make_shared<std::vector<T>>(items)) {}
  explicit List(std::vector<T> items)
      : items_(std::make_shared<std::vector<T>>(std::move(items))) {}

  int size() const { return static_cast<int>(items_->size()); }
  bool empty() const { return items_->empty(); }
  typename std::vector<T>::reference operator[](int i) const { return (*items_)[Check(i, size())]; }
  typename std::vector<T>::reference back() const { return (*this)[size() - 1]; }
  auto begin() const { return items_->begin(); }
  auto end() const { return items_->end(); }

  void push_back(T item) const { items_->push_back(std::move(item)); }
  void clear() const { items_->clear(); }
  void RemoveAt(int at) const {
    Check(at, size());
    items_->erase(items_->begin() + at);
  }
  // Takes out the first item equal to this one; says whether there was one.
  bool Remove(const T& item) const {
    int at = IndexOf(item);
    if (at >= 0) RemoveAt(at);
    return at >= 0;
  }
  int IndexOf(const T& item) const {
    auto found = std::find(begin(), end(), item);
    return found == end() ? -1 : static_cast<int>(found - begin());
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }

 private:
  static int Check(int place, int places) {
    if (place >= 0 && place < places) return place;
    throw std::out_of_range("asked for place " + std::to_string(place) + " of a list that has " +
                            std::to_string(places));
  }

  std::shared_ptr<std::vector<T>> items_;
};
