#include "content/stored/index_file.h"

#include "content/stored/safe_file.h"
#include "foundation/log.h"
#include "foundation/storage.h"
#include "net/cipher_simple.h"

Json::Object IndexFile::FromText(const std::string& encrypted) {
  auto plain = CipherSimple::decrypt(encrypted);
  auto json = Json::parse(plain.value_or("null"));
  if (auto* object = json.as<Json::Object>()) return std::move(*object);
  throw std::invalid_argument("no list");
}

std::optional<Json::Object> IndexFile::Read(const std::string& path) {
  std::string text;
  if (IO::Storage::Exists(path))
    IO::Storage::ReadAllText(path, [&](int, std::string read) { text = std::move(read); }, true);
  if (text.empty()) return {};
  try {
    return FromText(text);
  } catch (const std::exception& e) {
    DebugX::LogError("{0}: {1}", path, e);
    return {};
  }
}

void IndexFile::Write(const std::string& path, const Json::Object& list) {
  SafeFile::Write(path, CipherSimple::encrypt(Json(list).text()));
}
