#pragma once
#include "carddata/widgets/card_view.h"
#include "ui/ui_cache.h"

// A card that can be collected: in colour, or grey as long as the player doesn't have it. One mark at most.
class MarkedCardView : public CardView {
 public:
  struct Params : CardViewParams {
    bool isEquip = false, isMaterial = false, isNew = false;
    bool isStencil = false;
    bool isValid = false;      // the player has it
    bool interactable = true;  // for who shows it
  };
  enum { SPRITE_EQUIP, SPRITE_MATERIAL, SPRITE_NEW };

  using CardView::Refresh;
  void Refresh(const Params&);
  void RefreshWithMark(const Params&);
  bool IsValid() const { return buffer_ && buffer_->isValid; }

  ButtonCache button;
  Ref<SpritesComponent> markSprites;
  Ref<Image> mark;
  Ref<Graphic> ImageEfftect;
  Shared<Material> materialAdd, materialAddStencil, materialGray, materialGrayStencil;
  FIELDS(MarkedCardView, CardView, button, markSprites, mark, ImageEfftect, materialAdd, materialAddStencil,
         materialGray, materialGrayStencil)

 protected:
  const CardViewParams* Buffer() const override { return buffer_ ? &*buffer_ : nullptr; }
  void OnRefresh() override;

 private:
  std::optional<Params> buffer_;
};

class CardCollectionView : public MarkedCardView {  // of the card book
 public:
  Ref<Object> ObjInVailed;  // over a missing card
  FIELDS(CardCollectionView, MarkedCardView, ObjInVailed)

 protected:
  void OnRefresh() override;
};
