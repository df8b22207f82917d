/*
 * Shows the popups that the result of a play can open, filled with made-up data. The record popup
 * serves two entries, which differ in a flag that selects the title and is passed on to the popup.
 * The answer to a popup goes back to the gallery through the callback.
 */
#include "stage/screens/new_record_popup.h"
#include "stage/screens/result_share_popup.h"
#include "tools/tours/gallery_popups.h"

// What the result of a play opens.
namespace {

using Heard = PopupGallery::Heard;

// Used both to fill the popup and as the expected texts in the table, so the two can't drift
// apart.
constexpr int32_t worldRecord = 100102001, newRecord = 100102002, ok = 100104001;

Shared<DownloadPath> Cover() { return PopupGallery::Picture("song/6_album.jpg"); }

void ShowRecord(bool isWorldRecord, const Heard& heard) {
  auto params = std::make_shared<NewRecordPopup::Params>();
  params->title = LocaleControl::GetString(isWorldRecord ? worldRecord : newRecord);
  params->btnOkText = LocaleControl::GetString(ok);
  params->useBtnX = false;
  params->nickname = "Mina";
  params->className = "Gold League";
  params->albumPath = Cover();
  params->musicName = "Midnight Signal";
  params->score = "874,020";
  params->isWorldRecord = isWorldRecord;
  // heard is captured by value, as the answer can come after ShowRecord has returned. The popup
  // itself is ignored; just its result is passed on.
  ViewControl::OpenPopup("Custom/Popup_New_Record", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

void ShowPictures(const Heard& heard) {
  auto params = std::make_shared<ResultSharePopup::Params>();
  params->title = LocaleControl::GetString(40103729);
  params->capStateToggleName = LocaleControl::GetString(40103744);
  // Two textures from the resources fill the places of the captured pictures, so no play is
  // needed.
  params->fullCaptureImage = Resources::load<Texture>("kit/background");
  params->eraseTopBottomImage = Resources::load<Texture>("kit/burst");
  ViewControl::OpenPopup("Custom/Popup_Result_Share", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

// ShowRecord takes a flag besides the callback, so lambdas fix the flag for its two entries;
// ShowPictures fits as it is.
PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"a new record",            [](Heard heard) { ShowRecord(false, heard); }, {"Custom/Popup_New_Record", newRecord, {}, ok} },
      {"a world record",
       [](Heard heard) { ShowRecord(true, heard); },
       {"Custom/Popup_New_Record", worldRecord, {}, ok}                                                                         },
      {"a picture of the result", ShowPictures,                                  {"Custom/Popup_Result_Share", 40103729, {}, ""}},
  };
}};

}  // namespace
