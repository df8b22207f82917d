#include "cards/book/screens/card_book_records.h"

#include "carddata/master/prism_badges.h"

CardBookStatusView::Param GradeRecord(BookGroup& group, bool isMe) {
  auto grade = group.GetGrade(isMe);
  return {.grade = int32_t(grade),
          .isRGrade = grade == CardGrade::R,
          .isMaxLevel = group.MyCardBookGradeInfo.isMaxLevel,
          .level = group.Level,
          .gauge = group.Gauge};
}

CardBookGroupCellView::Param GroupRecord(BookGroup& group, bool isMe) {
  CardBookGroupCellView::Param record{.statusParams = GradeRecord(group, isMe),
                                      .emblemPath = group.GroupEmblemImagePath(),
                                      .groupName = group.GroupName(),
                                      .isNew = group.IsNew,
                                      .isMajor = group.IsSubGroup()};
  record.statusParams.useEffect = true;
  if (group.IsSubGroup()) record.isNew = std::ranges::any_of(group.SubGroupList, [](auto& sub) { return sub->IsNew; });
  return record;
}

std::optional<CardCollectionView::Params> CardRecord(const Shared<BookCard>& card, bool isMe) {
  if (!card) return {};
  auto& data = *card->Data;
  CardCollectionView::Params record;
  record.photoPath = data.SmallImagePath();
  record.isStencil = true;
  record.tier = card->Grade();
  record.isValid = card->IsVaild();
  if (card->IsVaild()) {
    if (data.ThemeType)
      record.tierPath = data.ThemeType->GetGradeImagePath(card->Grade(), ThemeTypeControl::TYPE::Collection);
    record.isRCard = card->IsRCard();
    record.isNew = card->GetNewMark(isMe);
  }
  record.isPrism = data.IsPrism();
  if (auto& prism = data.PrismData; prism && prism->ServerDataUse())
    record.prismPath = prism->PrismImageSmallPath();
  else if (prism)
    record.prismSprite = CardSpritesControl::GetSmallPrismSprite(prism->Code());
  return record;
}
