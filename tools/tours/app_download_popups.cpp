/*
 * Shows the popups that ask for a download and that report its progress, without downloading
 * anything. Filled prepares the texts both kinds share, then Confirm and Gauge add what belongs to
 * their own layout and open it. Sizes, names, pictures and progress are fixed examples, so a popup
 * looks the same each time.
 */
#include "app/popups/screens/download_popups.h"
#include "content/start/url_sizes.h"
#include "tools/tours/gallery_popups.h"

// What a player sees while one song or pack is downloaded.
namespace {

using Heard = PopupGallery::Heard;
using Line = PopupGallery::Line;

constexpr int32_t code = 54;  // whose texts they have

// Works for any parameters derived from PopupParams and returns them with the texts of the shared
// code; callers may still replace them, as Gauge does with the message.
template <class Params>
std::shared_ptr<Params> Filled() {
  auto params = std::make_shared<Params>();
  // The cast assigns only the PopupParams part. The fields that Params adds keep their defaults
  // until the caller sets them.
  static_cast<PopupParams&>(*params) = *ViewControl::MakeSimplePopupParam(code);
  params->btnCancelText = LocaleControl::GetString(code, LocaleType::Button, 0);
  params->btnOkText = LocaleControl::GetString(code, LocaleType::Button, 1);
  params->message = URLsControl::SizeMessage(code, 12'345'678);
  return params;
}

std::string Tip() { return LocaleControl::GetString(170103001); }

constexpr auto Picture = &PopupGallery::Picture;

void Confirm(DownloadConfirmPopup::TYPE type, const Heard& heard) {
  auto params = Filled<DownloadConfirmPopup::Params>();
  params->type = type;
  // Fits the byte count in Filled: 12,345,678 / 1,048,576 is about 11.77, shown as 11.8.
  params->downloadSize = "11.8 MB";
  params->albumPath = Picture("song/6_album.jpg");
  params->groupName = "The Long Named Group of the Second Summer";
  params->musicName = "A song whose title is longer than most (Extended Version)";
  params->tipDisplayTerm = 3;
  params->delegateTipMessage = Tip;
  params->artistPackIconPath = Picture("product/artist_1.jpg");
  params->artistPackName = "Voices and signatures of the whole group";
  params->isOnVoice = params->isOnSign = true;
  ViewControl::OpenPopup("Custom/Popup_Download_Confirm", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

// Takes progress as a fraction: 0.425 gives the message "42.50 %", and 1 gives "100.00 %".
void Gauge(float progress, const Heard& heard) {
  auto params = Filled<GaugePopup::Params>();
  params->message = fmt::format("{:.2f} %", progress * 100);
  // Returns the same value at every call, so the gauge stands still. The value is captured by copy
  // because the popup asks after this function has ended.
  params->progressCallback = [progress](GaugePopup&) { return progress; };
  params->displayTerm = 3;
  params->delegateTipMessage = Tip;
  ViewControl::OpenPopup("System/Popup_Gauge", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  Line title = PopupTexts::TitleOf(code), cancel = PopupTexts::ButtonOf(code), ok = PopupTexts::ButtonOf(code, 1);
  using enum DownloadConfirmPopup::TYPE;
  constexpr auto confirm = "Custom/Popup_Download_Confirm", gauge = "System/Popup_Gauge";
  // The unfinished gauge expects only Cancel, the complete one only OK, though both get both
  // button texts.
  return {
      {"DownloadConfirmPopup Music",      [](auto heard) { Confirm(Music, heard); }, {confirm, title, {}, ok, cancel}},
      {"DownloadConfirmPopup ArtistPack",
       [](auto heard) { Confirm(ArtistPack, heard); },
       {confirm, title, {}, ok, cancel}                                                                              },
      {"GaugePopup",                      [](auto heard) { Gauge(0.425f, heard); },  {gauge, title, {}, "", cancel}  },
      {"GaugePopup complete",             [](auto heard) { Gauge(1, heard); },       {gauge, title, {}, ok}          },
  };
}};

}  // namespace
