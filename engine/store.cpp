#include "engine/store.h"

namespace engine {

namespace {

struct Memory final : KeyStore {
  void write() override {}
};

}  // namespace

std::unique_ptr<KeyStore> KeyStore::open(const std::filesystem::path&) { return std::make_unique<Memory>(); }

bool KeyStore::has(std::string_view key) const { return entries_.contains(key); }

template <class T>
static T entryOf(const auto& entries, std::string_view key, T otherwise) {
  auto found = entries.find(key);
  auto value = found == entries.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}
int32_t KeyStore::getInt(std::string_view key, int32_t otherwise) const { return entryOf(entries_, key, otherwise); }
float KeyStore::getFloat(std::string_view key, float otherwise) const { return entryOf(entries_, key, otherwise); }
std::string KeyStore::getText(std::string_view key, std::string_view otherwise) const {
  return entryOf(entries_, key, std::string(otherwise));
}

void KeyStore::setInt(std::string_view key, int32_t value) { entries_.insert_or_assign(std::string(key), value); }
void KeyStore::setFloat(std::string_view key, float value) { entries_.insert_or_assign(std::string(key), value); }
void KeyStore::setText(std::string_view key, std::string_view value) {
  entries_.insert_or_assign(std::string(key), std::string(value));
}
void KeyStore::remove(std::string_view key) {
  if (auto found = entries_.find(key); found != entries_.end()) entries_.erase(found);
}
void KeyStore::clear() { entries_.clear(); }
void KeyStore::save() { write(); }

KeyStore& preferences() {
  static Memory store;
  return store;
}
KeyStore& secrets() {
  static Memory store;
  return store;
}

}  // namespace engine
