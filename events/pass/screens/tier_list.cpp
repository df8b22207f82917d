/*
 * Draws the tiers of a pass as a recycled list, with a premium and a free reward in each row. The
 * view stores its Params and is the scroller's source; a cell it hands out is tied to it and pulls
 * both rewards through getItem. Touching a reward that can be taken runs the take callback with
 * tier and track, while a locked one shows its toast. SetParam must come before SetSlot, which
 * relies on the stored tier and count.
 */
#include "events/pass/screens/tier_list.h"

#include "app/overlays/toast.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(StarPassTierRewardItemView)
COMPONENT(StarPassTierRewardCellView)
COMPONENT(StarPassTierRewardView)

// --- A reward

void StarPassTierRewardItemView::Refresh(const Params& p, std::function<void()> take) {
  params_ = p;
  take_ = std::move(take);
  auto type = p.slotType;
  NORMAL->setActive(type == SLOT_TYPE::NORMAL || type == SLOT_TYPE::LOCK || type == SLOT_TYPE::NEW);  // signs lie on it
  LOCK->setActive(type == SLOT_TYPE::LOCK);
  NEW->setActive(type == SLOT_TYPE::NEW);
  CLREAR->setActive(type == SLOT_TYPE::CLREAR);
  EMPTY->setActive(type == SLOT_TYPE::EMPTY);
  bg_1->setActive(!p.isOpen);
  bg_2->setActive(p.isOpen);
  // The looks are hidden for an empty slot, so their old image and text can stay.
  if (type == SLOT_TYPE::EMPTY) return;
  // 0 is the normal look and 1 the taken one; LOCK and NEW use 0, as they are signs on the normal
  // look.
  size_t look = type == SLOT_TYPE::CLREAR;
  WWWManaged::SetCdnTexture(image[look], p.rewardPath, nullptr, {}, false);
  text[look]->text = StringExtension::ToCommaSeparatedStringI(p.rewardText, 3);
}

void StarPassTierRewardItemView::OnClick() {
  if (params_.slotType != SLOT_TYPE::LOCK && params_.slotType != SLOT_TYPE::NEW) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (params_.slotType == SLOT_TYPE::LOCK) {
    if (!params_.toastMessage.empty()) Toast::Active(params_.toastMessage);
  } else if (auto take = take_) {
    // This is a local copy, so the function survives if the call refreshes the slot and replaces
    // take_.
    take();
  }
}

// --- A tier

void StarPassTierRewardCellView::RefreshCellView() {
  // Until GetCellView has set the owner there are no params to draw from.
  if (!owner_) return;
  auto& p = owner_->GetParam();
  // Rows count from 0 and tiers from 1: row 4 is tier 5.
  auto tier = int16_t(dataIndex + 1);
  tierTitle->text = p.tierTitle;
  tierNumber->text = std::to_string(tier);
  for (bool premium : {true, false})
    (premium ? premiumItem : freeItem)->Refresh(p.getItem(tier, premium), [take = p.take, tier, premium] {
      take(tier, premium);
    });
}

// --- All of them

void StarPassTierRewardView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
}

Ref<ListCell> StarPassTierRewardView::GetCellView(RecyclingList& list, int, int) {
  // The cell may have shown another tier before, so it is filled again before it is returned.
  auto cell = list.TakeCell(cellViewPrefab);
  cell->owner_ = this;
  cell->RefreshCellView();
  return cell;
}

void StarPassTierRewardView::SetParam(const Params& p) {
  params_ = p;
  receiveAllBtn.SetText(p.tierRewardAllText);
  newObj->setActive(p.isNew);
  passBuyBtn.SetText(p.buyPassText);
  bought->setActive(p.isBought);
  boughtText->text = p.buyPassText;
  premiumPassTitleTxt->text = p.premiumPassText;
  freePassTitleTxt->text = p.freePassText;
  highlightGoodsTitle->text = p.highlightGoodsTitle;
  WWWManaged::SetCdnTexture(highlightGoodsImg, p.highlightGoodsPath, nullptr, {}, false);
  scroller->RefreshVisible();
}

void StarPassTierRewardView::SetSlot() {
  scroller->Reload();
  constexpr int16_t above = 3;  // so many rows are seen before the player's
  // At tier 10 the jump goes to index 7; up to tier 3 there is none.
  if (params_.currentTier > above) JumpToDataIndex(params_.currentTier - above, false);
}

void StarPassTierRewardView::JumpToDataIndex(int32_t dataIndex, bool isTween) {
  int32_t count = params_.maxTierCount;
  // An index out of range wraps round: with 50 tiers, -1 leads to row 49 and 50 to row 0.
  int32_t row = dataIndex < 0 ? count - 1 : dataIndex >= count ? 0 : dataIndex;
  // A copy, so that the snap's ease doesn't stay behind in pageSettings.
  auto place = scroller->pageSettings;
  place.ease = scroller->snapSettings.ease;
  scroller->JumpTo(row, place, isTween ? scroller->pageSettings.time : 0);
}
