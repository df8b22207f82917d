/*
 * Dresses the card panel: it holds the pictures, runs the change of cards and colours the screen
 * by the tier of the front card. The pictures come either from the atlas by name or as lists that
 * the loading has prepared, and both ways fill the same members. SetCardTierColor also leaves a
 * font colour behind, which RenderCardBonus uses later.
 */
#include "rhythm/ingame_renderer.h"

namespace {

std::vector<AtlasSprite> SpritesOf(const UIAtlas& atlas, char letter, int32_t cardCount) {
  std::vector<AtlasSprite> sprites;
  // The index is part of the name: letter c with a count of 3 gives c0, c1 and c2. A count of 0
  // gives an empty list.
  for (int32_t i = 0; i < cardCount; ++i) sprites.push_back(atlas.GetSprite(fmt::format("{}{}", letter, i)));
  return sprites;
}

// An effect keeps the alpha that its clip gives it.
void Tint(const WidgetUICache& effect, Color color) {
  color.a = effect.widget->Alpha();
  effect.widget->color = color;
  // The driver has a colour of its own and gets the same one, so that the two do not disagree.
  if (auto driver = effect.gameObject->get<UISpriteColor>()) driver->Color = color;
}

}  // namespace

void IngameRenderer::SetUpCards() {
  // The place in this list is the sprite's index, from Small_C at 0 to star_royal at 4. The
  // sprites are appended, so a second call would double them.
  for (auto name : {"Small_C", "Small_B", "Small_A", "Small_S", "star_royal"})
    CardStarSprites.push_back(CardAtlas->GetSprite(name));
  for (auto shown : {&BottomBar, &BottomBarEff, &CardBase}) shown->Show(true);
  for (auto hidden : {&CardBottomGold, &CardBottomPlatinum}) hidden->Show(false);
  for (auto& card : {CardFront, CardRear, CardTemp}) card->Rebuild();
}

// --- Pictures.

void IngameRenderer::LoadCardSprites(int32_t count) { CardAtlasSprites = SpritesOf(*CardAtlas, 'c', count); }
void IngameRenderer::LoadTierSprites(int32_t count) { TierAtlasSprites = SpritesOf(*CardAtlas, 'g', count); }
void IngameRenderer::LoadSignSprites(int32_t count) { SignatureAtlasSprites = SpritesOf(*CardAtlas, 's', count); }
void IngameRenderer::LoadPrismSprites(int32_t count) { PrismAtlasSprites = SpritesOf(*CardAtlas, 'p', count); }

void IngameRenderer::LoadCardSprites_FromLoadedData(std::span<const AtlasSprite> list) {
  // Replaces the former pictures with copies, so the caller's list need not outlive the call.
  CardAtlasSprites.assign(list.begin(), list.end());
}
void IngameRenderer::LoadTierSprites_FromLoadedData(std::span<const AtlasSprite> list) {
  TierAtlasSprites.assign(list.begin(), list.end());
}
void IngameRenderer::LoadSignSprites_FromLoadedData(std::span<const AtlasSprite> list) {
  SignatureAtlasSprites.assign(list.begin(), list.end());
}
void IngameRenderer::LoadPrismSprites_FromLoadedData(std::span<const AtlasSprite> list) {
  PrismAtlasSprites.assign(list.begin(), list.end());
}

// --- The panel of cards.

void IngameRenderer::ResetCardImage(const CardImage& front, const CardImage& rear, const CardImage& temp) {
  // The change is stopped first, so the new pictures meet the panel in its first pose and not
  // halfway through the clip.
  StopCardChange();
  CardFront->Refresh(*this, front);
  CardRear->Refresh(*this, rear);
  CardTemp->Refresh(*this, temp);
}

void IngameRenderer::PlayCardChange() { CardBase.AnimationPlayAndShow(true, false); }

void IngameRenderer::StopCardChange() {
  auto& player = *CardBase.animation;
  player.stop();
  player.sample();  // the first pose
}

bool IngameRenderer::IsPlayCardChangeEnd() const { return !CardBase.animation->isPlaying(); }

void IngameRenderer::SetCardTierColor(int32_t frontTier) {
  // Tiers begin at -1, so tier -1 takes slot 0 and tier 3 takes slot 4. A tier outside the lists
  // makes at() throw.
  auto slot = size_t(frontTier + 1);
  Color color = CardTierColors.at(slot), effect = CardTierColorsEff.at(slot), glow = CardTierColorsGlow.at(slot);
  CurrentTierColorFont = CardTierColorsFont.at(slot);
  // Bar, glow and sides take the whole colour, alpha included; only the effects go through Tint.
  BottomBar.widget->color = color;
  TrackGlowL.widget->color = TrackGlowR.widget->color = glow;
  Tint(BottomBarEff, effect);
  for (auto& side : Sides) side.widget->color = CardTierColorsDark.at(slot);
  for (auto& light : SideEffs) Tint(light, effect);
  constexpr int32_t gold = 3;
  CardBottomGold.Show(frontTier == gold);
  for (auto ball : {&SideBallLeft, &SideBallRight}) ball->Sprite.sprite->SetSprite(SideBallSprites.at(slot));
}
