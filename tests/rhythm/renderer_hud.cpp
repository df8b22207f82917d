/*
 * Drives the renderer without a play: a test makes a PlayStage, calls render methods with chosen
 * values and reads the widgets, at once where the change must be immediate, or after Run where an
 * animation has to pass. The first tests cover gauges, judgements, score and rehearsal counters,
 * the next ones the card images, and the last counts allocations over many frames.
 */
#include "rhythm/ports.h"
#include "tests/rhythm/play_stage.h"
#include "tests/support/allocations.h"

using JUDGEMENT = Note::JUDGEMENT;

namespace {

Note Judged(JUDGEMENT judgement) {
  Note note = PlayStage::NoteAt(1, 4);
  note.Judge = judgement;
  return note;
}

}  // namespace

TEST(RendererHud, theFeverFallsFromItsFourthLevelToTheFirst) {
  for (bool atOnce : {false, true}) {
    PlayStage stage;
    auto& levels = stage.renderer->FeverFxs;
    // The second value is the gauge of the given level; the gauges of the levels below it are
    // full. At level 0 that gauge shows life, which lostLifeIsSeenForAWhile relies on.
    stage.renderer->RenderFeverAndLifeGauge(4, 0.5, atOnce);
    stage.Run(2);
    for (int i : {0, 1, 2, 3}) EXPECT_EQ(levels[size_t(i)]->Gauge->Value(), 1) << i;
    EXPECT_TRUE(PlayStage::IsShown(levels[4]->ColorBgs));
    EXPECT_TRUE(PlayStage::IsShown(stage.renderer->TopRaveBonusBase));

    stage.renderer->RenderFeverAndLifeGauge(1, 0, atOnce);
    EXPECT_EQ(PlayStage::IsShown(levels[4]->ColorBgs), !atOnce);  // else it fades
    stage.Run(2);
    for (int i : {2, 3, 4}) {
      EXPECT_FALSE(levels[size_t(i)]->IsFocused) << i;
      EXPECT_FALSE(PlayStage::IsShown(levels[size_t(i)]->ColorBgs)) << i;
      EXPECT_EQ(levels[size_t(i)]->Gauge->Value(), 0) << i;
    }
    EXPECT_TRUE(levels[1]->IsFocused);
    EXPECT_EQ(stage.renderer->FeverText.sprite->SpriteName(), Name("beginWord"));
    EXPECT_EQ(stage.renderer->TopRaveBonusBase.gameObject->children()[0]->localScale().x, 0);
  }
}

TEST(RendererHud, lowLifeWarns) {
  // The limit lies at about a third: 33.33 warns, 33.35 does not. No frame runs in between, so the
  // siren must change with the call.
  struct Case {
    float life;  // of 100
    bool expected;
  } cases[] = {
      {33.35f, false},
      {33.33f, true },
      {100,    false},
      {0,      true },
  };
  PlayStage stage;
  for (auto& c : cases) {
    IngameView::Life.CurrentLifeGauge = c.life;
    stage.renderer->RenderFeverAndLifeGauge(0, c.life / 100, false);
    EXPECT_EQ(PlayStage::IsShown(stage.renderer->GaugeSiren), c.expected) << c.life;
  }
}

TEST(RendererHud, lostLifeIsSeenForAWhile) {
  PlayStage stage;
  // The first call sets the full gauge at once; the second starts the fall that is watched here.
  stage.renderer->RenderFeverAndLifeGauge(0, 1, true);
  stage.renderer->RenderFeverAndLifeGauge(0, 0.5, false);
  stage.Run(0.2);
  double left = stage.renderer->FeverFxs[0]->Gauge->Value();
  EXPECT_GT(left, 0.5);
  // The gauge behind falls later, and what sticks out between the two is the life just lost.
  EXPECT_GT(stage.renderer->LifeGaugeEraseBack->Value(), left + 0.05);
  stage.Run(5);
  EXPECT_NEAR(stage.renderer->FeverFxs[0]->Gauge->Value(), 0.5, 1e-6);
  EXPECT_NEAR(stage.renderer->LifeGaugeEraseBack->Value(), 0.5, 1e-6);
}

