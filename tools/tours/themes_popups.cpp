#include "themes/live_theme_card_get_popup.h"
#include "tools/tours/gallery_popups.h"

// What a reward brings of live themes.
namespace {

void ShowCard(const PopupGallery::Heard& heard) {
  auto params = std::make_shared<LiveThemeCardGetPopup::Params>();
  params->title = LocaleControl::GetString(31015013);
  params->btnOkText = LocaleControl::GetString(114004102);
  params->cardParam.photoPath = PopupGallery::Picture("live/6_large.jpg");
  params->cardParam.isLarge = params->cardParam.isFrame = true;
  ViewControl::OpenPopup("Custom/Popup_LiveThemeCard_Get", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"a card of a live theme", ShowCard, {"Custom/Popup_LiveThemeCard_Get", 31015013, {}, 114004102}},
  };
}};

}  // namespace
