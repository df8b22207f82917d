#pragma once
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"
#include "specialstores/pair_list_view.h"

// The list of backgrounds, in their own store and in the large one.
class MyLobbyBgStoreSlotView : public PairListView {
 public:
  using GetParam = std::function<MyLobbyBgStroreItem::Param(int32_t index)>;
  void SetSlot(int32_t maxCount, GetParam, std::function<void(int32_t index)> touched);  // from its start

  int32_t Count() const override { return maxCount_; }
  void Draw(const Ref<Object>& cell, int32_t index) override;
  FIELDS(MyLobbyBgStoreSlotView, PairListView)

 private:
  int32_t maxCount_ = 0;
  GetParam getParam_;
  std::function<void(int32_t)> touched_;
};
