#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "foundation/time.h"
#include "lobby/news/extra_news_control.h"
#include "lobby/news/news_control.h"
#include "lobby/news/rules/display_list.h"
#include "lobby/news/screens/event_banners_popup.h"
#include "lobby/news/screens/lobby_news_view.h"
#include "net/time_control.h"
#include "tests/support/log_lines.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"
#include "ui/engine_extension.h"

namespace {

using Ids = std::vector<int64_t>;
using enum NewsControl::BANNER_AREA_TYPE;

constexpr int16_t onTheBoard = 0, inTheLobby = 1;

News aNews(int64_t id, int16_t locate, std::string link = "zv://store") {
  News news;
  news.ObjectID = id;
  news.index = int16_t(id);
  news.targetLanguage = Language::enUS;
  news.bannerLocate = locate;
  news.bannerPosition = int16_t(EVENT);
  news.uri = std::move(link);
  news.image = "http://127.0.0.1:8080/content/news/1.png?v=1";
  return news;
}

Ids idsOf(const NewsControl::List& list) {
  Ids ids;
  for (auto& news : list) ids.push_back(news->ObjectID());
  return ids;
}

struct NewsGame : SignedInGame {
  NewsGame() { LocaleControl::SetLanguageCode(Language::enUS); }

  // What the server answers from now on.
  void publish(const std::vector<News>& all) {
    std::string text = toText(all);
    server.run([text](standin::World& world) {
      world.on("Promotion", "getNewsData",
               [text](auto&, auto&, standin::Answer& answer) { answer.result = Json::parse(text); });
    });
    NewsControl::LastTime = DateNone;
  }
  int32_t fetch() {
    std::optional<int32_t> result;
    NewsControl::GetNewsData([&](int32_t code) { result = code; });
    runUntil([&] { return result.has_value(); });
    return result.value_or(0);
  }
  template <class T>
  Ref<T> opened() {
    runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); });
    run(0.5);
    return Popup::Focused() ? Popup::Focused().as<T>() : Ref<T>();
  }
};

}  // namespace

TEST(News, whoSeesWhat) {
  NewsGame game;
  auto now = TimeControl::CurrentTimeMs();
  auto korean = aNews(1, inTheLobby), over = aNews(2, inTheLobby), coming = aNews(3, onTheBoard);
  korean.targetLanguage = Language::koKR;
  over.timeEndAt = now - 1;
  coming.timeStartAt = now + 60'000;
  auto spanish = aNews(4, onTheBoard), first = aNews(5, inTheLobby), twice = aNews(5, onTheBoard);
  spanish.targetLanguage = Language::esES;
  first.index = 0;
  game.publish({korean, over, coming, spanish, aNews(6, inTheLobby), first, twice, aNews(7, 9),
                aNews(8, inTheLobby, ""), aNews(9, inTheLobby, "ZV://ExtraNews"),
                aNews(10, inTheLobby, "zv://leaguetip")});
  ASSERT_EQ(game.fetch(), 1000);
  NewsControl::UpdateDisplayList();
  EXPECT_EQ(idsOf(NewsControl::LobbyDisplayList()), (Ids{5, 6, 10}));
  EXPECT_EQ(idsOf(NewsControl::BannerDisplayList()), (Ids{4, 7}));
  LocaleControl::SetLanguageCode(Language::koKR);
  NewsControl::UpdateDisplayList();
  EXPECT_EQ(idsOf(NewsControl::DisplayList()), (Ids{1}));
}

TEST(News, areAskedForOnceAMinute) {
  NewsGame game;
  game.publish({aNews(1, inTheLobby)});
  EXPECT_EQ(game.fetch(), 1000);
  game.server.fault("Promotion.getNewsData", "code -7002", 2);
  EXPECT_EQ(game.fetch(), 1000) << "no request";
  game.step(61);
  EXPECT_EQ(game.fetch(), -7002);
  EXPECT_TRUE(NewsControl::Find(1)) << "the old ones stay";
  EXPECT_EQ(game.fetch(), -7002) << "a failure doesn't count as news";
  EXPECT_EQ(game.fetch(), 1000);
}

