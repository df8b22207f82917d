#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/task_manager.h"
#include "net/cipher.h"
#include "net/cipher_simple.h"
#include "net/client.h"
#include "net/commands/platform.h"
#include "net/network_control.h"
#include "net/records.h"
#include "net/reply.h"
#include "server/standin.h"

namespace {

// Replies encrypts with this and passes the same one to ReadReply, which couldn't restore the text
// with another.
constexpr std::string_view iv = "ABCDEFGHIJKLMNOP";

void Requests() {
  std::string request(1024, 'x');
  fmt::print("encrypting a request of 1 KB       {:.4f} ms\n", 1e3 * Measure([&] { Cipher::encrypt(iv, request); }));
}

void Replies() {
  // The flag is shared by the whole program, so it goes back to false at the end, before
  // RoundTrips uses the client.
  Client::isDecrypted = true;
  // Both sizes come to about 133 bytes a card: 75 cards make 10 KB and 37,500 make 5 MB.
  for (auto [size, cards] : {std::pair("10 KB", 75), std::pair("5 MB", 37'500)}) {
    protocol::Response response;
    response.code = 1000;
    Json::Array list;
    for (int i = 0; i < cards; ++i)
      list.push_back(
          Json::parse(toText(Card{.objectID = 9'000'000'000 + i, .energy = 100, .score = 200, .level = 30})));
    response.result = list;
    std::string body = Cipher::encrypt(iv, toText(response));
    // Each run reads into the same handler, and the result left by the last one is what gets
    // turned into records below.
    NetworkHandler handler({});
    double read = Measure([&] { ReadReply(handler, iv, body); });
    double records = Measure([&] { fromJson<std::vector<Card>>(handler.result()); });
    fmt::print("a reply of {:<5} ({} cards)      {:.2f} ms to decrypt and parse, {:.2f} ms into records\n", size, cards,
               1e3 * read, 1e3 * records);
  }
  Client::isDecrypted = false;
}

void RoundTrips() {
  standin::Server server;
  Headless game;
  mapAddress(standin::homeAddress, server.address());
  Object::create("Game")->add<CoroutineTaskManager>();
  NetworkControl::Open();
  game.runUntil(&NetworkControl::IsDone);
  double trip = Measure([&] {
    // Each run sends one command and steps the game until its answer is in, so commands never
    // overlap and the rate is one divided by the time of a trip.
    bool isAnswered = false;
    Platform::getTimestamp([&](const Handle&, int64_t) { isAnswered = true; }, true);
    while (!isAnswered) game.step(0.001);
  });
  fmt::print("commands answered by the stand-in  {:.0f} a second\n", 1 / trip);
  NetworkControl::Close();
}

void LocalCache() {
  constexpr int rounds = 10;
  // The table is 1 MB long, so rounds divided by seconds is already MB/s: 10 rounds in 0.02
  // seconds are 500.
  std::string table(1 << 20, 'x'), encrypted = CipherSimple::encrypt(table);
  auto decrypt = [&] {
    // Every call makes its own decryptor, so the two threads below share only the encrypted text.
    auto decryptor = CipherSimple::createDecryptor();
    for (int i = 0; i < rounds; ++i) CipherSimple::decrypt(encrypted, decryptor);
  };
  double one = Measure(decrypt);
  // Both threads do all the rounds, hence twice the rounds in the result; join keeps the clock
  // running until the slower one is done.
  double two = Measure([&] {
    std::thread other(decrypt);
    decrypt();
    other.join();
  });
  fmt::print("local-cache cipher                 {:.0f} MB/s, on two threads {:.0f} MB/s\n", rounds / one,
             2 * rounds / two);
}

Bench net{"net", [] {
            {
              // The braces end this game before RoundTrips starts its own.
              Headless game;
              Requests();
              Replies();
              LocalCache();
            }
            RoundTrips();
          }};

}  // namespace
