/*
 * Declares the music battle's home popup and the views inside it. Each view has a Params struct of
 * finished texts and a method that takes it, so the views do no lookups of their own. The two
 * lists also act as the source of their scroller and keep their data as long as it may ask for
 * rows. User actions travel outward as events, from the info view and from the popup separately,
 * and an opener has to listen to both.
 */
#pragma once
#include "app/popups/popup.h"
#include "battle/screens/ranking_item_view.h"

// The parts of the battle's own popup, and what its opener fills in. Everything is asked for anew at each refresh.

class MusicBattleInfoView : public View {
 public:
  // A new value must also be added to the list in End, which removes the handlers.
  enum class EVENT : int32_t { My, MusicList, Start, Reward };
  enum class ViewState : int32_t { My, MusicList };
  struct Params {
    bool isAvaliable = false;  // battles are fought at this hour
    std::string remainingCount;
    // Used only while isAvaliable is false. With DateNone or DateLast there is no countdown on the
    // start button.
    DateTime nextOpenDateTime = DateNone;
    std::string period;
    DateTime seasonEndTime = DateNone;
    std::string playtimeTitle, playtime;
    // Read once a frame by each countdown, so it must be set, cheap, and valid until End.
    std::function<DateTime()> timeFunc;
    std::function<void()> timeEnd;  // the next hour of play has come
  };
  // A tab made of two objects, of which SetSelected shows exactly one.
  struct Button {
    Ref<Object> normal, selected;
    Ref<Label> text;
    void SetSelected(bool isSelect) const {
      normal->setActive(!isSelect);
      selected->setActive(isSelect);
    }
    GROUP_FIELDS(Button, normal, selected, text)
  };

  ButtonCache btnStart, btnReward;
  Ref<Object> startLight;
  // Shows the remaining count while battles are open, and otherwise the time until they open.
  Ref<Label> btnStartText;
  Button btnMy, btnMusicList;
  Ref<Label> period, seasonRemaining, playTitle, playTime;

  using View::Refresh;
  void Refresh(const Params&);
  // Marks the tab only; SetInfoView of the popup switches the contents as well.
  void RefreshButton(ViewState);
  void End();  // its popup is closed, and may be opened again by somebody else
  void OnMy(), OnMusicList(), OnStart(), OnReward();
  FIELDS(MusicBattleInfoView, View, btnStart, btnReward, startLight, btnStartText, btnMy, btnMusicList, period,
         seasonRemaining, playTitle, playTime, OnMy, OnMusicList, OnStart, OnReward)

 private:
  // Held so that Refresh and End can stop the running tasks, which write into the labels of this
  // view.
  TaskHandle startCountdown_, seasonCountdown_;
};

class MusicBattleRankingView : public View, public ListSource {
 public:
  struct Params {
    std::string globalTitle;
    std::vector<MusicBattleRankingItemView::Params> paramsList;
  };
  Ref<Label> globalTitle;
  Ref<RecyclingList> scroller;
  // Handed to the list's TakeCell as the model for the rows.
  Ref<MusicBattleRankingItemView> cell;
  float space = 60, firstSpace = 88;  // heights of the rows

  void SetData(Params);
  int GetNumberOfCells(RecyclingList&) override { return int(params_.paramsList.size()); }
  // The first row is taller: three rows take 88 + 60 + 60 = 208 with the default values.
  double GetCellViewSize(RecyclingList&, int dataIndex) override { return dataIndex == 0 ? firstSpace : space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  FIELDS(MusicBattleRankingView, View, globalTitle, scroller, cell, space, firstSpace)

 private:
  // A copy of its own, since the scroller asks for rows long after SetData has returned.
  Params params_;
};

// A song, in the list of the season and in that of the download.
class MusicBattleMusicItemView : public ListCell {
 public:
  struct Params {
    Shared<DownloadPath> albumPath;
    std::string artist, title;
  };
  Ref<RawImage> albumImage;
  Ref<Label> artist, title;
  void Refresh(const Params&);
  FIELDS(MusicBattleMusicItemView, ListCell, albumImage, artist, title)
};

class MusicBattleMusicListView : public View, public ListSource {
 public:
  using Songs = std::vector<MusicBattleMusicItemView::Params>;
  Ref<RecyclingList> scroller;
  Ref<MusicBattleMusicItemView> cell;

