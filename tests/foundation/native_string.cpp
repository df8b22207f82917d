/*
 * Checks conversion between UTF-8 strings and natively allocated, zero-terminated text in several
 * code pages. Each table case goes out and back, by terminator and by length, and is then freed.
 * The second test covers empty and null input and arrays of strings.
 */
#include "foundation/native_string.h"

#include "tests/support/test.h"

using namespace NativeStringConverter;

TEST(NativeString, thereAndBack) {
  // bytes is the native form and back is what returns from it. What a code page lacks becomes one
  // ? per character, so back may differ from text.
  struct Case {
    std::string text;
    int32_t codePage;
    std::string bytes, back;
  } cases[] = {
      {"가😀\xFF", Utf8, "가😀\xFF", "가😀\uFFFD"},
      {"aé가b", Ascii, "a??b", "a??b"},
      {"가é", 949, "\xB0\xA1?", "가?"},
      {std::string(1000, 'x') + "가", 949, std::string(1000, 'x') + "\xB0\xA1", std::string(1000, 'x') + "가"},
  };
  for (auto& c : cases) {
    int32_t length = -1;
    char* native = ToNativeMBCS(c.text, length, c.codePage);
    EXPECT_EQ(length, int32_t(c.bytes.size()) + 1);
    EXPECT_EQ(NativeStringConverter::strlen(native), length - 1);
    EXPECT_EQ(ToByte(native, length), c.bytes + '\0');
    EXPECT_EQ(ToManagedStringFromMBCS(native, c.codePage), c.back);
    EXPECT_EQ(ToManagedStringFromMBCS(native, length - 1, c.codePage), c.back);
    FreeNativeStr(native);
  }
  EXPECT_EQ(ToManagedStringFromMBCS("\xB0\xA1\xFF", 949), "가\uFFFD");
  int32_t length;
  EXPECT_THROW(ToNativeMBCS("a", length, 1), std::invalid_argument);
}

TEST(NativeString, nothing) {
  int32_t length = -1;
  EXPECT_EQ(ToNativeUtf8("", length), nullptr);
  EXPECT_EQ(length, 0);
  FreeNativeStr(nullptr);
  EXPECT_EQ(NativeStringConverter::strlen(nullptr), 0);
  EXPECT_EQ(ToByte(nullptr, 3), std::nullopt);
  EXPECT_EQ(ToManagedString(nullptr), "");
  EXPECT_EQ(ToManagedStringFromWide(nullptr), "");
  EXPECT_EQ(ToManagedStringFromWide(u"é😀"), "é😀");
  EXPECT_EQ(ToManagedStringFromUtf8("éa", 2), "é");

  char** list = AllocNativeStringArray({"one", "", "three"});
  EXPECT_STREQ(list[0], "one");
  EXPECT_EQ(list[1], nullptr);
  EXPECT_STREQ(list[2], "three");
  // The count is passed because the null at index 1 cannot mark the end.
  ReleaseNativeStringArray(list, 3);
}
