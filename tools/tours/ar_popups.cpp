#include "app/popups/notices/notice.h"
#include "ar/ar_assist.h"
#include "tools/tours/gallery_popups.h"

// What the AR stage tells the player before its camera opens.
namespace {

PopupGallery::Looks LooksOf(int32_t code) {
  return {ViewControl::Notice1, PopupTexts::TitleOf(code), {PopupTexts::MessageOf(code)}, PopupTexts::ButtonOf(code)};
}

PopupGallery mine{[]() -> PopupGallery::Entries {
  return {
      {"ARAssist OpenPopup",            ARAssist::OpenPopup,            LooksOf(2068)},
      {"ARAssist OpenUnsupportedPopup", ARAssist::OpenUnsupportedPopup, LooksOf(2069)},
  };
}};

}  // namespace
