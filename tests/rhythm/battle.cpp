/*
 * Plays short charts in battle mode and checks what the battle is told, how notes are judged and
 * what the opponent's items do to them. The battle's ports are replaced by ones that write into
 * lists. A test makes the battle first, then the play, then scripts its touches, and runs the
 * frames up to a given second or to the end. The lane effects are also tested by themselves,
 * without a play.
 */
#include "rhythm/ingame_renderer.h"
#include "rhythm/ports.h"
#include "tests/net/kept_ports.h"
#include "tests/rhythm/scripted_play.h"
#include "tests/widgets/stage.h"

namespace {

using namespace RhythmPorts;

// A battle that only writes down what the play tells it.
struct Battle {
  // Kept in the order of the calls, so that one comparison covers what was told, how often and in
  // which order.
  std::vector<std::string> told;
  std::vector<NoteReport> notes;
  KeptPorts ports;

  Battle() {
    ports.port(PlayMode) = [] { return PLAYMODE_TYPE::MusicBattle; };
    ports.port(BattleOnUseItem) = [this] { told.push_back("item used"); };
    ports.port(BattleDoItemUpgrade) = [this] { told.push_back("item passed"); };
    ports.port(BattlePlaySoundFx) = [this](int32_t code) { told.push_back(fmt::format("sound {}", code)); };
    ports.port(BattleOnGameEnd) = [this] { told.push_back("notes over"); };
    ports.port(BattleSetNotePlayEnd) = [this](bool) { told.push_back("play over"); };
    ports.port(BattleIsFinish) = [] { return false; };
    ports.port(BattleSetNoteInfo) = [this](const NoteReport& note) { notes.push_back(note); };
  }
  // These switches belong to IngameView, not to one play, and would otherwise carry over into the
  // next test.
  ~Battle() { IngameView::EnableRaveAndGauge = IngameView::EnableRaveParticle = IngameView::EnableRaveFx = true; }
};

}  // namespace

TEST(PlayBattle, itemsAndBombs) {
  Battle battle;
  ScriptedPlay play(chartOfTaps(8, 0.5), {});
  play.NoteAt(0).SetSpecial(Note::SPECIAL_TYPE::ItemLv1);
  play.NoteAt(1).SetSpecial(Note::SPECIAL_TYPE::ItemLv2);
  play.NoteAt(2).SetSpecial(Note::SPECIAL_TYPE::Bomb);
  play.NoteAt(3).SetSpecial(Note::SPECIAL_TYPE::Bomb);
  play.Tap(0, 0);  // 1 and 2 pass
  play.Tap(3, 20);
  for (int i = 4; i < 8; ++i) play.Tap(i, 0);
  play.Start();
  // Stops 100 ms after the second bomb and well before note 4, half a second behind it, so the
  // combo is read before the later taps add to it.
  play.RunUntil(60, play.SecOf(3, 100));
  EXPECT_EQ(play.view->ComboCount, 1u) << "a bomb that was touched";
  play.RunUntil(60, 100);

  EXPECT_EQ(battle.told,
            (std::vector<std::string>{"item used", "item passed", "sound 244", "notes over", "play over"}));
  // Six notes are tapped and two left alone, yet seven count in the last place: a note can earn
  // the full judgement without a touch.
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{1, 0, 0, 7}));
  // Notes that nobody touched are reported as well.
  EXPECT_EQ(battle.notes.size(), 8u);
  EXPECT_EQ(battle.notes[0].touchID, 0);
  EXPECT_NEAR(battle.notes[0].distance, 0, 0.01);
  EXPECT_FALSE(play.NoteAt(0).IsSpecial());
  EXPECT_EQ(IngameView::Life.CurrentLifeGauge, 100) << "a battle has no life";
}

// As when the game stood still: the battle hears of both, or it would never end.
TEST(PlayBattle, theLastNotesAndTheEndInOneFrame) {
  Battle battle;
  ScriptedPlay play(chartOfTaps(8, 0.5), {});
  // One frame of ten seconds swallows the last two notes and the end of the chart. Both messages
  // still have to come, once and in this order.
  play.Stutter(play.SecOf(6), 10);
  play.Run(60);
  EXPECT_EQ(battle.told, (std::vector<std::string>{"notes over", "play over"}));
}

TEST(PlayBattle, aLongNoteDoesntPlayItself) {
  for (int frames : {30, 60}) {
    Battle battle;
    ScriptedPlay play(longNoteAndTap(), {});
    play.Press(0, 4, play.SecOf(0));
    play.Release(0, play.SecOf(0, 20));
    play.Run(frames);
    // The head is hit, then the finger is gone after 20 ms. The two other parts of the long note
    // and the untouched tap are missed, which makes three.
    EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{3, 0, 0, 1})) << frames;
  }
}

