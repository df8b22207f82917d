#include "wallet/sharing/share_picture.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/texts/locale.h"
#include "net/key_vault.h"
#include "net/time_control.h"
#include "wallet/sharing/quarv_share_control.h"
#include "wallet/sharing/share_hashtag_control.h"

namespace {

constexpr int32_t isSaved = 40103731;
constexpr auto nobodyWaits = [](const ShareResult&) {};

// "RS_20240131_06_05_09"
std::string FileName(DateTime now) {
  return fmt::format("{}_{:04}{:02}{:02}_{:02}_{:02}_{:02}", KeyVault::ETCInfo().shortProjectName, now.Year(),
                     now.Month(), now.Day(), (now.Hour() + 11) % 12 + 1, now.Minute(), now.Second());
}

std::string TextOfCampaign() {
  return ShareHashtagControl::FindCurrentHashtag() + "\n" + ShareHashtagControl::FindCurrentMarketLink();
}

void Save(const Shared<Texture>& picture, bool isPortrait) {
  QuarvShareControl::SaveImage(picture, FileName(TimeControl::CurrentTime()), [isPortrait](const ShareResult& result) {
    LoadingIndicator::Complete();
    if (!result.error)
      Toast::Active(LocaleControl::GetString(isSaved), Toast::Touchable, Toast::ShowTime, {}, isPortrait);
  });
}

}  // namespace

void SharePicture(ShareWay way, const Shared<Texture>& picture, bool isPortrait) {
  if (!picture) return;
  LoadingIndicator::Active();
  if (way == ShareWay::Gallery) return Save(picture, isPortrait);
  if (way == ShareWay::System) QuarvShareControl::SystemSharingDialog(picture, nobodyWaits);
  if (way == ShareWay::Facebook) QuarvShareControl::ShareToFacebook(picture, nobodyWaits);
  if (way == ShareWay::Twitter) QuarvShareControl::ShareToTwitter(picture, TextOfCampaign(), nobodyWaits);
  if (way == ShareWay::Instagram) QuarvShareControl::ShareToInstagram(picture, nobodyWaits);
  LoadingIndicator::Complete();
}
