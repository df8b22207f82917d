/*
 * Checks the classes around the seq library: what they throw and keep when a call fails, which
 * events a view holds, and where a sequencer stands after it is moved. Each test declares its
 * OpenLibrary first, so that it is destroyed last, after the contexts and sequencers that use it.
 * The chart is again threeTempos, except where hundreds of events are needed.
 */
#include <fstream>

#include "tests/rhythm/seq/charts.h"
#include "tests/support/folder.h"

namespace {

// Gives the message of a runtime_error, or an empty text if the call went through. Exceptions of
// other types pass on and fail the test.
std::string errorOf(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "";
}

std::vector<int32_t> viewOf(const SeqSequencer& sequencer) {
  auto& list = sequencer.ViewEventList;
  return {list.begin(), list.end()};
}

}  // namespace

// The message repeats the C function, its arguments and its result. The number before a text
// counts its bytes and one more: ä takes two in UTF-8, so /no/chärt comes to 11, while the empty
// text gives 0.
TEST(SeqContext, failuresRepeatTheCall) {
  OpenLibrary library;
  SeqContext context;
  struct Case {
    std::function<void()> open;
    std::string error;
    int32_t id;
  } cases[] = {
      {[&] { context.Open(3); },                     "seq.seq_context_open(3) = -302",                         -302},
      {[&] { context.Open("/no/chärt"); },           "seq.seq_context_open_from_file(11, /no/chärt) = -308",   -308},
      {[&] { context.Open(""); },                    "seq.seq_context_open_from_file(0, ) = -306",             -306},
      {[&] { context.OpenFromUri("file:///none"); }, "seq.seq_context_open_from_uri(13, file:///none) = -308", -308},
      {[&] { context.OpenFromUri("http://a"); },     "seq.seq_context_open_from_uri(9, http://a) = -305",      -305},
      {[&] { context.OpenFromMemory({}); },          "seq.seq_context_open_advanced(1, 4096, 0, 0, 0) = -318", -318},
  };
  for (auto& c : cases) {
    EXPECT_EQ(errorOf(c.open), c.error);
    // A failed opening leaves the error code in place of the id. The same context then serves the
    // next case, so a failure must not block a later attempt.
    EXPECT_EQ(context.ContextId, c.id);
    EXPECT_FALSE(context.IsOpened());
  }
  context.Close();
  EXPECT_EQ(context.ContextId, -1);
}

TEST(SeqContext, opensAFileInPlaceOfTheLastOne) {
  OpenLibrary library;
  Folder folder;
  // The blank and the percent sign must come through the URI unchanged, as the path is appended to
  // it without escaping.
  auto path = (folder.path / "a 100%.seq").string();
  // The stream is a temporary: it is closed, and the file complete, at the end of this statement.
  std::ofstream(path, std::ios::binary) << WriteChart(threeTempos);
  SeqContext context;
  // Five openings in a row succeed only if each gives back the one before.
  for (int i = 0; i < 5; i++) context.Open(path);  // the library has room for two
  context.OpenFromUri("file://" + path);
  EXPECT_EQ(context.Info()->path, path);
  EXPECT_EQ(context.GetEventFromChannel(2, -1), nullptr);
  EXPECT_EQ(context.GetEventFromChannel(2, 2), nullptr);
  EXPECT_EQ(context.GetEventFromChannel(9, 0), nullptr);
}

