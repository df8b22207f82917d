#include "app/overlays/loading_indicator.h"
#include "app/ports/cards.h"
#include "app/ports/device.h"
#include "app/ports/events.h"
#include "app/ports/music.h"
#include "app/ports/stage.h"
#include "app/ports/store.h"
#include "app/ports/themes.h"
#include "app/ports/wallet.h"
#include "app/uri_execute.h"
#include "content/loading/www_file.h"
#include "content/ports.h"
#include "tests/app/popup_stage.h"
#include "tests/net/kept_ports.h"
#include "tests/support/log_lines.h"

namespace {

struct Links : testing::Test {
  KeptPorts ports;
  PopupStage stage;
  std::string heard;

  void open(const std::string& uri) {
    using enum UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
    UriExecuteControl::OpenUri(
        uri, false, [this](auto result) { heard += result == UriExecuteControl::URI_RESULT::Ok ? "Ok " : "Cancel "; },
        [this](auto what) { heard += what == OPEN ? "OPEN " : "CLOSE "; });
  }
  std::string told() { return std::exchange(heard, ""); }
  void press(void (Popup::*how)()) {
    stage.game.step();
    (*Popup::Focused().*how)();
  }
};

}  // namespace

TEST_F(Links, whatTheyOpen) {
  std::string opened;
  ports.port(Ports::StoreAssist_Open) = [&](auto tab, auto closed, auto, auto, int32_t menu) {
    opened = fmt::format("store {} {}", int(tab), menu);
    closed();
  };
  ports.port(Ports::StoreMenuControl_FirstTab) = [](int16_t menu) {
    return menu == 7 ? std::optional(Ports::StoreTab::Headphone) : std::nullopt;
  };
  ports.port(Ports::StarPassAssist_Open) = [&](auto view, int32_t pass, auto closed) {
    opened = fmt::format("pass {} {}", int(view), pass);
    closed(true);
  };
  ports.port(Ports::StarPassControl_StarPassPremiumState) = [](int32_t pass) { return pass == 5; };
  ports.port(Ports::ADAssist_OpenOfferwall) = [&](const std::string& type, auto closed) {
    opened = "wall " + type;
    closed(false);
  };
  ports.port(Ports::MessageAssist_Open) = [&](auto closed) { opened = "mail", closed(false); };
  ports.port(Ports::LiveThemeControl_IsLiveThemeOpen) = [] { return true; };
  struct Case {
    std::string uri, opened, told;
  } cases[] = {
      {"zv://store",                                            "store 2 -1",    "Ok "    },
      {"zv://store#top",                                        "store 2 -1",    "Ok "    },
      {"ZV://STORE?menu= 7\n",                                  "store 5 7",     "Ok "    },
      {"zv://store?menu=8",                                     "",              "Cancel "}, // no such menu
      {"zv://store?menu=x",                                     "",              "Cancel "},
      {"zv://store?menu=7&menu=7",                              "",              "Cancel "},
      {"zv://starpass",                                         "pass 0 -1",     "Ok "    },
      {"zv://starpass?eventCode=4&type=PURCHASE",               "pass 2 4",      "Ok "    },
      {"zv://starpass?eventCode=5&type=purchase",               "pass 0 5",      "Ok "    },
      {"zv://starpass?eventCode=x&type=mission",                "pass 1 0",      "Ok "    },
      {"zv://offerwall?type=Regional",                          "wall Regional", "Ok "    },
      {"zv://postbox",                                          "mail",          "Cancel "},
      {"zv://event?eventType=3&eventCode=1",                    "",              ""       },
      {"zv://event?eventType=2",                                "",              "Cancel "},
      {"zv://event?eventType=2&eventCode=x",                    "",              "Cancel "},
      {"zv://event?eventType=1&eventCode=x",                    "",              "Cancel "},
      {"zv://specialevent?eventType=1&eventCode=1&groupCode=x", "",              "Cancel "},
      {"zv://livethemebook",                                    "",              "Cancel "}, // nobody is there to leave
      {"zv://reward?type=other",                                "",              "Cancel "},
      {"zv://mylobby",                                          "",              "Cancel "},
      {"zv://popup1?title=1",                                   "",              "Cancel "},
      {"zv://fullpopup1?imageurl=a&file=../x",                  "",              "Cancel "},
      {"zv://fullpopup1?imageurl=a&file=a/../../x",             "",              "Cancel "},
      {"ftp://x",                                               "",              ""       },
      {"",                                                      "",              ""       },
  };
  for (auto& c : cases) {
    open(c.uri);
    EXPECT_EQ(std::exchange(opened, ""), c.opened) << c.uri;
    EXPECT_EQ(told(), c.told) << c.uri;
    EXPECT_FALSE(LoadingIndicator::IsActive()) << c.uri;
  }
}

