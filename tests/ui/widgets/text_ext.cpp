#include "ui/widgets/text_ext.h"

#include "tests/support/allocations.h"

namespace {

Ref<TextExt> MakeText(double width) {
  auto object = Object::create("Text", {}, true);
  object->setSizeDelta({width, 30});
  auto text = object->add<TextExt>();
  text->showLimit = true;
  text->fontSize = 20;
  return text;
}

double Width(std::string_view text) {
  auto label = MakeText(9999);
  label->text = text;
  return label->preferredWidth();
}

}  // namespace

TEST(TextExt, cutsWhatIsTooLong) {
  Headless game;
  struct Case {
    std::string text, fits;  // what there is room for
    std::string shown;
  } cases[] = {
      {"music",                                         "music",       "music"                                   },
      {"music room",                                    "music..",     "music.."                                 },
      {"music room",                                    "m..",         "m.."                                     },
      {"music room",                                    "..",          ".."                                      },
      {"음악실로 가요",                                 "음악..",      "음악.."                                  },
      {"<color=#FF0000>음악실로 가요</color>",          "음악..",      "<color=#FF0000>음악..</color>"           },
      {"<color=red><size=20>music room</size></color>", "mus..",       "<color=red><size=20>mus..</size></color>"},
      {"<size=20><color=red>music room</color></size>", "mus..",       "<size=20><color=red>mus..</color></size>"},
      {"<b>music</b> <i>room</i>",                      "music r..",   "music r.."                               },
      {"a > b <color=red>music room</color>",           "a > b m..",   "<color=red>a > b m..</color>"            },
      {"<color= room for music",                        "<color= r..", "<color= r.."                             },
  };
  for (auto& c : cases) {
    auto text = MakeText(Width(c.fits));
    text->text = c.text;
    EXPECT_EQ(text->drawnText(), c.shown);
  }
}

TEST(TextExt, largerLettersNeedMoreRoom) {
  Headless game;
  auto text = MakeText(150);
  text->text = "<size=40>a long way to go</size>";
  EXPECT_LE(Width(text->drawnText()), 150);
}

TEST(TextExt, followsItsTextAndWidth) {
  Headless game;
  auto text = MakeText(Width("music.."));
  text->text = "music room";
  EXPECT_EQ(text->drawnText(), "music..");
  text->text = "a";
  text->text = "music hall";
  EXPECT_EQ(text->drawnText(), "music..");
  text->object()->setSizeDelta({Width("mu.."), 30});
  EXPECT_EQ(text->drawnText(), "mu..");
  text->fontSize = 10;
  EXPECT_NE(text->drawnText(), "mu..");
  text->showLimit = false;
  EXPECT_EQ(text->drawnText(), "music hall");

  text->showLimit = true;
  game.run(1);
  auto before = allocations();
  game.run(1);
  EXPECT_EQ(allocations() - before, 0);
}
