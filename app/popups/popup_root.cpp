#include "app/popups/popup_root.h"

COMPONENT(PopupRoot)

namespace {

Ref<PopupRoot> instance, spare;

bool IsExactly(const Ref<Popup>& popup, std::string_view className) {  // of a later folder
  return popup && popup->typeOf().name == className;
}

}  // namespace

Ref<PopupRoot> PopupRoot::Instance() { return instance ? instance : spare; }

void PopupRoot::whenCreated() {
  Super::whenCreated();
  if (isSpare) {
    spare = this;
  } else {
    instance = this;
    object()->setParent({});  // stays in sight when its popups hide the rest of the scene
  }
}

void PopupRoot::AddPopup(Ref<Popup> popup) { popupList_.push_back(popup); }
void PopupRoot::RemovePopup(Ref<Popup> popup) {
  auto found = std::ranges::find(popupList_, popup);
  if (found != popupList_.end()) popupList_.erase(found);
}

bool PopupRoot::ExistStore() const {
  return std::ranges::any_of(popupList_, [](auto& popup) { return IsExactly(popup, "StorePopup"); });
}
bool PopupRoot::IsShowEventBannerPopup() const {
  return popupList_.size() <= 2 &&
         std::ranges::any_of(popupList_, [](auto& popup) { return IsExactly(popup, "EventBannersPopup"); });
}

void PopupRoot::ClosePopupForce() {
  Close([](const Popup&) { return true; });
}
void PopupRoot::Close(bool (*isMeant)(const Popup&)) {
  std::vector present(popupList_.rbegin(), popupList_.rend());  // closing one may close and open others
  for (auto& popup : present)
    if (popup && isMeant(*popup)) popup->Close();
}

void PopupRoot::HideAllPopup() {
  for (auto& popup : popupList_)
    if (popup) popup->Hide();
}
void PopupRoot::ShowAllPopup() {
  for (auto& popup : popupList_)
    if (popup) popup->Show();
}
