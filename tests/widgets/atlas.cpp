/*
 * Checks how atlases are loaded, kept alive and reported when something is wrong with them. A good
 * file gives sprites that can be found by name. A faulty one still gives an atlas object, but
 * without sprites, and adds an error with the file and the line. Widgets that lack a usable atlas
 * report it themselves, with their path in the scene.
 */
#include "tests/support/resource_files.h"
#include "widgets/kit/ui_atlas.h"
#include "widgets/ui_batch_sprite_sorter.h"
#include "widgets/ui_sprite.h"

TEST(Atlas, file) {
  Headless game;
  auto atlas = Resources::load<UIAtlas>("widgets/notes");
  ASSERT_TRUE(atlas->spriteMaterial);
  EXPECT_EQ(atlas->pixelSize, 0.5);
  EXPECT_EQ(atlas->GetSprite("noteTap")->outer, (Rect{2, 2, 192, 64}));
  EXPECT_EQ(atlas->GetSprite("none"), nullptr);
  EXPECT_EQ(atlas->GetSprite(""), nullptr);

  // A weak pointer watches the atlas without holding it. Once the local pointer is gone, the
  // sprite is what keeps the atlas through unloadUnused(); after the sprite is released too, the
  // next call lets it go.
  std::weak_ptr<UIAtlas> alive = atlas;
  auto sprite = atlas->GetSprite("noteTap");
  atlas = nullptr;
  Resources::unloadUnused();
  EXPECT_FALSE(alive.expired()) << "a sprite keeps its atlas";
  sprite = nullptr;
  Resources::unloadUnused();
  EXPECT_TRUE(alive.expired());
}

TEST(Atlas, faultyFiles) {
  Headless game;
  ASSERT_TRUE(Material::create("Unlit/Transparent Colored"));  // the shaders are known before the folder changes
  // The bounds in the cases follow from this size of 64 by 32: a sprite at x 60 with a width of 5
  // would end at 65.
  auto png = Texture::create(64, 32)->png();
  std::string picture(reinterpret_cast<const char*>(png.data()), png.size());
  struct Case {
    const char *text, *error;
  } cases[] = {
      {"a outer=0,0,1,1",                                                    "1: the first line begins with: atlas"    },
      {"atlas texture=none",                                                 "1: there is no texture \"none\""         },
      {"atlas texture=p shader=Odd",                                         "1: there is no shader \"Odd\""           },
      {"atlas texture=p\na outer=60,0,5,1",                                  "2: the sprite a lies outside the texture"},
      {"atlas texture=p\na outer=0,-1,5,1",                                  "2: the sprite a lies outside the texture"},
      {"atlas texture=p coordinates=TexCoords\na outer=0,0,2,1",             "2: the sprite a lies outside the texture"},
      {"atlas texture=p\na outer=9,9,-5,1",                                  "2: the sprite a has a negative size"     },
      {"atlas texture=p\na outer=0,0,5,1\nb outer=0,0,5,1\na outer=0,0,5,1", "4: the sprite a is there twice"          },
      {"atlas texture=p\na outer=0,0,5",                                     "2: "                                     },
      {"atlas texture=p\na size=3",                                          "2: what is size=3?"                      },
      {"",                                                                   "is empty"                                },
  };
  for (auto& c : cases) {
    // The place in the table makes a name of its own for each case, such as faulty0, so that no
    // case is given the atlas of another. The folder and the ending belong to the file but not to
    // the name that is loaded.
    auto name = fmt::format("faulty{}", &c - cases), file = fmt::format("atlases/{}.atlas", name);
    ResourceFiles files{
        {file,             c.text },
        {"textures/p.png", picture}
    };
    EXPECT_TRUE(Resources::load<UIAtlas>(name)->spriteList.empty());
    // An ASSERT, because back() below must not be called on an empty list.
    ASSERT_FALSE(game.errors().empty()) << c.text;
    EXPECT_NE(game.errors().back().find(c.error), std::string::npos) << game.errors().back();
    EXPECT_NE(game.errors().back().find(file), std::string::npos) << game.errors().back();
  }
}

// Five users give four errors, in the order in which they were created. Three frames run, so the
// exact count also shows that a complaint isn't repeated in each frame. The sprite "later" has
// neither an atlas nor a sprite name and stays silent.
TEST(Atlas, aMissingOneIsToldWithItsUser) {
  Headless game;
  auto panel = Object::create("panel");
  auto user = [&](std::string_view name) { return Object::create(name, panel); };
  user("sprite")->add<UISprite>()->SetSpriteName("star");
  user("batch")->add<UIBatchSprite>()->SpriteMaxCount = 4;
  user("sorter")->add<UIBatchSpriteSorter>()->Atlas = Resources::load<UIAtlas>("none");
  // This one has an atlas but no SpriteMaxCount, so what it reports is the lack of room.
  user("no room")->add<UIBatchSprite>()->Atlas = Resources::load<UIAtlas>("widgets/notes");
  user("later")->add<UISprite>();  // gets its atlas from somebody else
  for (int i = 0; i < 3; ++i) game.step();
  ASSERT_EQ(game.errors().size(), 4u);
  for (auto [i, text] : {
           std::pair(0, "panel/sprite has no atlas"),
           {1, "panel/batch has no atlas"            },
           {2, "panel/sorter: there is no atlas none"},
           {3, "panel/no room"                       }
  })
    EXPECT_NE(game.errors()[size_t(i)].find(text), std::string::npos) << game.errors()[size_t(i)];
}
