#include "app/popups/notices/purchase.h"
#include "store/store_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_items.h"

namespace {

std::string shown(SignedInGame& game) {  // names and days, as the popup has them
  ViewControl::OpenMembershipPopup();
  game.run(1);
  auto scroll = Popup::Focused()->object()->find("popupBase/contentsBase/scroll")->get<ScrollView>();
  std::string text;
  for (auto& tile : scroll->content->children())
    text += fmt::format("{}: {}. ", tile->name, tile->find("textRemainDays")->get<Label>()->text);
  bool scrolls = scroll->horizontal;
  Popup::Focused()->Close();
  game.run(1);
  return text + (scrolls ? "scrolls" : "");
}

}  // namespace

TEST(Membership, daysLeft) {
  SignedInGame game;
  struct Case {
    int given;
    const char* expected;
  } cases[] = {
      {1,  "1: Days left: 30. "                                          },
      {30, "1: Days left: 30. 2: Days left: 1. "                         },
      {2,  "1: Days left: 30. 2: Days left: 1. 3: Days left: 29. scrolls"},
  };
  for (auto& c : cases) {
    UserControl::AddMembershipReward({.code = std::to_string(c.given), .product = "21", .totalCount = "30"});
    EXPECT_EQ(shown(game), c.expected);
  }
}
