/*
 * Opens a web view on the test server's links page, waits for its labels, presses one and checks
 * that the game's port was called and the view closed.
 */
#include "app/ports/wallet.h"
#include "device/web/webview_root.h"
#include "tests/app/started_game.h"
#include "tests/net/kept_ports.h"

// The stand-in server's page of all links: what is pressed there opens in the game.
TEST_F(StartedGame, pageOfLinks) {
  KeptPorts ports;
  int opened = 0;
  ports.port(Ports::MessageAssist_Open) = [&](auto) { ++opened; };
  WebviewManager::Show(server.address() + "/pages/links", {});
  auto links = [] {
    std::vector<Ref<Label>> found;
    for (auto& label : findAll<Label>())
      if (label->text.starts_with("zv://")) found.push_back(label);
    return found;
  };
  ASSERT_TRUE(game.runUntil([&] { return links().size() == 23; }));
  for (auto& link : links())
    if (link->text == "zv://postbox") link->object()->getInParents<Button>()->click();
  EXPECT_EQ(opened, 1);
  EXPECT_FALSE(WebviewRoot::Instance()->IsShow());
}
