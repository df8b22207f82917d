/*
 * Checks batches of sprites, which hand out entries from a pool of fixed size and draw them
 * together. A frame begins the sorter and the batch, asks for entries and fills them, takes the
 * order from the sorter, and ends the batch with that order before the sorter. The tests follow an
 * entry through this: its corners, its part of the texture, its place in the order and the
 * vertices it writes. They also pin down what stays behind in entries and prepared rectangles when
 * a frame or an atlas changes.
 */
#include "tests/widgets/stage.h"
#include "widgets/ui_batch_poly_sprite.h"
#include "widgets/ui_batch_sprite_sorter.h"

namespace {

using Points = std::vector<std::pair<int, int>>;  // hundredths
// Whole hundredths compare exactly, where the floats of a rotation would be off by a little.
Points Hundredths(std::span<const Vec2f> points) {
  Points all;
  for (auto& p : points) all.push_back({roundEven(p.x * 100), roundEven(p.y * 100)});
  return all;
}

// The panel is declared first because the batch and the sorter are created below it, and members
// are initialised in the order of their declaration. Index 2 of the names stands for "s3", and
// index 3 for "s9", which the atlas lacks.
struct BatchStage : Stage {
  Ref<UIPanel> panel = AddPanel("panel");
  Ref<UIBatchSprite> notes = Add<UIBatchSprite>();
  Ref<UIBatchSpriteSorter> sorter = Object::create("sorter", panel->object())->add<UIBatchSpriteSorter>();

  BatchStage() {
    sorter->Atlas = atlas;
    sorter->RectangleMaxNum = 16;
    game.step();
  }
  template <class T>
  Ref<T> Add() {
    auto batch = Object::create("batch", panel->object())->add<T>();
    batch->Atlas = atlas;
    batch->SpriteMaxCount = 4;
    batch->SpriteNamePrefix = "s";
    batch->SpriteNames = {"0", "1", "3", "9"};
    return batch;
  }
  // The sprites in the order in which they are drawn.
  std::string Frame(std::initializer_list<std::pair<int, int>> ordersAndSprites) {
    sorter->BeginUpdate();
    notes->BeginUpdate();
    for (auto [order, sprite] : ordersAndSprites) {
      auto& entry = notes->RenderSprite(order);
      // Places lie 20 apart and entries are 16 wide, so neighbouring orders don't overlap.
      entry.UpdatePosition({order * 20.0, 0}, {16, 8}, UIWidget::Center);
      entry.UpdateUV(*notes, sprite);
    }
    // The order can be worked out once all entries have been asked for, and the batch needs it to
    // end its frame.
    notes->EndUpdate(sorter->UpdateRenderingOrder());
    sorter->EndUpdate();
    game.step();
    std::string drawn;
    // u counts in thousandths of the texture's width. "s3" begins at pixel 48 of 64, which is 750,
    // and 750 / 250 gives the digit 3.
    for (auto& quad : Drawn()) drawn += std::to_string(quad.u / 250);
    return drawn;
  }
};

}  // namespace

// The corners run from right top by right bottom and left bottom to left top, with y going up.
// Around the centre (10, 20) a size of 4 by 2 gives (12, 21) first; with TopLeft the same point is
// the left top corner and x reaches 14. Pivot(12) gives the same places as TopLeft.
TEST(Batch, placesOfAnEntry) {
  UIBatchSprite::DefaultSpriteCache entry;
  struct Case {
    UIWidget::Pivot pivot;
    Points expected;
  } cases[] = {
      {UIWidget::Center,      {{1200, 2100}, {1200, 1900}, {800, 1900}, {800, 2100}}  },
      {UIWidget::TopLeft,     {{1400, 2000}, {1400, 1800}, {1000, 1800}, {1000, 2000}}},
      {UIWidget::BottomRight, {{1000, 2200}, {1000, 2000}, {600, 2000}, {600, 2200}}  },
      {UIWidget::Pivot(12),   {{1400, 2000}, {1400, 1800}, {1000, 1800}, {1000, 2000}}},
  };
  for (auto& c : cases) {
    entry.UpdatePosition(10, 20, 4, 2, c.pivot);
    EXPECT_EQ(Hundredths(entry.pos), c.expected) << c.pivot;
  }
  // The turn goes around the given point: the first corner, 2 right and 1 up of it, ends 1 left
  // and 2 up, at (9, 22).
  entry.UpdatePositionAndRotation({10, 20}, {4, 2}, UIWidget::Center, Quat::degrees({0, 0, 90}));
  EXPECT_EQ(Hundredths(entry.pos), (Points{
                                       {900,  2200},
                                       {1100, 2200},
                                       {1100, 1800},
                                       {900,  1800}
  }));
}