TEST(PlayBattle, marksOnNotes) {
  Battle battle;
  auto plan = chartOfTaps(40, 0.25);
  // Goes in at index 4 because events are in order of time: with a tap each quarter of a second,
  // 2.9 falls just before the fifth tap.
  plan.events.insert(plan.events.begin() + 4, {tickOf(2.9), 0, 31, 0, 0, 0});  // no note
  plan.channels.push_back({31, 0});
  ScriptedPlay play(plan, {});
  play.Start();
  auto& view = *play.view;
  view.AddToItemNote(2.9f, Note::SPECIAL_TYPE::ItemLv1, Note::ITEM_TYPE::Shield);
  EXPECT_EQ(play.NoteAt(4).SpecialType, Note::SPECIAL_TYPE::Max);
  // The event at 2.9 can't carry an item, so the mark moves on to the next real note.
  EXPECT_EQ(play.NoteAt(5).SpecialType, Note::SPECIAL_TYPE::ItemLv1);
  EXPECT_EQ(play.NoteAt(5).ItemType, Note::ITEM_TYPE::Shield);

  // Five seconds from 2.5 on, so bombs may lie between 2.5 and 7.5; the check below allows 0.1
  // more on either side. Fewer than 19 means that some of the taps in this span stay plain.
  view.SetNewSpecialBombNote(2.5f, 5);
  int bombs = 0;
  for (auto& note : *view.Notes)
    if (note.IsBomb()) {
      ++bombs;
      EXPECT_TRUE(note.Sec >= 2.4f && note.Sec <= 7.6f);
    }
  EXPECT_GT(bombs, 0);
  EXPECT_LT(bombs, 19);

  view.RemoveItemNote(Note::SPECIAL_TYPE::Bomb);
  EXPECT_TRUE(std::ranges::none_of(*view.Notes, &Note::IsBomb));
  // The item lies within the span of the bombs, so neither placing nor removing them may touch it.
  EXPECT_TRUE(play.NoteAt(5).IsItem());
}

// An opponent's item hides a part of the way, for a time. Whoever has the rhythm still hits every note.
TEST(PlayBattle, fadedNotesAreSeenOnAPartOfTheirWay) {
  using enum LaneEffects::LANE_EFFECT;
  struct Case {
    const char* what;
    LaneEffects::LANE_EFFECT effect;
    int32_t level;
    bool isSeenInTheMiddle, isSeenOnTheLine;
  } cases[] = {
      {"none",              NONE,     0, true, true },
      {"out",               FADE_OUT, 0, true, false},
      {"out, of level two", FADE_OUT, 1, true, false},
      {"in",                FADE_IN,  0, true, true },
      {"over",              NONE,     0, true, true },
  };
  Battle battle;
  int32_t level = 0;
  battle.ports.port(BattleItemFadeLevel) = [&] { return level; };
  ScriptedPlay play(chartOfTaps(100, 0.25), {.isOnScreen = true});
  for (int i = 0; i < 100; ++i) play.Tap(i, 0);
  play.Start();
  double sec = 2;
  for (auto& c : cases) {
    play.view->SpecialEffects.Fade = c.effect;
    level = c.level;
    // Four seconds let the fade reach its end before it is looked at. The five cases stop at 6,
    // 10, 14, 18 and 22, while notes are still coming.
    play.RunUntil(60, sec += 4);
    auto& sorter = *findFirst<IngameRenderer>()->NoteBatchSorter;
    auto call = sorter.Panel()->FindDrawCallByMaterial(sorter.GetMaterial());
    // The range holds its centre in y and half its height in w.
    auto isSeen = [&](double y) { return std::abs(y - call->clipRange.y) < call->clipRange.w; };
    auto drawn = QuadsOf(*call->object()->get<MeshRenderer>());
    // There must be notes on screen, or the clip range would say nothing about what is seen.
    EXPECT_GT(drawn.size(), 4u) << c.what;
    EXPECT_EQ(isSeen(100), c.isSeenInTheMiddle) << c.what;
    EXPECT_EQ(isSeen(-230), c.isSeenOnTheLine) << c.what;
  }
  play.RunUntil(60, 100);
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{0, 0, 0, 100}));
}

TEST(PlayBattle, effectsOnTheLanes) {
  LaneEffects effects;
  effects.Open();
  effects.Speed = LaneEffects::LANE_EFFECT::SPEED_DOWN;
  effects.Fade = LaneEffects::LANE_EFFECT::FADE_IN;
  // Ten seconds in small steps, long enough for both values to reach their limits and stay there.
  for (int i = 0; i < 600; ++i) effects.Update(1.0 / 60);
  EXPECT_NEAR(effects.addSpeed, 4.3, 0.001);
  EXPECT_NEAR(effects.fadeValue, -0.66, 0.001);
  // A fade of -0.66 makes the range higher by 0.66 times half its height: 600 becomes 798.
  EXPECT_NEAR(effects.ClipRange({0, 0, 1000, 600}).w, 600 + 0.66 * 300, 0.5);

  effects.Speed = effects.Fade = LaneEffects::LANE_EFFECT::NONE;
  effects.Update(0.25);
  // Half of 4.3 is gone after a quarter of a second. The long step that follows must stop at
  // exactly 0 and not run below it.
  EXPECT_NEAR(effects.addSpeed, 2.15, 0.001);
  effects.Update(10);
  EXPECT_EQ(effects.addSpeed, 0);
}
