#include "carddata/widgets/card_view_data.h"

#include "app/ports/cards.h"
#include "carddata/master/prism_badges.h"

namespace {

const bool isFilled = [] {
  Ports::ViewControl_SmallCardOf = [](const Shared<CardItem>& card) { return ViewControl::GetSmallCardViewData(card); };
  return true;
}();

CardThemeType LookOf(const ThemeTypeControl::Data& type, CardGrade grade) {
  return {.frameLarge = type.GetGradeImagePath(grade, ThemeTypeControl::TYPE::Large),
          .frameSmall = type.GetGradeImagePath(grade, ThemeTypeControl::TYPE::Small),
          .background = type.BackgroundImagePath(),
          .backgroundAnim = type.BackgroundAnimImagePath(),
          .backgroundAnimTime = type.AnimationTime(),
          .emblemPosition = type.EmblemPosition,
          .namePosition = type.NamePosition,
          .themePosition = type.ThemePosition};
}

CardPrism LookOf(const PrismControl::Data& prism) {
  return {.ServerDataUse = prism.ServerDataUse(),
          .imageLarge = prism.PrismImageLargePath(),
          .imageSmall = prism.PrismImageSmallPath(),
          .spriteLarge = CardSpritesControl::GetLargePrismSprite(prism.Code()),
          .spriteSmall = CardSpritesControl::GetSmallPrismSprite(prism.Code())};
}

// The builders take their facts by pointer: null for what isn't there.
template <class Thing>
auto FactsIfAny(const Shared<Thing>& thing) {
  return thing ? std::optional(FactsOf(*thing)) : std::nullopt;
}
template <class Facts>
const Facts* Pointer(const std::optional<Facts>& facts) {
  return facts ? &*facts : nullptr;
}

}  // namespace

CardFacts FactsOf(const CardControl::Data& card, CardGrade grade, int32_t level) {
  CardFacts facts;
  facts.imageLarge = card.LargeImagePath();
  facts.imageSmall = card.SmallImagePath();
  facts.grade = grade;
  facts.level = level;
  facts.isMaterialCard = card.IsMaterial();
  facts.isPrism = card.IsPrism();
  facts.isViewCard = card.IsViewCard;
  if (card.PrismData) facts.prism = LookOf(*card.PrismData);
  if (card.ThemeType) facts.themeType = LookOf(*card.ThemeType, grade);
  if (card.Theme) {
    facts.themeLimitedType = card.Theme->LimitedType();
    facts.themeEffectType = card.Theme->EffectType();
    facts.themeName = card.Theme->SmallNameImagePath();
  }
  if (card.Group) {
    facts.groupEmblem = card.Group->EmblemImagePath();
    facts.groupInactiveArtistCount = card.Group->inactiveArtistCount;
    facts.groupMemberCount = card.Group->MemberCount();
  }
  if (card.Artist) {
    facts.artistName = card.Artist->ArtistNameImagePath();
    facts.artistEmptyLarge = card.Artist->LargeEmptyImagePath();
  }
  return facts;
}

CardFacts FactsOf(const CardItem& card) {
  auto facts = card.Card ? FactsOf(*card.Card, card.Grade(), card.Level()) : CardFacts();
  facts.grade = card.Grade();
  facts.level = card.Level();
  facts.score = card.Score();
  facts.energy = card.Energy();
  facts.themeLevel = card.ThemeLevel;
  facts.isEquip = card.IsEquip();
  facts.isLock = card.IsLock();
  facts.isMaterial = card.IsMaterial;
  facts.isNew = card.IsNew;
  return facts;
}

ArtistFacts FactsOf(const ArtistControl::Data& artist) {
  return {.emptyLarge = artist.LargeEmptyImagePath(),
          .emptySmall = artist.SmallEmptyImagePath(),
          .isUnExposed = artist.Type()->ViewType() == ArtistViewType::UNEXPOSE};
}

namespace ViewControl {

CardLargeViewParams GetLargeCardViewData(const Shared<CardItem>& card, const Shared<ArtistControl::Data>& artist) {
  return GetLargeCardViewData(Pointer(FactsIfAny(card)), Pointer(FactsIfAny(artist)));
}
CardSmallViewParams GetSmallCardViewData(const Shared<CardItem>& card, const Shared<ArtistControl::Data>& artist,
                                         bool isStencil) {
  return GetSmallCardViewData(Pointer(FactsIfAny(card)), Pointer(FactsIfAny(artist)), isStencil);
}
CardSmallViewParams GetSmallCardViewDataForCardData(const Shared<CardItem>& card, const CardControl::Data& missing,
                                                    bool isStencil) {
  return GetSmallCardViewDataForCardData(Pointer(FactsIfAny(card)), FactsOf(missing, CardGrade::NON, 0), isStencil);
}
CardSmallViewParams GetSelectThemeSmallCardViewData(const Shared<CardItem>& card,
                                                    const Shared<CardControl::Data>& missing, bool isStencil) {
  auto facts = missing ? std::optional(FactsOf(*missing, CardGrade::NON, 0)) : std::nullopt;
  return GetSelectThemeSmallCardViewData(Pointer(FactsIfAny(card)), Pointer(facts), isStencil);
}
std::optional<CardStatInfoViewParams> GetCardStatInfoViewData(const Shared<CardItem>& card) {
  return GetCardStatInfoViewData(Pointer(FactsIfAny(card)));
}
CardThemeInfoViewParams GetCardThemeInfoViewData(const Shared<CardItem>& card) {
  return GetCardThemeInfoViewData(Pointer(FactsIfAny(card)));
}

CardLargeViewParams SetCardLarge(const CardControl::Data& card, CardGrade grade, int32_t level) {
  return SetCardLarge(FactsOf(card, grade, level));
}
CardSmallViewParams SetCardSmall(const CardControl::Data& card, CardGrade grade, int32_t level, bool isStencil) {
  return SetCardSmall(FactsOf(card, grade, level), isStencil);
}
void ExtractLargeImagePath(std::vector<Shared<DownloadPath>>& list, const CardControl::Data& card, CardGrade grade) {
  ExtractLargeImagePath(list, FactsOf(card, grade, 0));
}
void ExtractSmallImagePath(std::vector<Shared<DownloadPath>>& list, const CardControl::Data& card, CardGrade grade) {
  ExtractSmallImagePath(list, FactsOf(card, grade, 0));
}

}  // namespace ViewControl
