#pragma once
#include "engine/std.h"

// Texts for native libraries and back. A native string is malloc memory that ends with a zero byte; whoever asked for
// it frees it with FreeNativeStr. Null pointers and empty texts stand for each other.
namespace NativeStringConverter {

// How the bytes are to be read, by the number of the code page. The platform's own way is UTF-8.
enum CodePage : int32_t { Ascii = 20127, Utf8 = 65001, Default = Utf8 };

char* ToNativeStr(std::string_view text, int32_t& length, int32_t codePage);  // `length` counts the zero byte too
char* ToNativeAscii(std::string_view text, int32_t& length);
char* ToNativeUtf8(std::string_view text, int32_t& length);
char* ToNativeMBCS(std::string_view text, int32_t& length, int32_t codePage = Default);
void FreeNativeStr(char*);

std::optional<std::string> ToByte(const char*, int32_t length);
int32_t strlen(const char*);

std::string ToManagedString(const char*);
std::string ToManagedStringFromWide(const char16_t*);
std::string ToManagedStringFromEncoding(const char*, int32_t length, int32_t codePage);
std::string ToManagedStringFromUtf8(const char*);
std::string ToManagedStringFromUtf8(const char*, int32_t length);
std::string ToManagedStringFromMBCS(const char*, int32_t codePage = Default);
std::string ToManagedStringFromMBCS(const char*, int32_t length, int32_t codePage);

char** AllocNativeStringArray(const std::vector<std::string>& texts);  // ASCII
void ReleaseNativeStringArray(char**, int32_t count);

}  // namespace NativeStringConverter
