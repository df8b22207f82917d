#include "engine/core.h"
#include "tests/support/picture.h"

namespace {

struct Form {
  std::vector<std::string> changes, ends;
  Headless game;
  Ref<InputField> field;

  Form() {
    field = add("name", 100);
    field->changed.add([this](const std::string& text) { changes.push_back(text); });
    field->ended.add([this](const std::string& text) { ends.push_back(text); });
    game.step();
  }
  static Ref<InputField> add(std::string_view name, double y) {
    auto made = picture(name, {0, y}, {300, 50});
    made->setActive(false);  // until its parts are known
    auto text = Object::create("text", made, true), hint = Object::create("hint", made, true);
    for (auto& child : {text, hint}) child->setSizeDelta({280, 40});
    auto field = made->add<InputField>();
    field->label = text->add<Label>();
    field->placeholder = hint->add<Label>();
    field->label->align = Label::MiddleLeft;
    made->setActive(true);
    return field;
  }
  void press(Key key, int times = 1) {
    for (int i = 0; i < times; ++i) {
      game.press(key, true);
      game.press(key, false);
      game.step();
    }
  }
};

TEST(InputField, takesCharacters) {
  using Field = InputField;
  struct Case {
    Field::Content content;
    int limit;
    bool multiLine;
    std::string_view typed, text, drawn;
  } cases[] = {
      {Field::Standard, 0, false, "Hello, <b>you</b>",     "Hello, <b>you</b>", "Hello, <b>you</b>"},
      {Field::Standard, 4, false, "리듬게임은",            "리듬게임",          "리듬게임"         }, // characters, not bytes
      {Field::Standard, 3, false, "😀é漢",                 "😀é",               "😀é"              }, // the face counts twice
      {Field::Standard, 0, false, "a\nb\tc",               "abc",               "abc"              },
      {Field::Standard, 0, true,  "a\nb",                  "a\nb",              "a\nb"             },
      {Field::Integer,  5, false, "-1-2x3.45678",          "-1234",             "-1234"            },
      {Field::Email,    0, false, "Some one@@home..kr/한", "Someone@home.kr/",  "Someone@home.kr/" },
      {Field::Password, 6, false, "s3cr3t!",               "s3cr3t",            "******"           },
  };
  for (auto& c : cases) {
    Form form;
    form.field->content = c.content;
    form.field->limit = c.limit;
    form.field->multiLine = c.multiLine;
    form.game.tap("name");
    form.game.type(c.typed);
    EXPECT_EQ(form.field->text(), c.text) << c.typed;
    EXPECT_EQ(form.field->label->text, c.drawn) << c.typed;
    form.field->set("", false);
    form.field->set(std::string(c.typed));  // from the program, the same rules hold
    EXPECT_EQ(form.field->text(), c.text) << c.typed;
  }
}

TEST(InputField, checkRefusesAndReplaces) {
  Form form;
  form.field->check = [](std::string_view text, int place, char32_t c) -> char32_t {
    EXPECT_EQ(int(text.size()), place);
    return c == 'b' ? 0 : c == 'c' ? 'C' : c;
  };
  form.field->limit = 3;
  form.field->edit();
  form.game.type("abcde");
  EXPECT_EQ(form.field->text(), "aCd");
  EXPECT_EQ(form.changes, std::vector<std::string>{"aCd"});
}

TEST(InputField, editingKeys) {
  Form form;
  form.game.tap("name");
  form.game.type("한글ab");
  form.press(Key::Left, 2);
  form.press(Key::Backspace);
  form.game.type("국");
  form.press(Key::Delete);
  EXPECT_EQ(form.field->text(), "한국b");
  form.press(Key::Left, 9);
  form.press(Key::Backspace);
  form.press(Key::Right, 9);
  form.press(Key::Delete);
  EXPECT_EQ(form.field->text(), "한국b");
  EXPECT_TRUE(form.ends.empty());
  form.press(Key::Return);
  EXPECT_FALSE(form.field->editing());
  EXPECT_EQ(form.ends, std::vector<std::string>{"한국b"});
  form.game.type("x");
  EXPECT_EQ(form.field->text(), "한국b");
}

TEST(InputField, lettersBeingPutTogether) {
  Form form;
  form.game.tap("name");
  form.game.type("국");
  form.press(Key::Left);
  Core::feedComposition("하");
  form.game.step();
  EXPECT_EQ(form.field->text(), "국");
  EXPECT_EQ(form.field->label->text, "하국");
  Core::feedComposition("");
  form.game.type("한");
  EXPECT_EQ(form.field->text(), "한국");
  EXPECT_EQ(form.field->label->text, "한국");
  Core::feedComposition("미");
  form.game.step();
  Pointers::select({});
  EXPECT_EQ(form.field->text(), "한미국");  // what was never finished is kept
  EXPECT_EQ(form.ends, std::vector<std::string>{"한미국"});
}

TEST(InputField, aTouchElsewhereFinishesTheTextFirst) {
  Form form;
  auto button = picture("ok", {0, -100}, {100, 50})->add<Button>();
  auto other = Form::add("other", 0);
  std::string story;
  form.field->ended.add([&](const std::string& text) { story += "ended " + text; });
  button->click.add([&] { story += ", clicked with " + form.field->text(); });
  form.game.step();
  form.game.tap("name");
  EXPECT_TRUE(form.field->editing());
  Core::feedText("late");  // in the frame of the touch
  form.game.tap("ok");
  EXPECT_EQ(story, "ended late, clicked with late");

  form.game.tap("name");
  form.game.tap("other");
  EXPECT_FALSE(form.field->editing());
  EXPECT_TRUE(other->editing());
  form.game.type("x");
  EXPECT_EQ(form.field->text() + "|" + other->text(), "late|x");
  other->object()->setActive(false);
  EXPECT_FALSE(other->editing());
}

TEST(InputField, theTabKeyLeadsToTheNext) {
  Form form;
  auto password = Form::add("password", 0), hidden = Form::add("hidden", -100), covered = Form::add("covered", -200);
  auto all = Object::create("form", {}, true);
  for (auto& field : {form.field, password, hidden, covered}) field->object()->setParent(all, true);
  hidden->object()->setActive(false);
  picture("cover", {0, -200}, {400, 60});
  form.game.step();
  form.game.tap("name");
  Core::feedText("Mina");  // all of it in one frame: a quick hand, or a slow game
  Core::feedKey(Key::Tab, true, false, -1);
  Core::feedText("secret");
  form.game.step();
  EXPECT_EQ(form.field->text() + "|" + password->text(), "Mina|secret");
  EXPECT_TRUE(password->editing());
  EXPECT_EQ(form.ends, std::vector<std::string>{"Mina"});
  form.press(Key::Tab);
  EXPECT_TRUE(form.field->editing()) << "round, past those that no finger reaches";
}

TEST(InputField, textRewrittenByItsListener) {  // an e-mail address becomes lower-case
  Form form;
  form.field->changed.add([&](std::string text) {
    for (char& c : text) c = char(std::tolower(c));
    form.field->set(text);
  });
  form.game.tap("name");
  form.game.type("AB");
  form.press(Key::Left);
  form.game.type("X");
  form.game.type("Y");
  EXPECT_EQ(form.field->text(), "axyb");
}

TEST(InputField, placeholderAndCaret) {
  Form form;
  auto& field = *form.field;
  auto caret = field.object()->find("name Input Caret");
  ASSERT_TRUE(caret);
  EXPECT_EQ(caret, field.caret());
  EXPECT_TRUE(field.placeholder->enabled());
  EXPECT_FALSE(caret->activeSelf());

  form.game.tap("name");
  form.game.type("mmmm");
  EXPECT_FALSE(field.placeholder->enabled());
  EXPECT_TRUE(caret->activeSelf());
  auto bar = [&] { return caret->children()[0]->position().x - field.label->object()->position().x; };
  double end = field.label->preferredWidth() - 140;
  EXPECT_NEAR(bar(), end, 1e-6);
  caret->setAnchoredPosition({5, 0});  // a screen moves it once
  form.press(Key::Left, 4);
  EXPECT_NEAR(bar(), -140 + 5, 1e-6);
  // A touch puts it between the letters.
  Vec2 middle = screenMiddle + Vec2{-140 + (end + 140) / 2 + 2, 100};
  form.game.drag(middle, middle, 1.0 / 60);
  form.game.type("|");
  EXPECT_EQ(field.text(), "mm|mm");

  auto twin = field.object()->clone();
  twin->name = "twin";
  twin->setActive(false);
  twin->setActive(true);
  EXPECT_EQ(twin->get<InputField>()->caret(), twin->find("twin Input Caret"));
}

TEST(InputField, aLongLineShowsThePartAroundTheCaret) {
  Form form;
  form.game.tap("name");
  std::string text;
  for (char c = 'a'; c <= 'z'; ++c) text += std::string(3, c);
  form.game.type(text);
  auto& shown = form.field->label->text;
  EXPECT_TRUE(shown.ends_with("zzz") && shown.size() < text.size()) << shown;
  EXPECT_LE(form.field->label->preferredWidth(), 280);
  form.press(Key::Return);
  EXPECT_TRUE(shown.starts_with("aaa") && shown.size() < text.size()) << shown;
  EXPECT_EQ(form.field->text(), text);
}

}  // namespace
