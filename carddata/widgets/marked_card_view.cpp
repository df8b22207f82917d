#include "carddata/widgets/marked_card_view.h"

COMPONENT(MarkedCardView)
COMPONENT(CardCollectionView)

void MarkedCardView::Refresh(const Params& params) {
  buffer_ = params;
  OnRefresh();
}

void MarkedCardView::OnRefresh() {
  CardView::OnRefresh();
  if (!buffer_) return;
  auto& gray = buffer_->isStencil ? materialGrayStencil : materialGray;
  if (photo) photo->material = buffer_->isValid ? nullptr : gray;
  if (photo) photo->color = {1, 1, 1, buffer_->isValid ? 1 : 0.5f};
  if (ImageEfftect) ImageEfftect->material = buffer_->isStencil ? materialAddStencil : materialAdd;
  button.SetInteractable(true);
}

void MarkedCardView::RefreshWithMark(const Params& params) {
  Refresh(params);
  if (!mark) return;
  int index = params.isEquip ? SPRITE_EQUIP : params.isMaterial ? SPRITE_MATERIAL : params.isNew ? SPRITE_NEW : -1;
  mark->sprite = markSprites && index >= 0 ? markSprites->GetSprite(index) : nullptr;
  mark->object()->setActive(mark->sprite != nullptr);
}

void CardCollectionView::OnRefresh() {
  MarkedCardView::OnRefresh();
  if (ObjInVailed) ObjInVailed->setActive(!IsValid());
}
