// Twenty visits leave no more behind than the first.
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "specialstores/backgrounds/my_lobby_store_popup.h"
#include "specialstores/offers/popup_list_store_assist.h"
#include "tests/specialstores/visits.h"
#include "tests/support/allocations.h"
#include "tests/support/downloading_game.h"

namespace {

struct Openings : SpecialStores, testing::WithParamInterface<int> {
  void closeBy(const std::string& button) {
    game.tapOn(button);
    game.run(0.4);
  }
  void visit(Tab tab) {
    game.enter(tab);
    closeBy("Popup_Store/btnX");
  }
  void openOffers() {
    PopupListStoreAssist::Open([] {}, AttendanceType::NONE, PopupListStoreAssist::Occasion::Asked);
    game.runUntil([&] {
      if (!Popup::Focused() || LoadingIndicator::IsActive()) return false;
      closeBy("Popup_PopupListStore/btnX");
      return !Popup::Focused();
    });
  }
  void openBackgrounds() {
    MyLobbyControl::Open();
    auto params = std::make_shared<MyLobbyStorePopup::Params>();
    params->getParamCallBack = &MyLobbyAssist::StoreItemParamSetting;
    ViewControl::OpenPopup("Custom/Popup_MyLobby_Store", params);
    closeBy("Popup_MyLobby_Store/btnX");
    MyLobbyControl::Close();
  }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(, Openings, testing::Range(0, 5));

TEST_P(Openings, leaveNothingBehind) {
  ASSERT_EQ(game.answerOf(&MyStoreInfoControl::GetMyStoreInfo), 1000);
  const std::function<void()> stores[] = {
      [this] { visit(Tab::ArtistPack); }, [this] { visit(Tab::MyStore); }, [this] { visit(Tab::BGStore); },
      [this] { openOffers(); },           [this] { openBackgrounds(); },
  };
  auto& open = stores[GetParam()];
  open();
  open();  // pictures of the first visit are still fetched
  game.run(3);
  auto [filesBefore, partsBefore, texturesBefore] = DownloadingGame::held();
  for (int i = 0; i < 20; i++) open();
  game.run(3);
  auto [files, parts, textures] = DownloadingGame::held();
  EXPECT_LE(files, filesBefore);  // connections may end meanwhile
  EXPECT_EQ(parts, partsBefore);
  EXPECT_EQ(textures, texturesBefore);
}

// Only clocks run, and write a text when it changes.
TEST_F(SpecialStores, standStillWithoutAllocations) {
  ASSERT_EQ(game.answerOf(&MyStoreInfoControl::GetMyStoreInfo), 1000);
  std::erase_if(MyStoreInfoControl::DisplayData()->info->storeList,
                [](auto& goods) { return goods.cardID.has_value(); });  // some cards have a background that moves
  auto allocated = [&] {
    auto before = allocations();
    game.run(5);
    return allocations() - before;
  };
  game.run(2);
  auto most = allocated() + 100;  // each second a time is written anew
  for (auto tab : {Tab::ArtistPack, Tab::MyStore, Tab::BGStore}) {
    game.enter(tab);
    game.run(3);
    EXPECT_LE(allocated(), most) << int(tab);
    game.leave();
  }
}
