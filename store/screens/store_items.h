#pragma once
#include "store/store_item.h"
#include "ui/sprites.h"

// What the cells of some kinds of products add to the common part. The others are plain StoreItems.

class RecommendStoreItem : public StoreItem {
 public:
  using Param = RecommendStoreItemParam;
  void RefreshRemainingTime(const std::string&) override;
  void OnDetail() { Tell(RecommendDetail); }

  Ref<Object> objCompleted;  // of a running membership, and of what the player has already
  Ref<Object> countBox, timeLimitBox, remainDaysBox, pointReward;
  Ref<Label> remainDays, timeLimitHeader, timeLimit, pointRewardValue;
  Ref<Graphic> pointRewardCircle;
  FIELDS(RecommendStoreItem, StoreItem, objCompleted, countBox, timeLimitBox, remainDaysBox, pointReward, remainDays,
         timeLimitHeader, timeLimit, pointRewardValue, pointRewardCircle, OnDetail)

 protected:
  void OnRefresh() override;
};

class SpecialStoreItem : public StoreItem {
 public:
  using Param = SpecialStoreItemParam;
  void RefreshRemainingTime(const std::string&) override;
  void OnDetail() { Tell(SpecialDetail); }
  void OnUse() { Tell(SpecialUse); }

  Ref<Button> useButton;
  Ref<Object> touchLock;  // over the price of what isn't sold
  Ref<Object> itemCountBox, timeLimitBox;
  Ref<Label> itemCount, timeLimitHeader, timeLimit;
  Ref<Image> itemCountImage;
  Ref<SpritesComponent> itemCountSprites;  // none, some
  FIELDS(SpecialStoreItem, StoreItem, useButton, touchLock, itemCountBox, timeLimitBox, itemCount, timeLimitHeader,
         timeLimit, itemCountImage, itemCountSprites, OnDetail, OnUse)

 protected:
  void OnRefresh() override;
};

class FreeDiamondStoreItem : public StoreItem {
 public:
  using Param = FreeDiamondStoreItemParam;
  Ref<Label> subtitle;
  Ref<RawImage> offerwallIcon;
  FIELDS(FreeDiamondStoreItem, StoreItem, subtitle, offerwallIcon)

 protected:
  void OnRefresh() override;
};

// More room in the card inventory.
class InvenExpandStoreItem : public StoreItem {
 public:
  using Param = InvenExpandStoreItemParam;
  Ref<Object> quantityObj, priceObj, priceMaxObj;
  Ref<Label> currentQuantity, increasedQuantity, priceMax;
  FIELDS(InvenExpandStoreItem, StoreItem, quantityObj, priceObj, priceMaxObj, currentQuantity, increasedQuantity,
         priceMax)

 protected:
  void OnRefresh() override;
};
