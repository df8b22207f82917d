#include "server/shared_address.h"

#include <fstream>
#include <future>

#include "server/standin.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

// Each stands for a process of its own.
TEST(SharedAddress, oneServesAndTheNextGoesOnThere) {
  Folder folder;
  auto file = folder.path / "standin.address";
  std::string told;
  auto tell = [&told](auto& address) { told = address; };
  std::ofstream(file) << "http://127.0.0.1:1";

  auto first = std::make_unique<standin::SharedAddress>(file);
  EXPECT_EQ(first->await(tell), 1) << "the former one was killed, and others may wait for its port";
  EXPECT_EQ(standin::SharedAddress(file).await(tell, 0.1), 0) << "the first one hangs, and the player can start still";
  EXPECT_EQ(told, "");

  auto server = std::make_unique<standin::Server>();
  auto address = server->address();
  first->keep(address);
  std::promise<std::string> heard;
  auto next = std::async(std::launch::async, [&] {
    return standin::SharedAddress(file).await([&](auto& running) { heard.set_value(running); });
  });
  EXPECT_EQ(heard.get_future().get(), address);
  EXPECT_EQ(next.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout);
  server = nullptr;
  first = nullptr;
  EXPECT_EQ(standin::Server({.port = next.get()}).address(), address);
}