TEST_F(Links, songToJumpTo) {
  std::string target;
  ports.port(Ports::GameControl_SetUriMusic) = [&](auto type, int32_t code) {
    target = fmt::format("{} {}", int(type), code);
  };
  struct Case {
    std::string query, target;
  } cases[] = {
      {"",                 "0 0"},
      {"?music=3&group=5", "1 3"},
      {"?music=x&group=5", "0 0"},
      {"?group=5",         "2 5"},
  };
  for (auto& c : cases) {
    open("zv://selectmusic" + c.query);
    EXPECT_EQ(target, c.target) << c.query;
  }
  LoadingIndicator::Complete();
}

TEST_F(Links, notice) {
  open("zv://popup1?icon=i&title=1&msg=2&btnok=3");
  press(&Popup::OnOk);
  open("zv://popup1?icon=i&title=1&msg=2&btnok=3");
  press(&Popup::OnX);
  EXPECT_EQ(told(), "Ok Cancel ");
}

// A picture that can't be loaded leaves the popup without one. Its link goes on, and reports in its place.
TEST_F(Links, picture) {
  struct Case {
    std::string link;
    void (Popup::*how)();
    std::string told;
  } cases[] = {
      {"",                         &Popup::OnOk, "Ok "    },
      {"&link=zv%3A%2F%2Fmylobby", &Popup::OnOk, "Cancel "},
      {"&link=zv%3A%2F%2Fmylobby", &Popup::OnX,  "Cancel "},
      {"&link=ftp%3A%2F%2Fx",      &Popup::OnOk, ""       },
  };
  for (auto& c : cases) {
    open("zv://fullpopup1?imageurl=http%3A%2F%2F127.0.0.1%3A1%2Fx.png" + c.link);
    EXPECT_TRUE(LoadingIndicator::IsActive());
    ASSERT_TRUE(stage.game.runUntil([] {
      WWWFile::Update();
      return bool(Popup::Focused());
    }));
    EXPECT_EQ(told(), "");
    press(c.how);
    EXPECT_EQ(told(), c.told) << c.link;
    stage.game.run(0.3);
    EXPECT_FALSE(LoadingIndicator::IsActive());
  }
}

// The address reaches the opener as one argument, whatever is in it.
TEST_F(Links, webPages) {
  std::string shown;
  ports.port(Ports::WebviewManager_Show) = [&](const std::string& url, auto) { shown = url; };
  open("https://x.test/a b\n?q=$(rm)';");
  EXPECT_EQ(told(), "Ok ");
  EXPECT_EQ(shown, "");
  stage.game.run(0.6);
  EXPECT_EQ(shown, "https://x.test/ab?q=$(rm)';");

  UriExecuteControl::OpenUrlSafe("https://x.test/'a;b'", true, 0.5);
  stage.game.run(0.6);
  EXPECT_EQ(stage.game.openedUrls(), std::vector<std::string>{"https://x.test/'a;b'"});

  ports.port(ContentPorts::GetNetworkType) = [] { return ContentPorts::NetworkType::NONE; };
  open("https://x.test/");
  EXPECT_EQ(told(), "OPEN ");
  press(&Popup::OnOk);
  EXPECT_EQ(told(), "CLOSE Cancel ");
}

// Popups above another screen than the link's own would hide it.
TEST_F(Links, popupsGiveWay) {
  struct Case {
    std::string uri;
    bool isClosed;
  } cases[] = {
      {"zv://store",      true },
      {"zv://mylobby",    true },
      {"zv://postbox",    false},
      {"https://x.test/", false},
  };
  for (auto& c : cases) {
    auto popup = stage.open();
    UriExecuteControl::OpenUri_AllPopupClose(c.uri, false);
    EXPECT_EQ(!popup->IsOpened(), c.isClosed) << c.uri;
    popup->Close();
  }
}
