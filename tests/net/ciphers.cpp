#include "net/cipher.h"
#include "net/cipher_simple.h"
#include "net/ports.h"
#include "tests/support/test.h"

namespace {

constexpr const char* request = R"({"class":"Attendance","method":"getAttendanceInfo","params":[12,"tok-1"]})";
constexpr const char* encryptedRequest =
    "nzPu0wsOjKbLAkGYQIp65utHsMO3Iy2tkax886CAd1VFx0OLYgz/qWX58NQZ9yfA6oHKfG3QO/+X5+8qB+wZGv2P+ACPNRRJXaFJq48GEVI=";
constexpr const char* iv = "ABCDEFGHIJKLMNOP";

}  // namespace

// The stand-in server's tests have the same example.
TEST(Cipher, workedExample) {
  Headless game;
  EXPECT_EQ(Cipher::encrypt(iv, request), encryptedRequest);
  EXPECT_EQ(Cipher::decrypt(iv, encryptedRequest), request);
  EXPECT_EQ(
      Cipher::decrypt(iv,
                      "a9R4r455MmxWoQbKf12F8myF1R/byzP63eWvMdjsor39LkHogJaxrE6sGqx5oSYlM4+NHQHmmynlST/FBDXS6X9+GUg5Qu1"
                      "iiKCK5WyLQ9L2qLKR3zn2zqoZcRZHDh9o9m2bl2lBgMRTD5oTJNeauBLq87PjeiqLyR4v7XR2kqsuvAzRd1ob10m+d+CE79"
                      "5r"),
      R"({"code":1000,"result":{"day1":1,"consecutiveCount":1,"replenishmentCount":0},)"
      R"("invoke":[{"method":"diamondStatus","params":[10,20]}]})");

  EXPECT_EQ(Cipher::encrypt(iv, "").size(), 24);
  EXPECT_EQ(Cipher::decrypt(iv, Cipher::encrypt(iv, "")), "");
  EXPECT_NE(Cipher::decrypt("PONMLKJIHGFEDCBA", encryptedRequest), request);
}

TEST(Cipher, withoutAKey) {
  Headless game;
  Cipher::close();
  auto provider = NetPorts::CopyStringManaged.Exchange([](int32_t, int32_t) { return std::string(); });
  EXPECT_THROW(Cipher::encrypt(iv, ""), std::invalid_argument);
  NetPorts::CopyStringManaged = provider;
  EXPECT_EQ(Cipher::encrypt(iv, "").size(), 24);
}

TEST(Base64, onlyWhatIsBase64) {
  for (auto* text : {"", "QQ==", "QUI=", "QUJD", "+/+/"}) EXPECT_EQ(ToBase64(FromBase64(text)), text);
  EXPECT_EQ(FromBase64("QUI="), "AB");
  for (auto* text : {"====", "Q===", "ab=c", "QUJ", "QUJDR", "QU JD", "QUJD\n", "QUI=QUI=", "Qu\xC3\xA4"})
    EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
}

TEST(CipherSimple, thereAndBack) {
  Headless game;
  auto encryptor = CipherSimple::createEncryptor(), decryptor = CipherSimple::createDecryptor();
  for (std::string text : {"", "a", "exactly 16 bytes", "größer als ein Block, 한국어"}) {
    std::string encrypted = CipherSimple::encrypt(text);
    EXPECT_EQ(CipherSimple::encrypt(text, encryptor), encrypted);
    EXPECT_EQ(CipherSimple::decrypt(encrypted), text);
    EXPECT_EQ(CipherSimple::decrypt(encrypted, decryptor), text);

    std::string_view own = "another-key-another-key-another-";
    EXPECT_EQ(CipherSimple::decryptForBase64(CipherSimple::encrypt(text, own), own), text);
    EXPECT_NE(CipherSimple::decryptForBase64(encrypted, own), text);
  }
  EXPECT_EQ(CipherSimple::encrypt("").size(), 24);
  EXPECT_THROW(CipherSimple::decrypt("no Base64!"), std::invalid_argument);
  // One block that was cut off isn't a text, however its bytes read.
  EXPECT_EQ(CipherSimple::decrypt(CipherSimple::encrypt("exactly 16 bytes").substr(0, 20) + "AAA="), std::nullopt);
}
