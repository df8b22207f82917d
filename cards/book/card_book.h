#pragma once
#include "cards/book/rules/card_book_grade.h"
#include "cards/inventory_control.h"
#include "data/ranking.h"

// A player's card book: every card that this player has ever had, with the best grade it reached. What is missing has
// an empty place. The player's own book (`isMe`) remembers on this device which grades and cards were seen already;
// other players' books don't.

struct BookCard {
  explicit BookCard(Shared<CardBookCardData> model);
  explicit BookCard(Shared<CardControl::Data> card) : Data(std::move(card)) {}  // not collected yet

  Shared<CardBookCardData> model;  // null: not collected
  Shared<CardControl::Data> Data;

  bool IsVaild() const { return model != nullptr; }
  CardGrade Grade() const { return model ? model->grade : CardGrade::NON; }
  bool IsRCard() const { return Grade() == CardGrade::R; }
  DateTime CreatedTime() const;  // DateNone: not collected

  bool GetNewMark(bool isMe);
  void SetNewMark(bool value, bool isMe);

 private:
  std::optional<bool> isNewMark_;  // none: it hasn't been looked up yet
};

struct BookTheme {
  using Slots = std::vector<Shared<BookCard>>;  // one for each member of the group; null: the theme has no such card

  BookTheme(Shared<ThemeControl::Data> theme, int32_t memberCount);
  Shared<ThemeControl::Data> Data;
  Slots CardList, PrismCardList;
  int32_t themeGradePoint = 0;  // as the server counts them
  int32_t Count = 0;            // collected cards

  bool IsUpdated() const;  // it is announced as new
  bool IsReceipt() const { return false; }
  // Gives the place that has changed; null: the card was there already, as good or better.
  Shared<BookCard> SetCard(const Shared<CardControl::Data>&, const Shared<CardBookCardData>& model);
};

struct BookGroup {
  using Models = std::unordered_map<int32_t, Shared<CardBookCardData>>;  // by card

  BookGroup(bool isMe, const GroupItem& deck, const Models&);
  Shared<GroupControl::Data> Group;
  // A family of groups is built from its first group too, so both have the same code. Its groups count in its place.
  Shared<MajorGroupControl::Data> majorGroup;
  std::vector<Shared<BookGroup>> SubGroupList;
  bool IsSubGroup() const { return !SubGroupList.empty(); }
  Shared<BookGroup> FindSubGroupItem(int32_t groupCode) const;

  std::vector<Shared<BookTheme>> ThemeList;  // the latest first
  Shared<BookTheme> FindTheme(int32_t code) const;

  bool IsView = false;          // it has cards to show
  bool IsUpdatedTheme = false;  // one of its themes is new
  bool IsNew = false;           // it has cards that the player hasn't looked at
  bool IsGradeup = false;       // it rose, and the player hasn't heard of it
  int32_t Count = 0;            // collected cards
  DateTime UpdatedTime;         // of the newest one

  // --- Its grade, with a gauge towards the next one.
  CardGrade GetGrade(bool isMe);
  void SetGrade(CardGrade, bool isMe);
  CardGrade GradeNext{};
  int32_t Point = 0, NextPoint = 0;
  float Gauge = 0;    // 0..1
  int32_t Level = 0;  // of grade R
  CardbookGradeInfo MyCardBookGradeInfo;

  void AddCard(const CardItem&);  // one that the server has registered
  void RefreshCardBookGradeInfo(bool isMe, bool ignoreGradeup);
  void RefreshCount();
  void RefreshTime();
  void HideNew();  // the player has seen them

  int32_t GetThemePoint() const;       // earned
  int32_t GetThemeTotalPoint() const;  // that can be earned

  std::string GroupName() const;
  Shared<DownloadPath> GroupEmblemImagePath() const;
  // Add the pictures that a screen needs before it shows the group.
  void AllCardPopupTexturePath(std::vector<Shared<DownloadPath>>&) const;
  void ExtractTexturePath(std::vector<Shared<DownloadPath>>&) const;

 private:
  CardGrade grade_ = CardGrade::EMPTY;
};

struct BookInfo {
  BookInfo(bool isMe, const std::vector<CardBookCardData>&);
  std::vector<Shared<BookGroup>> GroupList;
  Shared<BookGroup> BestCardBook;       // null: no group has a grade
  int32_t CardCollectTotalPoint = 0;    // cards that can be collected
  int32_t CardCollectCurrentPoint = 0;  // ... and that were
  std::optional<::Person> Person;       // whose book it is; none: the player's own

  void Sort();  // as the player sorts groups
  void RefreshBestCard(bool isMe);
  void RefreshMaxCount();
  void RefreshCount();
};
