/*
 * Gathers the cards that a pack may bring and opens a popup to show them. Open puts the cards and
 * their groups into one Preview, which the callbacks in the params share and keep alive. The popup
 * knows only indexes: a card's counts in `chosen`, a menu entry's in `groups`, one higher because
 * 0 stands for all. A choice in the menu narrows `chosen`, then gives the popup a new list of what
 * begins at each card.
 */
#include "store/packs/card_pack_preview_assist.h"

#include "app/popups/notices/notice.h"
#include "carddata/widgets/card_view.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/group_choice.h"
#include "content/managed.h"
#include "store/packs/screens/card_pack_preview_popup.h"

namespace {

struct Preview {
  CardControl::DataList all, chosen;    // chosen: those that are shown
  InventoryControl::GroupItems groups;  // of the menu
  int32_t groupIndex = 0;               // 0: all of them
};

std::vector<CardBegins> PartsOf(const CardControl::DataList& cards) {
  std::vector<CardBegins> parts;
  for (size_t i = 0; i < cards.size(); i++) parts.push_back(WhatBegins(cards, i));
  return parts;
}

// A family of groups has one entry.
InventoryControl::GroupItems GroupsOf(const CardControl::DataList& cards) {
  InventoryControl::GroupItems groups;
  for (size_t i = 0; i < cards.size(); i++) {
    // The cards must be sorted by group, as only the first of each run is looked up. Groups of one
    // family lead to the same entry, which is found by comparing pointers and added once.
    if (WhatBegins(cards, i) != CardBegins::Group) continue;
    auto entry = InventoryControl::GetMajorGroupItem(cards[i]->GroupCode());
    if (entry && std::ranges::find(groups, entry) == groups.end()) groups.push_back(entry);
  }
  return groups;
}

void SetPicture(const Ref<Object>& piece, std::string_view path, const Shared<DownloadPath>& picture) {
  if (auto image = EngineExtension::FindComponent<RawImage>(piece, path))
    WWWManaged::SetCdnTexture(image, picture, nullptr, {}, false);
}

void Choose(Preview& preview, int32_t index, CardPackPreviewPopup& popup) {
  // Choosing the same entry again changes nothing, so the grid doesn't jump back to its top.
  // Otherwise the filter starts from `all`, or one choice would narrow the next. Index 2 keeps
  // what groups[1] holds.
  if (std::exchange(preview.groupIndex, index) == index) return;
  preview.chosen = preview.all;
  if (index > 0)
    std::erase_if(preview.chosen, [&group = *preview.groups[size_t(index - 1)]](auto& card) {
      return !GroupChoice::Holds(group, card->GroupCode());
    });
  // `chosen` must be final by now: the popup fills its cells later, in its frames, by index into
  // that list.
  popup.RefreshItem(PartsOf(preview.chosen));
}

Shared<CardPackPreviewPopup::Params> ParamsFor(const Shared<Preview>& preview) {
  auto params = std::make_shared<CardPackPreviewPopup::Params>();
  params->cards = PartsOf(preview->all);
  params->groupSize = int32_t(preview->groups.size());
  params->createItemCallback = [preview](int32_t index, const Ref<Object>& cell) {
    auto view = ViewControl::SetCardSmall(*preview->chosen[size_t(index)], CardGrade::C, 0, true);
    view.tierPath = nullptr;  // its grade depends on the pack
    EngineExtension::FindComponent<CardSmallView>(cell, "Card/CardSmall")->Refresh(view);
  };
  params->createGroupCallback = [preview](int32_t index, const Ref<Object>& header) {
    SetPicture(header, "Emblem", preview->chosen[size_t(index)]->Group->EmblemImagePath());
  };
  params->createThemeCallback = [preview](int32_t index, const Ref<Object>& header) {
    header->find("Name")->get<Label>()->text = preview->chosen[size_t(index)]->Theme->Name();
  };
  params->createMenuCallback = [preview](int32_t index, const Ref<Object>& entry) {
    if (index == 0) return;  // has a picture of its own
    // The emblem stands in the entry twice, the second time in the box that shows only while the
    // entry is chosen.
    for (auto* path : {"Emblem", "BoxOn/Emblem"})
      SetPicture(entry, path, preview->groups[size_t(index - 1)]->GroupEmblemPath());
  };
  params->clickedMenuCallback = [preview](CardPackPreviewPopup& popup, int32_t index) {
    Choose(*preview, index, popup);
  };
  return params;
}

}  // namespace

void CardPackPreviewAssist::Open(Ref<Popup> parent, int32_t cardPackCode, int32_t description,
                                 std::function<void(bool)> completed) {
  InventoryControl::OpenGroup();
  auto kind = cardPackCode > 0 ? CardPackYearControl::Find(cardPackCode) : nullptr;
  auto preview = std::make_shared<Preview>();
  preview->all = preview->chosen = PreviewCards(CardControl::Map(), kind.get());
  preview->groups = GroupsOf(preview->all);

  auto params = ParamsFor(preview);
  ViewControl::Texts{100704004, 100704005, description, 100704006}.Fill(*params);
  if (parent) parent->Hide();
  ViewControl::OpenPopup("Custom/Popup_CardPack_Preview", params, ViewControl::TellingIsOk(std::move(completed)));
}
