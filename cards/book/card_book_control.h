#pragma once
#include "app/records/reward.h"
#include "carddata/master/collection_achievement_control.h"
#include "cards/book/card_book.h"

// The card books: the player's own, which is open while somebody is signed in, and others' that are looked at.
class CardBookControl {
 public:
  using Info = BookInfo;
  using GroupItem = BookGroup;
  using ThemeItem = BookTheme;
  using CardItem = BookCard;

  // -1 as the player's identifier: there is no book, and nobody is asked.
  static void GetList(bool isMe, int64_t targetUserObjectID,
                      std::function<void(int32_t result, Shared<Info>)> callback);
  static void Open(Shared<Info>);
  static void Close();
  static bool IsOpened();

  static const Shared<Info>& MyInfo();    // null while closed
  static inline Shared<Info> OthersInfo;  // looked at last
  static inline Shared<Info> SharedInfo;  // that the card book's screen shows

  // --- Every card that the player gets is entered here, before the popups tell of it. Both answer 1000, also when
  // there is nothing to enter, or the code of what went wrong; then the next sign-in enters it. `ignoreGradeup`: groups
  // that rise aren't told of.
  using Answer = std::function<void(int32_t result)>;
  // With a tag, only of the rewards that carry it.
  static void RegistWithProvideList(const ProvideList&, Answer, const std::string& tag = "",
                                    bool ignoreGradeup = false);
  static void RegistWithCardItemMap(const std::vector<Shared<::CardItem>>&, Answer, bool ignoreGradeup = false);

  // --- Marks of what is new.
  static bool IsGroupNewMark();       // cards
  static bool IsFavoriteNewMark();    // cards of favourite groups
  static bool IsCollectionNewMark();  // a reward can be claimed
  static void CheckCardGroupNewMark();
  static void CheckFavoriteNewMark();
  static void CheckCollectionNewMark();
  static void Clear();  // the grades and cards that the player has seen; the book stays

  // --- Points and rewards of the two ladders.
  static int32_t GetThemePoint();
  static int32_t GetTotalThemePoint();
  static void GetReward(CollectionAchievementDataControl::TYPE);

  // --- Groups by their code, also those within a family.
  static Shared<GroupItem> GetGroupItem(const std::vector<Shared<GroupItem>>&, int32_t groupCode);
  static Shared<GroupItem> GetMajorGroupItem(const std::vector<Shared<GroupItem>>&, int32_t groupCode);

  // --- Favourite groups.
  static constexpr size_t MY_FAVORITE_GROUP_MAX = 5;
  static std::vector<int32_t> Favorites();  // their codes, the oldest favourite first
  static bool SetFavorite(int32_t code);  // adds the group, or takes it out, and says so. False: there are five already
  static void SaveFavoriteList();         // to the server, when it doesn't know them yet
  static void DisplayCheckFavoriteList();  // leaves out those that aren't shown any more

  // --- Settings, from the downloaded configuration.
  static inline int32_t UpdateNotice = 803;           // the theme that is announced as new
  static inline std::string BadgeGo = "[901,902]";    // marks of themes that lead to where their cards are sold
  static inline bool IsAddLimitedThemePoint = false;  // limited themes count for theme points
  static bool IsGoBadge(int16_t mark);

  // --- What the card book's screen keeps while the player looks at a card. Close forgets it.
  struct Visit {
    Shared<GroupItem> LastOpenGroup;
    float LastScrollPosition = 0;
    int32_t LastOpenIndex1 = -1, LastOpenIndex2 = -1;  // theme and slot of the card
    bool IsLastOpenPrism = false;                      // it is a prism card
    bool IsCardbookTapGroup = false;
    int32_t GroupPageValue = 0;
  };
  static Visit& LastVisit();
};
