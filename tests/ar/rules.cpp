/*
 * Tests the rules and tables behind the quizzes, mostly without a scene. The first part covers
 * scoring, the random order of questions, and the step from right answers to ending, film and
 * cues. The second part feeds small tables to the studio's readers and fixes what they do with
 * quotes, odd line ends, empty cells, missing members and damaged files.
 */
#include "ar/korrimo/quiz/rules.h"

#include "ar/korrimo/ar_quiz_control.h"
#include "ar/korrimo/quiz/cues.h"
#include "ar/korrimo/quiz_text_manager.h"
#include "ar/korrimo/vx_ar_control.h"
#include "ar/rules/true_or_false.h"
#include "foundation/system.h"
#include "tests/support/log_lines.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

std::vector<ARQuizControl::Data> Questions(int count) {  // true, false, true, ...
  std::vector<ARQuizControl::Data> questions;
  for (int i = 0; i < count; ++i) {
    auto row = std::make_shared<ARQuizData>();
    row->code = int16_t(i);
    // True is stored as 7 here, a number other than 1.
    row->answer = i % 2 == 0 ? 7 : 0;
    questions.push_back({row});
  }
  return questions;
}

}  // namespace

TEST(TrueOrFalse, countsWhatWasAnswered) {
  // A right answer brings 100 points and a wrong one costs 3 seconds of the 60. "rwrwr" gives 3 *
  // 100 = 300 points and 60 - 2 * 3 = 54 seconds; wrong answers take no points away.
  struct Case {
    const char* answers;  // r: right, w: wrong
    int32_t score, correct, incorrect;
    float remains;
  } cases[] = {
      {"",      0,   0, 0, 60},
      {"rrr",   300, 3, 0, 60},
      {"wwwww", 0,   0, 5, 45},
      {"rwrwr", 300, 3, 2, 54},
  };
  for (auto& c : cases) {
    TrueOrFalse game(100, 60, Questions(5), [](int32_t) { return 0; });
    for (int asked = 1; char answer : std::string_view(c.answers)) {
      ASSERT_TRUE(game.Dequeue());
      EXPECT_EQ(game.CurrentQuizIndex, asked++);
      // The button to press for the wanted result: the question's own answer for r, its opposite
      // for w.
      bool presses = game.CurrentQuizData->Answer() == (answer == 'r');
      game.Judge(game.IsRight(presses), 3);
    }
    EXPECT_EQ(std::tuple(game.Score, game.Correct, game.InCorrect, game.RemainTime),
              std::tuple(c.score, c.correct, c.incorrect, c.remains))
        << c.answers;
  }
  TrueOrFalse empty(10, 0, {}, [](int32_t) { return 0; });
  // Without questions nothing is drawn, and the index stays at 0.
  EXPECT_FALSE(empty.Dequeue());
  EXPECT_EQ(empty.CurrentQuizIndex, 0);
}

TEST(TrueOrFalse, everyOrderOfTheQuestionsComes) {
  std::set<std::string> orders;
  for (int i = 0; i < 1000; ++i) {
    // Three questions have six orders. In a thousand fair games the chance that one of them never
    // comes is practically nil.
    TrueOrFalse game(10, 0, Questions(3), [](int32_t below) { return SystemExtension::RandomRange(0, below); });
    std::string order;
    while (game.Dequeue()) order += std::to_string(game.CurrentQuizData->Code());
    orders.insert(order);
  }
  EXPECT_EQ(orders, (std::set<std::string>{"012", "021", "102", "120", "201", "210"}));
}

TEST(BalanceGame, drawsTenOfItsQuestions) {
  for (int i = 0; i < 100; ++i) {
    auto drawn = korrimo::DrawQuestions(0, 43, &SystemExtension::RandomRange);
    // A set drops duplicates, so ten left means ten different questions.
    EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 10u);
    EXPECT_TRUE(std::ranges::all_of(drawn, [](int32_t number) { return number >= 0 && number < 43; }));
  }
}

TEST(BalanceGame, endsAsThePlayerChose) {
  // The index is the number of right answers, 0 to 10: up to 3 give ending 1, up to 6 ending 2, up
  // to 9 ending 3, and ten give ending 4. Numbers outside give 0.
  constexpr int32_t endings[] = {1, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4};
  for (int32_t good = 0; good <= 10; ++good) EXPECT_EQ(korrimo::EndingOf(good), endings[good]) << good;
  EXPECT_FALSE(korrimo::EndingOf(11) || korrimo::EndingOf(-1));
  EXPECT_EQ(korrimo::FilmOf(0, 1), 39);
  EXPECT_EQ(korrimo::FilmOf(6, 4), 32);
  // Compares addresses: endings 3 and 4 share one cue table for member 0, but not for member 6.
  EXPECT_EQ(&korrimo::CuesOf(0, 3), &korrimo::CuesOf(0, 4));
  EXPECT_NE(&korrimo::CuesOf(6, 3), &korrimo::CuesOf(6, 4));
}

