#pragma once
#include "content/types.h"
#include "ui/list/recycling_list.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// What a tier gives, without or with the premium pass.
class StarPassTierRewardItemView : public View {
 public:
  enum class SLOT_TYPE : int32_t {
    LOCK,    // the tier isn't reached, or the premium pass not bought
    NEW,     // can be taken
    CLREAR,  // was taken
    NORMAL,
    EMPTY,  // there is no reward
  };
  struct Params {
    Shared<DownloadPath> rewardPath;
    int32_t rewardText = 0;  // how many
    SLOT_TYPE slotType = SLOT_TYPE::EMPTY;
    bool isOpen = false;       // the tier is reached
    std::string toastMessage;  // what a touch of the locked one tells; empty: nothing
  };
  void Refresh(const Params&, std::function<void()> take);
  using View::Refresh;

  void OnClick();

  Ref<Object> NORMAL, LOCK, NEW, CLREAR, EMPTY, bg_1, bg_2;
  std::vector<Ref<RawImage>> image;  // of NORMAL and CLREAR
  std::vector<Ref<Label>> text;
  FIELDS(StarPassTierRewardItemView, View, NORMAL, LOCK, NEW, CLREAR, EMPTY, bg_1, bg_2, image, text, OnClick)

 private:
  Params params_;
  std::function<void()> take_;
};

// A tier in the list.
class StarPassTierRewardCellView : public ListCell {
 public:
  Ref<Label> tierTitle, tierNumber;
  Ref<StarPassTierRewardItemView> premiumItem, freeItem;
  void RefreshCellView() override;
  FIELDS(StarPassTierRewardCellView, ListCell, tierTitle, tierNumber, premiumItem, freeItem)

 private:
  friend class StarPassTierRewardView;
  Ref<class StarPassTierRewardView> owner_;
};

// All tiers with their rewards, the one that is shown in large, and what can be done with them.
class StarPassTierRewardView : public View, public ListSource {
 public:
  struct Params {
    int16_t maxTierCount = 0, currentTier = 1;
    std::string tierTitle, tierRewardAllText, premiumPassText, freePassText, buyPassText, highlightGoodsTitle;
    Shared<DownloadPath> highlightGoodsPath;
    bool isBought = false;  // the premium pass
    bool isNew = false;     // something can be taken
    std::function<StarPassTierRewardItemView::Params(int16_t tier, bool premium)> getItem;
    std::function<void(int16_t tier, bool premium)> take;
  };
  void SetParam(const Params&);
  void SetSlot();  // begins at the player's tier
  void JumpToDataIndex(int32_t dataIndex, bool isTween);
  const Params& GetParam() const { return params_; }

  int GetNumberOfCells(RecyclingList&) override { return params_.maxTierCount; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  void whenCreated() override;

  Ref<RecyclingList> scroller;
  Ref<StarPassTierRewardCellView> cellViewPrefab;
  double space = 72;
  Ref<Label> premiumPassTitleTxt, freePassTitleTxt, highlightGoodsTitle;
  Ref<RawImage> highlightGoodsImg;
  ButtonCache passBuyBtn, receiveAllBtn;
  Ref<Object> bought, newObj;
  Ref<Label> boughtText;
  FIELDS(StarPassTierRewardView, View, scroller, cellViewPrefab, space, premiumPassTitleTxt, freePassTitleTxt,
         highlightGoodsTitle, highlightGoodsImg, passBuyBtn, receiveAllBtn, bought, newObj, boughtText)

 private:
  Params params_;
};
