/*
 * Turns the player's stored sort and filter preferences into displayCardList and answers taps on
 * the strip and the sort panel. UpdateDisplayCardList refills that list; the strip's cell callback
 * and OnCardItem both find a card by its index in it. The panel handlers write a preference first
 * and call SetState afterwards, so the new state is built from the new choice.
 */
#include "carddata/widgets/card_view_data.h"
#include "cards/screens/inventory_scene.h"
#include "cards/screens/inventory_switches.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/string.h"
#include "wallet/user_profile.h"

// The strip of cards, its order and its filters.

using namespace InventorySwitches;

namespace {

// Enhancing has a group switch of its own, so changing it there leaves the ordinary one alone. A
// reference is returned because callers both read the preference and Set it.
const PlayerPreference<bool>& GroupSwitch(EXTRACT_TYPE type) {
  return type == EXTRACT_TYPE::Material ? IsSortIntensify : IsSortGroup;
}

}  // namespace

void InventoryScene::UpdateDisplayCardList(EXTRACT_TYPE type, bool isReload) {
  extractType = type;
  CardListWish wish{.type = type,
                    .card = selectedCardItem.get(),
                    .sort = SortType(),
                    .isMaterialFirst = IsSortMaterial(),
                    .isLockFirst = IsSortLock(),
                    .isPrismOnly = IsFilterPrism(),
                    .leaderCard = UserControl::LeaderCard()};
  if (selectedArtistData) wish.artistCode = selectedArtistData->Code();
  bool isOneGroup = GroupSwitch(type)();
  if (isOneGroup) wish.groupCode = InventoryControl::SelectedGroupCode();
  sceneView->sortView->Refresh(int32_t(InvenSortView::SWITCH_INDEX::Group), isOneGroup);
  size_t before = displayCardList.size();
  ListCards(InventoryControl::CardMap(), wish, displayCardList);

  bool isMaterialLit = type != EXTRACT_TYPE::Material;
  // With the count unchanged, the callback of an earlier SetData stays in use. It reads
  // displayCardList when called, so 30 cards in a new order need no new SetData, whereas going
  // from 30 to 29 does.
  if (!isReload && displayCardList.size() == before) return sceneView->cardView->Refresh(isMaterialLit);
  sceneView->cardView->SetData(int32_t(displayCardList.size()), isMaterialLit,
                               [this, alive = alive_](int32_t index) -> std::optional<CardSmallViewParams> {
                                 // alive is tested before displayCardList is touched, because the
                                 // callback can outlast the scene. An index of -1 becomes a huge
                                 // size_t and fails the same bound as one past the end.
                                 if (alive.expired() || size_t(index) >= displayCardList.size()) return std::nullopt;
                                 return GetCardViewData(displayCardList[size_t(index)]);
                               });
}

CardSmallViewParams InventoryScene::GetCardViewData(const Shared<CardItem>& card) {
  auto params = ViewControl::GetSmallCardViewData(card, nullptr, true);
  params.isLeader = card->ObjectID() == UserControl::LeaderCard();
  return params;
}

void InventoryScene::OnCardItem(Ref<Object> cell) {
  auto index = cell ? StringExtension::TryParse<size_t>(cell->name) : std::nullopt;
  if (!index || *index >= displayCardList.size()) return;
  auto card = displayCardList[*index];
  switch (STATE(State())) {
    case STATE::Default:
      SoundFx::Play(AssetControl::SOUND_CARDSELECT);
      if (card->IsMaterialCard()) return;
      Select(card);
      return SetStateMain(true);
    case STATE::Main:
      SoundFx::Play(AssetControl::SOUND_CARDSELECT);
      // A tap replaces the selected card unless that one is equipped; with an equipped one, or
      // none, the tapped card goes to equippedCardItem instead.
      if (selectedCardItem && !selectedCardItem->IsEquip()) {
        selectedCardItem = card;
        return SetStateMain(true);
      }
      equippedCardItem = card;
      return SetStateEquip();
    case STATE::Intensify:
      return ChooseMaterial(card);
    default:
      return;
  }
}

// --- The sort panel

void InventoryScene::OnSortOpen() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  sceneView->sortView->Open(int32_t(SortType()),
                            {GroupSwitch(extractType)(), IsSortMaterial(), IsSortLock(), IsFilterPrism()});
}

void InventoryScene::OnSortClose() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  sceneView->sortView->Close(int32_t(SortType()));
}

void InventoryScene::OnSortSelect(SORT_TYPE type) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  SortType.Set(type);
  sceneView->sortView->Close(int32_t(type));
  SetState();
}

void InventoryScene::OnSortSwitch(InvenSortView::SWITCH_INDEX index) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  // The order must follow SWITCH_INDEX, since index picks the entry: Lock is 2 and gives
  // IsSortLock. OnSortOpen passes its four values in the same order.
  const PlayerPreference<bool>* switches[] = {&GroupSwitch(extractType), &IsSortMaterial, &IsSortLock, &IsFilterPrism};
  auto& changed = *switches[size_t(index)];
  changed.Set(!changed());
  sceneView->sortView->Refresh(int32_t(index), changed());
  SetState();
}
