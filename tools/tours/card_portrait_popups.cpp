/*
 * Opens the portrait popup of a card with a film, from common parameters made by ParamsOf and the
 * paths of film and preview added by ShowFilm.
 */
#include "carddata/screens/card_portrait_popup.h"
#include "tools/tours/gallery_popups.h"

// A card that fills the phone, with what its owner sees there.
namespace {

using Heard = PopupGallery::Heard;

constexpr auto Picture = &PopupGallery::Picture;

Shared<CardPortraitPopup::Params> ParamsOf(const std::string& card) {
  auto params = std::make_shared<CardPortraitPopup::Params>();
  params->btnOkText = LocaleControl::GetString(114004102);
  // Half a turn around the z axis, which puts the card upside down.
  params->rotation = Quat::degrees({0, 0, 180});
  params->cardLargeParam.photoPath = Picture(card);
  params->cardLargeParam.tier = CardGrade::S;
  params->cardLargeParam.level = 3;
  params->cardLargeParam.maxLevel = 5;
  return params;
}

void ShowFilm(const Heard& heard) {
  auto params = ParamsOf("card/801_1_large.jpg");
  params->videoOn = true;
  // The film is taken straight from the build folder, while the photos go through
  // PopupGallery::Picture.
  params->videoPath = Paths::build() / "demo/card/802001.mp4";
  params->secondImgPath = Picture("card/802001_preview.jpg");
  // Starts the film at once; without the call to play() a tap on the button would lead to nothing.
  params->onClickPlayVideo = [](auto&&, auto play) { play(); };
  ViewControl::OpenPopup("Custom/Popup_Card_PortraitView", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"a card with a film", ShowFilm, {"Custom/Popup_Card_PortraitView", "", {}, 114004102}},
  };
}};

}  // namespace
