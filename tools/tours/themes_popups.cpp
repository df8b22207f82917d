#include "app/popups/notices/notice.h"
#include "themes/live_theme_card_get_popup.h"
#include "tools/tours/gallery_popups.h"

// What a reward brings of live themes, and what their book asks.
namespace {

using namespace PopupTexts;

void ShowCard(const PopupGallery::Heard& heard) {
  auto params = std::make_shared<LiveThemeCardGetPopup::Params>();
  params->title = LocaleControl::GetString(31015013);
  params->btnOkText = LocaleControl::GetString(114004102);
  params->cardParam.photoPath = PopupGallery::Picture("live/6_large.jpg");
  params->cardParam.isLarge = params->cardParam.isFrame = true;
  ViewControl::OpenPopup("Custom/Popup_LiveThemeCard_Get", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  PopupGallery::Entries entries{
      {"a card of a live theme", ShowCard, {"Custom/Popup_LiveThemeCard_Get", 31015013, {}, 114004102}},
  };
  for (auto [code, name] : {
           std::pair(91, "another leading theme"),
           {93, "another card for an artist"    },
           {94, "another background for a group"}
  })
    entries.push_back({
        name,
        [code](auto heard) { ViewControl::OpenLocalePopup(code, heard); },
        {ViewControl::Notice2, TitleOf(code), {MessageOf(code)}, ButtonOf(code, 1), ButtonOf(code)}
    });
  return entries;
}};

}  // namespace
