/*
 * Checks the helper functions for objects, components, clips, assets, colours, paths and sprites,
 * mostly on small scenes built in a headless game. tree makes a hierarchy out of paths, and
 * pathsOf turns a search result back into one string, so that a single comparison covers both
 * which objects were found and in which order. Tables of cases hold the limits, and several
 * helpers are called with null as well, which they have to accept without failing.
 */
#include "ui/engine_extension.h"

#include <ranges>

#include "tests/support/resource_files.h"
#include "tests/support/test.h"
#include "ui/placement.h"
#include "ui/readable_color.h"

using namespace EngineExtension;

namespace {

Ref<Object> tree(std::initializer_list<std::string_view> paths) {  // with what lies on the way
  auto root = Object::create("Root");
  for (auto path : paths) {
    Ref<Object> above = root;
    for (auto part : std::views::split(path, '/')) {
      std::string_view name(part.begin(), part.end());
      // A part made for an earlier path is reused, so Left/Icon and Left/Text share one Left.
      auto known = above->find(name);
      above = known ? known : Object::create(name, above);
    }
  }
  return root;
}

std::string pathsOf(const std::vector<Ref<Object>>& objects) {
  std::string all;
  // The 1 drops the topmost name, turning Root/Left/Text into Left/Text.
  for (auto& object : objects) all += GetHirarchyPath(object, 1) + " ";
  return all;
}

}  // namespace

