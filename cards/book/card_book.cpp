#include "cards/book/card_book.h"

#include "carddata/master/collection_point_control.h"
#include "cards/book/card_book_control.h"
#include "cards/book/rules/showpiece.h"
#include "engine/store.h"
#include "foundation/time.h"
#include "net/time_control.h"
#include "wallet/user_prefs.h"

namespace Prefs = UserControl::Prefs;

// --- A card

namespace {

std::string NewMarkKey(int32_t card) { return fmt::format("card_book_new_{}", card); }

}  // namespace

BookCard::BookCard(Shared<CardBookCardData> data) : model(std::move(data)), Data(CardControl::Find(model->cardID)) {}

DateTime BookCard::CreatedTime() const { return model ? TimeExtension::MsToDateTime(model->createdAt) : DateNone; }

bool BookCard::GetNewMark(bool isMe) {
  if (isMe && !isNewMark_) isNewMark_ = Prefs::GetInt(NewMarkKey(Data->Code())) == 1;
  return isNewMark_.value_or(false);
}
void BookCard::SetNewMark(bool value, bool isMe) {
  if (value == isNewMark_) return;
  isNewMark_ = value;
  if (!isMe) return;
  value ? Prefs::SetInt(NewMarkKey(Data->Code()), 1) : Prefs::DeleteKey(NewMarkKey(Data->Code()));
}

// --- A theme

BookTheme::BookTheme(Shared<ThemeControl::Data> theme, int32_t memberCount)
    : Data(std::move(theme)), CardList(size_t(memberCount)), PrismCardList(size_t(memberCount)) {}

bool BookTheme::IsUpdated() const { return Data->Code() == CardBookControl::UpdateNotice; }

Shared<BookCard> BookTheme::SetCard(const Shared<CardControl::Data>& card, const Shared<CardBookCardData>& model) {
  auto& slots = card->IsPrism() ? PrismCardList : CardList;
  auto index = size_t(card->Artist->Index());
  if (index >= slots.size()) return nullptr;
  auto& slot = slots[index];
  if (!model) return slot = std::make_shared<BookCard>(card);
  if (!slot) slot = std::make_shared<BookCard>(card);
  if (slot->model && slot->model->grade >= model->grade) return nullptr;
  Count += !slot->model;
  slot->model = model;
  slot->Data = card;
  return slot;
}

// --- A group

namespace {

void EachSlot(const std::vector<Shared<BookTheme>>& themes, const std::function<void(const Shared<BookCard>&)>& visit) {
  for (auto& theme : themes)
    for (auto* slots : {&theme->CardList, &theme->PrismCardList})
      for (auto& slot : *slots) visit(slot);
}

BookValues ValuesOfGrades() {
  BookValues values;
  for (auto row : Storage<int16_t, CardGradeBonusData>::Values())
    if (row->code >= 0 && size_t(row->code) < values.size()) values[size_t(row->code)] = row->cardBookValue;
  return values;
}

BookTally TallyOf(const BookGroup& group, const BookValues& values) {
  BookTally tally{.themeCount = int32_t(group.ThemeList.size())};
  for (auto& theme : group.ThemeList) {
    // Cards that can't be had don't count, nor places that no card was made for.
    bool mayLackCards = ArtistControl::IsEmptyCardData(group.Group->Code(), theme->Data->Code());
    EachSlot({theme}, [&](auto& slot) {
      tally.cardCount += slot ? slot->Data->IsViewCard : !mayLackCards;
      if (!slot || !slot->IsVaild()) return;
      auto grade = size_t(slot->Grade());
      if (slot->IsRCard() && slot->Data->IsViewCard)
        ++tally.rCount;
      else if (grade < values.size())
        tally.valueSum += values[grade].value_or(0);
    });
  }
  return tally;
}

std::string GradeKey(int32_t group) { return fmt::format("cardbook_new_group_{}", group); }

}  // namespace

