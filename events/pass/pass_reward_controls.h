#pragma once
#include "content/types.h"
#include "data/records/star_pass.h"

// What the tiers of a pass give, without and with the premium pass. Open with the master tables.

class FreePassRewardControl {
 public:
  struct Data {
    Shared<FreePassRewardData> model;
    int16_t Code() const { return model->code; }
    int16_t StarPassID() const { return model->starPassID; }
    int16_t PassTier() const { return model->passTier; }
    std::optional<int32_t> FreePassRewardQuantity() const { return model->freePassRewardQuantity; }  // none: no reward
    Shared<DownloadPath> FreePassitemIcon() const;
    int16_t PassExperience() const { return model->passExperience; }                      // to the next tier
    int16_t PassCumulativeExperience() const { return model->passCumulativeExperience; }  // at which this one begins
  };
  using List = std::vector<Shared<Data>>;
  static void Open();
  static void Close();
  static List RefreshDisplayList(int32_t starPassID);  // in the table's order
};

class PremiumPassRewardControl {
 public:
  struct Data {
    Shared<PremiumPassRewardData> model;
    int16_t Code() const { return model->code; }
    int16_t StarPassID() const { return model->starPassID; }
    int16_t PassTier() const { return model->passTier; }
    std::optional<int32_t> PremiumPassQuantity() const { return model->premiumPassQuantity; }
    Shared<DownloadPath> PremiumPassitemIcon() const;
    bool IsPreview() const { return model->preview; }  // it may be shown in large
    Shared<DownloadPath> PreviewImagPath() const;      // in the player's language
  };
  using List = std::vector<Shared<Data>>;
  static void Open();
  static void Close();
  static List RefreshDisplayList(int32_t starPassID);
};
