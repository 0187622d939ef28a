#include "engine/storage/preferences.h"

#include <map>
#include <variant>

namespace {
using Value = std::variant<int, float, std::string>;
std::map<std::string, Value, std::less<>> values;
std::string where;

template <class T>
T Get(std::string_view key, T otherwise) {
  auto found = values.find(key);
  if (found == values.end()) return otherwise;
  const T* value = std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}
void Set(std::string_view key, Value value) {
  values.insert_or_assign(std::string(key), std::move(value));
}
}  // namespace

void Preferences::Open(const std::string& folder) { where = folder; }
bool Preferences::Flush() { return true; }
const std::string& Preferences::folder() { return where; }

bool Preferences::Has(std::string_view key) { return values.contains(key); }
int Preferences::GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetText(std::string_view key, std::string otherwise) {
  return Get(key, std::move(otherwise));
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }
void Preferences::Delete(std::string_view key) {
  if (auto found = values.find(key); found != values.end()) values.erase(found);
}
void Preferences::DeleteAll() { values.clear(); }
