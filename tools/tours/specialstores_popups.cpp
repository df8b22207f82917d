#include "specialstores/offers/screens/popup_list_store_popup.h"
#include "tools/tours/gallery_popups.h"

// The special stores' popups that need nobody signed in.
namespace {

void ShowOffers(const PopupGallery::Heard& heard) {
  auto params = std::make_shared<PopupListStorePopup::Params>();
  params->title = LocaleControl::GetString(63215006);
  params->todayCheckBoxActive = true;
  params->todayCheckBoxLabel = LocaleControl::GetString(63215001);
  for (int32_t i = 1; i <= 5; i++) {  // more than fit
    auto offer = std::make_shared<PopupListStoreItem::Param>();
    offer->title = "An offer with a rather long name";
    offer->message = "300 diamonds and everything that belongs to them";
    offer->productPath = PopupGallery::Picture(fmt::format("product/offer_{}_enUS.png", i));
    offer->price = "12,900";
    offer->priceSymbol = "₩";
    offer->buyCount = i;
    params->itemParam.push_back(offer);
  }
  ViewControl::OpenPopup("Custom/Popup_PopupListStore", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"offers", ShowOffers, {"Custom/Popup_PopupListStore", 63215006, {}, ""}}
  };
}};

}  // namespace
