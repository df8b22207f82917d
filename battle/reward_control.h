#pragma once
#include "content/types.h"
#include "data/records/battle.h"

// What a season gives for its wins. Open with the master tables.
class MusicBattleRewardControl {
 public:
  struct Data {
    Shared<MusicBattleRewardData> model;

    int16_t SeasonCode() const { return model->seasonCode; }
    int32_t WinMin() const { return model->winMin.value_or(-1); }  // -1: no such bound
    int32_t WinMax() const { return model->winMax.value_or(-1); }
    Shared<DownloadPath> Icon(size_t place) const;  // of three; null: nothing stands there
    int32_t Quantity(size_t place) const { return model->quantity.at(place).value_or(0); }
  };
  using Rows = std::vector<Data>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static const Rows& GetCurrentRewardList();  // of the current season, the most wins first
  static void UpdateRewardList();
};
