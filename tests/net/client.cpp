#include "net/client.h"

#include "net/commands/platform.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

TEST(Client, commandAndReply) {
  ScriptedServer server;
  server.replies["Platform.getTimestamp"] = R"({"code":1000,"result":1700000000000,"invoke":[]})";
  int64_t time = 0;
  Platform::getTimestamp([&](Handle reply, int64_t result) { time = reply->isSucceed() ? result : -1; }, true);
  server.settle();
  EXPECT_EQ(time, 1700000000000);
  EXPECT_EQ(server.calls.at(0).params.text(), "[]");
}
