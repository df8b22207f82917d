#pragma once
#include "events/pass/screens/banner_popup.h"
#include "events/pass/screens/star_pass_popup.h"
#include "events/pass/star_pass_control.h"

// What the popups of the season pass show.
namespace PassParams {

using Pass = Shared<StarPassControl::DataInfo>;

std::string TermOf(const StarPassControl::AssetData&);          // "Dec 1 · Ends Jan 11"; without an end "Dec 1"
std::string RemainFormatOf(const StarPassControl::AssetData&);  // {0}: days, {1}: the rest; or that it has no end

struct Handlers {
  std::function<void(int16_t tier, bool premium)> take;
  std::function<void(int16_t tab)> clickTab;
  std::function<void(int32_t progressId, MissionItem::STATUS)> clickMission;
};
// Null: the pass has no missions of that tab.
Shared<StarPassPopup::Params> Of(const Pass&, int16_t missionTab, const Handlers&);

}  // namespace PassParams
