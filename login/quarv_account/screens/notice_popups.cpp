#include "app/popups/popup.h"
#include "app/records/account.h"
#include "content/start/url_sizes.h"
#include "login/login_control.h"

// "Custom/Popup_QuarvAccountEvent": invites to the maker's account.
class QuarvAccountEventPopup : public Popup {
 public:
  void OnBuild() override {
    Super::OnBuild();
    if (auto params = GetParam<QuarvAccountEventPopupParams>()) {
      SetImageVisible(true);
      URLsControl::SetCdnTexture(image, params->imagePath, nullptr, {}, false);
    }
  }
  bool OnClickOverride(Ref<Object> what) override {
    if (GetResult().isOk) LoginControl::isChangeLogin = true;
    return Super::OnClickOverride(what);
  }
  FIELDS(QuarvAccountEventPopup, Popup)
};
COMPONENT(QuarvAccountEventPopup)

// "Custom/Popup_QuarvAccountJoinComplete": congratulates whoever has just made one.
class QuarvAccountJonCompletePopup : public Popup {
 public:
  void OnBuild() override {
    Super::OnBuild();
    auto params = GetParam<QuarvAccountJonCompletePopupParams>();
    if (!params) return;
    auto& p = *params;
    const std::pair<Ref<Label>, const std::string&> texts[] = {
        {join,         p.join            },
        {verify,       p.verify          },
        {joinComplete, p.joinComplete    },
        {content1,     p.completeContent1},
        {content2,     p.completeContent2},
        {content3,     p.completeContent3},
        {content4,     p.completeContent4},
    };
    for (auto& [label, text] : texts) label->text = text;
    giftImage->object()->setActive(bool(p.imagePath));
    if (p.imagePath) URLsControl::SetCdnTexture(giftImage, p.imagePath, nullptr, {}, false);
  }

  Ref<Label> join, verify, joinComplete, content1, content2, content3, content4;
  Ref<RawImage> giftImage;
  FIELDS(QuarvAccountJonCompletePopup, Popup, join, verify, joinComplete, content1, content2, content3, content4,
         giftImage)
};
COMPONENT(QuarvAccountJonCompletePopup)