TEST(RendererHud, judgements) {
  PlayStage stage;
  auto& screen = *stage.renderer;
  auto shown = [&] {
    // One sign for each entry of Judges, from miss to super perfect, so that an older text left
    // standing would show.
    std::string all;
    for (auto& judge : screen.Judges) all += PlayStage::IsShown(judge.Text) ? 'x' : '-';
    return all;
  };
  IngameView::CurrentCardTier = 2;
  screen.RenderJudgement(Judged(JUDGEMENT::SuperPerfect), 128, true);
  EXPECT_EQ(shown(), "---x");
  EXPECT_EQ(screen.Judges[3].ComboNum->Value(), 128u);
  EXPECT_EQ(screen.ComboSuperNum->Value(), 128u);
  EXPECT_TRUE(PlayStage::IsShown(screen.JudgeCardFxs[3]));
  EXPECT_FALSE(PlayStage::IsShown(screen.JudgeCardFxs[0]));

  IngameView::CurrentCardTier = 0;
  screen.RenderJudgement(Judged(JUDGEMENT::Perfect), 129, false);  // a long note that is still held
  EXPECT_EQ(shown(), "--x-");
  // The tier has changed to 0, but a note still held doesn't renew the card effect, so the one of
  // tier 2 stays.
  EXPECT_TRUE(PlayStage::IsShown(screen.JudgeCardFxs[3]));

  screen.RenderJudgement(Judged(JUDGEMENT::Miss), 0, true);
  EXPECT_EQ(shown(), "x---");
  EXPECT_FALSE(PlayStage::IsShown(screen.JudgeCardFxBase));
  EXPECT_FALSE(PlayStage::IsShown(screen.Judges[3].Combo));

  screen.RenderJudgement(Judged(JUDGEMENT::Good), 1, true);
  EXPECT_TRUE(PlayStage::IsShown(screen.Judges[1].Combo));
  stage.Run(2);
  EXPECT_EQ(shown(), "----");
  EXPECT_FALSE(PlayStage::IsShown(screen.Judges[1].Combo));
}

TEST(RendererHud, theScoreCountsOnFromWhatItShows) {
  PlayStage stage;
  stage.renderer->RenderTopView(1000);
  stage.Run(0.125);
  auto between = stage.renderer->TopScore->Value();
  EXPECT_GT(between, 200u);
  EXPECT_LT(between, 800u);
  stage.renderer->RenderTopView(500);
  stage.Frame();
  // The number in between is from 201 to 799, so a restart from 0 or a jump to 1000 would be more
  // than 100 away.
  EXPECT_NEAR(stage.renderer->TopScore->Value(), between, 100);
  stage.Run(0.3);
  EXPECT_EQ(stage.renderer->TopScore->Value(), 500u);
}

