#include "app/popups/popup.h"
#include "app/records/reward.h"
#include "content/extra_resources.h"
#include "content/managed.h"
#include "data/config.h"
#include "ui/ports.h"

namespace {

std::string Lines(const std::vector<std::string>& list) { return fmt::format("{}", fmt::join(list, "\n")); }

// Before a purchase: the player has some of it already.
class DuplicateRewardNoticePopup : public Popup {
 public:
  Ref<Label> titleSubText, itemsTitleText, itemsText;

  void OnBuild() override {
    Popup::OnBuild();
    auto params = GetParam<DuplicateRewardNoticePopupParams>();
    if (!params) return;
    SetMessageVisible(false);
    titleSubText->text = params->message;
    itemsTitleText->text = params->itemsTitleText;
    itemsText->text = Lines(params->messageList);
  }
  void OnClose() override {
    Popup::OnClose();
    if (GetResult().isOk) UIPorts::PlaySound(DecideSound);
    if (GetResult().isX) UIPorts::PlaySound(CancelSound);
  }
  FIELDS(DuplicateRewardNoticePopup, Popup, titleSubText, itemsTitleText, itemsText)
};
COMPONENT(DuplicateRewardNoticePopup)
Layouts::For<DuplicateRewardNoticePopup> notice{"Prefabs/Popup/Custom/Popup_Reward_Notice"};

// After a grant: what the player had already became diamonds.
class DuplicateRewardSubPopup : public Popup {
 public:
  Ref<Label> rewardCountText, rewardMessage, itemsText;
  Ref<RawImage> diaImage;

  void OnBuild() override {
    Popup::OnBuild();
    auto params = GetParam<DuplicateRewardSubPopupParams>();
    if (!params) return;
    SetMessageVisible(false);
    auto picture = ExtraResourceControl::FindPath(ConfigControl::GetSafe(int16_t(-1), GameConfig::DIA_IMAGE));
    diaImage->object()->setActive(bool(picture));
    if (picture) WWWManaged::SetCdnTexture(diaImage, picture);
    rewardMessage->text = params->message;
    rewardCountText->text = fmt::format("+{}", params->rewardCountText);
    itemsText->text = Lines(params->messageList);
  }
  void OnClose() override {
    Popup::OnClose();
    UIPorts::PlaySound(SelectSound);
  }
  FIELDS(DuplicateRewardSubPopup, Popup, rewardCountText, rewardMessage, itemsText, diaImage)
};
COMPONENT(DuplicateRewardSubPopup)
Layouts::For<DuplicateRewardSubPopup> sub{"Prefabs/Popup/Custom/Popup_Reward_Sub"};

}  // namespace
