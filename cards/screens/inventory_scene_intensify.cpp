#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/card_intensify_control.h"
#include "cards/intensify_assist.h"
#include "cards/rules/enhancement.h"
#include "cards/rules/materials.h"
#include "cards/screens/inventory_scene.h"
#include "cards/screens/inventory_switches.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/string.h"
#include "store/store_assist.h"
#include "wallet/user_profile.h"

// Enhancing a card: the player chooses its materials, and sees what it costs and how likely it succeeds.

namespace {

constexpr int32_t certain = 50503005, firstChance = 50703001;  // texts: the others follow the latter

CardIntensifyControl::Item Facts(const CardItem& material, const CardItem& card) {
  if (material.IsMaterialCard()) return {.Rate = double(material.Card->IntensifyPercentage().value_or(0))};
  return CardIntensifyControl::Find(card.IntensifyCode, material.IntensifyCode).value_or(CardIntensifyControl::Item());
}

}  // namespace

// --- Entering

void InventoryScene::OnIntensify() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (!selectedCardItem->Card->IsCardUseType()) return RefuseCard();
  BeginIntensify();
}

void InventoryScene::OnEquipCardIntensify() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (!equippedCardItem->Card->IsCardUseType()) return RefuseCard();
  isChangeSelectedCardItem = true;
  preSelectedCardItem = std::exchange(selectedCardItem, equippedCardItem);
  BeginIntensify();
}

void InventoryScene::BeginIntensify() {
  InventorySwitches::IsSortIntensify.Set(false);
  InventoryControl::CheckIntensifyEvent(probabilityRate, priceRate);
  ClearMaterialCardItem();
  SetStateIntensify(true, true);
}

void InventoryScene::SetStateIntensify(bool isReload, bool isUpdate) {
  SetState(STATE::Intensify);
  double chances = 0;
  intensifyPrice = 0;
  for (auto& material : materialCardItemList) {
    auto facts = Facts(*material, *selectedCardItem);
    chances += MaterialChance(*material, facts.Rate, probabilityRate);
    intensifyPrice += EnhancementPrice(facts.Price, priceRate);
  }
  sceneView->ShowIntensifyLayout();
  ShowSelected();
  sceneView->intensifyView->Refresh(GetIntensifyViewData(chances));
  if (isUpdate)
    UpdateDisplayCardList(EXTRACT_TYPE::Material, isReload);
  else
    sceneView->cardView->Refresh(false);
}

// --- What is shown

// `chances`: of all materials, in percent.
InvenCardIntensifyView::Params InventoryScene::GetIntensifyViewData(double chances) const {
  auto& card = *selectedCardItem;
  auto count = materialCardItemList.size();
  bool isUpgrade = card.IsMaxLevel() && !card.IsRCard();
  InvenCardIntensifyView::Params p{.header = T(50503001),
                                   .recommendText = T(50504001),
                                   .tryText = T(50504002),
                                   .price = intensifyPrice,
                                   .materialParams = {},
                                   .isRCard = card.IsRCard(),
                                   .isMaxLevel = card.IsMaxLevel(),
                                   .probabilityHeader = T(card.IsRCard() ? 50503004
                                                          : isUpgrade    ? 50503003
                                                                         : 50503002),
                                   .probability = "-",
                                   .isLow = !isUpgrade,
                                   .isTryDisable = count == 0};
  if (count > 0 && isUpgrade) {
    p.probability = T(certain);
  } else if (count > 0) {
    double average = chances / double(count);
    int32_t category =
        ChanceCategory(average, {InventoryControl::Intensify_Percent_1, InventoryControl::Intensify_Percent_2,
                                 InventoryControl::Intensify_Percent_3});
    bool isPerfect = std::ranges::all_of(materialCardItemList, &CardItem::IsMaterialCard) && IsCertain(average);
    p.isLow = IsLowChance(category);
    p.probability = T(isPerfect ? certain : firstChance + category);
  }
  for (size_t i = 0; i < size_t(InventoryControl::MaxMaterial); ++i) {
    auto& place = p.materialParams.emplace_back();
    place.isEnabled = i < MaterialPlaces(card);
    if (i >= count) continue;
    auto& material = materialCardItemList[i];
    place.cardParams = ViewControl::GetSmallCardViewData(material);
    if (material->Card->Artist) place.artistName = material->Card->Artist->Name();
  }
  return p;
}

// --- Choosing materials

void InventoryScene::RegistMaterialCardItem(const Shared<CardItem>& card) {
  card->IsMaterial = true;
  materialCardItemList.push_back(card);
}
void InventoryScene::UnregistMaterialCardItem(const Shared<CardItem>& card) {
  card->IsMaterial = false;
  std::erase(materialCardItemList, card);
}
void InventoryScene::ClearMaterialCardItem() {
  for (auto& card : materialCardItemList) card->IsMaterial = false;
  materialCardItemList.clear();
}

void InventoryScene::ChooseMaterial(const Shared<CardItem>& card) {
  if (card->IsMaterial) {
    SoundFx::Play(AssetControl::SOUND_UNEQUIP);
    UnregistMaterialCardItem(card);
    return SetStateIntensify(false, false);
  }
  if (materialCardItemList.size() >= MaterialPlaces(*selectedCardItem)) return;
  if (card->ObjectID() == UserControl::LeaderCard()) return Toast::Active(T(40103741));
  SoundFx::Play(AssetControl::SOUND_EQUIP);
  RegistMaterialCardItem(card);
  SetStateIntensify(false, false);
}

void InventoryScene::OnMaterial(Ref<Object> place) {
  auto index = StringExtension::TryParse<size_t>(place->name);
  if (!index || *index >= materialCardItemList.size()) return;
  SoundFx::Play(AssetControl::SOUND_UNEQUIP);
  UnregistMaterialCardItem(Shared<CardItem>(materialCardItemList[*index]));
  SetStateIntensify(false, true);
}

void InventoryScene::OnRecommend() {
  SoundFx::Play(AssetControl::SOUND_EQUIP);
  if (displayCardList.empty()) return;
  ClearMaterialCardItem();
  for (auto& card : RecommendMaterials(displayCardList, MaterialPlaces(*selectedCardItem),
                                       InventorySwitches::IsSortMaterial(), UserControl::LeaderCard()))
    RegistMaterialCardItem(card);
  SetStateIntensify(false, true);
}

// --- The enhancement

void InventoryScene::OnIntensifyTry() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (!selectedCardItem->Card->IsCardUseType()) return RefuseCard();
  LoadingIndicator::Active();
  IntensifyAssist::Open({.selectedCardItem = selectedCardItem,
                         .materialCardItemList = materialCardItemList,
                         .price = intensifyPrice,
                         .probabilityRate = probabilityRate,
                         .priceRate = priceRate},
                        [this, alive = alive_, wasMaxLevel = selectedCardItem->IsMaxLevel()](auto result) {
                          if (!alive.expired()) OnIntensified(result, wasMaxLevel);
                        });
}

void InventoryScene::OnIntensified(IntensifyAssist::RESULT result, bool wasMaxLevel) {
  switch (result) {
    using enum IntensifyAssist::RESULT;
    case None:
      return;
    case NotEnough:
      return StoreAssist::Open(StorePopup::TYPE::RhythmPoint);
    case MissMatchPrice:
      InventoryControl::CheckIntensifyEvent(probabilityRate, priceRate);
      break;
    case MaxLevel:
      return SetStateMain(true);
    case Refresh:
      if (wasMaxLevel) return SetStateMain(true);
  }
  ClearMaterialCardItem();
  SetStateIntensify(true, true);
}