BookGroup::BookGroup(bool isMe, const GroupItem& deck, const Models& models) : Group(deck.Group) {
  if (deck.IsSubGroup()) {
    majorGroup = deck.majorGroup;
    // First, because the first of them keeps its grade under the same key as this entry: it is the one that rises.
    for (auto& sub : deck.SubGroupList) SubGroupList.push_back(std::make_shared<BookGroup>(isMe, *sub, models));
  }
  for (auto& card : CardControl::GetCardCount(Group->Code())) {
    if (!card->IsViewCard || !card->Theme) continue;
    IsView = true;
    auto theme = FindTheme(card->ThemeCode());
    if (!theme) {
      theme = ThemeList.emplace_back(std::make_shared<BookTheme>(card->Theme, Group->MemberCount()));
      IsUpdatedTheme |= theme->IsUpdated();
    }
    auto model = models.find(card->Code());
    auto place = theme->SetCard(card, model == models.end() ? nullptr : model->second);
    if (place && place->IsVaild() && isMe) IsNew |= place->GetNewMark(true);
  }
  std::ranges::stable_sort(ThemeList, std::greater(), [](auto& theme) { return theme->Data->Index(); });
  RefreshCardBookGradeInfo(isMe, false);
  RefreshCount();
  RefreshTime();
}

Shared<BookGroup> BookGroup::FindSubGroupItem(int32_t groupCode) const {
  auto found = std::ranges::find(SubGroupList, groupCode, [](auto& group) { return group->Group->Code(); });
  return found == SubGroupList.end() ? nullptr : *found;
}
Shared<BookTheme> BookGroup::FindTheme(int32_t code) const {
  auto found = std::ranges::find(ThemeList, code, [](auto& theme) { return theme->Data->Code(); });
  return found == ThemeList.end() ? nullptr : *found;
}

CardGrade BookGroup::GetGrade(bool isMe) {
  if (isMe) grade_ = CardGrade(Prefs::GetInt(GradeKey(Group->Code()), int32_t(CardGrade::EMPTY)));
  return grade_;
}
void BookGroup::SetGrade(CardGrade value, bool isMe) {
  if (value == grade_) return;
  grade_ = value;
  if (isMe) Prefs::SetInt(GradeKey(Group->Code()), int32_t(value));
}

void BookGroup::AddCard(const ::CardItem& card) {
  auto theme = FindTheme(card.Card->ThemeCode());
  if (!theme) return;
  auto model = std::make_shared<CardBookCardData>(
      CardBookCardData{.cardID = card.CardID(), .grade = card.Grade(), .createdAt = TimeControl::CurrentTimeMs()});
  auto place = theme->SetCard(card.Card, model);
  if (!place) return;
  place->SetNewMark(true, true);
  IsNew = true;
}

void BookGroup::RefreshCardBookGradeInfo(bool isMe, bool ignoreGradeup) {
  auto values = ValuesOfGrades();
  MyCardBookGradeInfo = GradeOfBook(TallyOf(*this, values), values);
  auto before = GetGrade(isMe), now = MyCardBookGradeInfo.grade;
  SetGrade(now, isMe);
  bool rose = now != CardGrade::NON && (before == CardGrade::NON || before < now);
  if (rose && !ignoreGradeup) IsGradeup = true;

  Point = MyCardBookGradeInfo.currentPoint;
  NextPoint = MyCardBookGradeInfo.nextPoint;
  Gauge = GaugeOfBook(MyCardBookGradeInfo);
  Level = MyCardBookGradeInfo.currentLevel;
  GradeNext = now == CardGrade::R ? now : Point < 1 ? CardGrade::C : CardGrade(int32_t(now) + 1);
}
void BookGroup::RefreshCount() {
  Count = 0;
  for (auto& theme : ThemeList) Count += theme->Count;
}
void BookGroup::RefreshTime() {
  UpdatedTime = DateNone;
  EachSlot(ThemeList, [&](auto& slot) {
    if (slot) UpdatedTime = std::max(UpdatedTime, slot->CreatedTime());
  });
}
void BookGroup::HideNew() {
  IsNew = false;
  EachSlot(ThemeList, [](auto& slot) {
    if (slot) slot->SetNewMark(false, true);
  });
  engine::preferences().save();
}

namespace {

int32_t SumOfThemes(const BookGroup& group, const std::function<int32_t(const BookTheme&)>& pointsOf) {
  int32_t sum = 0;
  for (auto& sub : group.SubGroupList) sum += SumOfThemes(*sub, pointsOf);
  if (group.IsSubGroup()) return sum;
  for (auto& theme : group.ThemeList)
    if (!theme->Data->IsLimitedTheme() || CardBookControl::IsAddLimitedThemePoint) sum += pointsOf(*theme);
  return sum;
}

}  // namespace

