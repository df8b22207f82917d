/*
 * Dresses one card object from a card's data. Refresh first hides the optional parts, then sets
 * the picture and shows the frame, stars and glow that suit the type and tier. The object can thus
 * be used again for another card without leftovers.
 */
#include "rhythm/screens/ingame_card_object.h"

#include "rhythm/ingame_card.h"
#include "rhythm/screens/ingame_widgets.h"

COMPONENT(IngameCardObject)

namespace {

constexpr int32_t countedTier = 4;  // the highest: it has more stars than there is room for

const AtlasSprite& At(const std::vector<AtlasSprite>& sprites, int32_t index) {
  // Static, so that a reference to it stays valid after the return.
  static const AtlasSprite none;
  return index >= 0 && size_t(index) < sprites.size() ? sprites[size_t(index)] : none;
}

void SetSprite(const WidgetUICache& handle, const AtlasSprite& sprite) {
  // An empty sprite leaves the former picture in place.
  if (handle.sprite && sprite) handle.sprite->SetSprite(sprite);
}

}  // namespace

void IngameCardObject::Rebuild() {
  for (auto shown : {&Parent, &Fill}) shown->Rebuild(true);
  for (auto hidden : {&Tier, &TierEmpty, &TierLiveTheme, &Signature, &Prism, &Glow}) hidden->Rebuild(false);
}

void IngameCardObject::HideTiers() {
  for (auto hidden : {&Tier, &TierEmpty, &TierLiveTheme, &Glow}) hidden->Show(false);
}

void IngameCardObject::Refresh(const IngameWidgets& renderer, const PlayEffects::CardImage& card) {
  HideTiers();
  Signature.Show(false);
  Prism.Show(false);
  StarBase.Show(false);
  for (auto& star : Stars) star.Show(false);
  StarCount->object()->setActive(false);

  auto type = IngameCard::CardType(card.type);
  SetSprite(Fill, At(renderer.CardAtlasSprites, card.number));
  Fill.gameObject->setLocalPosition({});
  // Types other than Card take the size of the empty frame.
  Fill.gameObject->setLocalScale(type == IngameCard::CardType::Card ? DefaultSize : TierEmpty.gameObject->localScale());
  // An empty place ends here, with stars and glow still hidden from above.
  if (type == IngameCard::CardType::None) return TierEmpty.Show(true);

  if (type == IngameCard::CardType::Card) {
    ShowTier(renderer, card);
  } else {
    TierLiveTheme.Show(true);
    Signature.Show(card.isSignature);
    if (card.isSignature) SetSprite(Signature, At(renderer.SignatureAtlasSprites, card.number));
  }
  Glow.Show(card.tier >= countedTier);
}

void IngameCardObject::ShowTier(const IngameWidgets& renderer, const PlayEffects::CardImage& card) {
  SetSprite(Tier, At(renderer.TierAtlasSprites, card.number));
  Tier.Show(true);
  // Comes after SetSprite, so that the size is taken from the new frame.
  Tier.widget->MakePixelPerfect();
  if (card.tier == countedTier) {
    StarCount->object()->setActive(true);
    // The cast would turn a negative count into a huge one, hence the 0.
    StarCount->SetValue(uint32_t(std::max(0, card.star)));
    return;
  }
  StarBase.Show(true);
  // Stops at the places there are: with five places, a card of seven stars shows five.
  for (size_t i = 0; i < Stars.size() && int32_t(i) < card.star; ++i) {
    SetSprite(Stars[i], At(renderer.CardStarSprites, card.tier));
    Stars[i].Show(true);
  }
}
