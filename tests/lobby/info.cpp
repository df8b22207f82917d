#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "leagues/players/player_cards.h"
#include "lobby/info/info_assist.h"
#include "lobby/info/info_record_view.h"
#include "lobby/info/own_cards.h"
#include "lobby/info/rules/card_color.h"
#include "lobby/info/rules/card_rows.h"
#include "music/music_control.h"
#include "tests/lobby/card_game.h"
#include "wallet/user_profile.h"
#include "wallet/user_statistics.h"

namespace {

Ranking rowOf(int32_t card, int16_t song, int32_t score) {
  Ranking row(User{
      .objectID = UserControl::ObjectID(),
      .nickname = "Mina",
      .specialUserCode = 0,
      .userType = 0,
      .profileCode = 1001,
      .leaderCard = LeaderCard{card, CardGrade::B, 3}
  });
  row.Record = RankingRecord({
      {song, score}
  });
  return row;
}

int32_t cardOf(ArtistViewType type) {  // of an artist who is shown, or isn't
  for (auto& [code, card] : CardControl::Map())
    if (card->Artist && card->Artist->Type()->ViewType() == type) return code;
  return -1;
}

}  // namespace

TEST(InfoCard, membersOfAThemeInTwoRows) {
  struct {
    size_t cards, upper, lower;
  } cases[] = {
      {0, 0, 0},
      {4, 4, 0},
      {5, 3, 2},
      {8, 4, 4},
  };
  for (auto& c : cases) {
    auto rows = SplitInRows(c.cards, 4);
    EXPECT_EQ(std::tuple(rows.upper, rows.lower), std::tuple(c.upper, c.lower)) << c.cards;
  }
}

TEST(InfoCard, colours) {
  const Color32 black{0, 0, 0, 255};
  EXPECT_EQ(ToCardColor("7a4fe0"), (Color32{0x7a, 0x4f, 0xe0, 255}));
  for (auto bad : {"", "7a4fe", "7a4fe0ff", "7a4fg0", "-a4fe0", "red"}) EXPECT_EQ(ToCardColor(bad), black) << bad;
  EXPECT_EQ(ToColorCode({0x0a, 0xff, 0, 255}), "0aff00");
}

TEST(InfoCard, showsWhatThePlayerChose) {
  CardGame game;
  auto card = InventoryControl::Cards().front();
  for (auto& other : InventoryControl::Cards())  // a new player has the whole theme
    if (other->Card && other->Card->ArtistCode() == card->Card->ArtistCode() + 1) InventoryControl::RemoveCard(other);
  InventoryControl::OpenGroup();
  auto ask = [&](PlayerInfoCategory what, int64_t number, const std::string& text) {
    ASSERT_EQ(game.answerOf([&](auto done) { UserControl::ChangeMyInfo(what, number, text, done); }), 1000);
  };
  using enum PlayerInfoCategory;
  ask(LeaderCard, card->ObjectID(), "");
  ask(LeaderTheme, card->Card->ThemeCode(), "");
  ask(LeaderBackground, 1, "");
  ask(StatusMsg, -2, "Hello");

  UserControl::SetProfileCode(1001);
  InfoBasicView::Params shown;
  FillBasicCard(shown);
  EXPECT_EQ(shown.nickname, UserControl::Nickname());
  EXPECT_NE(shown.profilePath, nullptr);
  EXPECT_EQ(shown.statusDesc, "Hello");
  EXPECT_EQ(shown.mainCardArtistName, card->Card->Artist->Name());
  ASSERT_TRUE(shown.mainCardParams);
  EXPECT_NE(shown.mainBgImg, nullptr);
  ASSERT_EQ(shown.mainThemeCardList.size(), size_t(card->Card->Group->ActiveMemberCount()));
  EXPECT_EQ(std::ranges::count(shown.mainThemeCardList, true, &CardSmallViewParams::isGray), 1)
      << "it isn't the player's";

  // A new player, and one whose card has left the game.
  InfoBasicView::Params empty;
  card->Card->model->group = InventoryControl::NotAvailableGroupCode;
  ask(LeaderTheme, -1, "");
  ask(LeaderBackground, 999, "");
  FillBasicCard(empty);
  EXPECT_TRUE(!empty.mainCardParams && !empty.mainBgImg);
  EXPECT_TRUE(empty.mainThemeCardList.empty());
}

