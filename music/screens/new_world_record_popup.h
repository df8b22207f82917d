#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"
#include "music/album_views.h"
#include "music/screens/reward_tiers.h"

class NewWorldRecordPopup;

// A place in the world record. It opens to show the cards that were played with.
class WorldRecordItemCellView : public ListCell {
 public:
  struct Param {
    int64_t objectID = -1;  // -1: nobody stands there yet
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname, score, updateAt;
    bool isSelect = false;       // the player's own
    bool onCardListBtn = false;  // it is open
    std::vector<CardSmallViewParams> cards;
  };

  std::vector<Ref<Object>> medals;  // of the first three
  Ref<Label> place, score, updateAt;
  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Object> selected, cardList;
  Ref<Object> person, nobody;
  std::vector<Ref<CardSmallView>> cards;

  void SetItem(const Param&, Ref<NewWorldRecordPopup>);
  void OnCardList();
  void OnUserProfile();
  FIELDS(WorldRecordItemCellView, ListCell, medals, place, score, updateAt, profile, nickname, selected, cardList,
         person, nobody, cards, OnCardList, OnUserProfile)

 private:
  int64_t objectID_ = -1;
  Ref<NewWorldRecordPopup> popup_;
};

// "Custom/Popup_MyRecord_WorldRecord": the best players of a song, a season at a time, and what the season gives.
// Whoever opens it answers its events.
class NewWorldRecordPopup : public Popup, public ListSource {
 public:
  // The first two with the shown page, the last one with the number of the player.
  enum class EVENT : int32_t { Left, Right, AllClose, Guide, UserInfo };

  struct Season {
    bool isPeriod = false;  // false: none is on
    std::string period;
    std::vector<WorldRecordItemCellView::Param> rows;
    std::string myRank, myScore;
    // What it gives: for places, or for the number of songs that the player has qualified for.
    std::vector<RewardTier> places;
    struct Achievement {
      Shared<DownloadPath> reward;
      std::string songs, available, each;
    };
    std::optional<Achievement> achievement;
  };
  struct Params : PopupParams {
    AlbumItemViewParams musicParam;
    Shared<DownloadPath> picture;
    Season season;
    int32_t page = 0, pageCount = 1;
    bool isHelpActive = false;
  };

  Ref<RawImage> backgroundImage;
  Ref<MyRecordAlbumItemView> album;
  Ref<Label> period, myRank, myScore;
  Ref<Object> availableObj, notavailableObj, rewardObj, rewardNewObj;
  Ref<RecyclingList> listScroller;
  Ref<WorldRecordItemCellView> firstPrefab, cellPrefab;  // the first place is higher
  float cellExpansionSize = 0;                           // of a place that is open
  Ref<RewardTierList> placeRewards;
  std::vector<Ref<RawImage>> rewardIcons;
  Ref<Label> songs, available;
  std::vector<Ref<Label>> each;
  Ref<Object> leftButton, rightButton, helpButton, recordListButton, rewardButton;

  void OnBuild() override;
  void ShowSeason(int32_t page, Season);
  void OpenCardList(int32_t dataIndex);  // and closes it when it is open. There is one at a time

  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int dataIndex) override;
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  void OnLeftArrow(), OnRightArrow(), AllClose(), OnHelp(), OnRewardBtn(), OnRecordListBtn();
  FIELDS(NewWorldRecordPopup, Popup, backgroundImage, album, period, myRank, myScore, availableObj, notavailableObj,
         rewardObj, rewardNewObj, listScroller, firstPrefab, cellPrefab, cellExpansionSize, placeRewards, rewardIcons,
         songs, available, each, leftButton, rightButton, helpButton, recordListButton, rewardButton, OnLeftArrow,
         OnRightArrow, AllClose, OnHelp, OnRewardBtn, OnRecordListBtn)

 private:
  Ref<WorldRecordItemCellView> PrefabOf(int dataIndex) const { return dataIndex == 0 ? firstPrefab : cellPrefab; }
  Season& ShownSeason() { return GetParam<Params>()->season; }
  bool isRewards_ = false;  // they are shown in place of the players, also of the next season
  void ShowWindow(bool isRewards);
  void ShowRewards();
};
