#include "app/popups/popup.h"

namespace {

// The frame of a popup that mostly speaks: it shows the icon of its record and is as high as the message needs.
class NoticeFrame : public Component {
 public:
  Ref<Image> messageIcon;
  double around = 0;           // of the frame's height, what isn't the message
  double least = 0, most = 0;  // the message's part; what is higher scrolls
  FIELDS(NoticeFrame, Component, messageIcon, around, least, most)

  void eachFrameLate() override {
    auto popup = object()->getInParents<Popup>();
    if (!popup || !popup->GetParam() || !popup->scroller || !popup->scroller->content) return;
    auto& params = *popup->GetParam();
    ShowIcon(params.icon);
    if (params.contentsHeight > 0) return;
    bool isSilent = popup->messageBase && !popup->messageBase->activeSelf();
    double message = isSilent ? 0 : popup->scroller->content->rect().height;
    popup->SetContentsHeight(around + std::clamp(message, least, most));
  }

 private:
  std::string shown_;

  void ShowIcon(const std::string& name) {
    if (name == shown_ || !messageIcon) return;
    shown_ = name;
    messageIcon->sprite = name.empty() ? nullptr : Resources::find<Sprite>("notice/" + name);
    messageIcon->object()->setActive(messageIcon->sprite != nullptr);
    rebuildLayout(messageIcon->object());
  }
};

COMPONENT(NoticeFrame)

}  // namespace
