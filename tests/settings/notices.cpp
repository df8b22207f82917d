#include "app/popups/view_control.h"
#include "engine/store.h"
#include "net/ports.h"
#include "settings/local_notice_control.h"
#include "settings/server_notice_control.h"
#include "settings/setting.h"
#include "settings/update_notice_assist.h"
#include "settings/update_notice_control.h"
#include "tests/support/signed_in_game.h"

namespace {

SimpleNotice announcement(int16_t code, const char* korean, const char* english, int16_t minutes = 1) {
  SimpleNotice notice;
  notice.code = code;
  notice.commentKR = korean;
  notice.commentEN = english;
  notice.intervalTime = minutes;
  notice.isEnable = true;
  return notice;
}

}  // namespace

TEST(Ticker, runsWhereItIsSwitchedOn) {
  SignedInGame game;
  LocaleControl::SetLanguageCode(Language::enUS);
  auto shown = [&] { return game.dump("ServerNotice/noticeObj").empty() ? "" : "runs"; };
  ServerNoticeControl::SetData({announcement(1, "한국어", "")});
  ServerNoticeControl::StartServerNotice();
  game.run(0.5);
  EXPECT_STREQ(shown(), "");  // it has no English text
  ServerNoticeControl::SetData({announcement(1, "", "one"), announcement(1, "", "again")});
  auto popup = ViewControl::OpenNoticePopup(std::make_shared<PopupParams>());
  game.run(0.5);
  EXPECT_STREQ(shown(), "");  // behind a popup
  popup->Abort();
  ASSERT_TRUE(game.runUntil([&] { return *shown(); }));
  game.run(1);
  EXPECT_NE(game.dump("ServerNotice/label").find("one"), std::string::npos) << game.dump("ServerNotice");
  ServerNoticeControl::StopServerNotice();
  game.run(0.5);
  EXPECT_STREQ(shown(), "runs");  // to its end
  EXPECT_TRUE(game.runUntil([&] { return !*shown(); }, 30));
}

TEST(Banners, threeAtATime) {
  SignedInGame game;
  auto rows = [&] {
    std::string all;
    for (auto row : {"0", "1", "2"})
      if (auto text = game.dump(fmt::format("LocalNotice/{}/content", row)); text.find("mission") != text.npos)
        all += row;
    return all;
  };
  auto isDown = [&] {
    auto place = game.dump("LocalNotice");
    return !LocalNoticeControl::IsLocalNotice() || !place.empty();
  };
  game.run(2);
  game.runUntil([] { return !LocalNoticeControl::IsLocalNotice(); }, 60);
  game.run(8);  // the first cards have cleared missions, which is told
  for (int i = 0; i < 5; ++i) NetPorts::AddLocalNotice(0, fmt::format("mission {}", i));
  EXPECT_TRUE(isDown());
  EXPECT_TRUE(TutorialControl::IsCompleted());
  EXPECT_FALSE(LoadingIndicator::IsActive());
  game.run(1.5);
  EXPECT_EQ(rows(), "012") << game.dump("LocalNotice");
  EXPECT_TRUE(LocalNoticeControl::IsLocalNotice());  // two wait
  game.run(5);
  EXPECT_EQ(rows(), "01");
  EXPECT_FALSE(LocalNoticeControl::IsLocalNotice());

  Setting::SetLocalNotice(false);
  NetPorts::AddLocalNotice(0, "lost");
  Setting::SetLocalNotice(true);
  EXPECT_FALSE(LocalNoticeControl::IsLocalNotice());
}

TEST(UpdateNotice, cardsForLanguageAndTime) {
  SignedInGame game;
  for (auto& [language, count] : {
           std::pair(Language::koKR, 4u), {Language::enUS, 3u},
             {Language::thTH, 3u}
  }) {
    LocaleControl::SetLanguageCode(language);
    UpdateNoticeControl::UpdateDisplayList();
    EXPECT_EQ(UpdateNoticeControl::DisplayList().size(), count) << int(language);
  }
  LocaleControl::SetLanguageCode(Language::enUS);
  std::vector<bool> answers;
  auto open = [&](bool isForce, bool checkBox) {
    UpdateNoticeAssist::Open(isForce, checkBox, [&](bool isOk) { answers.push_back(isOk); });
  };
  open(false, true);
  EXPECT_EQ(answers, std::vector{false});
  open(true, true);
  game.tapOn("Popup_Update_Notice/right");
  game.run(1);
  game.tapOn("Popup_Update_Notice/todayCheckBox");
  game.run(0.5);
  EXPECT_EQ(answers, (std::vector{false, true}));
  open(true, true);  // not again today
  EXPECT_EQ(answers, (std::vector{false, true, false}));
  open(true, false);  // but the button still shows it
  game.tapOn("Popup_Update_Notice/btnX");
  game.run(0.5);
  EXPECT_EQ(answers, (std::vector{false, true, false, true}));
}