// "Other players can see these cards, too."
TEST(InfoCard, aThemeOfSeveralGroupsShowsTheMainCardsOwn) {
  CardGame game;
  constexpr int32_t secondGroup = 2;
  auto cards = InventoryControl::Cards();
  auto card = *std::ranges::find_if(cards, [](auto& each) { return each->Card->GroupCode() == secondGroup; });
  auto choose = [&](PlayerInfoCategory what, int64_t number) {
    ASSERT_EQ(game.answerOf([&](auto done) { UserControl::ChangeMyInfo(what, number, "", done); }), 1000);
  };
  choose(PlayerInfoCategory::LeaderTheme, card->Card->ThemeCode());
  choose(PlayerInfoCategory::LeaderCard, card->ObjectID());
  OtherPlayer me;  // as the others see him
  ASSERT_EQ(game.answerOf([&](auto done) {
    UserControl::GetOtherPlayerInfo(UserControl::ObjectID(), [&, done](int32_t result, const auto& profile) {
      me.profile = profile;
      done(result);
    });
  }),
            1000);
  InfoBasicView::Params own, toOthers;
  FillBasicCard(own);
  FillBasicCard(toOthers, me);
  auto membersOf = [](const InfoBasicView::Params& shown) {
    std::string all;
    for (auto& each : shown.mainThemeCardList) all += each.isGray ? "- " : fmt::format("{} ", each.level);
    return all;
  };
  EXPECT_EQ(own.mainThemeCardList.size(), size_t(card->Card->Group->ActiveMemberCount()));
  EXPECT_NE(membersOf(own).find_first_of("0123456789"), std::string::npos);
  EXPECT_EQ(membersOf(toOthers), membersOf(own));
}

TEST(InfoCard, reportsWhatTheServerDoesNotKnow) {
  CardGame game;
  auto fetch = [&] { return game.answerOf([](auto done) { UserControl::GetMyStatistics(done); }); };
  ASSERT_EQ(fetch(), 1000);
  auto row = rowOf(cardOf(ArtistViewType::EXPOSE), 3, 1'234'567);
  auto reported = [&](const Ranking* ranking) {
    InfoStatisticsView::Params shown;
    std::string types;
    for (auto& [type, target, value] : FillStatisticsCard(shown, ranking)) {
      types += std::to_string(int(type)) + " ";
      UserControl::SetStatistics(type, target, value, {});
    }
    game.run(1);
    return types;
  };
  reported(nullptr);  // the card book's best group
  EXPECT_EQ(reported(&row), "0 2 ") << "the best score, and the card that brought it";
  EXPECT_EQ(reported(&row), "");
  ASSERT_EQ(fetch(), 1000);
  EXPECT_EQ(reported(&row), "") << "the server has kept them";

  InfoStatisticsView::Params shown;
  FillStatisticsCard(shown, &row);
  EXPECT_EQ(shown.highScore, "1,234,567");
  EXPECT_EQ(shown.highScoreMusicName, MusicControl::GetData(3)->MusicName());
  EXPECT_FALSE(shown.bestCardArtistName.empty());

  auto hidden = rowOf(cardOf(ArtistViewType::UNEXPOSE), 3, 1'234'567);
  shown = {};
  EXPECT_TRUE(FillStatisticsCard(shown, &hidden).empty());
  EXPECT_TRUE(shown.bestCardArtistName.empty());
}

TEST(InfoCard, opensWithWhateverIsKnown) {
  CardGame game;
  game.server.fault("Account.getStatistics", "code -7002");
  int closed = 0;
  InfoAssist::Open([&](bool isChangeScene) {
    EXPECT_FALSE(isChangeScene);
    ++closed;
  });
  game.await("Popup_Info/infoBasic");
  EXPECT_NE(game.dump("Popup_Info/month2/count").find("\"0\""), std::string::npos);
  ASSERT_TRUE(InfoAssist::InfoBasicParams());

  game.tapOn("Popup_Info/btnHelp");
  game.tapOn("Popup_Guide/btnX");
  game.tapOn("Popup_Info/btnX");
  EXPECT_TRUE(game.runUntil([&] { return closed == 1; }));
  EXPECT_FALSE(InfoAssist::InfoBasicParams());
}

TEST(InfoCard, leadsToTheCardBook) {
  CardGame game;
  std::optional<bool> isChangeScene;
  InfoAssist::Open([&](bool value) { isChangeScene = value; });
  game.tapOn("Popup_Info/btnCardbook");
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::CardBook; }));
  EXPECT_EQ(isChangeScene, true);
  EXPECT_TRUE(InfoAssist::SavedInfoPopup);
  EXPECT_EQ(CardBookControl::SharedInfo, CardBookControl::MyInfo());
}

TEST(InfoRecords, emptySlotsDoNotRespond) {
  CardGame game;
  auto object = Object::create("records");
  auto view = object->add<InfoRecordView>();
  view->slots.resize(2);
  for (auto& slot : view->slots) {
    auto child = Object::create("slot", object);
    slot.score = child->add<Label>();
    slot.arrow = Object::create("arrow", child);
    view->recordButtons.push_back(child->add<Button>());
  }
  auto params = view->GetParam();
  auto album = std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "http://nowhere/1.png");
  params->slotParams = {
      {album,   "Paper Moon", 1234567},
      {nullptr, "no record",  5      }
  };
  view->Refresh(params);
  EXPECT_EQ(view->slots[0].score->text + " " + view->slots[1].score->text, "1,234,567 -");
  EXPECT_TRUE(view->recordButtons[0]->interactable() && view->slots[0].arrow->activeSelf());
  EXPECT_FALSE(view->recordButtons[1]->interactable() || view->slots[1].arrow->activeSelf());
}