TEST(SeqSequencer, theEventsInView) {
  OpenLibrary library;
  auto sequencer = openSequencer(openChart(threeTempos));
  using Ids = std::vector<int32_t>;
  // A range includes its last tick: 200 brings event 2 into view, 199 does not. From 150 with
  // INT32_MAX the end would overflow 32 bits and must still mean everything after. Events before
  // first are left out, and -1 leaves out none.
  struct Case {
    int32_t from, duration;
    bool isSkip;
    int32_t first;
    Ids ids;
  } cases[] = {
      {0,   200,       false, 0,  {0, 1, 2}   },
      {0,   199,       false, 0,  {0, 1}      },
      {150, INT32_MAX, false, 0,  {1, 2, 3}   },
      {0,   1000,      false, 2,  {2, 3}      },
      {0,   1000,      false, 99, {}          },
      {0,   1000,      false, -1, {0, 1, 2, 3}},
      {0,   1000,      true,  0,  {1, 3}      }, // a long one has not ended at the cursor
  };
  sequencer->SetTick(300);
  for (auto& c : cases) {
    EXPECT_TRUE(sequencer->ViewEvent(c.from, c.duration, c.isSkip, c.first));
    EXPECT_EQ(viewOf(*sequencer), c.ids);
  }
  EXPECT_TRUE(sequencer->Play());
  EXPECT_TRUE(sequencer->Stop());
  EXPECT_EQ(viewOf(*sequencer), Ids{});

  sequencer->ViewEvent(0, 1000, false, 0);
  // Closed behind the wrapper's back, which still holds the number. The next view must fail and
  // drop the events found just before.
  seq_sequencer_close(sequencer->SeqId);
  EXPECT_FALSE(sequencer->ViewEvent(0, 1000, false, 0));
  EXPECT_EQ(viewOf(*sequencer), Ids{});
  EXPECT_TRUE(sequencer->IsStopped());
}

TEST(SeqSequencer, aLongNoteKeepsHundredsInView) {
  OpenLibrary library;
  ChartPlan plan{.tickLength = 100'000, .channels = {{0, 0}}};
  for (int32_t i = 0; i < 600; i++) plan.events.push_back({i * 100, 0, 0, 0, 0, 0});
  auto sequencer = openSequencer(openChart(plan));
  EXPECT_TRUE(sequencer->ViewEvent(0, 100'000, false, 0));
  EXPECT_EQ(sequencer->ViewEventList.Count(), 600);
}

TEST(SeqSequencer, settingItsPlace) {
  OpenLibrary library;
  auto sequencer = openSequencer(openChart(threeTempos));
  // The cases share one sequencer, so their order counts: the second expects the 150 left by the
  // first. Fractions of a tick are cut off. Normalized time goes by ticks, a quarter of 1000 being
  // 250, and is held between 0 and 1.
  struct Case {
    std::function<void()> set;
    int32_t tick;
  } cases[] = {
      {[&] { sequencer->SetMs(1500); },             150 },
      {[&] { sequencer->SetMs(-5); },               150 }, // no such moment: it stays
      {[&] { sequencer->SetSec(2.5); },             300 },
      {[&] { sequencer->SetTickReal(70.9); },       70  },
      {[&] { sequencer->SetNormalizedTime(0.25); }, 250 },
      {[&] { sequencer->SetNormalizedTime(1.5); },  1000},
      {[&] { sequencer->SetNormalizedTime(-0.2); }, 0   },
      {[&] { sequencer->SetTick(5000); },           1000},
  };
  for (auto& c : cases) {
    c.set();
    EXPECT_EQ(sequencer->Tick(), c.tick);
  }
}

TEST(SeqSequencer, opensAnewInItsPlace) {
  OpenLibrary library;
  auto chart = openChart(threeTempos);
  SeqSequencer sequencer;
  for (int i = 0; i < 5; i++) sequencer.Open(chart, 10 * i, 256);  // the library has room for two
  EXPECT_EQ(sequencer.Tick(), 40);

  // This context was never opened, so its id is the -1 in the message.
  auto closed = std::make_shared<SeqContext>();
  EXPECT_EQ(errorOf([&] { sequencer.Open(closed, 5, 256); }), "seq.seq_sequencer_open(-1, 5, 256) = -202");
  EXPECT_EQ(sequencer.SeqId, -202);
  // A failed opening changes the id but keeps the former context.
  EXPECT_EQ(sequencer.Context, chart);
  EXPECT_THROW(sequencer.Open({}, 0, 256), NullArgument);
  EXPECT_THROW(SeqSequencer().SetSec(1), InvalidOperation);
}