int32_t BookGroup::GetThemePoint() const {
  return SumOfThemes(*this, [](auto& theme) { return theme.themeGradePoint; });
}
int32_t BookGroup::GetThemeTotalPoint() const {
  return SumOfThemes(*this, [](auto& theme) {
    return CardControl::IsEnableCardbookTheme(theme.Data->Code()) ? CollectionPointDataControl::ThemeTotalPoint() : 0;
  });
}

std::string BookGroup::GroupName() const { return majorGroup ? majorGroup->Name() : Group->CardGroupName(); }
Shared<DownloadPath> BookGroup::GroupEmblemImagePath() const {
  return majorGroup ? majorGroup->EmblemImagePath() : Group->EmblemImagePath();
}

void BookGroup::AllCardPopupTexturePath(std::vector<Shared<DownloadPath>>& list) const {
  for (auto& theme : ThemeList)
    for (auto& card : theme->CardList)
      if (card && std::ranges::find(list, card->Data->SmallImagePath()) == list.end())
        list.push_back(card->Data->SmallImagePath());
}
void BookGroup::ExtractTexturePath(std::vector<Shared<DownloadPath>>& list) const {
  list.push_back(GroupEmblemImagePath());
  for (auto& theme : ThemeList) {
    list.push_back(theme->Data->LargeNameImagePath());
    for (auto& card : theme->CardList) {
      if (!card) continue;
      list.push_back(card->Data->SmallImagePath());
      auto type = card->Data->ThemeType;
      auto frame = type ? type->GetGradeImagePath(card->Grade(), ThemeTypeControl::TYPE::Collection) : nullptr;
      if (frame) list.push_back(frame);
    }
  }
}

// --- The whole book

namespace {

// Groups as they count: those of a family in its place.
void EachGroup(const std::vector<Shared<BookGroup>>& list, const std::function<void(const Shared<BookGroup>&)>& visit) {
  for (auto& group : list) {
    if (!group->IsSubGroup())
      visit(group);
    else
      for (auto& sub : group->SubGroupList) visit(sub);
  }
}

BookGroup::Models ByCard(const std::vector<CardBookCardData>& cards) {
  BookGroup::Models models;
  for (auto& card : cards) {
    auto& known = models[card.cardID];
    if (!known || known->grade < card.grade) known = std::make_shared<CardBookCardData>(card);
  }
  return models;
}

}  // namespace

BookInfo::BookInfo(bool isMe, const std::vector<CardBookCardData>& cards) {
  auto models = ByCard(cards);
  InventoryControl::OpenGroup();
  for (auto& entry : InventoryControl::DisplayGroupList())
    if (auto group = std::make_shared<BookGroup>(isMe, *entry, models); group->IsView) GroupList.push_back(group);
  if (isMe) engine::preferences().save();  // the grades of all groups
  Sort();
  RefreshBestCard(isMe);
  RefreshMaxCount();
  RefreshCount();
}

void BookInfo::Sort() {
  std::ranges::stable_sort(GroupList, {}, [](auto& group) { return group->Group->Index(); });
}

void BookInfo::RefreshBestCard(bool isMe) {
  auto rankOf = [isMe](BookGroup& group) {
    return BookRank{group.GetGrade(isMe), group.Level, group.Gauge, group.UpdatedTime};
  };
  auto consider = [&](const Shared<BookGroup>& group, float levelWeight) {
    if (!BestCardBook || Overtakes(rankOf(*group), rankOf(*BestCardBook), levelWeight)) BestCardBook = group;
  };
  for (auto& group : GroupList) {
    if (group->IsSubGroup())
      for (auto& sub : group->SubGroupList) consider(sub, 10000);
    else
      consider(group, 100);
    auto grade = BestCardBook ? BestCardBook->GetGrade(isMe) : CardGrade::NON;
    if (grade == CardGrade::EMPTY || grade == CardGrade::NON) BestCardBook = nullptr;
  }
}
void BookInfo::RefreshMaxCount() {
  CardCollectTotalPoint = 0;
  EachGroup(GroupList, [&](auto& group) { CardCollectTotalPoint += group->MyCardBookGradeInfo.cardCount; });
}
void BookInfo::RefreshCount() {
  CardCollectCurrentPoint = 0;
  EachGroup(GroupList, [&](auto& group) { CardCollectCurrentPoint += group->Count; });
}
