/*
 * Declares the screen shown before a battle: a scene view that holds two views of one kind, for
 * the player and for the opponent. Each side is filled through its own Refresh. The slide-in and
 * the check for pictures work on both sides together, and the checks change nothing, so they can
 * be polled each frame.
 */
#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/scenes/scene_view.h"
#include "carddata/widgets/card_view.h"

// One of the two players who are about to meet.
class MusicBattleLoadingUserInfoView : public View {
 public:
  struct Params {
    Shared<DownloadPath> profilePath;
    std::string nickname;
    int16_t specialUserCode = 0;
    std::string rank, rankPercentage, winText, winCount, drawText, drawCount, loseText, loseCount, cardTitleText;
    std::vector<CardSmallViewParams> cardList;
  };
  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Label> rank, rankPercentage, winText, winCount, drawText, drawCount, loseText, loseCount, cardTitleText;
  Ref<Slider> progressSlider;
  Ref<Label> progressValue;
  Ref<Animation> cardSlideInAnim;
  Ref<Object> cardListTopObj, cardListBottomObj;
  // Slots that exist beforehand. The size of the top row is the threshold: one card more than it
  // holds brings in the second row.
  std::vector<Ref<CardSmallView>> cardListTop, cardListBottom;

  using View::Refresh;
  void Refresh(const Params&);
  // Expects 0 to 1, as the text shows the value times 100.
  void SetProgressSlider(float value);
  bool CheckCardVisible() const;  // the pictures have come
  FIELDS(MusicBattleLoadingUserInfoView, View, profile, nickname, rank, rankPercentage, winText, winCount, drawText,
         drawCount, loseText, loseCount, cardTitleText, progressSlider, progressValue, cardSlideInAnim, cardListTopObj,
         cardListBottomObj, cardListTop, cardListBottom)
};

class MusicBattleLoadingView : public SceneView {
 public:
  Ref<RawImage> albumImage;
  Ref<Label> musicName, artistName, musicBattleTitle;
  Ref<MusicBattleLoadingUserInfoView> myInfo, enemyInfo;

  void PlayAnimation_CardListSlideIn();
  bool IsPlayingAnimation_CardListSlideIn() const;
  bool CheckAllCardVisible() const { return myInfo->CheckCardVisible() && enemyInfo->CheckCardVisible(); }
  FIELDS(MusicBattleLoadingView, SceneView, albumImage, musicName, artistName, musicBattleTitle, myInfo, enemyInfo)
};
