/*
 * Checks how the renderer shows notes on the track: their place and size, their picture, which one
 * covers the other, and the lights of the lanes. A test sets up notes or lane states and lets the
 * renderer act, by a direct call or within Frame. The outcome is read back from the quads of the
 * note batch, or from the alpha and visibility of a widget. Where notes are drawn, Place comes
 * before RenderNote, because it works out their positions.
 */
#include "tests/rhythm/play_stage.h"
#include "tests/widgets/stage.h"

using JUDGEMENT = Note::JUDGEMENT;

namespace {

struct Track : PlayStage {
  std::vector<DrawnQuad> DrawnNotes() const {  // from below to above
    auto& sorter = *renderer->NoteBatchSorter;
    return QuadsOf(*sorter.Panel()->FindDrawCallByMaterial(sorter.GetMaterial())->object()->get<MeshRenderer>());
  }
  // The sprite whose lower left corner the quad shows.
  std::string SpriteOf(const DrawnQuad& quad) const {
    // Quads keep their texture corner in rounded thousandths, so the sprite's corner is rounded
    // alike. The first match wins; sprites that share a rectangle can't be told apart here.
    for (auto& sprite : renderer->ObjectAtlas->spriteList) {
      Rect uv = renderer->ObjectAtlas->ToTexCoords(sprite.outer);
      if (roundEven(uv.x * 1000) == quad.u && roundEven(uv.y * 1000) == quad.v) return sprite.name.Text();
    }
    return "none";
  }
};

}  // namespace

TEST(RendererTrack, placesAndSizesOfNotes) {
  Track stage;
  auto onLine = PlayStage::NoteAt(1, 6);
  onLine.TickCali = 500;  // judged later than it is drawn
  stage.Place(onLine);
  EXPECT_EQ(onLine.Pos01, 1);
  EXPECT_LT(length(onLine.Pos2d - Vec2{0, -230}), 1e-4);
  EXPECT_EQ(onLine.Size2d, (Vec2{110, 70}));
  // The 500 ticks put the judged place at 0.5 while the drawn one is at 1. The touch area follows
  // the judged place, so the drawn position lies outside it.
  EXPECT_EQ(onLine.PosCali01, 0.5f);
  EXPECT_TRUE(onLine.TouchRect2d.contains(onLine.PosCali2d));
  EXPECT_FALSE(onLine.TouchRect2d.contains(onLine.Pos2d));

  auto coming = PlayStage::NoteAt(0.5, 0);
  stage.Place(coming);
  // 0.5 to the power of 2.5 is about 0.177, so this note is 19.4 units wide instead of 110.
  EXPECT_NEAR(coming.PosAccel01, std::pow(0.5, 2.5), 1e-6);
  EXPECT_NEAR(coming.Size2d.x, 110 * coming.PosAccel01, 1e-4);

  auto notYet = PlayStage::NoteAt(-0.02, 0);  // in sight by its tick in the chart, but drawn a bit later
  stage.Place(notYet);
  // Progress below 0 counts as 0, which holds the note at the vanishing point.
  EXPECT_EQ(notYet.Pos2d, (Vec2{0, 300}));

  stage.renderer->SetNoteScale(1.5);
  auto emblem = PlayStage::NoteAt(1);
  emblem.SpecialType = Note::SPECIAL_TYPE::Vimbrel;
  stage.Place(emblem);
  EXPECT_NEAR(emblem.RenderSize2d.x, 110 * 1.5 * 1.1, 1e-4);
}

TEST(RendererTrack, picturesOfNotes) {
  using Special = Note::SPECIAL_TYPE;
  using Item = Note::ITEM_TYPE;
  using Kind = Note::NOTE_TYPE;
  // Notes are drawn from 0.5 of the way on, so 0.49 gives none. The beat picks the frame, 00 at
  // its start and 11 just before its end. For plain and long notes the fever level picks the
  // colour: 1 is blue, 3 pink, 5 gold.
  struct Case {
    double along, beat;
    Kind kind;
    Special special;
    Item item;
    int32_t fever;
    std::string expected;  // none: it isn't drawn
  } cases[] = {
      {0.49, 0,     Kind::Default,   Special::Max,          Item::None,   1, ""           },
      {0.5,  0,     Kind::Default,   Special::Max,          Item::None,   1, "blueTap00"  },
      {1,    0.999, Kind::Default,   Special::Max,          Item::None,   1, "blueTap11"  },
      {1,    0,     Kind::LongStart, Special::Max,          Item::None,   3, "pinkStart00"},
      {1,    0,     Kind::Long,      Special::Max,          Item::None,   5, "goldLong00" },
      {1,    0.999, Kind::Default,   Special::Bomb,         Item::None,   1, "bomb11"     },
      {1,    0.999, Kind::Default,   Special::ItemLv2,      Item::Shield, 1, "item2Shield"},
      {1,    0,     Kind::Default,   Special::CollectEvent, Item::None,   4, "event00"    },
  };
  Track stage;
  for (auto& c : cases) {
    auto note = PlayStage::NoteAt(c.along);
    note.NoteType = c.kind;
    note.IsLongNote = c.kind != Kind::Default;
    note.SpecialType = c.special;
    note.ItemType = c.item;
    // The cases share one stage, so the fever level of the case before would still hold without
    // this.
    stage.renderer->RenderFeverAndLifeGauge(c.fever, 0, true);
    stage.Frame([&] {
      stage.Place(note);
      stage.renderer->RenderNote(note, c.beat);
    });
    auto drawn = stage.DrawnNotes();
    ASSERT_EQ(drawn.size(), c.expected.empty() ? 0u : 1u) << c.expected;
    if (drawn.empty()) continue;
    // Several frames show one picture.
    auto pictureOf = [&](const std::string& name) { return stage.renderer->ObjectAtlas->GetSprite(name)->outer; };
    EXPECT_EQ(pictureOf(stage.SpriteOf(drawn[0])), pictureOf(c.expected)) << c.expected;
  }
}

