#include "foundation/background.h"
#include "net/cipher_simple.h"
#include "tests/support/test.h"

TEST(CipherSimple, severalThreads) {
  Headless game;
  std::string text(100'000, 'x');
  std::string encrypted = CipherSimple::encrypt(text);
  std::vector<std::thread> threads;
  std::atomic<int> equal = 0;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      auto decryptor = CipherSimple::createDecryptor();
      for (int round = 0; round < 20; ++round) equal += CipherSimple::decrypt(encrypted, decryptor) == text;
    });
  for (auto& thread : threads) thread.join();
  EXPECT_EQ(equal, 80);
}

TEST(CipherSimple, workers) {
  Headless game;
  std::atomic<int> calls = 0;
  std::string encrypted = CipherSimple::encrypt("text");
  auto callBack = [&](const std::string&, const std::exception_ptr&) { ++calls; };
  auto cancelled = std::make_shared<CancellableSignal>();
  CancellableSignal::Cancel(cancelled);

  auto there = CipherSimple::encryptAsync(nullptr, "text", callBack);
  auto back = CipherSimple::decryptAsync(nullptr, encrypted, callBack);
  auto faulty = CipherSimple::decryptAsync(nullptr, "no Base64!", callBack);
  auto unwanted = CipherSimple::encryptAsync(cancelled, "text", callBack);
  Background::End();
  EXPECT_EQ(there->Result, encrypted);
  EXPECT_EQ(back->Result, "text");
  EXPECT_TRUE(faulty->Except && faulty->Result.empty());
  EXPECT_TRUE(unwanted->Progress == 1 && unwanted->Result.empty());
  EXPECT_EQ(calls, 3);
}
