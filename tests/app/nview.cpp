#include "app/scenes/nview.h"

#include "tests/support/test.h"

TEST(NView, hasTheTreeAndTheEventsOfAView) {
  Headless game;
  auto root = Object::create("Root")->add<NView>(), lane = Object::create("Lane")->add<NView>();
  auto note = Object::create("Note")->add<NView>();
  root->AddView("lanes", lane);
  lane->AddView("notes", note);
  EXPECT_EQ(root->Views(true), (NView::List{lane, note}));
  EXPECT_EQ(root->ViewsByTag("notes", true), NView::List{note});
  note->object()->destroyNow();
  EXPECT_EQ(root->UpdateRemovedViews(true), 1);
  EXPECT_TRUE(root->IsDoneHierarchy());

  Ref<Object> told;
  root->AddEvent(7, [&](int32_t, Ref<Object> what) { told = what; });
  EXPECT_THROW(root->AddEvent(7, {}), std::invalid_argument);
  root->DoEvent(7, lane->object());
  EXPECT_EQ(told, lane->object());
  root->DoEvent(8);
  EXPECT_TRUE(root->RemoveEvent(7));
}
