#include <fstream>

#include "app/ports/store.h"
#include "device/web/rules/page_text.h"
#include "device/web/webview_root.h"
#include "net/client.h"
#include "net/ports.h"
#include "tests/app/started_game.h"
#include "tests/support/folder.h"
#include "tests/support/log_lines.h"

TEST(WebPages, text) {
  auto page = ReadPage(
      "<!DOCTYPE html><html><head><title>A &amp; B</title><style>p{}</style><script>if (1<2) x();</script></head>"
      "<body><!-- no --><h1>Hello</h1><p>One <b>two</b>\n three<br>four &#44536;</p>"
      "<a class=x href='/go?a=1&amp;b=2'>Link</a><p>cut <i");
  using Block = PageText::Block;
  EXPECT_EQ(page.title, "A & B");
  EXPECT_EQ(page.blocks, (std::vector<Block>{
                             {"Hello",         "",            true },
                             {"One two three", "",            false},
                             {"four 그",       "",            false},
                             {"Link",          "/go?a=1&b=2", false},
                             {"cut",           "",            false}
  }));
  struct Case {
    std::string link, expected;
  } cases[] = {
      {"https://y.test/", "https://y.test/"           },
      {"/root",           "http://x.test/root"        },
      {"other.html",      "http://x.test/a/other.html"},
      {"?n=1",            "http://x.test/a/b?n=1"     },
      {"//y.test/z",      "http://y.test/z"           },
  };
  for (auto& c : cases) EXPECT_EQ(ResolveLink("http://x.test/a/b?q=1", c.link), c.expected) << c.link;
}

TEST(WebPages, colors) {
  EXPECT_EQ(HexToColor(" FF0000FF "), Color(1, 0, 0, 1));
  EXPECT_EQ(HexToColor("FF0000"), Color(0, 1, 0, 0));
  EXPECT_EQ(HexToColor("red"), Color(0, 0, 0, 0));
}

namespace {

struct Pages : StartedGame {
  Folder folder;
  int hidden = 0;

  Pages() {
    becomePlayer();
    Client::accessToken = "token-1";
  }
  // What the page says to the game, under the key of the default channel unless another is given.
  std::string said(const std::vector<std::string>& items, const char* key = nullptr) {
    auto speaker = WebviewProtocol::Create();
    if (key) speaker->AddReq(std::string(WebviewProtocol::defaultChannel), [key] { return std::string(key); });
    return "x://y?zv_protocol_unity=" + speaker->StringArrayToThat(items, std::string(WebviewProtocol::defaultChannel));
  }
  Ref<WebviewRoot> root() { return WebviewRoot::Instance(); }
  void show(const std::string& uri) {
    WebviewManager::Show(server.address() + uri, [this] { ++hidden; });
    game.run(0.2);
  }
};

}  // namespace

TEST_F(Pages, frameAndHistory) {
  show("/maintenance?tit=Notice&bgc=FF0000FF&x=a%26b");
  EXPECT_TRUE(root()->IsShow());
  EXPECT_EQ(root()->wvView->titleText->text, "Notice");
  EXPECT_EQ(root()->wvView->backgroundImage->color, Color(1, 0, 0, 1));
  auto log = server.log();  // the title's picture and movie may come later
  EXPECT_TRUE(std::ranges::any_of(log, [](auto& seen) { return seen.what == "/maintenance"; }));
  EXPECT_NE(game.dump("Webview").find("The server is being looked after."), std::string::npos);
  EXPECT_FALSE(root()->CanGoBack());
  show("/nothing");
  EXPECT_FALSE(root()->CanGoBack());  // it couldn't be loaded
  root()->Back();
  game.run(0.2);
  EXPECT_NE(game.dump("Webview").find("The server is being looked after."), std::string::npos);
  game.back();
  game.step();
  EXPECT_FALSE(root()->IsShow());
  EXPECT_EQ(hidden, 1);
}

// Commands reach the game only under the right key.
TEST_F(Pages, whatTheyAskFor) {
  int opened = 0;
  Ports::StoreAssist_Open = [&](auto...) { ++opened; };
  LogLines log;
  show("/maintenance");
  root()->CallFromJS(said({"zv://store"}, "another-key-of-32-characters-000"));
  root()->CallFromJS("x://y?zv_protocol_unity=WyJ6djovL3N0b3JlIl0%3D");  // in the clear
  EXPECT_EQ(opened, 0);
  EXPECT_EQ(std::ranges::count_if(log.lines, [](auto& l) { return l.find("CallFromJS Fail") != l.npos; }), 2);

  int custom = 0;
  WebviewManager::SetCustomAction({"mine"}, [&] { ++custom; });
  root()->CallFromJS(said({"mine", "zv://store", "wv://close"}));
  EXPECT_EQ(custom, 1);
  EXPECT_EQ(opened, 1);
  EXPECT_FALSE(root()->IsShow());
  EXPECT_EQ(hidden, 1);
  Ports::StoreAssist_Open = {};
}

// A page that asks for it gets number and token of the player, which only holders of the key can read.
TEST_F(Pages, loginData) {
  std::string query;
  server.run([&](standin::World&) {});
  WebviewManager::Show(server.address() + "/maintenance?req=data&x=1", {});
  auto url = root()->LastUri();
  auto start = url.find("?req=") + 5, end = url.find("&x=1");
  ASSERT_NE(end, url.npos);
  auto items = WebviewManager::GetProtocol().ThatToStringArray(url.substr(start, end - start),
                                                               std::string(WebviewProtocol::defaultChannel));
  EXPECT_EQ(items, (std::vector<std::string>{std::to_string(Client::userObjectID()), "token-1"}));
}
