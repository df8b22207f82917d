/*
 * Holds the tables that tie JSON keys to the members of the season pass records. Each Fields()
 * builds its table at the first call, keeps it in a function-local static and returns the same
 * reference from then on, so a caller may hold on to it. The asset records name their base as a
 * template argument beside their own keys. Rewards, missions and the store product lead back to
 * their season through starPassID.
 */
#include "data/records/star_pass.h"

#include "data/marks.h"

// ITiming is a base of the struct but no template argument here, so its two dates are listed by
// hand. Without these entries this table would have no key for the start and end of the season.
const JsonFields& StarPassData::Fields() {
  static const JsonFields list = jsonFields<StarPassData, IAsset>({
      {"passMaxTier",   &StarPassData::passMaxTier  },
      {"analyticsData", &StarPassData::analyticsData},
      {"timeStartAt",   &StarPassData::timeStartAt  },
      {"timeEndAt",     &StarPassData::timeEndAt    },
      {"tierPrice",     &StarPassData::tierPrice    }
  });
  return list;
}

// The type name inside CodeOf is a plain string, so the compiler does not notice when it is
// misspelt.
const JsonFields& FreePassRewardData::Fields() {
  static const JsonFields list = jsonFields<FreePassRewardData, IAsset>({
      {"index", &FreePassRewardData::index},
      {"starPassID", &FreePassRewardData::starPassID, CodeOf("StarPassData")},
      {"freePassitemIcon", &FreePassRewardData::freePassitemIcon, IconCode()},
      {"passTier", &FreePassRewardData::passTier},
      {"freePassRewardQuantity", &FreePassRewardData::freePassRewardQuantity},
      {"passExperience", &FreePassRewardData::passExperience},
      {"passCumulativeExperience", &FreePassRewardData::passCumulativeExperience}
  });
  return list;
}

const JsonFields& PremiumPassRewardData::Fields() {
  static const JsonFields list = jsonFields<PremiumPassRewardData, IAsset>({
      {"starPassID", &PremiumPassRewardData::starPassID, CodeOf("StarPassData")},
      {"previewImage", &PremiumPassRewardData::previewImage, Url(Media::ImageByLanguage)},
      {"passTier", &PremiumPassRewardData::passTier},
      {"premiumPassQuantity", &PremiumPassRewardData::premiumPassQuantity},
      {"premiumPassitemIcon", &PremiumPassRewardData::premiumPassitemIcon, IconCode()},
      {"preview", &PremiumPassRewardData::preview}
  });
  return list;
}

// conditionCode refers to a MissionDetailData record and value is the count to reach there, so
// neither says enough without the other.
const JsonFields& PassMissionData::Fields() {
  static const JsonFields list = jsonFields<PassMissionData, IAsset>({
      {"index", &PassMissionData::index},
      {"passMissionID", &PassMissionData::passMissionID},
      {"itemName", &PassMissionData::itemName, TextCode()},
      {"itemIcon", &PassMissionData::itemIcon, IconCode()},
      {"uri", &PassMissionData::uri, AppUri()},
      {"titleLocale", &PassMissionData::titleLocale, TextCode()},
      {"descLocale", &PassMissionData::descLocale, TextCode()},
      {"starPassID", &PassMissionData::starPassID, CodeOf("StarPassData")},
      {"weeklymissionType", &PassMissionData::weeklymissionType},
      {"dailyMissionType", &PassMissionData::dailyMissionType},
      {"conditionCode", &PassMissionData::conditionCode, CodeOf("MissionDetailData")},
      {"value", &PassMissionData::value},
      {"rewardQuantity", &PassMissionData::rewardQuantity}
  });
  return list;
}

// Price, sku and selling period have their keys in the tables of the store bases, which is why
// they do not appear here.
const JsonFields& StarPassStoreData::Fields() {
  static const JsonFields list = jsonFields<StarPassStoreData, IOrderedStoreRealMoneyAsset>({
      {"passName", &StarPassStoreData::passName, TextCode()},
      {"description", &StarPassStoreData::description, TextCode()},
      {"productImage", &StarPassStoreData::productImage, Url(Media::ImageByLanguage)},
      {"currencyCode", &StarPassStoreData::currencyCode},
      {"analyticsData", &StarPassStoreData::analyticsData},
      {"starPassID", &StarPassStoreData::starPassID, CodeOf("StarPassData")}
  });
  return list;
}

const JsonFields& StarPassStateInfo::TierRewards::Fields() {
  static const JsonFields list = jsonFields<StarPassStateInfo::TierRewards>({
      {"tier",              &StarPassStateInfo::TierRewards::tier             },
      {"freePassReward",    &StarPassStateInfo::TierRewards::freePassReward   },
      {"premiumPassReward", &StarPassStateInfo::TierRewards::premiumPassReward}
  });
  return list;
}

// A state is no asset, so neither this table nor that of TierRewards names a base. The elements of
// tierRewards are described by the table of TierRewards.
const JsonFields& StarPassStateInfo::Fields() {
  static const JsonFields list = jsonFields<StarPassStateInfo>({
      {"starPassID",  &StarPassStateInfo::starPassID },
      {"tier",        &StarPassStateInfo::tier       },
      {"experience",  &StarPassStateInfo::experience },
      {"premium",     &StarPassStateInfo::premium    },
      {"createdAt",   &StarPassStateInfo::createdAt  },
      {"tierRewards", &StarPassStateInfo::tierRewards}
  });
  return list;
}