TEST(Batch, partsOfTheTexture) {
  BatchStage stage;
  auto& notes = *stage.notes;
  // Pixels count from the top but v from the bottom: the top 8 of 32 rows become v 0.75 with a
  // height of 0.25.
  EXPECT_EQ(notes.GetSpriteUV(2), (Rect{0.75, 0.75, 0.25, 0.25}));
  // The offsets go to the left, right, top and bottom edge in that order. The columns 16 to 32
  // become 17 to 30, and the rows 0 to 8 become 3 to 4, so v begins at 1 - 4/32 = 28/32.
  EXPECT_EQ(notes.CalcSpriteUV(1, 1, -2, 3, -4), (Rect{17 / 64.0, 28 / 32.0, 13 / 64.0, 1 / 32.0}));
  for (int unknown : {-1, 3, 4}) EXPECT_EQ(notes.GetSpriteUV(unknown), Rect());  // the atlas has no "s9"

  notes.UVSets = {
      {.Index = 1, .xMinOffset = 4, .UV = {}}
  };
  // Reset() works out the rectangles of the UVSets: column 16 moved by 4 gives 20/64, and 12 of
  // the 16 columns remain.
  notes.Reset();
  Rect prepared = notes.UVSets[0].UV;
  EXPECT_EQ(prepared, (Rect{20 / 64.0, 0.75, 12 / 64.0, 0.25}));
  auto skin = MakeAtlas("skin");
  skin->spriteList[1].outer = {0, 24, 16, 8};
  // The old atlas is returned. GetSpriteUV() follows the new one at once, but a prepared UVSet
  // keeps its rectangle from before.
  EXPECT_EQ(notes.ChangeAtlas(skin), stage.atlas);
  EXPECT_EQ(notes.GetSpriteUV(1), (Rect{0, 0, 0.25, 0.25}));
  EXPECT_EQ(notes.UVSets[0].UV, prepared);
  skin->spriteMaterial->mainTexture = std::make_shared<Texture>();  // without a size
  // There is no size to divide by, so the rectangle comes back in pixels.
  EXPECT_EQ(notes.GetSpriteUV(1), (Rect{0, 24, 16, 8}));
}

// Sprites 0, 1 and 3 come with the orders 3, 1 and 2. With IsSorting the orders decide and the
// digits turn into 1, 3, 0.
TEST(Batch, orderOfEntries) {
  BatchStage stage;
  EXPECT_EQ(stage.Frame({
                {3, 0},
                {1, 1},
                {2, 2}
  }),
            "013");  // as they came
  stage.sorter->IsSorting = true;
  EXPECT_EQ(stage.Frame({
                {3, 0},
                {1, 1},
                {2, 2}
  }),
            "130");
  EXPECT_EQ(stage.Frame({}), "");
  EXPECT_FALSE(stage.sorter->IsChanged());
  stage.sorter->BeginUpdate();
  EXPECT_FALSE(stage.sorter->IsChanged());
}

// The pool has four places and doesn't grow: a fifth request in the same frame throws.
// BeginUpdate() makes the places free again.
TEST(Batch, aFullPoolHasNoEntryLeft) {
  BatchStage stage;
  EXPECT_EQ(stage.Frame({
                {1, 0},
                {2, 0},
                {3, 0},
                {4, 1}
  }),
            "0001");
  EXPECT_EQ(stage.notes->SpriteRenderCount(), 4);
  EXPECT_FALSE(stage.notes->IsAvailablePool());
  EXPECT_THROW(stage.notes->RenderSprite(5), std::overflow_error);
  stage.notes->BeginUpdate();
  // Sprite 1 was set by the entry of order 4 alone, so that old entry is handed out here with its
  // values. A user must set whatever it relies on.
  EXPECT_EQ(stage.notes->RenderSprite(5).sprIdx, 1) << "an entry stays as its last user left it";
}

// Both kinds of entries write their quads directly; that must give the same as asking for each vertex.
TEST(Batch, quadsThatShow) {
  BatchStage stage;
  // A line writes four vertices for each step from start up to count: (3 - 1) * 4 = 8. When start
  // has reached or passed count, nothing is written.
  struct Case {
    int start, count;
    size_t vertices;
  } cases[] = {
      {0, 16, 64},
      {1, 3,  8 },
      {2, 2,  0 },
      {3, 1,  0 },
  };
  auto lines = stage.Add<UIBatchPolySprite>();
  lines->UVCapacity = 3;
  lines->Reset();
  auto expectSame = [](const UIBatchSprite::IBatchSpritable& entry, size_t vertices) {
    BetterList<Vec3f> verts[2];
    BetterList<Vec2f> uvs[2];
    BetterList<Color32> cols[2];
    entry.Fill(verts[0], uvs[0], cols[0]);
    // Naming the base class switches off the virtual call, so this fills the second set by the
    // general way while the line above uses the entry's own.
    entry.UIBatchSprite::IBatchSpritable::Fill(verts[1], uvs[1], cols[1]);
    for (int i = 0; i < 2; ++i) {
      // The sizes are settled first, as the loop below reads as many items as expected from both
      // sets.
      ASSERT_EQ(size_t(verts[i].size), vertices);
      ASSERT_EQ(size_t(uvs[i].size), vertices);
      ASSERT_EQ(size_t(cols[i].size), vertices);
    }
    for (int32_t i = 0; i < int32_t(vertices); ++i) {
      EXPECT_EQ(verts[0][i].x, verts[1][i].x);
      EXPECT_EQ(verts[0][i].y, verts[1][i].y);
      EXPECT_EQ(uvs[0][i].x, uvs[1][i].x);
      EXPECT_EQ(uvs[0][i].y, uvs[1][i].y);
      EXPECT_EQ(cols[0][i], cols[1][i]);
    }
  };
  for (auto& c : cases) {
    lines->BeginUpdate();
    auto& line = lines->RenderSprite(0);
    for (size_t i = 0; i < line.pos.size(); ++i) line.pos[i] = {float(i), float(i * i)};
    for (size_t i = 0; i < line.uv.size(); ++i) line.uv[i] = {float(i) / 16, float(i) / 8};  // only four are used
    line.color = {1, 2, 3, 4};
    line.start = c.start;
    line.count = c.count;
    expectSame(line, c.vertices);
  }
  auto& note = stage.notes->RenderSprite(0);
  note.UpdatePosition(1, 2, 3, 4, UIWidget::Bottom);
  note.UpdateUV(*stage.notes, 1);
  note.UpdateColor({5, 6, 7, 8});
  expectSame(note, 4);
}