TEST(RendererTrack, linesLieUnderNotesAndLaterNotesUnderEarlierOnes) {
  Track stage;
  auto first = PlayStage::NoteAt(1, 6, 7), second = PlayStage::NoteAt(0.9, 6, 8);
  second.IsView = false;
  stage.Frame([&] {
    stage.Place(first);
    stage.Place(second);
    // The line is asked for last and the later note after the earlier one, so the order checked
    // below comes from sorting and not from the calls.
    stage.renderer->RenderNote(first, 0);
    stage.renderer->RenderNote(second, 0);
    stage.renderer->RenderLongLine(first, second, 0, false);
  });
  auto drawn = stage.DrawnNotes();
  ASSERT_EQ(drawn.size(), 5u);
  for (int strip = 0; strip < 3; ++strip) {
    EXPECT_EQ(drawn[size_t(strip)].color, (Color32{255, 255, 255, 51}));
    EXPECT_EQ(drawn[size_t(strip)].top, 300);  // the next point isn't in sight: up to the vanishing point
  }
  // Height falls from 300 towards the player, so the greater bottom belongs to the later note at
  // 0.9, which is drawn first.
  EXPECT_GT(drawn[3].bottom, drawn[4].bottom);
}

TEST(RendererTrack, theNearestNoteOfALaneLightsItsGuide) {
  // The note farthest along decides, whichever came first: 0.9 gives full light before or after
  // 0.5. A note past 1 puts the guide out, even with another at 0.9.
  struct Case {
    std::vector<double> accelerated;
    float alpha;  // 0: hidden
  } cases[] = {
      {{0.29},      0   },
      {{0.55},      0.5f},
      {{0.5, 0.9},  1   },
      {{0.9, 0.5},  1   },
      {{0.9, 1.01}, 0   },
  };
  Track stage;
  auto& guide = stage.renderer->Guides[4];
  for (auto& c : cases) {
    stage.renderer->Clear();
    for (double place : c.accelerated) {
      auto note = PlayStage::NoteAt(0, 4);
      // Set directly instead of through Place, so the guide sees exactly the number in the table.
      note.PosAccel01 = float(place);
      stage.renderer->RenderNoteGuide(note);
    }
    EXPECT_NEAR(guide.widget->Alpha(), c.alpha, 1e-5) << c.accelerated[0];
    EXPECT_EQ(PlayStage::IsShown(guide), c.alpha > 0) << c.accelerated[0];
  }
}

TEST(RendererTrack, aPressedLaneLightsUpAndGoesOut) {
  Track stage;
  auto& light = stage.renderer->TouchTracks[8];
  stage.lanes[8].State = TRACK_STATE::UseBegan;
  stage.Frame();
  EXPECT_EQ(light.widget->Alpha(), 1);
  stage.lanes[8].State = TRACK_STATE::End;
  stage.Frame();
  stage.lanes[8].State = TRACK_STATE::Idle;
  // The light fades rather than stops: dimmer after 0.1 s, gone after 0.4 s in all.
  stage.Run(0.1);
  EXPECT_LT(light.widget->Alpha(), 1);
  EXPECT_TRUE(PlayStage::IsShown(light));
  stage.Run(0.3);
  EXPECT_FALSE(PlayStage::IsShown(light));
  stage.Run(0.3);
  EXPECT_FALSE(PlayStage::IsShown(light));  // it isn't lit again
}

TEST(RendererTrack, flashes) {
  Track stage;
  auto& flash = stage.renderer->NoteCoolbombs[3];
  auto note = PlayStage::NoteAt(1, 3);
  note.Judge = JUDGEMENT::Miss;
  stage.renderer->RenderCoolbomb(note, true);
  EXPECT_FALSE(PlayStage::IsShown(flash));

  note.Judge = JUDGEMENT::Good;
  stage.renderer->RenderCoolbomb(note, true);
  EXPECT_TRUE(PlayStage::IsShown(flash));
  stage.Run(1);
  EXPECT_FALSE(PlayStage::IsShown(flash));

  for (int i = 0; i < 60; ++i) {  // a held lane flashes all the time
    stage.Frame([&] { stage.renderer->RenderLongCoolbomb(true, 3, -1); });
    ASSERT_TRUE(PlayStage::IsShown(flash));
    ASSERT_TRUE(PlayStage::IsShown(stage.renderer->TargetBarAnimObj));
  }
  // The bar has to vanish in the very frame that reports no hold.
  stage.Frame([&] { stage.renderer->RenderLongCoolbomb(false, -1, -1); });
  EXPECT_FALSE(PlayStage::IsShown(stage.renderer->TargetBarAnimObj));
}