  void SetData(Songs);
  int GetNumberOfCells(RecyclingList&) override { return int(songs_.size()); }
  // All songs have the height of the model cell, so a change of its layout needs no number changed
  // here.
  double GetCellViewSize(RecyclingList&, int) override { return cell->object()->rect().height; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  FIELDS(MusicBattleMusicListView, View, scroller, cell)

 private:
  // Must not change without a Reload, or the scroller could ask for an index that is gone.
  Songs songs_;
};

class MusicBattleMyView : public View {
 public:
  struct Params {
    Shared<DownloadPath> profile;
    std::string nickname, rank, rate, winTitle, drawTitle, loseTitle, win, draw, lose;
  };
  Ref<Profile> profile;
  Ref<Label> nickname, rank, rate, winTitle, drawTitle, loseTitle, win, draw, lose;
  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(MusicBattleMyView, View, profile, nickname, rank, rate, winTitle, drawTitle, loseTitle, win, draw, lose)
};

// "Custom/Popup_MusicBattle": the home of the live battle. Whoever opens it answers its events and those of its info
// view.
class MusicBattlePopup : public Popup {
 public:
  enum class EVENT : int32_t { Help, Headphone, RhythmPoint, Diamond, Mic, ArenaCoin, QuarvCoin, PayMore, MoreCancel };
  struct Params : PopupParams {
    // Functions rather than values, so that a popup which stays open can get new data. This one
    // and the next three must be set; the two callbacks after them may be empty.
    std::function<MusicBattleInfoView::Params()> infoParam;
    std::function<MusicBattleRankingView::Params()> rankingParam;
    std::function<MusicBattleMusicListView::Songs()> musicListParam;
    std::function<MusicBattleMyView::Params()> myParam;
    std::function<void(Ref<MusicBattlePopup>)> callbackRefreshTop;
    // Called both for the step back and for the close button, before the base class acts.
    std::function<void(Ref<MusicBattlePopup>)> lobbyOpenCallback;  // the player leaves it
    std::string subTitle, myInfoText, musicListText, rewardText, startText, maxText;
    bool isHelpButton = false;
  };

  Ref<Label> subTitle, headphone, hdRemainingTime, rhythmPoint, diamond, headphoneMax;
  // RemainingTimeBase holds the time to the next headphone and is hidden while they are full.
  Ref<Object> RemainingTimeBase, helpButton;
  Ref<MusicBattleInfoView> infoView;
  Ref<MusicBattleRankingView> rankingView;
  Ref<MusicBattleMyView> myView;
  Ref<MusicBattleMusicListView> musicListView;
  // Further balances, in an area of their own. The battle shows neither it nor its button: it takes none of them.
  Ref<Object> payMoreOpenBtn, payMoreOpenAreaObj, cancelArea, micObj, arenaCoinObj, quarvCoinObj;
  Ref<Label> micText, micMax, arenacoinText, quarvCoin;

  void OnBuild() override;
  void OnRefresh() override;
  // Stops the countdowns and drops the event handlers; otherwise the tasks would go on writing
  // into a closed popup.
  void OnClose() override { infoView->End(); }
  void OnBack() override;
  bool OnClickOverride(Ref<Object>) override;
  void ShowAgain();  // after HidePopupBase
  // Only passes the popup to callbackRefreshTop, if there is one. The balances themselves come
  // back through the three methods below.
  void RefreshTop();
  // In these three, maxValue limits the number shown and is not shown itself.
  void RefreshHeadPhone(int32_t value, int32_t maxValue);
  void RefreshRhythmPoint(int32_t value, int32_t maxValue);
  void RefreshDiamond(int32_t value, int32_t maxValue);
  void SetInfoView(MusicBattleInfoView::ViewState);
  // Applies isPayOpened_ to the objects; it does not turn the flag.
  void SwitchPayMore();

  void OnHelp(), OnHeadphone(), OnRhythmPoint(), OnDiamond(), OnMic(), OnArenaCoin(), OnQuarvCoin();
  void OnPayMore(), OnMoreCancel();
  void eachFrame() override;
  FIELDS(MusicBattlePopup, Popup, subTitle, headphone, hdRemainingTime, rhythmPoint, diamond, headphoneMax,
         RemainingTimeBase, helpButton, infoView, rankingView, myView, musicListView, payMoreOpenBtn,
         payMoreOpenAreaObj, cancelArea, micObj, arenaCoinObj, quarvCoinObj, micText, micMax, arenacoinText, quarvCoin,
         OnHelp, OnHeadphone, OnRhythmPoint, OnDiamond, OnMic, OnArenaCoin, OnQuarvCoin, OnPayMore, OnMoreCancel)

 private:
  bool isPayOpened_ = false;
  // Shared by the buttons that lead elsewhere: sends the event, then folds the area of further
  // balances.
  void CloseAndTell(EVENT);
  // When eachFrame last did its work, for the pause of 100 ms between updates.
  DateTime lastTime_ = DateNone;
};
