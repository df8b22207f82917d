#include "app/popups/popup.h"
#include "music/my_record_control.h"
#include "music/my_record_info_assist.h"
#include "music/my_record_reward_assist.h"
#include "music/record_control.h"
#include "music/screens/my_record_info_popup.h"
#include "music/screens/my_record_reward_info_popup.h"
#include "music/screens/new_world_record_popup.h"
#include "stage/game_records.h"
#include "tests/support/signed_in_game.h"
#include "tools/demo/past.h"

// The popup with the player's records of a song.

namespace {

struct Records : SignedInGame {
  int closed = 0;

  Records() {
    player([](auto& each, auto& world) { demo::givePast(world, each); });
    EXPECT_EQ(answerOf([](auto done) { LoginControl::LoginAuto([done](int32_t result, auto&&) { done(result); }); }),
              1000);
    auto isListed = [](auto& song) { return !song->IsLocked() && !song->IsHidden(); };
    GameControl::SetSelectedMusicCode((*std::ranges::find_if(MusicControl::Map(), isListed))->Code());
  }
  Ref<MyRecordInfoPopup> open() {
    MyRecordInfoAssist::Open([this] { ++closed; });
    runUntil([] { return bool(Popup::Focused()); });
    run(0.5);
    return Popup::Focused().as<MyRecordInfoPopup>();
  }
  void press(const std::string& button) {
    tap("Popup_MyRecord/" + button);
    run(0.5);
  }
};

std::string scoresOf(const Ref<MyRecordInfoPopup>& popup) {
  std::string text;
  for (auto& month : popup->myRecordInfoItems) text += month->score->text + " ";
  return text;
}
int highlighted(const Ref<MyRecordInfoPopup>& popup) {
  return int(
      std::ranges::count_if(popup->myRecordInfoItems, [](auto& month) { return month->selectBgObj->activeSelf(); }));
}

}  // namespace

TEST(MyRecords, yearsAndRewards) {
  Records game;
  auto popup = game.open();
  ASSERT_TRUE(popup);
  auto present = popup->year->text;
  EXPECT_NE(scoresOf(popup).find(","), std::string::npos);
  EXPECT_EQ(highlighted(popup), 1);
  EXPECT_FALSE(popup->rightButton->activeSelf());

  game.press("leftButton");
  EXPECT_EQ(std::stoi(popup->year->text), std::stoi(present) - 1);
  EXPECT_EQ(highlighted(popup), 0);
  game.press("rightButton");
  EXPECT_EQ(popup->year->text, present);

  game.press("rewardButton");
  EXPECT_TRUE(popup->myRecordRewardObj->activeSelf());
  game.press("monthlyScoreButton");
  EXPECT_TRUE(popup->myRecordInfoObj->activeSelf());
  game.press("helpButton");
  game.tapOn("Popup_Guide/btnX");
  game.press("btnX");
  EXPECT_EQ(game.closed, 1);
}

TEST(MyRecords, openedAgainAtOnce) {
  Records game;
  game.open();
  auto other = (*std::ranges::find_if(MusicControl::Map(), [](auto& song) {
                 return !song->IsLocked() && !song->IsHidden() && song->Code() != GameControl::SelectedMusicCode();
               }))->Code();
  RecordControl::GetMyRecords([](auto&&...) {}, other, "2026");  // what follows is there at once
  game.tap("Popup_MyRecord/btnX");
  GameControl::SetSelectedMusicCode(other);
  auto popup = game.open();
  ASSERT_TRUE(popup);
  game.press("rewardButton");
  EXPECT_TRUE(popup->myRecordRewardObj->activeSelf());
  game.press("worldRecordButton");
  for (bool isAll : {false, true}) {
    ASSERT_TRUE(game.runUntil([] { return bool(Popup::Focused().as<NewWorldRecordPopup>()); }));
    game.run(0.5);
    game.tap(std::string("Popup_MyRecord_WorldRecord/") + (isAll ? "allClose" : "btnX"));
    if (!isAll) game.tap("Popup_MyRecord/worldRecordButton");
  }
  EXPECT_TRUE(game.runUntil([&] { return game.closed == 2; }));
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

// An answer that comes when the player stands elsewhere opens nothing there.
TEST(MyRecords, thePlayerHasGoneOn) {
  Records game;
  game.server.fault("Game.getMyRecords", "delay 500");
  MyRecordInfoAssist::Open({});
  game.openScene(SCENE_TYPE::Inventory);
  game.run(2);
  EXPECT_EQ(Popup::OpenCount(), 0);
}

TEST(MyRecords, rewardsOfTheMonth) {
  Records game;
  std::string answers;
  for (auto button : {"btnX", "allClose"}) {  // the second time at once
    MyRecordRewardAssist::Open([&](bool isAll) { answers += isAll ? "all " : "one "; });
    ASSERT_TRUE(game.runUntil([] { return bool(Popup::Focused().as<MyRecordRewardInfoPopup>()); }));
    auto popup = Popup::Focused().as<MyRecordRewardInfoPopup>();
    game.run(0.5);
    EXPECT_EQ(popup->rewards->scroller->Count(), int(MyRecordControl::CurrentRecordList().size()));
    EXPECT_EQ(popup->period->text, MyRecordControl::CurrentRecordList().front()->PeriodText());
    game.tap(std::string("Popup_MyRecord_RewardInfo/") + button);
  }
  EXPECT_EQ(answers, "one all ");
}

TEST(MyRecords, theServerFails) {
  Records game;
  game.server.fault("Game.getMyRecords", "code -6004");
  EXPECT_FALSE(game.open());  // but the reason
  Popup::Focused()->OnOk();
  game.run(0.5);

  auto popup = game.open();
  ASSERT_TRUE(popup);
  game.server.fault("Game.getMyRecords", "code -6004");
  game.press("leftButton");
  EXPECT_FALSE(Popup::Focused().as<MyRecordInfoPopup>());
  EXPECT_EQ(game.closed, 1);
}
