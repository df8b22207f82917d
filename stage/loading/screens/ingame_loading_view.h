#pragma once
#include "app/players/emblem.h"
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/scenes/scene_view.h"
#include "carddata/widgets/card_view.h"
#include "music/song.h"

// The song that is about to be played.
class LoadingMusicTop : public View {
 public:
  using View::Refresh;
  void Refresh(const Song&, Difficult);

  Ref<RawImage> album;
  Ref<Label> musicName, groupName, difficult;
  Ref<Emblem> emblem;  // only in the league
  FIELDS(LoadingMusicTop, View, album, musicName, groupName, difficult, emblem)
};

// Somebody's record of the song.
class IngameLoadingRecordView : public View, public IWaitable {
 public:
  struct Params {
    std::string header;
    Shared<DownloadPath> emblemPath, profilePath;
    NickName::Params nickname;
    int32_t score = 0;
    std::string noRecord;  // in place of the score 0
    CardSmallViewParams cardParams;
  };
  using View::Refresh;
  void Refresh(const Params&);
  bool IsDone() const override;  // false while the emblem is on its way

  Ref<Label> header, score, noRecord;
  Ref<Emblem> emblem;
  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<CardSmallView> card;

  void whenCreated() override;
  FIELDS(IngameLoadingRecordView, View, header, score, noRecord, emblem, profile, nickname, card)
};

// What the player reads while a play is prepared. One of four layouts is shown.
class IngameLoadingView : public SceneView, public IWaitable {
 public:
  void ShowNormalLayout() { ShowLayout(normalBase); }
  void ShowQuarvLayout() { ShowLayout(quarvBase); }  // of the Vimbrel league
  void ShowSyncLayout(bool isTutorial);
  void ShowHiddenLayout(const Shared<DownloadPath>& image);
  void ShowMission(int32_t value);  // as GameControl::GetGoalsValue gives it

  // --- The gauge, which never goes back.
  void StartProgress();
  void UpdateProgress(float progress);
  void HideProgress();

  bool IsDone() const override;  // false while the cover is on its way

  Ref<Object> normalBase, quarvBase, syncBase, hiddenBase;
  Ref<LoadingMusicTop> normalMusicTop, quarvMusicTop;
  Ref<IngameLoadingRecordView> workdRecord, myRecord;
  Ref<Label> syncTutorial, syncCheckYour;
  Ref<RawImage> hidden;
  Ref<Image> loadingGauge;

  // --- The mission: a song to unlock, or the score of a challenge.
  Ref<Object> bottomBox, clearMissionBase, clearChallengeBase, rewardMissionBase, rewardChallengeBase;
  Ref<Label> clearHeader, clearMission, clearChallenge, clearChallengeFooter, rewardMissionHeader,
      rewardChallengeHeader;

  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(IngameLoadingView, SceneView, normalBase, quarvBase, syncBase, hiddenBase, normalMusicTop, quarvMusicTop,
         workdRecord, myRecord, syncTutorial, syncCheckYour, hidden, loadingGauge, bottomBox, clearMissionBase,
         clearChallengeBase, rewardMissionBase, rewardChallengeBase, clearHeader, clearMission, clearChallenge,
         clearChallengeFooter, rewardMissionHeader, rewardChallengeHeader)

 private:
  void ShowLayout(const Ref<Object>&);
};
