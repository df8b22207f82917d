#include "app/popups/view_control.h"
#include "music/screens/rehearsal_popups.h"
#include "music/select_music_control.h"
#include "stage/game_control.h"
#include "tests/support/signed_in_game.h"

TEST(Rehearsal, onlyThePlayersOwnChoicesAreTold) {
  SignedInGame game;
  GameControl::SelectedRehearsalHUD.Set(1);
  std::string told;
  auto params = std::make_shared<RehearsalConfigPopup::Params>();
  auto tellAs = [&](const char* name) {
    return [&told, name](auto&&, int32_t value) { told += fmt::format("{}{} ", name, value); };
  };
  params->btnOkText = "OK";
  params->onEventDeck = tellAs("deck");
  params->onEventHUD = tellAs("hud");
  auto popup = ViewControl::OpenPopup("Custom/Popup_Rehearsal", params).as<RehearsalConfigPopup>();
  game.run(0.5);
  EXPECT_TRUE(popup->HUDView->toggles[1]->isOn());
  EXPECT_EQ(told, "");
  for (auto choice : {"DeckView/2", "DeckView/2", "HUDView/1", "SEView/2"}) {  // of the last nobody wants to hear
    game.tap(std::string("Popup_Rehearsal/") + choice);
    game.step();
  }
  EXPECT_EQ(told, "deck1 hud0 ");
  game.tap("Popup_Rehearsal/btnOk");
}

TEST(Rehearsal, theWarningStaysAwayForADay) {
  SignedInGame game;
  SelectMusicControl::Open(SelectMusicControl::OPTION::Music, Difficult::EASY);
  for (bool isChecked : {false, true}) {
    auto params = std::make_shared<PopupParams>();
    params->messageList = {"Really?", "Not today"};
    params->btnOkText = "OK";
    ViewControl::OpenPopup("Custom/Popup_Rehearsal_Caution", params);
    game.run(0.5);
    if (isChecked) game.tap("Popup_Rehearsal_Caution/dayCheck");
    game.tap("Popup_Rehearsal_Caution/btnOk");
    game.run(0.5);
    EXPECT_EQ(SelectMusicControl::RehearsalCautionSameTodayCheck(), isChecked);
  }
}
