/*
 * Declares the two popups around the search for an opponent. The first is a set of areas and
 * labels switched by one state value, which its opener passes in; texts and callbacks come in the
 * params when it is built. The second has a tip from its params and a label that starts blank.
 */
#pragma once
#include "app/popups/popup.h"
#include "ui/widgets/tip_view.h"

// "Custom/Popup_MusicBattle_Matching": an opponent is sought. Its opener moves it through its states.
class MusicBattleMatchingPopup : public Popup {
 public:
  // SetState compares these by order, from WaitServer to MatchingDone, so a new state must not be
  // put between those unless it belongs to the search.
  enum class STATE : int32_t {
    Invalid,
    WaitServer,  // the last search was a moment ago
    ConnectServer,
    Matching,
    MatchingDone,
    ReadyToCancel,  // asks whether the player is sure
    // In this state and the next, SetState shows none of the three areas.
    ReadyToCancel_BackToMatching,
    ReadyToCancel_Cancel,
    MatchingFail
  };
  struct Params : PopupParams {
    std::string matchingStartText, findingUserText, findedUserText, matchingDoneText, matchingWaitText;
    float tipDisplayTerm = 0;
    TipView::OnMessageCallback tipOnMessageCallback;
    std::string btnReadyToCancelText, matchingCancelDescText, btnBackToMatchingText, btnMatchingCancelText,
        matchingFailDescText, btnMatchingFailText;
    // All four are called without a test for empty and must be set.
    std::function<void()> onReadyToCancel, onBackToMatching, onMatchingCancel, onBack;
  };

  // At most one of these is active at a time, as SetState decides.
  Ref<Object> matchingState, matchingCancelState, matchingFailState;
  Ref<Image> matchingGauge;
  Ref<Label> matchingStartText, findingUserText, findedUserText, matchingDoneText, matchingWaitText,
      matchingCancelDescText, matchingFailDescText, matchingErrorDescText;
  Ref<TipView> tip;
  ButtonCache btnReadyToCancel, btnBackToMatching, btnMatchingCancel, btnMatchingFail;

  void SetState(STATE);
  // A share of the whole, from 0 for empty to 1 for full.
  void SetProgressBar(double value) { matchingGauge->fillAmount = float(value); }
  // Does nothing in states without a waiting text; the dots still move on.
  void UpdateText(STATE);  // the next dots behind the text of that state
  bool IsPlayingMatchingDone() const;
  // Kept apart from the params because the text can be set while the popup is open.
  void SetMatchingErrorDesc(const std::string& text) { matchingErrorDescText->text = text; }

  void OnBuild() override;
  void OnBack() override;
  void OnClickReadyToCancel(), OnClickBackToMatching(), OnClickCancel(Ref<Object>);
  FIELDS(MusicBattleMatchingPopup, Popup, matchingState, matchingCancelState, matchingFailState, matchingGauge,
         matchingStartText, findingUserText, findedUserText, matchingDoneText, matchingWaitText, matchingCancelDescText,
         matchingFailDescText, matchingErrorDescText, tip, btnReadyToCancel, btnBackToMatching, btnMatchingCancel,
         btnMatchingFail, OnClickReadyToCancel, OnClickBackToMatching, OnClickCancel)

 private:
  // Starts at 0 in OnBuild, then stays within 1 to 3.
  int32_t loadingPoint_ = 0;  // dots
};

// "Custom/Popup_MusicBattle_MatchingWait": many players want to fight now.
class MusicBattleMatchingWaitPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string tipText;
  };
  // OnBuild empties userWaitingText and takes only tipText from the params.
  Ref<Label> userWaitingText, tipText;

  void OnBuild() override;
  FIELDS(MusicBattleMatchingWaitPopup, Popup, userWaitingText, tipText)
};
