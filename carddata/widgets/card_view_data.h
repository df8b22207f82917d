#pragma once
#include "app/viewdata/make_params.h"
#include "cards/card_item.h"

// Cards for the views of app/viewdata/make_params.h, from what the folders of cards know of them.
CardFacts FactsOf(const CardControl::Data&, CardGrade, int32_t level);
CardFacts FactsOf(const CardItem&);
ArtistFacts FactsOf(const ArtistControl::Data&);

namespace ViewControl {

// --- A card that somebody owns. Without one, the empty place of the artist; without either, nothing.
CardLargeViewParams GetLargeCardViewData(const Shared<CardItem>&, const Shared<ArtistControl::Data>& = nullptr);
CardSmallViewParams GetSmallCardViewData(const Shared<CardItem>&, const Shared<ArtistControl::Data>& = nullptr,
                                         bool isStencil = false);
// Without an owned one, the card of the tables, grey.
CardSmallViewParams GetSmallCardViewDataForCardData(const Shared<CardItem>&, const CardControl::Data&, bool isStencil);
CardSmallViewParams GetSelectThemeSmallCardViewData(const Shared<CardItem>&, const Shared<CardControl::Data>&,
                                                    bool isStencil);
std::optional<CardStatInfoViewParams> GetCardStatInfoViewData(const Shared<CardItem>&);
CardThemeInfoViewParams GetCardThemeInfoViewData(const Shared<CardItem>&);

// --- A card of the tables, as it would be at that grade and level.
CardLargeViewParams SetCardLarge(const CardControl::Data&, CardGrade, int32_t level);
CardSmallViewParams SetCardSmall(const CardControl::Data&, CardGrade, int32_t level, bool isStencil);
void ExtractLargeImagePath(std::vector<Shared<DownloadPath>>&, const CardControl::Data&, CardGrade);
void ExtractSmallImagePath(std::vector<Shared<DownloadPath>>&, const CardControl::Data&, CardGrade);

}  // namespace ViewControl
