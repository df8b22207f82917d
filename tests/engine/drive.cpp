#include "engine/visible.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

namespace {

Ref<Object> add(std::string_view name, Ref<Object> parent, Vec2 at, Vec2 size = {100, 100}) {
  auto object = Object::create(name, parent, true);
  object->setAnchoredPosition(at);
  object->setSizeDelta(size);
  object->add<Image>();
  return object;
}

// Two popups; the second lies on the right half of the first.
struct Popups {
  Headless game;
  Ref<Object> first = add("First", {}, {}, {800, 400}), second = add("Second", {}, {200, 0}, {400, 400});
  std::string clicked;

  Ref<Object> addButton(std::string_view name, Ref<Object> parent, Vec2 at) {
    auto object = add(name, parent, at);
    object->add<Button>()->click.add([this, object] { clicked += object->path() + " "; });
    return object;
  }
  std::string refusal(std::string_view path) {
    try {
      game.tap(path);
    } catch (const std::exception& e) {
      return e.what();
    }
    return "";
  }
};

}  // namespace

TEST(Drive, tapFindsWhatATouchReaches) {
  Popups test;
  auto list = add("list", test.first, {-200, 0}, {300, 300});
  test.addButton("btnOk", test.first, {150, 0});  // below the second popup
  test.addButton("btnOk", test.second, {});
  test.addButton("buy", list, {-100, 0});
  test.addButton("buy", list, {100, 0});
  test.addButton("gone", test.first, {-200, 150})->setActive(false);
  test.addButton("away", test.first, {-200, 150 + 1100000});
  test.addButton("off", test.first, {-300, 150})->get<Button>()->setInteractable(false);

  EXPECT_EQ(test.refusal("btnOk"), "");
  EXPECT_EQ(test.refusal("off"), "");  // touched, without effect
  EXPECT_EQ(test.clicked, "Second/btnOk ");

  struct Case {
    const char *path, *message;
  } cases[] = {
      {"First/btnOk",  "\"First/btnOk\" is covered; a touch on First/btnOk reaches Second/btnOk"},
      {"First/buy",    "\"First/buy\" may be any of 2; First/list/buy; First/list/buy"          },
      {"gone",         "no \"gone\" is to be seen"                                              },
      {"away",         "no \"away\" is to be seen"                                              },
      {"Second/First", "no \"Second/First\" is to be seen"                                      },
  };
  for (auto& c : cases) EXPECT_EQ(test.refusal(c.path), c.message);
}

TEST(Drive, dumpTellsWhatIsToBeSeen) {
  Popups test;
  test.second->destroyNow();
  auto text = add("text", test.first, {0, 100}, {300, 40});
  text->add<Label>()->text = "two\nlines";
  test.addButton("btnOk", test.first, {0, -100})->get<Button>()->setInteractable(false);
  add("sound", test.first, {-300, 0})->add<Toggle>()->set(true);
  add("hidden", test.first, {0, 1100000});

  auto field = add("password", test.first, {300, 0});
  auto input = field->add<InputField>();
  input->content = InputField::Password;
  input->label = add("entered", field, {})->add<Label>();
  input->set("hunter2");
  test.game.step();

  EXPECT_EQ(test.game.dump(), R"(First  Image  at=0,0 size=800,400
  text  Image Label  "two\nlines"  at=0,100 size=300,40
  btnOk  Image Button  disabled  at=0,-100 size=100,100
  sound  Image Toggle  on  at=-300,0 size=100,100
  password  Image InputField  at=300,0 size=100,100
    entered  Image Label  "*"  at=300,0 size=100,100
)");
  EXPECT_EQ(test.game.dump("First/btnOk"), "btnOk  Image Button  disabled  at=0,-100 size=100,100\n");
}

TEST(Drive, tellsTextsWithoutRoom) {
  Headless game;
  struct Case {
    const char* text;
    Vec2 at, size;
    const char* fault;
  } cases[] = {
      {"OK",                 {},        {100, 40}, ""                    },
      {"two or three lines", {},        {100, 30}, "leaves its box"      },
      {"Congratulations",    {},        {100, 60}, "a word breaks"       },
      {"half outside",       {568, 0},  {200, 40}, "leaves the screen"   },
      {"half cut",           {0, -200}, {200, 40}, "leaves the mask list"},
  };
  auto list = add("list", {}, {}, {1400, 400});
  list->add<Mask>();
  auto text = Object::create("text", list, true);
  auto label = text->add<Label>();
  for (bool scrolls : {false, true}) {
    if (scrolls) list->add<ScrollView>();  // upwards: what is cut there can be brought into view
    for (auto& c : cases) {
      label->text = c.text;
      text->setAnchoredPosition(c.at);
      text->setSizeDelta(c.size);
      game.step();
      auto told = cramped();
      bool isExpected = *c.fault && !(scrolls && c.at.y != 0);
      ASSERT_EQ(told.size(), isExpected ? 1u : 0u) << c.text;
      if (isExpected) EXPECT_NE(told[0].find(c.fault), told[0].npos);
    }
  }
}

TEST(Drive, aListIsDraggedAndFlung) {
  Headless game;
  std::vector<std::string> heard;
  game.drag({100, 100}, {160, 100}, 0.05);
  EXPECT_EQ(Input::touches().size(), 1u);
  EXPECT_EQ(Input::touches()[0].phase, TouchPhase::Ended);
  EXPECT_EQ(Input::touches()[0].position, Vec2(160, 100));
  EXPECT_EQ(Input::touches()[0].delta, Vec2(20, 0));
}

TEST(Drive, eachProgramBeginsAfresh) {
  std::filesystem::path home;
  {
    Headless game;
    home = Paths::persistent().parent_path();
    game.run(1);
    EXPECT_EQ(Time::microseconds(), 1'000'000);
    Object::create("left over");
    Log::write(LogLevel::Error, "wrong");
    EXPECT_EQ(game.errors().size(), 1u);
    EXPECT_THROW(Headless(), std::logic_error);
  }
  EXPECT_FALSE(std::filesystem::exists(home));
  Headless game;
  EXPECT_EQ(game.dump(), "");
  EXPECT_TRUE(game.errors().empty());
  EXPECT_EQ(Time::microseconds(), 0);
}
