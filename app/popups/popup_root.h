#pragma once
#include "app/popups/popup.h"
#include "ui/sprites.h"

// Where the popups of a scene stand: the newest is drawn above the others. Every scene has one. "Game", which outlives
// the scenes, has a spare one for popups that open between them.
class PopupRoot : public View {
 public:
  static Ref<PopupRoot> Instance();  // null before the first scene

  bool IsPopup() const { return !popupList_.empty(); }
  bool ExistStore() const;              // the store is among them
  bool IsShowEventBannerPopup() const;  // the event banners, alone or with one other
  void ClosePopupForce();               // the newest first; their openers hear of it
  template <class T>
  void ClosePopupForce_Except() {
    Close([](const Popup& popup) { return !dynamic_cast<const T*>(&popup); });
  }
  template <class T>
  void ClosePopupForce_Target() {  // the oldest of that kind
    auto found = std::ranges::find_if(popupList_, [](auto& popup) { return bool(popup.template as<T>()); });
    if (found != popupList_.end()) Ref<Popup>(*found)->Close();
  }
  void HideAllPopup();
  void ShowAllPopup();  // they forget their results

  void AddPopup(Ref<Popup>);
  void RemovePopup(Ref<Popup>);
  const std::vector<Ref<Popup>>& Popups() const { return popupList_; }  // the open ones, in the order of their loading

  bool isSpare = false;
  Ref<Canvas> foremostCanvas;                      // above everything else of the scene
  Ref<SpritesComponent> iconSprites, cashSprites;  // cashSprites: by kind of currency

  void whenCreated() override;
  FIELDS(PopupRoot, View, isSpare, foremostCanvas, iconSprites, cashSprites)

 private:
  std::vector<Ref<Popup>> popupList_;
  void Close(bool (*isMeant)(const Popup&));
};
