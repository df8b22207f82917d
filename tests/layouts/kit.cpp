#include "engine/draw_list.h"
#include "engine/layout_files.h"
#include "tests/support/test.h"

// What screens reach into by name.
TEST(Kit, piecesHaveTheirParts) {
  struct Case {
    std::string_view piece;
    std::vector<std::string_view> parts;
  } cases[] = {
      {"button",          {"Text"}                                                                 },
      {"button_icon",     {"Text", "icon"}                                                         },
      {"button_price",    {"Text", "Price/Icon", "Price/Text"}                                     },
      {"button_play",     {"Text", "icon"}                                                         },
      {"button_square",   {"icon"}                                                                 },
      {"row",             {"title", "text", "slot/icon", "selected"}                               },
      {"panel_header",    {"title"}                                                                },
      {"section_title",   {"title"}                                                                },
      {"round",           {"icon"}                                                                 },
      {"ribbon",          {"text"}                                                                 },
      {"countdown",       {"time"}                                                                 },
      {"badge",           {"number"}                                                               },
      {"toast",           {"icon", "label"}                                                        },
      {"tooltip",         {"text"}                                                                 },
      {"empty",           {"title", "text"}                                                        },
      {"stars",           {"star/on"}                                                              },
      {"card",            {"selected", "picture", "grade/S", "stars/star", "level"}                },
      {"card_selected",   {"selected", "picture"}                                                  },
      {"card_slot",       {}                                                                       },
      {"card_locked",     {"icon", "text"}                                                         },
      {"rank",            {"selected", "place", "medal/3", "profile/face", "name", "score"}        },
      {"folder",          {"selected", "picture", "title", "text", "count", "heart/on"}            },
      {"slot",            {"icon", "count"}                                                        },
      {"stamp",           {"text"}                                                                 },
      {"tab",             {"Text", "mark"}                                                         },
      {"tab_on",          {"Text", "mark"}                                                         },
      {"tab_side",        {"Text", "icon", "mark"}                                                 },
      {"tab_side_on",     {"Text", "icon", "mark"}                                                 },
      {"toggle",          {"Text", "mark"}                                                         },
      {"input",           {"placeholder", "label"}                                                 },
      {"dropdown",        {"Text", "options"}                                                      },
      {"check",           {"Text", "box/mark"}                                                     },
      {"radio",           {"Text", "box/mark"}                                                     },
      {"switch",          {"on", "off"}                                                            },
      {"progress",        {"text"}                                                                 },
      {"gauge",           {"fill", "text"}                                                         },
      {"scroll",          {"viewport/content"}                                                     },
      {"top_bar/counter", {"icon", "value"}                                                        },
      {"top_bar/heading", {"safe/back", "safe/title"}                                              },
      {"popup/frame",     {"popupBase/contentsBase/titleBase/title", "popupBase/contentsBase/btnX"}},
  };
  Headless game;
  for (auto& c : cases) {
    auto piece = makeTree("fragments", c.piece, "", {});
    ASSERT_TRUE(piece) << c.piece;
    for (auto part : c.parts) EXPECT_TRUE(piece->find(part)) << c.piece << " has no " << part;
  }
}

// By taps, as a player uses them, and by code.
TEST(Kit, piecesThatShowAState) {
  struct Case {
    std::string_view piece;
    std::string_view lit;  // what is seen only while it is on
  } cases[] = {
      {"tab",      "mark"    },
      {"tab_side", "mark"    },
      {"check",    "box/mark"},
      {"radio",    "box/mark"},
      {"switch",   "on"      },
  };
  Headless game;
  for (auto& c : cases) {
    auto piece = makeTree("fragments", c.piece, "", {});
    auto lit = piece->find(c.lit);
    auto isLit = [&] {
      game.run(0.2);
      return lit->activeInHierarchy() && lit->get<Image>()->drawnTint().a > 0.99f;
    };
    EXPECT_FALSE(isLit()) << c.piece;
    game.tap(piece);
    EXPECT_TRUE(isLit()) << c.piece;
    piece->get<Toggle>()->set(false);
    EXPECT_FALSE(isLit()) << c.piece;
    piece->destroyNow();
  }
  auto bar = makeTree("fragments", "progress", "", {});
  auto fill = bar->find("room/fill");
  bar->get<Slider>()->set(0.5f);
  EXPECT_NEAR(fill->rect().width, (300 - 8) / 2.0, 0.1);
  auto ring = makeTree("fragments", "gauge", "", {});
  ring->get<Slider>()->set(0.25f);
  EXPECT_FLOAT_EQ(ring->find("fill")->get<Image>()->fillAmount, 0.25f);
}

TEST(Kit, cornersStayRoundWhereThereIsLittleRoom) {
  struct Case {
    std::string_view piece;
    Vec2 size, corner;  // the corner that is drawn
  } cases[] = {
      {"button", {220, 60}, {22, 22}},
      {"button", {44, 44},  {22, 22}},
      {"button", {22, 60},  {11, 11}},
      {"row",    {300, 60}, {22, 22}},
      {"row",    {300, 22}, {11, 11}},
      {"panel",  {24, 300}, {12, 12}},
  };
  Headless game;
  auto camera = Object::create("camera")->add<Camera>();
  for (auto& c : cases) {
    auto piece = makeTree("fragments", c.piece, "", {});
    piece->setSizeDelta(c.size);
    DrawList list;
    list.begin(*camera);
    list.setObject(*piece);
    piece->get<Image>()->paint(list);
    ASSERT_GE(list.vertices().size(), 16u) << c.piece;
    auto lowerLeft = list.vertices()[0].place, upperRight = list.vertices()[2].place;
    EXPECT_NEAR(upperRight.x - lowerLeft.x, c.corner.x, 0.01) << c.piece << " of " << c.size.x << " x " << c.size.y;
    EXPECT_NEAR(upperRight.y - lowerLeft.y, c.corner.y, 0.01) << c.piece << " of " << c.size.x << " x " << c.size.y;
  }
}
