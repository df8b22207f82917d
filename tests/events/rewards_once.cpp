#include "events/attendance/attendance_management_control.h"
#include "events/hub/collect_event_control.h"
#include "foundation/task_manager.h"
#include "net/commands/account.h"
#include "net/error_router.h"
#include "tests/events/returning_game.h"
#include "wallet/rewards/rewards_shown.h"

// Each day, step and box brings its reward once, whatever happens on the way.

namespace {

using namespace std::chrono_literals;
using System = AttendanceSystemControl;

struct Taken {
  int32_t result = 0;
  ProvideList rewards;
};
using Told = std::function<void(Taken)>;
constexpr int32_t notNow = -9005;

struct Way {
  const char* command;
  std::function<void(Told)> take;
  int32_t again;  // what a second one is answered with
};

Told::result_type TakeComebackDay(const Told& told) {
  System::ComebackAttendanceGetAndTake([told](int32_t result) {
    auto item = std::exchange(System::ComebackItem, nullptr);
    told({result, item ? item->ProvideList : ProvideList()});
  });
}
void OpenFreeBox(const Told& told) {
  CollectEventControl::PlayGotcha(1, CollectEventBoxOpenType::PremiumBoxFree,
                                  [told](int32_t result, const std::vector<RecentProvide>& rewards) {
                                    told({result, ProvideControl::CreateList(rewards)});
                                  });
}
auto Telling(const Told& told) {
  return [told](int32_t result, ProvideList rewards) { told({result, std::move(rewards)}); };
}

struct TakingGame : ReturningGame {
  Shared<AttendanceManagementData> sheet =  // also when its time is over
      AttendanceManagementControl::GetAttendanceList(AttendanceType::NEWBIE).front();
  int32_t sheetDay = 0;
  std::vector<Way> ways{
      {"Attendance.checkAttendance",              [](const Told& told) { System::CheckAttendance(Telling(told)); },              -12009},
      {"Attendance.newAndComebackAttendance",
       [this](const Told& told) { System::NewAndComebackAttendance(*sheet, sheetDay, Telling(told)); },                          -12009},
      {"Attendance.playtimeAttendance",           [](const Told& told) { System::TakePlaytimeAttendance(1, 1, Telling(told)); },
       -12009                                                                                                                          },
      {"Attendance.comebackAttendanceGetAndTake", TakeComebackDay,                                                               -12009},
      {"Promotion.playGotcha",                    OpenFreeBox,                                                                   notNow},
  };

  void beginDay() {
    moveClock(*this, 24h);
    sheetDay++;
    Account::savePlayTime(1, 2);
    for (auto ask : {&System::GetAttendanceInfo, &System::GetNewAndComebackAttendanceInfo})
      ASSERT_EQ(answerOf(ask), 1000);
    Client::isComebackAttendance = true;
  }
  Taken take(const Way& way) {
    std::optional<Taken> answer;
    way.take([&](Taken taken) { answer = std::move(taken); });
    EXPECT_TRUE(runUntil(
        [&] {
          auto popup = Popup::Focused();  // "try again"
          if (popup && popup->IsOpened() && popup->btnOk && popup->btnOk.Interactable()) popup->OnOk();
          return answer.has_value();
        },
        60));
    return answer.value_or(Taken());
  }
  void receive(const ProvideList& rewards) {
    ProvideControl::Clear();
    ProvideControl::AddRewards(rewards, "");
    bool isSeen = false;
    auto show = [](bool* seen) -> Task {
      co_await RewardsShown();
      *seen = true;
    };
    CoroutineTaskManager::AddTask(show(&isSeen));
    runUntil([&] {
      auto popup = Popup::Focused();
      if (popup && popup->IsOpened() && popup->btnOk && !LoadingIndicator::IsActive()) popup->OnOk();
      return isSeen;
    });
  }
  void startAgain() {  // the game was killed before it showed anything
    Popup::CloseAll(false);
    ASSERT_EQ(answerOf([](auto done) { LoginControl::LoginAuto([done](int32_t result, auto&&) { done(result); }); }),
              1000);
  }
};

}  // namespace

