#include "ui/widgets/number_box.h"

#include "tests/support/allocations.h"
#include "tests/support/picture.h"

namespace {

// Digits 10 units wide with 2 between them, in a box of 100 units.
Ref<NumberBox> MakeBox(int slots, int commas = 0, int signs = 0) {
  auto object = picture("Box", {}, {100, 20});
  auto box = object->add<NumberBox>();
  box->alignBase = Object::create("Base", object, true);
  box->spacing = 2;
  box->sprites = object->add<SpritesComponent>();
  for (int i = 0; i < 10; ++i) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = fmt::format("{}", i);
    box->sprites->sprites.push_back(SpriteCache(sprite));
  }
  auto make = [&](std::vector<UICache>& into, int count, double width) {
    for (int i = 0; i < count; ++i) {
      auto part = picture("part", {-12.0 * i, 0}, {width, 20}, box->alignBase);
      part->setActive(false);
      into.push_back(UICache(part));
    }
  };
  make(box->elems, slots, 10);
  make(box->commas, commas, 4);
  make(box->signs, signs, 6);
  return box;
}

std::string Shown(Ref<NumberBox> box) {
  std::string digits;
  for (auto& slot : box->elems)
    if (slot.gameObject->activeSelf()) digits = slot.graphic.as<Image>()->sprite->name + digits;
  return digits;
}

int CountShown(const std::vector<UICache>& parts) {
  return int(std::ranges::count_if(parts, [](auto& part) { return part.gameObject->activeSelf(); }));
}

}  // namespace

TEST(NumberBox, digits) {
  Headless game;
  struct Case {
    int slots, fillZero;
    uint32_t value;
    std::string shown;
    uint32_t kept;
    int commas;
  } cases[] = {
      {3,  0,  0,           "0",          0,           0},
      {3,  0,  7,           "7",          7,           0},
      {3,  3,  7,           "007",        7,           0},
      {3,  9,  7,           "007",        7,           0}, // no more slots than there are
      {3,  2,  999,         "999",        999,         0},
      {3,  0,  1234,        "999",        999,         0},
      {7,  0,  1000,        "1000",       1000,        1},
      {7,  0,  1'000'000,   "1000000",    1'000'000,   2},
      {10, 0,  9'999'999,   "9999999",    9'999'999,   2},
      {10, 0,  0x80000000u, "2147483648", 0x80000000u, 3},
      {10, 12, UINT32_MAX,  "4294967295", UINT32_MAX,  3},
      {0,  3,  5,           "",           0,           0},
  };
  for (auto& c : cases) {
    auto box = MakeBox(c.slots, 3);
    box->fillZero = c.fillZero;
    box->SetValue(c.value);
    EXPECT_EQ(Shown(box), c.shown);
    EXPECT_EQ(box->Value(), c.kept);
    EXPECT_EQ(CountShown(box->commas), c.commas) << c.value;
  }
}

TEST(NumberBox, widthAndPlace) {
  Headless game;
  struct Case {
    uint32_t value;
    int sign;
    double width, left, center;
  } cases[] = {
      {5,     -1, 10,         -90, -45  },
      {25,    0,  22 + 9,     -69, -34.5},
      {12345, -1, 58 + 5,     -37, -18.5}, // with a comma that the layout lacks
      {12345, 1,  58 + 5 + 9, -28, -14  },
  };
  for (auto& c : cases) {
    auto box = MakeBox(5, 1, 2);
    box->commaSpacingAfter = 1;
    box->signPadding = 3;
    box->SetSelectedSign(c.sign);
    for (auto align : {AlignedBox::Left, AlignedBox::Center, AlignedBox::Right}) {
      box->align = align;
      box->SetValue(c.value);
      double x = align == AlignedBox::Left ? c.left : align == AlignedBox::Center ? c.center : 0;
      EXPECT_EQ(box->alignBase->anchoredPosition().x, x);
    }
    EXPECT_EQ(box->ActualWidth(), c.width);
    EXPECT_EQ(CountShown(box->signs), c.sign >= 0);
    if (c.sign >= 0)
      EXPECT_EQ(box->SelectedSignObject()->gameObject->anchoredPosition().x, -12 * (box->Count() - 1) - 3 - 10);
  }
}

TEST(NumberBox, showsOnlyWhileEnabled) {
  Headless game;
  auto box = MakeBox(3);
  box->SetValue(42);
  box->setEnabled(false);
  EXPECT_EQ(Shown(box), "");
  box->SetValue(107);
  EXPECT_EQ(Shown(box), "");
  box->setEnabled(true);
  EXPECT_EQ(Shown(box), "107");
  box->object()->setActive(false);
  box->SetValue(8);
  box->object()->setActive(true);
  EXPECT_EQ(Shown(box), "8");

  game.run(1);
  auto before = allocations();
  for (uint32_t i = 0; i < 1000; ++i) {
    box->SetValue(i);
    game.step();
  }
  EXPECT_EQ(allocations() - before, 0);
}

TEST(NoteCount, signedNumbers) {
  Headless game;
  struct Case {
    int signs;
    int32_t number;
    std::string shown;
    int sign;
  } cases[] = {
      {0, -25,       "1",          0},
      {1, -25,       "25",         1},
      {1, 25,        "25",         0},
      {1, 0,         "0",          0},
      {1, INT32_MIN, "2147483648", 1},
  };
  for (auto& c : cases) {
    auto count = Object::create("Count")->add<NoteCount>();
    count->number = MakeBox(10, 0, c.signs);
    count->Refresh(1);
    count->RefreshNegative(c.number);
    EXPECT_EQ(Shown(count->number), c.shown);
    EXPECT_EQ(CountShown(count->number->signs), c.sign);
  }
}
