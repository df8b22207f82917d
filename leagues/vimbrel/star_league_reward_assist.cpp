#include "leagues/vimbrel/star_league_reward_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "leagues/reward_items.h"
#include "leagues/vimbrel/vimbrel_league_reward_control.h"
#include "ui/ui_extension.h"

// The rewards of the Vimbrel league, as a list.

namespace {

RewardItems::Params ToParams(const VimbrelLeagueRewardControl::Data& row) {
  RewardItems::Params p{.rankGradeMin = row.GradeMin(),
                        .rankGradeMax = row.GradeMax(),
                        .rankRangeMin = row.RangeMin(),
                        .rankRangeMax = row.RangeMax(),
                        .itemCount = row.GetItemCount(),
                        .rewardIconPath = {},
                        .rewardValue = {}};
  for (int32_t i = 0; i < p.itemCount; i++) {
    p.rewardIconPath.push_back(row.GetIconPath(i));
    p.rewardValue.push_back(row.GetRewardValue(i));
  }
  return p;
}

}  // namespace

class StarLeagueRewardPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t itemCount = 0;
    std::function<void(int32_t index, Ref<RewardItems>)> createItemCallback;
  };
  void OnBuild() override;

  Ref<Object> itemBase;
  Ref<RewardItems> itemType;  // is copied for each row
  FIELDS(StarLeagueRewardPopup, Popup, itemBase, itemType)

 private:
  std::vector<Ref<RewardItems>> items_;
};

COMPONENT(StarLeagueRewardPopup)
static const Layouts::For<StarLeagueRewardPopup> popup{"Prefabs/Popup/Custom/Popup_StarLeague_Reward"};

void StarLeagueRewardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  itemType->object()->setActive(false);
  for (auto& item : items_) EngineExtension::Destroy(item);  // of an opening just before
  items_.clear();
  for (int32_t i = 0; i < params->itemCount; i++) {
    auto copy = itemType->object()->clone(itemBase);
    copy->name = std::to_string(i);
    copy->setActive(true);
    items_.push_back(copy->get<RewardItems>());
    params->createItemCallback(i, items_.back());
  }
  scroller->setNormalized({0, 1});
}

void StarLeagueRewardAssist::Open(std::function<void()> closed) {
  auto params = std::make_shared<StarLeagueRewardPopup::Params>();
  params->icon = T(21700030);
  params->title = T(21700031);
  params->message = T(21700032);
  params->btnOkText = T(21700033);
  params->itemCount = VimbrelLeagueRewardControl::Count();
  params->createItemCallback = [](int32_t index, Ref<RewardItems> item) {
    if (auto row = VimbrelLeagueRewardControl::Find(int16_t(index))) item->Refresh(ToParams(*row));
  };
  ViewControl::OpenPopup("Custom/Popup_StarLeague_Reward", params, ViewControl::Telling(closed));
}
