/*
 * Puts long German and Korean texts into three layouts to show whether they have room. Filled
 * turns a set of texts into parameters, and Show makes an entry from them. The list is built by a
 * loop, so two languages and three layouts give six entries.
 */
#include "app/popups/three_button_popup.h"
#include "tools/tours/gallery_popups.h"

// The longest texts that popups must hold. German runs a third longer than English, and Korean letters are wide.
namespace {

using Heard = PopupGallery::Heard;
using Entry = PopupGallery::Entry;

struct Texts {
  const char *language, *title, *message, *ok, *cancel, *center;
} constexpr german{"German",
                   "Benachrichtigungseinstellungen",
                   "Für diese Kartenpackung fehlen dir noch 120 Diamanten. Möchtest du jetzt in den Laden gehen und "
                   "dort nachsehen, welche Angebote es heute für dich gibt?",
                   "Zum Diamantenladen",
                   "Vielleicht später",
                   "Angebote ansehen"},
    korean{"Korean",
           "다이아몬드가 부족합니다",
           "이 카드 팩을 구매하려면 다이아몬드가 120개 더 필요합니다. 지금 상점으로 이동하여 오늘의 특별 상품을 "
           "확인하시겠습니까?",
           "다이아몬드 상점으로",
           "다음에 다시 하기",
           "특별 상품 보기"};

// The middle button's text isn't set here, as only the popup with three buttons has a field for
// it; the loop adds it.
template <class Params>
Shared<Params> Filled(const Texts& texts) {
  auto params = std::make_shared<Params>();
  params->title = texts.title;
  params->message = texts.message;
  params->btnOkText = texts.ok;
  params->btnCancelText = texts.cancel;
  return params;
}

// The name leaves out the folder: "Custom/" and "System/" both have seven letters, so
// "System/Popup_Exception_2Btn" becomes "German in Popup_Exception_2Btn". A layout shorter than
// that would make substr throw. The opener keeps the layout as a bare pointer, so it must be a
// literal or live as long.
Entry Show(const Texts& texts, const char* layout, Shared<PopupParams> params, bool hasCancel = true) {
  return {
      fmt::format("{} in {}", texts.language, std::string_view(layout).substr(7)),
      [=](Heard heard) { ViewControl::OpenPopup(layout, params, heard); },
      {layout, texts.title, {texts.message}, texts.ok, hasCancel ? texts.cancel : ""}
  };
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  PopupGallery::Entries all;
  for (auto& texts : {german, korean}) {
    auto three = Filled<ThreeButtonConfirmPopup::Params>(texts);
    three->CenterButtonText = texts.center;
    all.push_back(Show(texts, "Custom/Popup_1Text_3Btn", three));
    all.push_back(Show(texts, "System/Popup_Exception_2Btn", Filled<PopupParams>(texts)));
    // This layout has one button, so no Cancel is expected, although the parameters hold one.
    all.push_back(Show(texts, "System/Popup_Notice_1Btn_Portrait", Filled<PopupParams>(texts), false));
  }
  return all;
}};

}  // namespace
