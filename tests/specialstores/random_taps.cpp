// A player who touches whatever he finds in the special stores, while answers are slow. Nothing hangs, and his wallet
// is the server's.
#include <random>

#include "tests/specialstores/visits.h"

namespace {

struct RandomTaps : SpecialStores, testing::WithParamInterface<SpecialStores::Tab> {
  std::mt19937 chance{7};

  size_t one(size_t of) { return chance() % of; }
  static bool isHere(const std::string& path) {  // not what leads to other pages and scenes
    return path.starts_with("PopupRoot/") &&
           (!path.starts_with("PopupRoot/Popup_Store/") || path.find("/areas/") != path.npos);
  }
  void touchAnything() {
    std::vector<Ref<Object>> buttons;
    for (auto& button : findAll<Button>())
      if (button->object()->activeInHierarchy() && button->interactable() && isHere(button->object()->path()))
        buttons.push_back(button->object());
    if (buttons.empty()) return;
    try {
      game.tap(buttons[one(buttons.size())]);
    } catch (const std::exception&) {  // something lies over it
    }
  }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(, RandomTaps,
                         testing::Values(StorePopup::TYPE::ArtistPack, StorePopup::TYPE::MyStore,
                                         StorePopup::TYPE::BGStore),
                         [](auto& test) { return fmt::format("page{}", int(test.param)); });

TEST_P(RandomTaps, leaveEverythingInOrder) {
  ASSERT_EQ(game.answerOf(&MyStoreInfoControl::GetMyStoreInfo), 1000);
  game.server.fault("/api", "delay 300", 0);
  for (int round = 0; round < 8; round++) {
    SCOPED_TRACE(round);
    if (!game.window()) game.enter(GetParam());
    for (int i = 0; i < 25; i++) {
      touchAnything();
      game.run(0.1 + 0.1 * double(one(6)));
    }
    game.readAll("btnX");
    if (game.window() && game.tab() != GetParam()) game.show(GetParam());
  }
}
