#pragma once
#include "ar/ar_control.h"
#include "ar/screens/minigame/mini_game_view.h"

// The flows of the AR scene: its notices, and how the panels of the mini-game lead to each other.
class ARAssist {
 public:
  using Done = std::function<void()>;

  static void OpenPopup(Done completeCallback);             // what the player is about to do; however it is closed
  static void OpenUnsupportedPopup(Done completeCallback);  // that this device can't
  static void IsRewardReceived(int16_t code, std::function<void(bool)>);  // false also when the server can't be asked

  // --- The mini-game
  using View = Ref<ARMiniGameView>;
  using Row = Shared<ARControl::Data>;
  static Shared<ARMiniGameView::Param> GetParam_Minigame(View, Row);
  static Shared<ARMiniGameSubView_Info::Param> GetParam_MinigameInfo(View, Row);
  static void OnClickMinigameStart(View);
  static Shared<ARMiniGameSubView_OXQuiz::Param> GetParam_MinigameQuiz(View, Row);
  static void OnClickMinigameTrue(View view) { OnClickMinigameSelect(view, true); }
  static void OnClickMinigameFalse(View view) { OnClickMinigameSelect(view, false); }
  static void OnClickMinigameSelect(View, bool isTrueBtnClicked);
  static void RefreshQuiz(View);  // the next question, or the end
  static void OnFinishedMiniGame(View, const TrueOrFalse&);
  static Shared<ARMiniGameSubView_Result::Param> GetParam_MinigameResult(View, const TrueOrFalse&);
  static void OnClickMinigameRetry(View);
};
