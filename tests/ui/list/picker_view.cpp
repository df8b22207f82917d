/*
 * Builds a picker by hand, gives it lists of years and checks which entry is taken at first, after
 * drags and on closing. Picker fills the view's fields while the object is inactive and activates
 * it last, so that they are set when the view wakes. Refresh with entries only prepares the list,
 * and Refresh without them opens it.
 */
#include "ui/list/picker_view.h"

#include "tests/support/picture.h"
#include "ui/ports.h"

namespace {

struct Picker {
  Headless game;
  Ref<PickerView> view;
  std::string closedWith = "open";

  Picker() {
    auto object = picture("Picker", {}, {400, 400});
    object->setActive(false);
    view = object->add<PickerView>();
    auto scroll = picture("Scroll", {}, {200, 200}, view->object());
    auto content = Object::create("Content", scroll, true);
    content->setSizeDelta({200, 0});
    content->add<ContentFitter>();
    view->layoutGroup = content->add<LayoutGroup>();
    view->scrollRect = scroll->add<PickerScroll>();
    view->scrollRect->content = content;
    auto text = [&](std::string_view name) {
      auto made = Object::create(name, view->object(), true);
      made->setSizeDelta({200, 40});
      auto label = made->add<Label>();
      // Keeps the labels from catching the drags meant for the scroll area.
      label->touchable = false;
      return label;
    };
    view->pickerItem = text("Item");
    view->pickerItem->object()->setActive(false);
    view->holderText = text("Holder");
    view->BtnOkText = text("Ok");
    object->setActive(true);
  }
  void Refresh(std::optional<std::vector<std::string>> entries, std::optional<std::string> init = {}) {
    // The callback holds this, so the Picker must stay where it is while the view can still close.
    view->Refresh(entries, [this](const std::string& text) { closedWith = text; }, init, "choose");
  }
  std::string InTheMiddle() {
    for (auto& item : view->items)
      if (std::abs(item->object()->position().y) < 0.1) return item->text;
    return "none";
  }
};

const std::vector<std::string> years{"1999", "2000", "2001", "2002", "2003"};

}  // namespace

TEST(PickerView, picks) {
  Picker picker;
  auto& [game, view, closedWith] = picker;
  std::string played;
  UIPorts::selectSound = "select";
  UIPorts::PlaySound = [&](const std::string& file) { played += file; };

  picker.Refresh(years, "2002");
  EXPECT_FALSE(view->IsShown());
  EXPECT_EQ(view->holderText->text, "2002");
  EXPECT_EQ(view->BtnOkText->text, "choose");
  picker.Refresh(years, "1999");
  EXPECT_EQ(view->items.size(), 5u);
  EXPECT_FALSE(view->IsShown());

  picker.Refresh({});
  EXPECT_TRUE(view->IsShown());
  game.run(1);
  EXPECT_EQ(picker.InTheMiddle(), "2002");
  EXPECT_EQ(view->holderText->text, "2002");

  // Entries are 40 high, so 65 is about 1.6 of them and settles on two, from 2002 to 2000.
  game.drag(screenMiddle, screenMiddle + Vec2{0, -65}, 2);
  EXPECT_EQ(view->holderText->text, "2000");  // at once: the player may press the button already
  game.run(1);
  EXPECT_EQ(picker.InTheMiddle(), "2000");
  // Far more than the list has left, so it stops at the first entry.
  game.drag(screenMiddle, screenMiddle + Vec2{0, -300}, 0.1);
  game.run(1);
  EXPECT_EQ(picker.InTheMiddle(), "1999");

  view->OnClose(1);
  EXPECT_EQ(closedWith, "1999");
  EXPECT_EQ(played, "select");
  EXPECT_FALSE(view->IsShown());
  // Closing with 0 plays no sound, so played still holds just the one.
  view->OnClose(0);
  EXPECT_EQ(played, "select");
}

TEST(PickerView, whatIsPickedAtFirst) {
  struct Case {
    std::vector<std::string> entries;
    std::optional<std::string> init;
    std::string picked;
  } cases[] = {
      {years, {},     "1999"},
      {years, "1950", "1999"},
      {{},    "1950", ""    },
  };
  // A first choice that isn't in the list, such as 1950, counts as none, and the first entry is
  // taken. An empty list gives an empty text.
  for (auto& c : cases) {
    Picker picker;
    picker.Refresh(c.entries, c.init);
    EXPECT_EQ(picker.view->holderText->text, c.picked);
  }
}
