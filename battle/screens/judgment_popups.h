#pragma once
#include "app/overlays/wait.h"
#include "app/popups/popup.h"
#include "battle/music_battle_control.h"
#include "battle/screens/ranking_item_view.h"

// "Custom/Popup_MusicBattle_Judgment": who has won. It can be closed when all of it was seen.
class MusicBattleJudgmentPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath, albumImage;
    NickName::Params nicknameParam;
    std::string musicTitle, score;
    std::function<void()> playJudgmentSound;
    MusicBattleResultState state{};
  };
  Ref<NickName> nickname;
  Ref<Profile> profile;
  Ref<RawImage> album;
  Ref<Label> musicText, score;
  std::vector<Ref<Object>> verdicts;  // by MusicBattleResultState
  Ref<Animation> winSweepAnim;
  float waitTime = 1;

  void OnBuild() override;
  void OnClose() override;
  FIELDS(MusicBattleJudgmentPopup, Popup, nickname, profile, album, musicText, score, verdicts, winSweepAnim, waitTime)

 private:
  TaskHandle telling_;
  Wait::Handle pause_;
  Task Tell();
};

// "Custom/Popup_MusicBattle_Reversal": the player has overtaken somebody.
class MusicBattleReversalPopup : public Popup {
 public:
  struct Params : PopupParams {
    MusicBattleRankingItemView::Params highItemParams, lowItemParams;
  };
  Ref<Animation> anim;
  Ref<MusicBattleRankingItemView> highItem, lowItem;

  void OnBuild() override;
  void OnClose() override { stop(telling_); }
  FIELDS(MusicBattleReversalPopup, Popup, anim, highItem, lowItem)

 private:
  TaskHandle telling_;
  Task Tell();
};
