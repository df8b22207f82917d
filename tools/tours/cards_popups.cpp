/*
 * Opens two popups in which a group is chosen, filled with the same name throughout and emblems
 * from one small set. Each function sets the texts and the number of items and leaves a callback
 * that fills an item by its index. The list at the end repeats the paths and text ids, which have
 * to match those in the functions.
 */
#include "app/players/profile.h"
#include "app/texts/locale.h"
#include "cards/screens/change_event_select_group_popup.h"
#include "cards/screens/select_sub_group_popup.h"
#include "tools/tours/gallery_popups.h"

// The choices of groups that belong to cards.
namespace {

using Heard = PopupGallery::Heard;

// Wraps around after eight files: index 7 gives emblem/8.png and index 8 gives emblem/1.png again.
Shared<DownloadPath> Emblem(int32_t index) {
  return PopupGallery::Picture(fmt::format("emblem/{}.png", index % 8 + 1));
}

void ShowGroupsOfTicket(const Heard& heard) {
  auto params = std::make_shared<ChangeEventSelectGroupPopup::Params>();
  params->title = T(181414006);
  params->eventSelectDesc = T(181471003);
  params->itemCount = 8;
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& item) {
    auto face = EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
    face->UpdateFace(Emblem(index), false);
    face->UpdateProfileName("Rakarin");
    // Marks items 0, 3 and 6, so both looks stand side by side.
    face->UpdateMajor(index % 3 == 0);
  };
  ViewControl::OpenPopup("Custom/Popup_Event_SelectGroup", params, heard);
}

void ShowFamily(const Heard& heard) {
  auto params = std::make_shared<SelectSubGroupPopup::Params>();
  params->title = T(181414006);
  params->btnOkText = T(121704001);
  params->itemCount = 6;
  // The same choice is made again in the callback as index == 1; both have to change together.
  params->selectedIndex = 1;
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& item) {
    item->get<SubGroupView>()->Set(Emblem(index), "Rakarin", index == 1);
  };
  ViewControl::OpenPopup("Custom/Popup_Inventory_SelectSubGroup", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"groups for a ticket", ShowGroupsOfTicket, {"Custom/Popup_Event_SelectGroup", 181414006, {}, ""}              },
      {"one of a family",     ShowFamily,         {"Custom/Popup_Inventory_SelectSubGroup", 181414006, {}, 121704001}},
  };
}};

}  // namespace
