#include "rhythm/ports.h"
#include "tests/net/kept_ports.h"
#include "tests/rhythm/scripted_play.h"
#include "widgets/ui_batch_sprite_sorter.h"

namespace {

using namespace RhythmPorts;

// A battle that only writes down what the play tells it.
struct Battle {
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
  play.RunUntil(60, play.SecOf(3, 100));
  EXPECT_EQ(play.view->ComboCount, 1u) << "a bomb that was touched";
  play.RunUntil(60, 100);

  EXPECT_EQ(battle.told,
            (std::vector<std::string>{"item used", "item passed", "sound 244", "notes over", "play over"}));
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{1, 0, 0, 7}));
  EXPECT_EQ(battle.notes.size(), 8u);
  EXPECT_EQ(battle.notes[0].touchID, 0);
  EXPECT_NEAR(battle.notes[0].distance, 0, 0.01);
  EXPECT_FALSE(play.NoteAt(0).IsSpecial());
  EXPECT_EQ(IngameView::Life.CurrentLifeGauge, 100) << "a battle has no life";
}

TEST(PlayBattle, marksOnNotes) {
  Battle battle;
  auto plan = chartOfTaps(40, 0.25);
  plan.events.insert(plan.events.begin() + 4, {tickOf(2.9), 0, 31, 0, 0, 0});  // no note
  plan.channels.push_back({31, 0});
  ScriptedPlay play(plan, {});
  play.Start();
  auto& view = *play.view;
  view.AddToItemNote(2.9f, Note::SPECIAL_TYPE::ItemLv1, Note::ITEM_TYPE::Shield);
  EXPECT_EQ(play.NoteAt(4).SpecialType, Note::SPECIAL_TYPE::Max);
  EXPECT_EQ(play.NoteAt(5).SpecialType, Note::SPECIAL_TYPE::ItemLv1);
  EXPECT_EQ(play.NoteAt(5).ItemType, Note::ITEM_TYPE::Shield);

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
  EXPECT_TRUE(play.NoteAt(5).IsItem());
}

TEST(PlayBattle, effectsOnTheLanes) {
  LaneEffects effects;
  effects.Open();
  effects.Speed = LaneEffects::LANE_EFFECT::SPEED_DOWN;
  effects.Fade = LaneEffects::LANE_EFFECT::FADE_IN;
  for (int i = 0; i < 600; ++i) effects.Update(1.0 / 60);
  EXPECT_NEAR(effects.addSpeed, 4.3, 0.001);
  EXPECT_NEAR(effects.fadeValue, -0.66, 0.001);
  EXPECT_NEAR(effects.ClipRange({0, 0, 1000, 600}).w, 600 + 0.66 * 300, 0.5);

  effects.Speed = effects.Fade = LaneEffects::LANE_EFFECT::NONE;
  effects.Update(0.25);
  EXPECT_NEAR(effects.addSpeed, 2.15, 0.001);
  effects.Update(10);
  EXPECT_EQ(effects.addSpeed, 0);
}

TEST(PlayBattle, fadesLeaveNotesInSight) {
  Battle battle;
  ScriptedPlay play(chartOfTaps(40, 0.25), {.isOnScreen = true});
  play.Start();
  auto& lanes = *play.view->LanePanel;
  auto notes = lanes.object()->getInChildren<UIBatchSpriteSorter>();
  double sec = play.view->Sequencer->Sec();
  for (auto fade :
       {LaneEffects::LANE_EFFECT::NONE, LaneEffects::LANE_EFFECT::FADE_OUT, LaneEffects::LANE_EFFECT::FADE_IN}) {
    play.view->SpecialEffects.Fade = fade;
    play.RunUntil(60, sec += 3);
    EXPECT_TRUE(lanes.IsVisible(*notes));
    auto seen = [&](double y) { return std::abs(y - lanes.clipRange.y) < lanes.clipRange.w / 2; };
    EXPECT_TRUE(seen(280)) << "where notes appear";
    EXPECT_EQ(seen(-230), fade != LaneEffects::LANE_EFFECT::FADE_OUT) << "where they are hit";
  }
}
