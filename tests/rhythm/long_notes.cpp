#include "rhythm/long_note.h"
#include "tests/rhythm/scripted_play.h"

namespace {

struct Point {
  int32_t tick, property;
};

// The chains as their points' properties: "11 12 13, 21 22". A slide's points are marked.
std::string chainsOf(std::vector<Point> points) {
  seq_open(2, 2, 2);
  std::vector<ChartFile::Event> events;
  for (size_t i = 0; i < points.size(); ++i)
    events.push_back({points[i].tick, 0, int32_t(i % 13), 0, points[i].property, 0});
  auto plan = chartOf(std::move(events), 10);
  plan.type = 113;
  auto notes = loadingOf(plan, {})->LoadedNotes;
  LongNoteInfo::ReleaseOrphans(*notes);
  std::string text;
  for (auto& note : *notes) {
    if (note.IsLongStart()) {
      if (!text.empty()) text += ", ";
      for (auto* point = &note; point; point = point->LongNext)
        text += fmt::format("{}{}{}", point == &note ? "" : " ", point->Property, point->IsLongSlide ? "*" : "");
    } else if (note.Property != 0 && !note.IsLongNote) {
      text += fmt::format(" tap {}", note.Property);
    }
  }
  seq_close();
  return text;
}

}  // namespace

TEST(LongNotes, howPointsAreChained) {
  std::vector<Point> seventeen{
      {100, 11}
  };
  for (int32_t i = 0; i < 17; ++i) seventeen.push_back({200, 12});
  struct Case {
    std::vector<Point> points;
    std::string chains;
  } cases[] = {
      {{{100, 11}, {200, 12}, {300, 12}},                       "11 12 12"                                                                 },
      {{{100, 11}, {200, 14}, {200, 12}, {200, 13}},            "11 12* 13* 14*"                                                           },
      {{{100, 11}, {100, 12}, {200, 13}},                       "11* 12* 13"                                                               },
      {{{100, 13}, {100, 12}, {100, 11}},                       "11* 12* 13*"                                                              }, // written before their start
      {{{100, 11}, {200, 12}, {300, 11}, {400, 12}},            "11 12, 11 12"                                                             },
      {{{100, 11}, {100, 21}, {200, 12}, {200, 22}, {300, 20}}, "11 12 20, 21 22"                                                          }, // 20 fits both
      {{{100, 12}, {200, 11}, {300, 12}},                       " tap 12, 11 12"                                                           },
      {{{100, 0}, {200, 0}},                                    ""                                                                         },
      {seventeen,                                               "11 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* 12* tap 12"},
  };
  for (auto& c : cases) EXPECT_EQ(chainsOf(c.points), c.chains);
}

// A long note keeps all events behind its start in sight, however many they are.
TEST(LongNotes, manyTapsUnderALongOne) {
  std::vector<ChartFile::Event> events{
      {tickOf(2), 0, 0, 0, 11, 0}
  };
  for (int i = 0; i < 600; ++i) events.push_back({tickOf(2.05 + i * 0.1), 0, 4 + i % 3 * 4, 0, 0, 0});
  events.push_back({tickOf(62.1), 0, 0, 0, 12, 0});
  ScriptedPlay play(chartOf(events, 65), {});
  play.Hold(0, 0, 50, 9);
  for (int i = 1; i <= 600; ++i) {
    play.Press(i % 8, play.NoteAt(i).ChannelId, play.SecOf(i));
    play.Release(i % 8, play.SecOf(i, 30));
  }
  play.Run(60);
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{0, 0, 0, 602}));
  EXPECT_EQ(play.view->ComboCountMax, 602u);
}
