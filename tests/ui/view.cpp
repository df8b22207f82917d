/*
 * Checks views that keep other views in lists by tag and so form a tree. Searches stay with a
 * view's own lists or go down through them. Dead views are skipped at once, but their entries wait
 * for UpdateRemovedViews. Further tests cover events by number, hiding as against switching off,
 * and waking views whose objects are inactive.
 */
#include "ui/view.h"

#include "tests/support/test.h"

namespace {

class Picture : public View, public IWaitable {
 public:
  bool isLoaded = false;
  bool IsDone() const override { return isLoaded; }
  FIELDS(Picture, View)
};
COMPONENT(Picture)

Ref<View> view(std::string_view name) { return Object::create(name)->add<View>(); }

template <class T>
std::string names(const std::vector<Ref<T>>& views) {
  // A space follows each name, so the expected strings end in one.
  std::string all;
  for (auto& view : views) all += view->object()->name + " ";
  return all;
}

// Has the number 7, to show that an enum and a plain number meet in one key.
enum class Told : int32_t { Back = 7 };

}  // namespace

TEST(View, treeOfViews) {
  Headless game;
  auto root = view("Root"), a = view("a"), b = view("b"), c = view("c");
  auto picture = Object::create("picture")->add<Picture>();
  root->AddView("cards", a);
  root->AddViews("others", {b, nullptr});
  root->AddView("cards", picture);
  b->AddView("cards", c);
  picture->AddView("hands", view("d"));

  EXPECT_EQ(names(root->Views()), "a picture b ");
  // Goes depth first: d comes right behind picture, which holds it. Lists stay together, so
  // picture comes before b though it was added later.
  EXPECT_EQ(names(root->Views(true)), "a picture d b c ");
  EXPECT_EQ(names(root->Views<Picture>(true)), "picture ");
  EXPECT_EQ(names(root->ViewsByTag("cards")), "a picture ");
  // c is found though it hangs below b, which has another tag: the tag filters the result, not the
  // way down.
  EXPECT_EQ(names(root->ViewsByTag("cards", true)), "a picture c ");
  EXPECT_EQ(names(root->ViewsByTag<Picture>("cards", true)), "picture ");
  EXPECT_EQ(names(root->ViewsByTag("hands", true)), "d ");
  EXPECT_EQ(names(root->ViewsByTag("hands")), "");
  EXPECT_TRUE(c->Views(true).empty());

  // Plain views count as done; an unloaded Picture below the root holds the root up.
  EXPECT_TRUE(b->IsDoneHierarchy());
  EXPECT_FALSE(root->IsDoneHierarchy());
  picture->isLoaded = true;
  EXPECT_TRUE(root->IsDoneHierarchy());

  c->object()->destroyNow();
  EXPECT_EQ(names(root->Views(true)), "a picture d b ");
  EXPECT_EQ(root->UpdateRemovedViews(false), 0);
  // c hangs in b's list, which the shallow call above doesn't reach. Emptied by this, the list
  // goes too.
  EXPECT_EQ(root->UpdateRemovedViews(true), 1);
  EXPECT_FALSE(b->FindViews("cards"));
  a->object()->destroyNow();
  EXPECT_EQ(root->UpdateRemovedViews(false), 1);
  EXPECT_EQ(names(*root->FindViews("cards")), "picture ");
}

TEST(View, listsByTag) {
  Headless game;
  auto root = view("Root"), a = view("a"), gone = view("gone");
  gone->object()->destroyNow();
  root->AddView("cards", gone);
  EXPECT_FALSE(root->FindViews("cards") || root->RemoveViews("cards") || root->RemoveView("cards", a));

  root->AddViews("cards", {});
  EXPECT_FALSE(root->RemoveView("cards", a));
  EXPECT_EQ(root->UpdateRemovedViews(true), 0);
  ASSERT_TRUE(root->FindViews("cards"));  // stays open

  // The reference is used after another tag's list is opened, so opening one must not move the
  // others.
  auto& cards = root->OpenList("cards");
  root->AddViews("others", {a, a});
  cards.push_back(a);
  EXPECT_EQ(names(root->Views()), "a a a ");
  // Takes out one of the two entries; the list goes with its last one.
  EXPECT_TRUE(root->RemoveView("others", a));
  EXPECT_TRUE(root->FindViews("others"));
  EXPECT_TRUE(root->RemoveView("others", a));
  EXPECT_FALSE(root->FindViews("others"));
  EXPECT_TRUE(root->RemoveViews("cards"));
  EXPECT_TRUE(root->Views(true).empty());
}

TEST(View, events) {
  Headless game;
  auto root = view("Root");
  std::string heard;
  auto hear = [&](int32_t key, const Value& argument) { heard += fmt::format("{}:{} ", key, convert<int>(argument)); };
  root->DoEvent(Told::Back, int64_t(1));
  root->BindEvent(Told::Back, hear);
  // A key takes one listener: the second is refused and the first goes on hearing.
  EXPECT_THROW(root->BindEvent(7, hear), std::invalid_argument);
  root->DoEvent(Told::Back, int64_t(2));
  root->DoEvent(7);
  EXPECT_EQ(heard, "7:2 7:0 ");
  EXPECT_TRUE(root->FindEvent(7));
  EXPECT_TRUE(root->RemoveEvent(Told::Back));
  EXPECT_FALSE(root->RemoveEvent(Told::Back) || root->FindEvent(7));
}

TEST(View, hidesWithoutSwitchingOff) {
  Headless game;
  auto panel = view("Panel");
  panel->Hide();
  // Hides aren't counted: the one Show below undoes both.
  panel->Hide();
  EXPECT_TRUE(!panel->IsShown() && panel->IsActivate());
  panel->Show();
  EXPECT_TRUE(panel->IsShown());
  panel->Inactive();
  EXPECT_TRUE(panel->IsShown() && !panel->IsActivate());
  panel->Active();
  EXPECT_TRUE(panel->IsActivate());
}

namespace {

class Diary : public View {
 public:
  // Alarm writes here too, so one string records the order of waking.
  static inline std::string written;
  void whenCreated() override {
    Super::whenCreated();
    written += object()->name + " ";
  }
  FIELDS(Diary, View)
};
COMPONENT(Diary)

class Alarm : public ForceAwakeView {
 public:
  void OnAwake() override { Diary::written += "alarm "; }
  FIELDS(Alarm, ForceAwakeView)
};
COMPONENT(Alarm)

}  // namespace

TEST(ForceAwakeView, wakesInactiveViews) {
  Headless game;
  auto root = Object::create("Root");
  root->setActive(false);
  for (auto name : {"a", "b"}) {
    auto child = Object::create(name, root);
    child->setActive(false);
    child->add<Diary>();
  }
  root->add<Alarm>();
  EXPECT_EQ(Diary::written, "");
  // Wakes Alarm, which has the inactive children created before its own OnAwake runs and leaves
  // them inactive.
  root->setActive(true);
  EXPECT_EQ(Diary::written, "a b alarm ");
  EXPECT_FALSE(root->find("a")->activeSelf());
}