TEST(ExtraNews, comeAgainEachYear) {
  SignedInGame game;
  auto row = [](int16_t code, DateTime start, DateTime end) {
    auto news = std::make_shared<ExtraNewsData>();
    news->code = code, news->targetLanguage = LocaleControl::LanguageBuiltInType();
    news->timeStartAt = TimeExtension::DateTimeToUnixTimeMs(start);
    news->timeEndAt = TimeExtension::DateTimeToUnixTimeMs(end);
    return news;
  };
  auto open = [&](std::vector<Shared<ExtraNewsData>> rows) {
    Storage<int16_t, ExtraNewsData>::Open(rows, [](auto& each) { return each.code; });
    ExtraNewsControl::Open();
    auto news = ExtraNewsControl::GetExtraNews();
    return news ? news->Code() : 0;
  };
  EXPECT_EQ(open({row(1, DateTime(2020, 12, 10), DateTime(2021, 1, 5)),  // across New Year: empty within one
                  row(2, DateTime(2019, 1, 1), DateTime(2019, 12, 31, 23, 59, 59))}),
            2);
  int year = TimeControl::CurrentTime().Year() + 1;
  DateTime february(year % 4 ? year : year + 1, 2, 1);
  moveClock(game, std::chrono::ceil<std::chrono::milliseconds>(february - TimeControl::CurrentTime()));
  EXPECT_EQ(open({row(3, DateTime(2020, 1, 1), DateTime(2020, 2, 29, 12))}), 0) << "no such day";
  EXPECT_EQ(open({row(4, DateTime(2020, 1, 1), DateTime(2020, 2, 28, 12))}), 4);
  ExtraNewsControl::Close();
  EXPECT_EQ(ExtraNewsControl::GetExtraNews(), nullptr);
}

TEST(EventBanners, badgesAndAreas) {
  NewsGame game;
  auto now = TimeControl::CurrentTimeMs();
  std::vector<News> all;
  for (int64_t id = 1; id <= 5; id++) all.push_back(aNews(id, onTheBoard));
  all[0].bannerPosition = int16_t(NOTICE);
  for (auto& news : all) news.newIconUse = news.deadlineIconUse = true;
  all[1].timeEndAt = now + 23 * 3'600'000;
  all[2].timeEndAt = now + 25 * 3'600'000;
  all[2].textColor = "red";  // no colour: the board opens all the same
  game.publish(all);
  ASSERT_EQ(game.fetch(), 1000);
  NewsControl::UpdateDisplayList();

  UriExecuteControl::OpenUri("zv://popupbanner");
  auto board = game.opened<EventBannersPopup>();
  ASSERT_TRUE(board);
  auto items = [&](const Ref<EventBannersAreaView>& area) { return area->object()->allInChildren<EventBannersItem>(); };
  EXPECT_EQ(items(board->noticeAreaView).size(), 1u);
  auto events = items(board->eventAreaView);
  ASSERT_EQ(events.size(), 4u);
  EXPECT_TRUE(events[0]->limitedBadgeOjb->activeSelf());
  EXPECT_FALSE(events[0]->newBadgeObj->activeSelf()) << "that it ends counts more";
  EXPECT_FALSE(events[1]->limitedBadgeOjb->activeSelf());
  EXPECT_TRUE(events[1]->newBadgeObj->activeSelf());
}

TEST(EventBanners, aTapRunsTheLinkOrTellsThatItIsOver) {
  NewsGame game;
  auto ending = aNews(2, onTheBoard);
  ending.timeEndAt = TimeControl::CurrentTimeMs() + 600'000;
  game.publish({aNews(1, onTheBoard, "zv://popupbanner"), ending, aNews(3, onTheBoard, "zv://nosuchthing"),
                aNews(4, onTheBoard, "zv://messagelist")});
  ASSERT_EQ(game.fetch(), 1000);
  NewsControl::UpdateDisplayList();
  int closed = 0;
  Ports::EventBannersAssist_Open([&] { closed++; });
  auto board = game.opened<EventBannersPopup>();
  ASSERT_TRUE(board);
  auto isSeen = [&] { return board && !EngineExtension::IsHideTransform(board->contentsBase); };

  game.tap("Popup_EventBanners/gridArea/0");
  EXPECT_TRUE(isSeen()) << "it leads to where we are";
  game.tap("Popup_EventBanners/gridArea/2");
  game.run(0.5);
  EXPECT_TRUE(isSeen()) << "an unknown command comes back at once";

  moveClock(game, std::chrono::minutes(10));
  game.publish({aNews(1, onTheBoard), aNews(4, onTheBoard, "zv://messagelist")});
  game.tap("Popup_EventBanners/gridArea/1");
  game.run(0.5);
  EXPECT_FALSE(isSeen());
  game.tap("Popup_Notice_1Btn/btnOk");
  game.run(1);
  EXPECT_TRUE(isSeen());
  EXPECT_EQ(board->eventAreaView->object()->allInChildren<EventBannersItem>().size(), 2u);
  EXPECT_EQ(closed, 0);

  game.tap("Popup_EventBanners/gridArea/1");  // a link that never tells its end
  game.run(1);
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(Popup::OpenCount(), 0);
}
