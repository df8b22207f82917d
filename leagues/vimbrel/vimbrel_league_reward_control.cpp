#include "leagues/vimbrel/vimbrel_league_reward_control.h"

#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "content/extra_resources.h"

static TableRows<int16_t, QuarvStageRewardData, VimbrelLeagueRewardControl::Data> table;
static const ContentControl control{"VimbrelLeagueRewardControl", &VimbrelLeagueRewardControl::Open,
                                    &VimbrelLeagueRewardControl::Close};

const JsonFields& VimbrelLeagueRewardControl::RewardItemInfo::Fields() {
  static const JsonFields list = jsonFields<RewardItemInfo>({
      {"p", &RewardItemInfo::id      },
      {"q", &RewardItemInfo::quantity},
      {"b", &RewardItemInfo::enable  }
  });
  return list;
}

VimbrelLeagueRewardControl::Data::Data(Shared<QuarvStageRewardData> row)
    : model(std::move(row)), rewardItemInfo(fromText<std::vector<RewardItemInfo>>(model->rewardItem)) {}

std::string VimbrelLeagueRewardControl::Data::LocaleName() const { return LocaleControl::GetString(model->localeName); }
Shared<DownloadPath> VimbrelLeagueRewardControl::Data::GetIconPath(int32_t index) const {
  auto place = size_t(index);
  return ExtraResourceControl::FindPath(place < model->iconCode.size() ? model->iconCode[place].value_or(0)
                                                                       : int16_t(0));
}
int32_t VimbrelLeagueRewardControl::Data::GetRewardValue(int32_t index) const {
  auto place = size_t(index);
  return place < model->itemValue.size() ? model->itemValue[place].value_or(0) : 0;
}

void VimbrelLeagueRewardControl::Open() { table.Open(); }
void VimbrelLeagueRewardControl::Close() { table.Close(); }
bool VimbrelLeagueRewardControl::IsOpened() { return table.IsOpened(); }
int32_t VimbrelLeagueRewardControl::Count() { return int32_t(table.All().size()); }
Shared<VimbrelLeagueRewardControl::Data> VimbrelLeagueRewardControl::Find(int16_t code) { return table.Find(code); }