TEST(EngineExtension, hidesByMovingFarAway) {
  Headless game;
  auto object = Object::create("Panel", {}, true);
  struct Case {
    double place;
    bool isHidden;  // already there
  } cases[] = {
      {-100'000,  false},
      {0.3,       false},
      {999'999,   false},
      {1'000'000, true },
  };
  // Hiding adds 1,100,000, so even an object at -100,000 ends at 1,000,000, the place from which
  // it counts as hidden. An object that is there already is only asked about, not moved.
  for (auto& c : cases) {
    SCOPED_TRACE(c.place);
    object->setLocalPosition({c.place, c.place, 7});
    EXPECT_EQ(IsHideTransform(object), c.isHidden);
    EXPECT_EQ(IsHideTransformVer2(object), c.isHidden);
    if (c.isHidden) continue;
    // Next to 1,100,000 a value like 0.3 loses its last digits, and the many rounds show that such
    // losses don't pile up. The repeated calls, in both variants, must neither push a hidden
    // object further away nor pull a shown one past its place.
    for (int i = 0; i < 100; ++i) {
      HideTransform(object);
      HideTransformVer2(object);
      HideTransform(object);
      EXPECT_TRUE(IsHideTransform(object) && IsHideTransformVer2(object));
      EXPECT_NEAR(object->localPosition().y, c.place + 1'100'000, 1e-9);
      ShowTransform(object);
      ShowTransformVer2(object);
      ShowTransform(object);
    }
    EXPECT_TRUE(object->activeSelf());
    EXPECT_NEAR(object->localPosition().x, c.place, 1e-9);
    EXPECT_NEAR(object->localPosition().y, c.place, 1e-9);
    EXPECT_EQ(object->localPosition().z, 7);
  }
  HideTransform(nullptr);
  ShowTransform(nullptr);
  EXPECT_TRUE(IsHideTransform(nullptr));
}

TEST(EngineExtension, looksUpByNameAndPath) {
  Headless game;
  auto root = tree({"Left/Icon", "Left/Text", "Icon", "Right/Deep/Text", "Right/Text2"});
  EXPECT_EQ(GetHirarchyPath(Search(root, "Icon")), "Root/Icon");  // children before those below the first of them
  EXPECT_EQ(GetHirarchyPath(Search(root, "Deep")), "Root/Right/Deep");
  // Search compares whole names, so Tex finds neither Text nor Text2.
  EXPECT_FALSE(Search(root, "Tex"));
  EXPECT_EQ(GetHirarchyPath(SearchPartial(root, "ee")), "Root/Right/Deep");
  // The Find functions look at direct children only, which leaves out Left/Icon. Partial matches
  // mind upper and lower case: i is in Right but not in Icon.
  EXPECT_EQ(pathsOf(FindAll(root, "Icon")), "Icon ");
  EXPECT_EQ(pathsOf(FindPartialAll(root, "i")), "Right ");
  EXPECT_EQ(pathsOf(SearchAll(root, "Text")), "Left/Text Right/Deep/Text ");
  // Results come level by level, so Right/Text2 stands before Right/Deep/Text although Deep is the
  // earlier child.
  EXPECT_EQ(pathsOf(SearchPartialAll(root, "Text")), "Left/Text Right/Text2 Right/Deep/Text ");
  // Skipping more names than the path has still leaves the last one.
  EXPECT_EQ(GetHirarchyPath(FindObject(root, "Right/Deep/Text"), 9), "Text");
  // A path has to name each step exactly: Text lies one level deeper, and Text2 is another name.
  EXPECT_FALSE(FindObject(root, "Right/Text"));
  EXPECT_FALSE(FindObject(nullptr, "Right") || Search(nullptr, "Right"));
  EXPECT_TRUE(SearchAll(nullptr, "Right").empty());

  FindObject(root, "Right")->add<CanvasGroup>();
  FindObject(root, "Right/Deep")->add<CanvasGroup>();
  FindObject(root, "Left/Icon")->add<CanvasGroup>();
  auto text = FindObject(root, "Right/Deep/Text");
  // Deep and Right both lie above the text and carry the component; the outermost wins.
  EXPECT_EQ(GetComponentInParentRoot<CanvasGroup>(text)->object()->name, "Right");
  // Only the way up counts, so the group on Icon below Left isn't found.
  EXPECT_FALSE(GetComponentInParentRoot<CanvasGroup>(FindObject(root, "Left")));
  auto right = FindComponent<CanvasGroup>(root, "Right");
  ASSERT_TRUE(right);
  // Without a path the component is looked up on the starting object itself.
  EXPECT_EQ(FindComponent<CanvasGroup>(right), right);
  EXPECT_EQ(FindComponent<CanvasGroup>(right, "Deep")->object()->name, "Deep");
  EXPECT_FALSE(FindComponent<CanvasGroup>(right, "Other"));
  EXPECT_EQ(FindComponentInChildren<CanvasGroup>(root)->object()->name, "Icon");

  // Each branch is followed only down to its first match, so Deep is left out as long as Right
  // matches above it. With childrenOnly the starting object is passed over, and Deep becomes the
  // first match. An inactive Left hides the Icon below it unless inactive objects are asked for.
  auto uppermost = [&](Element from, bool childrenOnly, bool inactiveToo) {
    std::string names;
    for (auto& found : GetComponentsInFirstChildren<CanvasGroup>(from, childrenOnly, inactiveToo))
      names += found->object()->name + " ";
    return names;
  };
  EXPECT_EQ(uppermost(root, false, false), "Icon Right ");
  EXPECT_EQ(uppermost(right, false, false), "Right ");
  EXPECT_EQ(uppermost(right, true, false), "Deep ");
  FindObject(root, "Left")->setActive(false);
  EXPECT_EQ(uppermost(root, false, false), "Right ");
  EXPECT_EQ(uppermost(root, false, true), "Icon Right ");
  EXPECT_EQ(uppermost(nullptr, false, true), "");
}

namespace {

// Counts how often it is woken: not at all while it sits below an inactive object, and once at
// most however often waking is forced.
class Sleeper : public Component {
 public:
  int created = 0;
  void whenCreated() override {
    Super::whenCreated();
    ++created;
  }
  FIELDS(Sleeper, Component)
};
COMPONENT(Sleeper)

}  // namespace

TEST(EngineExtension, makesWakesAndDestroys) {
  Headless game;
  auto root = Object::create("Root");
  auto made = CreateObject<Sleeper>("Made", root,
                                    {
                                        {1, 2, 3},
                                        {2, 2, 2}
  });
  EXPECT_EQ(made->object()->path(), "Root/Made");
  EXPECT_EQ(made->object()->localPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(made->object()->localScale(), Vec3(2, 2, 2));

  auto shelf = CreateObject<CanvasGroup>("Shelf", root);
  shelf->object()->setActive(false);
  auto sleeper = shelf->object()->add<Sleeper>();
  EXPECT_EQ(sleeper->created, 0);
  ForceAwake(shelf);
  // The second call must not wake the sleeper again, and the shelf has to end up inactive as
  // before.
  ForceAwake(shelf);
  EXPECT_EQ(sleeper->created, 1);
  EXPECT_FALSE(shelf->object()->activeSelf());

  DestroyChild(root, "Made");
  // The child is gone already, so the second call finds nothing and must do no harm.
  DestroyChild(root, "Made");
  EXPECT_FALSE(made);
  Destroy(shelf);
  // Destroy takes effect with the next frame, unlike DestroyChild, so the reference stays valid
  // until the step below. After that, destroying through the dead reference has to be accepted.
  EXPECT_TRUE(shelf);
  game.step();
  EXPECT_FALSE(shelf);
  Destroy(shelf);
}

TEST(EngineExtension, playsAndStopsClipsByForce) {
  ResourceFiles files{
      {"clips/grow.clip",  "length 1\nself scale.x 0:1 1:2"},
      {"clips/other.clip", "length 1\nself scale.x 0:5 1:5"}
  };
  Headless game;
  auto object = Object::create("Box");
  auto player = object->add<Animation>();
  player->autoPlay = false;
  player->clip = Resources::load<Clip>("grow");
  auto scale = [&] { return object->localScale().x; };
  player->setEnabled(false);

  // Has to play although the component is disabled and autoPlay is off. The clip takes the scale
  // from 1 to 2 in one second, so at time t it is 1 + t.
  ForcePlay(player, true);
  EXPECT_TRUE(player->isPlaying());
  game.run(0.5);
  EXPECT_NEAR(scale(), 1.5, 0.05);
  ForcePlay(player, false);  // goes on
  EXPECT_NEAR(scale(), 1.5, 0.05);
  ForcePlay(player, true);
  EXPECT_EQ(scale(), 1);
  // A number tells where to start, here at a scale of 1.75, while a bool tells whether to start
  // over. The type of the argument picks the overload.
  ForcePlay(player, 0.75);
  EXPECT_GT(scale(), 1.7);
  player->clip = Resources::load<Clip>("other");
  ForcePlay(player, true);
  // This clip holds 5 throughout, and the value must show at once, before another frame has run.
  EXPECT_EQ(scale(), 5);

  player->clip = Resources::load<Clip>("grow");
  ForcePlay(player, 0.75);
  // With true the object goes back to the pose at the clip's start; with false, further down, it
  // stays as it was.
  ForceStop(player, true);
  EXPECT_EQ(scale(), 1);
  EXPECT_FALSE(player->enabled() || player->autoPlay);
  ForcePlay(player, 0.75);
  double before = scale();
  ForceStop(player, false);
  EXPECT_EQ(scale(), before);
  ForcePlay(nullptr, true);
  ForcePlay(nullptr, 1.0);
  ForceStop(nullptr, true);
}

TEST(EngineExtension, freesAssetsAtMostOnceASecond) {
  ResourceFiles files{
      {"clips/a.clip", "length 1"}
  };
  Headless game;
  auto loaded = [&] { return Resources::loaded<Clip>().size(); };
  DateTime start(2024, 2, 29);
  struct Case {
    std::chrono::milliseconds later;
    size_t left;
  } cases[] = {
      {std::chrono::milliseconds(0),    0},
      {std::chrono::milliseconds(500),  1},
      {std::chrono::milliseconds(1000), 1},
      {std::chrono::milliseconds(1001), 0},
      {std::chrono::milliseconds(0),    1}, // a clock that was set back
  };
  // The time is passed in, so nothing has to wait. Freeing at 0 blocks the calls at 500 and at
  // exactly 1000, and 1001 is the first that is late enough. The last row lies before that freeing
  // and is skipped as well, which leaves the clip loaded.
  for (auto& c : cases) {
    // The result isn't kept, so nothing holds on to the clip when assets are freed.
    Resources::load<Clip>("a");
    UnloadUnusedAndGC(start + c.later);
    EXPECT_EQ(loaded(), c.left) << c.later.count();
  }
}

TEST(EngineExtension, coloursFromTexts) {
  struct Case {
    std::string text;
    std::optional<Color32> color;
  } cases[] = {
      {"FF000080",   Color32{255, 0, 0, 128}     },
      {"0xff000080", Color32{255, 0, 0, 128}     },
      {"102030",     Color32{0, 0x10, 0x20, 0x30}},
      {"",           {}                          },
      {"0x",         {}                          },
      {"red",        {}                          },
      {"FF 00",      {}                          },
      {"1FFFFFFFF",  {}                          },
      {"-1",         {}                          },
  };
  // The text is read as one hexadecimal number of at most 32 bits with red in the highest byte.
  // Six digits therefore leave red at 0: 102030 gives green 0x10, blue 0x20 and alpha 0x30. Nine
  // digits don't fit.
  for (auto& c : cases) {
    SCOPED_TRACE(c.text);
    if (c.color) {
      EXPECT_EQ(ToColor32(c.text), *c.color);
      continue;
    }
    try {
      ToColor32(c.text);
      ADD_FAILURE() << "accepted";
    } catch (const std::invalid_argument& e) {
      // The message has to quote the text, even an empty one, so that the wrong value can be
      // found.
      EXPECT_NE(std::string_view(e.what()).find("\"" + c.text + "\""), std::string_view::npos);
    }
  }
}

TEST(ReadableColor, takesTheUsualOne) {
  constexpr Color32 usual{1, 2, 3, 4};
  EXPECT_EQ(ReadableColor("0x0A0B0C0D", usual, "news", 1), (Color32{10, 11, 12, 13}));
  // Where ToColor32 throws, as on an empty text or red, this returns the colour it was given.
  for (auto* text : {"", "red", "#FFFFFF"}) EXPECT_EQ(ReadableColor(text, usual, "news", 1), usual) << text;
}

TEST(EngineExtension, sizesOfTheScreen) {
  Headless game;
  game.setScreen(2000, 1000);
  game.step();
  // The screen is 2 to 1, and one side grows until the shape matches: a square doubles its width,
  // while 400 by 100 doubles its height to 200.
  EXPECT_EQ(CalcExpandAspectScale({100, 100}), Vec2(2, 1));
  EXPECT_EQ(CalcExpandAspectScale({400, 100}), Vec2(1, 2));
  EXPECT_EQ(CalcExpandAspectSize({100, 100}), Vec2(200, 100));
  EXPECT_DOUBLE_EQ(Floor(1.239, 2), 1.23);
  // Rounds down rather than towards zero, so a negative number moves away from it.
  EXPECT_DOUBLE_EQ(Floor(-1.231, 2), -1.24);
}

TEST(EngineExtension, filesThatCameWithTheGame) {
  Headless game;
  auto shipped = Paths::shipped().string(), persistent = Paths::persistent().string();
  struct Case {
    std::string path, builtIn;
  } cases[] = {
      {persistent + "/Sounds/a.bytes",     shipped + "/Sounds/a.bytes"},
      {Paths::cache().string() + "/b.png", shipped + "/b.png"         },
      {"file://" + persistent + "/b.png",  shipped + "/b.png"         },
      {shipped + "/b.png",                 shipped + "/b.png"         },
      {persistent + "2/b.png",             ""                         },
      {"/elsewhere/b.png",                 ""                         },
      {"",                                 ""                         },
  };
  // A folder counts only as a whole name: persistent with a 2 behind it begins with the same
  // letters but is another folder, and gives an empty path.
  for (auto& c : cases) EXPECT_EQ(ToBuiltInPath(c.path), c.builtIn) << c.path;
  EXPECT_EQ(ToBuiltInUrl(persistent + "/b.png"), "file://" + shipped + "/b.png");
}

TEST(EngineExtension, copiesASpritesPixels) {
  Headless game;
  auto texture = Texture::create(4, 3);
  std::vector<Color32> pixels(12);
  // Red holds the pixel's index, so the three rows begin at 0, 4 and 8 and the copied pixels can
  // be read off.
  for (size_t i = 0; i < 12; ++i) pixels[i] = {uint8_t(i), 0, 0, 255};
  texture->setPixels(pixels);
  Sprite sprite;
  sprite.name = "badge", sprite.texture = texture, sprite.rect = {1, 1, 2, 2};
  auto reds = [](const Texture& texture) {
    std::string all;
    for (auto& pixel : texture.pixels()) all += fmt::format("{} ", pixel.r);
    return all;
  };
  EXPECT_EQ(reds(*ToTexture2D(sprite)), "5 6 9 10 ");
  // The four numbers are added to x, y, width and height: {1, 1, 2, 2} becomes {1, 2, 3, 1}, a
  // single row starting at pixel 2 * 4 + 1 = 9.
  EXPECT_EQ(reds(*ToTexture2D(sprite, {0, 1, 1, -1})), "9 10 11 ");  // left stays, right +1, lower +1, upper stays
  sprite.rect = {0, 1, 4, 1};
  EXPECT_EQ(ToTexture2D(sprite), texture);
  // Column 3 plus a width of 2 reaches past the texture's 4 columns.
  sprite.rect = {3, 1, 2, 2};
  try {
    ToTexture2D(sprite);
    ADD_FAILURE() << "copied what isn't there";
  } catch (const std::runtime_error& e) {
    EXPECT_TRUE(std::string_view(e.what()).starts_with("badge, W:2, H:2, R:")) << e.what();
  }
}

TEST(EngineExtension, texturesAreUnloadedByName) {
  ResourceFiles files{
      {"textures/face.png", ""}
  };
  Headless game;
  auto picture = Texture::create(2, 2);
  auto bytes = picture->png();
  auto file = Resources::folder / "textures/face.png";
  // Puts real PNG bytes in place of the empty text. The stream is a temporary, so the file is
  // closed and complete before it is loaded.
  std::ofstream(file, std::ios::binary)
      .write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  auto shown = Resources::load<Texture>("face");
  TexturesForcedUnloading({"other"});
  EXPECT_EQ(Resources::load<Texture>("face"), shown);
  TexturesForcedUnloading({"face"});
  // The pixels go although shown still refers to the texture.
  EXPECT_TRUE(shown->pixels().empty());
  EXPECT_EQ(Resources::load<Texture>("face")->pixels().size(), 4u);  // from its file again
}

TEST(EngineExtension, placesPartByPart) {
  Headless game;
  auto parent = Object::create("Parent", {}, true), child = Object::create("Child", parent, true);
  parent->setSizeDelta({200, 200});
  child->setAnchorMin({0, 0});
  child->setAnchorMax({0, 0});
  child->setAnchoredPosition({10, 20});
  SetLocalPositionX(child, 30);  // of a layout object: from its anchor
  EXPECT_EQ(child->anchoredPosition(), Vec2(30, 20));
  SetLocalPositionYZ(child, 5, 6);
  EXPECT_EQ(child->anchoredPosition(), Vec2(30, 5));
  // The parent's lower left corner is at -100, -100 from its middle, so the anchored 30, 5 becomes
  // -70, -95.
  EXPECT_EQ(child->localPosition(), Vec3(-70, -95, 6));
  SetAnchoredPositionY(child, 8);
  SetSizeDeltaHeight(child, 40);
  EXPECT_EQ(child->anchoredPosition(), Vec2(30, 8));
  EXPECT_EQ(child->sizeDelta(), Vec2(100, 40));

  auto plain = Object::create("Plain");
  plain->setLocalPosition({1, 2, 3});
  SetLocalPositionXZ(plain, 4, 5);
  MultiplyLocalPositionXY(plain, 2, 3);
  EXPECT_EQ(plain->localPosition(), Vec3(8, 6, 5));
  MultiplyLocalScale(plain, 2);
  // A plain object has no size of its own, so the width becomes its x scale; y keeps the 2 and z
  // turns 0.
  SetWidth(plain, 7);
  EXPECT_EQ(plain->localScale(), Vec3(7, 2, 0));
  SetSize(nullptr, {1, 1});
}
