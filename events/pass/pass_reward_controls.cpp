/*
 * Keeps the reward rows of the season passes in two lists, one for the free track and one for the
 * premium track. Open wraps each stored row in a Data object, Close empties the list, and
 * RefreshDisplayList hands out a new vector with the rows of one pass. Those vectors share the
 * Data objects, so a caller's list stays usable after a Close. Paths of icons and previews are
 * looked up only when they are asked for.
 */
#include "events/pass/pass_reward_controls.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/paths.h"
#include "data/ports.h"

namespace {

FreePassRewardControl::List freeRewards;
PremiumPassRewardControl::List premiumRewards;

const ContentControl freeControl{"FreePassRewardControl", &FreePassRewardControl::Open, &FreePassRewardControl::Close};
const ContentControl premiumControl{"PremiumPassRewardControl", &PremiumPassRewardControl::Open,
                                    &PremiumPassRewardControl::Close};

// Copies pointers, not rows, and keeps the order of `all`; a pass without rows gives an empty
// list.
template <class Data>
std::vector<Shared<Data>> OfPass(const std::vector<Shared<Data>>& all, int32_t pass) {
  std::vector<Shared<Data>> list;
  std::ranges::copy_if(all, std::back_inserter(list), [=](auto& reward) { return reward->StarPassID() == pass; });
  return list;
}

}  // namespace

void FreePassRewardControl::Open() {
  // Open may run again, and without this the rows would be appended a second time.
  Close();
  for (auto row : Storage<int16_t, FreePassRewardData>::Values()) freeRewards.push_back(std::make_shared<Data>(row));
}
void FreePassRewardControl::Close() { freeRewards.clear(); }
FreePassRewardControl::List FreePassRewardControl::RefreshDisplayList(int32_t pass) {
  return OfPass(freeRewards, pass);
}

Shared<DownloadPath> FreePassRewardControl::Data::FreePassitemIcon() const {
  return model->freePassitemIcon ? ExtraResourceControl::FindPath(*model->freePassitemIcon) : nullptr;
}

void PremiumPassRewardControl::Open() {
  Close();
  for (auto row : Storage<int16_t, PremiumPassRewardData>::Values())
    premiumRewards.push_back(std::make_shared<Data>(row));
}
void PremiumPassRewardControl::Close() { premiumRewards.clear(); }
PremiumPassRewardControl::List PremiumPassRewardControl::RefreshDisplayList(int32_t pass) {
  return OfPass(premiumRewards, pass);
}

Shared<DownloadPath> PremiumPassRewardControl::Data::PremiumPassitemIcon() const {
  return ExtraResourceControl::FindPath(model->premiumPassitemIcon);
}
Shared<DownloadPath> PremiumPassRewardControl::Data::PreviewImagPath() const {
  // A row may have no preview, so callers must be ready for null.
  if (model->previewImage.empty()) return nullptr;
  // Korean gets "koKR" and "_ko"; every other language falls back to "enUS" and "_en".
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  return AssetPathControl::ToLocaleImagePath(model->previewImage, isKorean ? "koKR" : "enUS",
                                             AssetPathControl::PATH_FOLDER_IMAGE_PREMIUMPASS_REWARD_IMAGE,
                                             std::to_string(model->code), isKorean ? "_ko" : "_en");
}
