#pragma once
#include "music/album_views.h"

// What the list of songs is made of: a cover, a folder, or a day of the Vimbrel league.

// A cover grows when it is chosen.
class ChosenCover : public View {
 public:
  Ref<Object> base, glow;  // what grows, and what shines around it

  bool IsChosen() const { return isChosen_; }
  void Choose(bool isChosen, bool isAtOnce);  // else within a fifth of a second

  FIELDS(ChosenCover, View, base, glow)

 private:
  bool isChosen_ = false;
  TaskHandle growing_;
};

class SelectMusicItemView : public ChosenCover {
 public:
  enum class EVENT : int32_t { GiveUpChallenge, FavoriteON, FavoriteOFF, Anniversary, Info };
  using Callback = std::function<void(EVENT, int16_t musicCode)>;

  struct Params {
    int16_t musicCode = -1;
    bool isSelected = false;
    bool isMission = false;    // the next song to unlock at the difficulty
    bool isChallenge = false;  // that of the challenge, with so many tries left and this score to reach
    int32_t challengeCount = 0, challengeScore = 0;
    bool isLocked = false;
    bool isPriorCleared = true;                               // the song that comes before it
    bool isContentsOn = false, isContentsAllCollect = false;  // it has pictures and videos; the player has them all
    bool isAnniversary = false;
    bool isFavorite = false;
    int32_t playCount = 0;
    AlbumItemViewParams itemParams;
    Callback callbackEvent;
  };

  Ref<AlbumItemView> album;
  Ref<Object> lockBase, missionBase, challengeBase, newlockBase, anniversary, anniversaryAnim;
  Ref<RawImage> lockAlbum;
  Ref<Label> lockName, challengeScoreText, playedCountText;
  std::vector<Ref<Object>> challengeCounts;  // a sign for each try that is left
  Ref<Button> challengeX;                    // gives up
  Ref<Object> favoriteObj, favoriteOnObj;    // the heart, and its burst
  Ref<Animation> animHeart;                  // clips: liked, not any more
  Ref<Object> detailBtnNormal, detailBtnMusicContent, collectComplete;

  using View::Refresh;
  void Refresh(const Params&);

  void OnGiveUpChallenge(), OnFavorite(), OnAnniversary(), OnInfo();
  FIELDS(SelectMusicItemView, ChosenCover, album, lockBase, missionBase, challengeBase, newlockBase, anniversary,
         anniversaryAnim, lockAlbum, lockName, challengeScoreText, playedCountText, challengeCounts, challengeX,
         favoriteObj, favoriteOnObj, animHeart, detailBtnNormal, detailBtnMusicContent, collectComplete,
         OnGiveUpChallenge, OnFavorite, OnAnniversary, OnInfo)

 private:
  int16_t musicCode_ = -1;
  bool isFavorite_ = false;
  Callback callback_;

  void Tell(EVENT) const;
};

class SelectMusicFoldingView : public View {
 public:
  enum class EVENT : int32_t { FavoriteON, FavoriteOFF };
  using Callback = std::function<void(EVENT, int32_t groupCode)>;

  struct Param {
    bool isOpened = false;
    Shared<DownloadPath> emblemPath;  // null: the folder of the locked songs
    int32_t difficult = 0;
    std::string starCount, groupName, playListHeader;
    int32_t groupCode = -1;
    bool isFavorite = false;
    int32_t playCount = 0;
    std::string allSuperPerfectStarCount;
    Callback callbackEvent;
  };

  Ref<Object> opened, locked;  // shown then
  Ref<RawImage> emblem;
  Ref<Image> star;
  std::vector<SpriteCache> starSprites;  // by difficulty
  Ref<Label> starCount, groupName, playListHeader, playCount, allSuperPerfectCount;
  Ref<Object> favorite, favoriteObj;  // the button, and its heart
  Ref<Animation> animHeart;

  using View::Refresh;
  void Refresh(const Param&);

  void OnFavorite();
  FIELDS(SelectMusicFoldingView, View, opened, locked, emblem, star, starSprites, starCount, groupName, playListHeader,
         playCount, allSuperPerfectCount, favorite, favoriteObj, animHeart, OnFavorite)

 private:
  int32_t groupCode_ = -1;
  bool isFavorite_ = false;
  Callback callback_;
};

class SelectMusicStarItemView : public ChosenCover {
 public:
  struct Params {
    bool isSelected = false;
    int16_t musicCode = -1;
    bool isShowNewMark = false;
    int32_t itemIndex = 0;    // the day, from 0
    int32_t dayInterval = 0;  // 1 and more: it is still to come
    AlbumStarItemViewParams itemParams;
  };

  Ref<Object> mark;
  Ref<AlbumStarItemView> openObj;
  Ref<AlbumLockView> lockObj;

  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(SelectMusicStarItemView, ChosenCover, mark, openObj, lockObj)

 private:
  int32_t itemIndex_ = -1;
};