TEST(RendererHud, numbersAboveTheTrack) {
  PlayStage stage;
  auto& screen = *stage.renderer;
  screen.PlayRaveComplete(-5);
  // The number has no sign, so a negative bonus has to become 0 and not a huge value.
  EXPECT_EQ(screen.TopScoreRaveBonus->Value(), 0u);
  screen.SetTopMission(0);
  EXPECT_FALSE(PlayStage::IsShown(screen.TopMissionBase));
  screen.SetTopMission(450'000);
  EXPECT_TRUE(PlayStage::IsShown(screen.TopMissionBase));
  EXPECT_EQ(screen.TopMission->Value(), 450'000u);
  // The 0 counts as a miss and each 3 for RehearsalsPer; 4 and -1 must change none of the three
  // counters.
  for (int judgement : {0, 3, 3, 4, -1}) screen.SetComboCount(judgement);
  EXPECT_EQ(screen.RehearsalMiss->Value(), 1u);
  EXPECT_EQ(screen.RehearsalsPer->Value(), 2u);
  EXPECT_EQ(screen.RehearsalGood->Value(), 0u);
}

TEST(RendererHud, aRehearsalCountsItsJudgements) {
  PlayStage stage;
  auto& screen = *stage.renderer;
  for (auto [isRehearsal, display, isShown] : {
           std::tuple{false, 0, false},
           {true,  1, false},
           {true,  0, true }
  }) {
    RhythmPorts::RehearsalModeState = [isRehearsal] { return isRehearsal; };
    RhythmPorts::SelectedRehearsalHUD = [display] { return display; };
    screen.SetComboCount(int32_t(JUDGEMENT::Good));  // of the run before
    screen.Clear();
    EXPECT_EQ(PlayStage::IsShown(screen.RehearsalBase), isShown) << isRehearsal << display;
    EXPECT_EQ(screen.RehearsalGood->Value(), 0u);
  }
  // The ports are shared with other tests, which must not find these lambdas.
  RhythmPorts::RehearsalModeState = nullptr;
  RhythmPorts::SelectedRehearsalHUD = nullptr;
}

TEST(RendererHud, aMissShakesTheTrackForHalfASecond) {
  PlayStage stage;
  stage.renderer->PlayMissShake();
  auto x = [&] { return stage.renderer->MissShakeAnimTrans->localPosition().x; };
  stage.Frame();
  // The track swings from one side to the other between two frames, so single frames show both
  // ends before Run lets it die down.
  EXPECT_EQ(x(), -10);
  stage.Frame();
  EXPECT_GT(x(), 8);
  stage.Run(0.5);
  EXPECT_FALSE(stage.renderer->IsMissShakeAnimPlaying());
  EXPECT_LT(std::abs(x()), 0.1);
}

TEST(RendererCards, whatACardShows) {
  using CardType = IngameCard::CardType;
  // A second value of 4 brings the glow. The 7 stars of the first card are given as a number,
  // while the 3 of the next are drawn one by one.
  struct Case {
    PlayEffects::CardImage card;
    std::string expected;  // what can be seen of it
  } cases[] = {
      {{0, 4, 7, int32_t(CardType::Card)},            "Fill Tier 7 Glow"                 },
      {{1, 2, 3, int32_t(CardType::Card)},            "Fill Tier 3*Small_A"              },
      {{2, 1, 0, int32_t(CardType::LiveTheme)},       "Fill TierLiveTheme"               },
      {{3, 4, 0, int32_t(CardType::LiveTheme), true}, "Fill TierLiveTheme Signature Glow"},
      {{4, -1, -1, int32_t(CardType::None)},          "Fill TierEmpty"                   },
  };
  PlayStage stage;
  auto& card = *stage.renderer->CardFront;
  auto describe = [&] {
    // This word is fixed; which fill is used is checked by its sprite's name below. The rest
    // follows in the order of the add calls, which the expected texts must keep.
    std::string all = "Fill";
    auto add = [&](bool isShown, std::string_view name) {
      if (isShown) all += fmt::format(" {}", name);
    };
    add(PlayStage::IsShown(card.Tier), "Tier");
    add(PlayStage::IsShown(card.TierEmpty), "TierEmpty");
    add(PlayStage::IsShown(card.TierLiveTheme), "TierLiveTheme");
    add(PlayStage::IsShown(card.Signature), "Signature");
    auto stars = std::count_if(card.Stars.begin(), card.Stars.end(), PlayStage::IsShown);
    if (stars) add(true, fmt::format("{}*{}", stars, card.Stars[0].sprite->GetSprite()->name.Text()));
    if (card.StarCount->object()->activeInHierarchy()) add(true, std::to_string(card.StarCount->Value()));
    add(PlayStage::IsShown(card.Glow), "Glow");
    add(PlayStage::IsShown(card.Prism), "Prism");
    return all;
  };
  for (auto& c : cases) {
    stage.renderer->ResetCardImage(c.card, {}, {});
    EXPECT_EQ(describe(), c.expected);
    EXPECT_EQ(card.Fill.sprite->GetSprite()->name, Name(fmt::format("c{}", c.card.number)));
  }
}

TEST(RendererCards, theFrontCardTintsTheTrack) {
  PlayStage stage;
  auto& screen = *stage.renderer;
  // Tiers run from -1, which has entry 0 of the colours, hence the tier + 1.
  for (int tier = -1; tier <= 4; ++tier) {
    screen.SetCardTierColor(tier);
    EXPECT_EQ(screen.BottomBar.widget->color, screen.CardTierColors[size_t(tier + 1)]);
    EXPECT_EQ(PlayStage::IsShown(screen.CardBottomGold), tier == 3);
  }
  // Going back from tier 4 must also bring back the side lights that belong to -1.
  screen.SetCardTierColor(-1);
  EXPECT_EQ(screen.SideBallLeft.Sprite.sprite->GetSprite()->name, Name("Main_side light_EM"));
}

TEST(RendererCards, aChangeOfCardsEndsInItsFirstPose) {
  PlayStage stage;
  stage.renderer->PlayCardChange();
  stage.Run(0.2);
  EXPECT_FALSE(stage.renderer->IsPlayCardChangeEnd());
  EXPECT_NE(stage.renderer->CardFront->Parent.gameObject->localScale().x, 1);
  stage.Run(0.5);
  EXPECT_TRUE(stage.renderer->IsPlayCardChangeEnd());
  // The new images go in after the end, and this call must leave the card at full size.
  stage.renderer->ResetCardImage({}, {}, {});
  EXPECT_EQ(stage.renderer->CardFront->Parent.gameObject->localScale().x, 1);
}

TEST(Renderer, steadyFramesAllocateNothing) {
  PlayStage stage;
  auto& screen = *stage.renderer;
  std::vector<Note> notes;
  // Forty notes over the nearer half of the track, from 0.5 to 0.5 + 39 / 80 = 0.9875, on 13 lanes
  // in turn.
  for (int i = 0; i < 40; ++i) notes.push_back(PlayStage::NoteAt(0.5 + i / 80.0, i % 13, i));
  for (auto& lane : stage.lanes) lane.State = TRACK_STATE::Idle;
  screen.SetTopMission(1000);
  auto frame = [&](int i) {
    // A new fever level every 20 frames, from 0 to 5 and round again.
    if (i % 20 == 0) screen.RenderFeverAndLifeGauge(i / 20 % 6, 0.5, false);
    stage.lanes[size_t(i % 13)].State = i % 2 ? TRACK_STATE::Use : TRACK_STATE::Idle;
    screen.BeginRender();
    for (auto& note : notes) {
      stage.Place(note);
      screen.RenderNote(note, 0.5);
      screen.RenderNoteGuide(note);
      screen.RenderLongLine(note, notes.front(), 0.5, false);
    }
    auto hit = Judged(JUDGEMENT(i / 10 % 4));
    if (i % 10 == 0) {
      screen.RenderJudgement(hit, uint32_t(i), true);
      screen.RenderCoolbomb(hit, true);
      screen.RenderCardBonus(hit, i);
      screen.RenderTopView(i * 1000);
      screen.SetTopRaveBonus(i);
      screen.PlayMissShake();
    }
    screen.RenderLongCoolbomb(i % 50 < 25, 5, -1);
    screen.RenderSide(0.5);
    screen.EndRender(stage.lanes);
    stage.game.step();
  };
  int i = 0;
  // These 30 frames may allocate while buffers grow. The 570 after them are counted, and they
  // include things not met before, such as fever levels 2 to 5 and the super perfect judgement at
  // frame 30.
  for (; i < 30; ++i) frame(i);
  auto before = allocations();
  for (; i < 600; ++i) frame(i);
  EXPECT_EQ(allocations() - before, 0);
  EXPECT_TRUE(stage.game.errors().empty());
}
