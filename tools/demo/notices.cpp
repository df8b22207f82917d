#include "tools/demo/notices.h"

#include "data/records/help.h"
#include "net/records.h"
#include "tools/demo/lobbies.h"

namespace demo {

namespace {

// Texts that hold the addresses of pictures, one after the other from a code that the game knows. The one behind the
// last stays free: there the game stops.
struct Run {
  int32_t firstText;
  const char *korean, *english;  // captions
  int count;
};
constexpr Run full[] = {
    {26106001,  "로비",             "The lobby",        3},
    {26206001,  "곡 고르기",        "Choosing a song",  1},
    {26306001,  "카드",             "Your cards",       4},
    {181401001, "카드북",           "The card book",    1},
    {25526003,  "상점",             "The store",        1},
    {26406001,  "로비 배경",        "Backgrounds",      1},
    {25600001,  "빔브렐 리그",      "Vimbrel league",   3},
    {25700001,  "빔브렐 리그의 곡", "Songs of the day", 1},
    {26606001,  "라이브 테마",      "Live themes",      1},
    {26706001,  "뮤직 배틀",        "Music battle",     3},
};
constexpr Run pages[] = {
    {25106001, "리그",        "Leagues",     3},
    {25206001, "곡",          "Songs",       1},
    {25306001, "카드",        "Cards",       4},
    {25506001, "카드북",      "Card book",   1},
    {25706001, "라이브 테마", "Live themes", 1},
    {25406001, "그 밖에",     "More",        1},
    {25606001, "확률",        "Chances",     3},
};

// Every other set has Korean pictures of its own; for the rest the English ones serve.
void addRun(World& world, const Run& run, bool isKorean, int width, int height) {
  for (int i = 0; i < run.count; i++) {
    int32_t code = run.firstText + i;
    auto draw = [&](const char* caption, std::string_view ending) {
      return world.image(fmt::format("full_help/{}{}", code, ending),
                         {width, height, colorOf(code), fmt::format("{}\n{} / {}", caption, i + 1, run.count),
                          Figure::Lobby, code % lobbies + 1});
    };
    auto& text = world.add<LocaleData>(code);
    text.enUS = draw(run.english, "_us");
    if (isKorean) text.koKR = draw(run.korean, "_kr");
  }
}

Json::Array announcements() {
  constexpr struct {
    const char *korean, *english;
    int16_t minutes;
  } plans[] = {
      {"1월 5일 화요일 02시부터 두 시간 동안 점검합니다. 기다려 주셔서 감사합니다!",
       "The stage closes for two hours on Tuesday, January 5, at 02:00. Thank you for waiting!",            1},
      {"새 곡이 도착했습니다.",                                                      "New songs are here.", 3},
  };
  Json::Array all;
  for (auto& plan : plans) {
    SimpleNotice notice;
    notice.code = int16_t(all.size() + 1);
    notice.commentKR = plan.korean;
    notice.commentEN = plan.english;
    notice.intervalTime = plan.minutes;
    notice.isEnable = true;
    all.push_back(Json::parse(toText(notice)));
  }
  return all;
}

struct Card {
  Language language;
  const char *title, *text;
  double start = -1, end = 30;  // days from now
};

Json::Array updateNotices(World& world) {
  constexpr Card cards[] = {
      {Language::koKR, "윈터 스테이지", "겨울 무대의 새 카드를 만나 보세요."},
      {Language::koKR, "새로운 곡", "이번 주에 세 곡이 새로 나왔습니다."},
      {Language::koKR, "카드북", "모은 카드를 한눈에 볼 수 있습니다."},
      {Language::koKR, "리그 시즌", "새 시즌이 곧 끝납니다. 순위를 올려 보세요!"},
      {Language::enUS, "Winter Stage", "The cards of the winter stage are here."},
      {Language::enUS, "New songs", "Three songs came out this week. Try them first!"},
      {Language::enUS, "The card book", "See all the cards that you have collected at a glance."},
      {Language::enUS, "Spring Stage", "It hasn't begun yet.", 20, 40},
      {Language::enUS, "Autumn Stage", "It is over.", -40, -20},
      {Language::thTH, "Thai", "Nobody is shown this."},
  };
  Json::Array all;
  for (auto& plan : cards) {
    UpdateNoticeInfo card;
    card.code = int16_t(all.size() + 1);
    card.targetLanguage = plan.language;
    card.index = card.code;
    card.title = plan.title;
    card.description = plan.text;
    card.image = world.image(fmt::format("notice/card_{}", card.code),
                             {1024, 576, colorOf(card.code), plan.title, Figure::Lobby, card.code % lobbies + 1});
    card.timeStartAt = world.at(plan.start);
    card.timeEndAt = world.at(plan.end);
    all.push_back(Json::parse(toText(card)));
  }
  return all;
}

}  // namespace

void addFullHelp(World& world) {
  for (auto& run : full) addRun(world, run, (&run - full) % 2 == 0, 1136, 640);
  for (auto& run : pages) addRun(world, run, (&run - pages) % 2 == 0, 960, 541);
}

void addNotices(World& world) {
  world.others["Announcements"] = announcements();
  world.others["UpdateNotices"] = updateNotices(world);
}

}  // namespace demo