TEST(RewardsOnce, lostAnswersAndKilledGames) {
  TakingGame game;
  game.player([](auto& each, auto& world) { standin::beginComebackRun(world, each, 0); });
  ASSERT_EQ(game.answerOf(&CollectEventControl::GetCollectEventInfo), 1000);
  for (auto& way : game.ways) {
    SCOPED_TRACE(way.command);
    game.beginDay();
    game.server.fault(way.command, "lost", 1);
    auto taken = game.take(way);
    EXPECT_EQ(taken.result, 1000);
    EXPECT_FALSE(taken.rewards.empty());
    game.receive(taken.rewards);
    EXPECT_EQ(game.wallet(), game.serverWallet());

    Client::isComebackAttendance = true;
    EXPECT_EQ(game.take(way).result, way.again);
    EXPECT_EQ(game.wallet(), game.serverWallet());

    game.beginDay();
    game.server.fault("CardBook.regist", "code -9000", 1);  // the rewards are the player's all the same
    EXPECT_EQ(game.take(way).result, 1000);
    game.server.mend();
    game.startAgain();
    EXPECT_EQ(game.wallet(), game.serverWallet());
    Client::isComebackAttendance = true;
    EXPECT_EQ(game.take(way).result, way.again);
  }
}

// Whatever the player does in whatever order, and whenever it strikes midnight.
TEST(RewardsOnce, threeHundredDays) {
  TakingGame game;
  game.player([](auto& each, auto& world) { standin::beginComebackRun(world, each, 0); });
  ASSERT_EQ(game.answerOf(&CollectEventControl::GetCollectEventInfo), 1000);
  std::mt19937 dice(7);
  std::map<std::pair<std::string, int64_t>, int> taken;  // by command and day
  int64_t day = 0;
  for (int i = 0; i < 600; i++) {
    auto& way = game.ways[dice() % 3];
    if (dice() % 10 == 0) game.server.fault(way.command, "lost", 1);
    if (dice() % 2) {
      auto untilMidnight = 24h - (TimeControl::CurrentTime() - TimeControl::CurrentTime().Date());
      constexpr std::chrono::milliseconds around[] = {-1s, 0s, 1s, 4s, 6s, 9h};
      moveClock(game, std::chrono::duration_cast<std::chrono::milliseconds>(untilMidnight) + around[dice() % 6]);
      Account::savePlayTime(1, 2);
      game.answerOf(&System::GetNewAndComebackAttendanceInfo);
    }
    game.sheetDay = int32_t(dice() % 30) + 1;
    auto answer = game.take(way);
    game.server.run([&](auto& world) { day = (world.now() / 3'600'000 + 9) / 24; });
    auto what = way.command == game.ways[1].command ? int64_t(game.sheetDay) : day;
    std::pair key(std::string(way.command), what);
    if (answer.result == 1000) EXPECT_EQ(++taken[key], 1) << way.command << " " << what;
  }
  EXPECT_GT(taken.size(), 100u);
  game.startAgain();
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

// From the first of a month over its end, with one day left out.
TEST(RewardsOnce, thirtyFiveDays) {
  ReturningGame game;
  game.player([](auto& each, auto&) { each.state["attendance"] = Json(); });
  moveClock(game, -24h * TimeControl::CurrentTime().Day());
  constexpr int leftOut = 5;
  int32_t run = 0, bonuses = 0;
  for (int day = 1; day <= 35; day++) {
    SCOPED_TRACE(day);
    moveClock(game, 24h);
    if (day == leftOut || TimeControl::CurrentTime().Day() == 1) run = 0;
    if (day == leftOut) continue;
    run++;
    auto read = game.comeToday();
    EXPECT_EQ(AttendanceSystemControl::ConsecutiveCount(), run);
    bool isBonus = run % 7 == 0 || run == 3;
    bonuses += isBonus;
    auto received = read.find("Notice_1Btn");
    EXPECT_EQ(read.find("Notice_1Btn", received + 1) != read.npos, isBonus) << read;
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
  EXPECT_GE(bonuses, 5);
}
