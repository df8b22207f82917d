#include "app/overlays/fade.h"
#include "app/popups/popup_root.h"
#include "app/restart.h"
#include "app/system_control.h"
#include "engine/canvas.h"
#include "tests/app/popup_stage.h"
#include "tests/app/started_game.h"

using PopupsInGame = StartedGame;

TEST_F(PopupsInGame, theNextSceneIsSeen) {
  auto popup = Popup::Load("System/Popup_Notice_1Btn");
  popup->Open(PopupStage::notice());
  game.step();
  EXPECT_TRUE(SceneControl::IsHideScene());
  EXPECT_TRUE(graphicAt({568, 320})->object()->getInParents<Popup>());  // it stays in sight itself
  openScene(SCENE_TYPE::Lobby);
  EXPECT_FALSE(popup || SceneControl::IsHideScene());
}

TEST_F(PopupsInGame, opensBetweenTwoScenes) {
  Ref<Popup> popup;
  SceneControl::OpenScene(SCENE_TYPE::Lobby, {}, [&] {
    popup = Popup::Load("System/Popup_Notice_1Btn");
    popup->Open(PopupStage::notice());
  });
  game.runUntil(&IsSettled);
  ASSERT_TRUE(popup);
  game.tap("Popup_Notice_1Btn/btnOk");
  game.step();
  EXPECT_FALSE(popup->IsOpened() || SceneControl::IsHideScene());
}

TEST_F(PopupsInGame, aRestartFreesTheScreen) {
  Fade::Out({}, 5);
  game.step();
  SystemControl::Reset();
  game.runUntil([] { return !Restart::IsRestarting() && IsSettled(); });
  EXPECT_FALSE(Fade::IsActive());
}
