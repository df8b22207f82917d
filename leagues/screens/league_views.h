#pragma once
#include "app/players/league_class_view.h"
#include "leagues/league_record_view.h"
#include "leagues/ranking_item.h"
#include "leagues/rules/zones.h"
#include "ui/list/recycling_list.h"

// The tabs of the league's window.

// A player of the list, beside the marker of his zone where the list shows them.
class WeeklyLeagueCellView : public ListCell {
 public:
  using OnGetParam = std::function<void(RankingItemParams&, int32_t dataIndex)>;
  using Pressed = std::function<void(Ref<Object> cell)>;

  // A cell that is used again keeps its first two functions.
  void SetItem(const OnGetParam&, LeagueZone, const Pressed&);
  void RefreshCellView() override;
  void OnPress();

  Ref<RankingItem> item;
  Ref<Object> promo, degrade, keep;
  FIELDS(WeeklyLeagueCellView, ListCell, item, promo, degrade, keep, OnPress)

 private:
  OnGetParam onGetParam_;
  Pressed pressed_;
};

// What the tabs share: a list of players, and the time that is left.
class LeagueTabView : public View, public ListSource {
 public:
  enum class EVENT : int32_t { Item, Reward };  // the first with the touched cell, which is named after its place

  struct ListParams {
    std::function<DateTime()> timeFunc;  // now
    DateTime leagueEndTime;
    int32_t count = 0, promote = 0, degrade = 0;  // rows, and how many of them rise and fall
    WeeklyLeagueCellView::OnGetParam rankingListViewRefreshHandler;
  };
  void SetData(const ListParams&);
  void SetRemainingTime(const ListParams&);  // counts down to the end, in place of what counted before
  virtual void SetScrollerCell() {}          // to where the list begins
  void OnClickRewardInfo();

  int GetNumberOfCells(RecyclingList&) override { return count_; }
  double GetCellViewSize(RecyclingList&, int) override { return cell->object()->rect().height; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;

  Ref<Label> remainingTime;
  Ref<RecyclingList> scroller;
  Ref<WeeklyLeagueCellView> cell;
  FIELDS(LeagueTabView, View, remainingTime, scroller, cell, OnClickRewardInfo)

 protected:
  virtual void EachSecond(DateTime /*now*/) {}

 private:
  int32_t count_ = 0, promote_ = 0, degrade_ = 0;
  WeeklyLeagueCellView::OnGetParam onGetParam_;
  TaskHandle counting_;
  Task CountDown(std::function<DateTime()> now, DateTime end);
};

class WeeklyLeagueView : public LeagueTabView {
 public:
  struct Params : ListParams {
    std::string monthlyAchievementHeader, monthlyAchievement;
    int32_t leagueViewClassIndex = 0;
    bool leagueViewUseLight = false;
    std::string leagueViewClassName, leagueViewClassNameHeader, rankingHeader, rewardText, totalScoreHeader;
    int32_t totalScore = 0;
    LeagueRecordView::Params recordParam;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void SetScrollerCell() override;

  Ref<LeagueRecordView> weeklyRecord;
  Ref<LeagueClassView> leagueClass;
  Ref<Label> monthlyAchievementHeader, monthlyAchievement, rankingHeader, rewardHeader, totalScoreHeader, totalScore;
  FIELDS(WeeklyLeagueView, LeagueTabView, weeklyRecord, leagueClass, monthlyAchievementHeader, monthlyAchievement,
         rankingHeader, rewardHeader, totalScoreHeader, totalScore)
};

class VimbrelLeagueView : public LeagueTabView {
 public:
  struct Params : ListParams {
    std::string rankingHeader, rankingIndex;  // the player's rank
    int32_t rankingItemIndex = 0;             // ... and his row
    bool isVimbrelLeague = false;             // the list begins there
    std::string percentileHeader, percentileIndex, totalScoreHeader, totalScoreIndex, vimbrelRankingHeader,
        rewardInfoBtnText;
    std::optional<RankingItemParams> ranking1stParam;
    LeagueRecordView::Params recordParam;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void SetScrollerCell() override;

  Ref<LeagueRecordView> vimbrelRecord;
  Ref<Label> myRankHeader, myRank, percentileHeader, percentile, totalRankingScoreHeader, totalRankingScore,
      rewardInfoText, vimbrelRankingHeader;
  Ref<RankingItem> topItem;
  FIELDS(VimbrelLeagueView, LeagueTabView, vimbrelRecord, myRankHeader, myRank, percentileHeader, percentile,
         totalRankingScoreHeader, totalRankingScore, rewardInfoText, vimbrelRankingHeader, topItem)

 private:
  int32_t rankingIndex_ = 0;
  bool isVimbrelLeague_ = false;
};
