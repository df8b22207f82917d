#include "app/popups/popup.h"
#include "app/records/reward.h"
#include "content/local_paths.h"
#include "ui/ports.h"

namespace {

// "Custom/Popup_MyCollection_Index": the book of live themes, or the card book.
class SelectMyCollectionPopup : public Popup {
 public:
  ButtonCache btnLiveThemeBook, btnCardBook;
  Ref<Object> liveThemeBookNewMark, cardBookNewMark;
  FIELDS(SelectMyCollectionPopup, Popup, btnLiveThemeBook, btnCardBook, liveThemeBookNewMark, cardBookNewMark)

  void OnBuild() override {
    Super::OnBuild();
    auto params = GetParam<SelectMyCollectionPopupParams>();
    if (!params) return;
    btnLiveThemeBook.SetText(params->liveThemeBookText);
    btnCardBook.SetText(params->cardBookText);
    liveThemeBookNewMark->setActive(params->liveThemeBookNewMark);
    cardBookNewMark->setActive(params->cardBookNewMark);
  }

  bool OnClickOverride(Ref<Object> clicked) override {
    auto params = GetParam<SelectMyCollectionPopupParams>();
    auto open = [&](const Action& book) {
      UIPorts::PlaySound(AssetControl::SOUND_SELECT);
      if (book) book();
    };
    if (clicked == btnLiveThemeBook.gameObject)
      open(params->liveThemeBookCallback);
    else if (clicked == btnCardBook.gameObject)
      open(params->cardBookCallback);
    else
      GetResult().isX = true;
    return true;
  }
};
COMPONENT(SelectMyCollectionPopup)
const Layouts::For<SelectMyCollectionPopup> popup{"Prefabs/Popup/Custom/Popup_MyCollection_Index"};

}  // namespace
