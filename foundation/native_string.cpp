#include "foundation/native_string.h"

#include <iconv.h>

#include "foundation/types.h"

namespace {

std::string nameOf(int32_t codePage) {
  if (codePage == NativeStringConverter::Utf8) return "UTF-8";
  return codePage == NativeStringConverter::Ascii ? "ASCII" : fmt::format("CP{}", codePage);
}

// A character that can't be read or has no counterpart becomes `instead`.
std::string Converted(std::string_view text, const std::string& from, const std::string& to, std::string_view instead) {
  iconv_t converter = iconv_open(to.c_str(), from.c_str());
  if (converter == iconv_t(-1)) throw std::invalid_argument(fmt::format("no conversion from {} to {}", from, to));
  std::unique_ptr<void, decltype(&iconv_close)> close(converter, &iconv_close);
  std::string converted;
  std::array<char, 256> buffer;
  char* in = const_cast<char*>(text.data());
  size_t left = text.size();
  while (left > 0) {
    char* out = buffer.data();
    size_t room = buffer.size();
    bool isBad = iconv(converter, &in, &left, &out, &room) == size_t(-1) && errno != E2BIG;
    converted.append(buffer.data(), out);
    if (!isBad) continue;
    converted += instead;
    do ++in, --left;
    while (from == "UTF-8" && left > 0 && (*in & 0xC0) == 0x80);
  }
  return converted;
}

}  // namespace

namespace NativeStringConverter {

char* ToNativeStr(std::string_view text, int32_t& length, int32_t codePage) {
  length = 0;
  if (text.empty()) return nullptr;
  auto bytes = codePage == Utf8 ? std::string(text) : Converted(text, "UTF-8", nameOf(codePage), "?");
  length = int32_t(bytes.size()) + 1;
  auto* native = static_cast<char*>(std::malloc(size_t(length)));
  if (!native) throw std::bad_alloc();
  std::memcpy(native, bytes.c_str(), size_t(length));
  return native;
}
char* ToNativeAscii(std::string_view text, int32_t& length) { return ToNativeStr(text, length, Ascii); }
char* ToNativeUtf8(std::string_view text, int32_t& length) { return ToNativeStr(text, length, Utf8); }
char* ToNativeMBCS(std::string_view text, int32_t& length, int32_t codePage) {
  return ToNativeStr(text, length, codePage);
}
void FreeNativeStr(char* native) { std::free(native); }

std::optional<std::string> ToByte(const char* native, int32_t length) {
  if (!native) return {};
  return std::string(native, size_t(length));
}
int32_t strlen(const char* native) { return native ? int32_t(std::strlen(native)) : 0; }

std::string ToManagedString(const char* native) { return ToManagedStringFromMBCS(native); }
std::string ToManagedStringFromWide(const char16_t* native) { return native ? ToUtf8(native) : ""; }
std::string ToManagedStringFromEncoding(const char* native, int32_t length, int32_t codePage) {
  if (!native) return "";
  std::string bytes(native, size_t(length));
  return codePage == Utf8 ? ToValidUtf8(std::move(bytes)) : Converted(bytes, nameOf(codePage), "UTF-8", "\uFFFD");
}
std::string ToManagedStringFromUtf8(const char* native) { return ToManagedStringFromUtf8(native, strlen(native)); }
std::string ToManagedStringFromUtf8(const char* native, int32_t length) {
  return ToManagedStringFromEncoding(native, length, Utf8);
}
std::string ToManagedStringFromMBCS(const char* native, int32_t codePage) {
  return ToManagedStringFromEncoding(native, strlen(native), codePage);
}
std::string ToManagedStringFromMBCS(const char* native, int32_t length, int32_t codePage) {
  return ToManagedStringFromEncoding(native, length, codePage);
}

char** AllocNativeStringArray(const std::vector<std::string>& texts) {
  auto** list = static_cast<char**>(std::malloc(std::max<size_t>(texts.size(), 1) * sizeof(char*)));
  if (!list) throw std::bad_alloc();
  int32_t length;
  for (size_t i = 0; i < texts.size(); ++i) list[i] = ToNativeAscii(texts[i], length);
  return list;
}
void ReleaseNativeStringArray(char** list, int32_t count) {
  for (int32_t i = 0; list && i < count; ++i) FreeNativeStr(list[i]);
  std::free(list);
}

}  // namespace NativeStringConverter