TEST(StudioTables, readsLines) {
  // The line ends are mixed on purpose: \r\n, \n\r, \r and \n. The line that begins with an empty
  // cell is left out, so four lines below the header give three rows. A quoted 7 is still a
  // number, the backslash is dropped, and the short last line has no Name at all.
  auto rows = korrimo::CSVReader::Parse("Code,Name,Share\r\n12,\"a, b\",0.5\n\r\"7\",c\\d,\r,skipped,1\n3\n");
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0]["Code"], Json(12));
  EXPECT_EQ(rows[0]["Name"], Json("a, b"));
  EXPECT_EQ(rows[0]["Share"], Json(0.5));
  EXPECT_EQ(rows[1]["Code"], Json(7));
  EXPECT_EQ(rows[1]["Name"], Json("cd"));
  EXPECT_EQ(rows[2].count("Name"), 0u);
  EXPECT_TRUE(korrimo::CSVReader::Parse("Code,Name").empty());
}

TEST(StudioTables, textsComeFromTheFirstBlock) {
  std::string table = "Code,GroupCode,MemberCode,Answer,Context,AnswerContext1,AnswerContext2\n";
  // The first 43 rows carry texts, the last two have empty cells.
  for (int i = 0; i < 45; ++i)
    table +=
        i < 43 ? fmt::format("{},3,1,1,\"Say \"\"{}\"\", please\",{},no\n", i, i, i) : fmt::format("{},3,2,5,,,\n", i);
  auto rows = korrimo::CSVReader::Parse(table);
  auto questions = fromText<std::vector<korrimo::ARQuizControl::Data>>(korrimo::quiz_TextManager::CSVtoJSON(rows));
  ASSERT_EQ(questions.size(), 45u);
  EXPECT_EQ(questions[44].Code, 44);
  EXPECT_EQ(questions[44].Answer, 2);
  // Row 44 takes its texts from row 44 - 43 = 1. Its Answer remains its own: the 5 in its cell
  // comes out as 2, while row 1 has 1. Doubled quotes stay doubled.
  EXPECT_EQ(questions[44].Context, "Say \"\"1\"\", please");
  EXPECT_EQ(questions[44].AnswerContext, (std::vector<std::string>{"1", "no"}));

  rows[3].erase("Answer");
  try {
    korrimo::quiz_TextManager::CSVtoJSON(rows);
    ADD_FAILURE() << "a missing cell was taken";
  } catch (const std::invalid_argument& error) {
    // The message counts rows from 1, so rows[3] is row 4.
    EXPECT_STREQ(error.what(), "row 4 has no Answer");
  }
}

TEST(StudioTables, missingMembersComeFromThePicture) {
  std::vector<korrimo::VXARControl::Data> rows(3);
  // A code that is already there is kept. Otherwise the letter after "member" in the image path
  // decides, here c for 3, and a path without it gives -1.
  rows[0].MemberCode = 5;
  rows[1].ARImagePath = "card_memberc_1";
  rows[2].ARImagePath = "somebody";
  korrimo::VXARControl::MemberCodeSetting(rows);
  EXPECT_EQ(rows[0].MemberCode, 5);
  EXPECT_EQ(rows[1].MemberCode, 3);
  EXPECT_EQ(rows[2].MemberCode, -1);
}

TEST(StudioTables, damagedOnesAreNamedAndLeftOut) {
  Headless game;
  // The first text breaks off and can't be parsed. The second is valid JSON, but has a word where
  // a number belongs.
  ResourceFiles files{
      {"KORRIMO/Data/ardata.json",     "[{\"Code\": 1,"       },
      {"KORRIMO/Data/arquizdata.json", "[{\"Code\": \"one\"}]"}
  };
  LogLines log;
  // Adding the component loads ardata and the next line loads arquizdata; the log lines are
  // expected in that order.
  auto table = Object::create("scene")->add<korrimo::VXARControl>();
  korrimo::ARQuizControl::Load();
  EXPECT_TRUE(table->GetTextures().empty() && table->ContentType().empty());
  EXPECT_TRUE(korrimo::ARQuizControl::GetARQuizData(1).empty());
  ASSERT_EQ(log.lines.size(), 2u);
  EXPECT_NE(log.lines[0].find("KORRIMO/Data/ardata:"), std::string::npos);
  EXPECT_NE(log.lines[1].find("KORRIMO/Data/arquizdata:"), std::string::npos);
}
