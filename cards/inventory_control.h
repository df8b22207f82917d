#pragma once
#include "cards/group_item.h"

// The cards that the player owns, and a deck of them for each group. Open while somebody is signed in.
class InventoryControl {
 public:
  using CardItem = ::CardItem;
  using CardItems = std::vector<Shared<CardItem>>;
  using GroupItem = ::GroupItem;
  using GroupItems = std::vector<Shared<GroupItem>>;

  static void Open();  // with the cards that the server has sent
  static void Close();
  static bool IsOpened();

  // --- Cards.
  static const OrderedMap<int64_t, Shared<CardItem>>& CardMap();  // in the order in which they came
  static CardItems Cards();                                       // the same as a list
  static int32_t CardMapCount();
  static Shared<CardItem> FindToCardItem(int64_t objectID);  // null when the player doesn't own it
  static int32_t GetMaterialCardCount(int32_t cardCode);
  static Shared<CardItem> GetEquippedCard(int32_t artistCode);  // null: none
  static bool IsBetterCard(const CardItem&);                    // than what its artist has
  static Shared<CardItem> AutoBestCard(const CardItems&);       // null: there is none

  // What the server has granted or taken away.
  static void AddCard(const Shared<CardItem>&);
  static CardItems AddCardList(const CardItems&);  // gives them back
  static void RemoveCard(const Shared<CardItem>&);

  // Those that the player hasn't seen are marked new, until the inventory is left.
  static void CardListCompare();
  static void CardListSaveForClient();
  static void HideNewMark();

  // --- Decks.
  static void OpenGroup();                                          // makes them anew
  static Shared<GroupItem> FindToGroupItem(int32_t groupCode);      // null: there is no such group
  static const OrderedMap<int32_t, Shared<GroupItem>>& GroupMap();  // in the order of the table
  static std::vector<int32_t> GetDisplayGroupIndexList();           // the codes of all
  static Shared<GroupItem> CreateRehearsalCard(int32_t groupCode);  // made up of strong cards, for rehearsals
  static void SetLiveThemeData();                                   // live themes have opened

  // --- Lists of groups. A family of groups has one entry, with the code of its first group.
  static const GroupItems& DisplayGroupList();
  // `isForceSortAlphabet`: as the settings say, in place of the sorting that the player chose for songs.
  static void UpdateDisplayGroupList(bool isForceSortAlphabet);
  static void SortDisplayGroupList(bool isForceSortAlphabet);
  static Shared<GroupItem> GetMajorGroupItem(int32_t groupCode);  // the entry of the group or of its family; or null
  static bool IsGroupType(const GroupItem&, GROUP_TYPE);

  // --- The group that the player looked at last: always a real one. 0: none.
  static int32_t SelectedGroupCode();
  static void SetSelectedGroupCode(int32_t);
  static int32_t CheckInventoryDisplayGroupCode(int32_t code);  // that group, or the first one when it isn't shown
  static int32_t GetSubGroupCode(int32_t groupCode);            // within the family that stands under this code
  static void SetSubGroupCode(int32_t groupCode, int32_t subCode);
  // Its place in the list, and within its family.
  static int32_t GetCurrentGroup(int32_t& index, int32_t& subIndex);
  static void SetCurrentGroup(int32_t index, int32_t subIndex);  // -1: where the player was in that family

  // --- These ask the server, then change what is known here, then answer: 1000, or the code of what went wrong. Given
  // no card, they don't answer.
  using Answer = std::function<void(int32_t result)>;
  static void GetCardList(Answer);  // part of the sign-in, before Open
  static void Equip(bool isEnterImmediately, Shared<CardItem> beforeCardItem, Shared<CardItem>, Answer);
  static void MulitEquip(CardItems, Answer);
  static void Unequip(Shared<CardItem>, Answer);
  static void MulitUnequip(CardItems, Answer);
  static void AllUnequipCard(const CardItems&, Answer);                     // answers 1000 when there are none
  static void AutoEquipCard(const CardItems&, std::function<void()> done);  // those that are better
  static void LockCard(Answer, Shared<CardItem>, bool isLock);
  static void MultiLock(CardItems, bool isLock, Answer);
  static void Sell(Shared<CardItem>, Answer);
  static void SellBundle(CardItems, std::vector<int64_t> sellArray, int32_t totalPrice, Answer);
  static void ThemeExchange(Shared<CardItem>, std::function<void(int32_t result, Shared<CardItem> now)>);

  // --- Enhancement. At its highest level a card rises to the next grade. `price`: one for each material.
  using IntensifyCallback = std::function<void(int32_t result, std::vector<CardIntensifyResult>)>;
  static void Intensify(Shared<CardItem>, CardItems materials, std::vector<int32_t> price, double probabilityRate,
                        double priceRate, IntensifyCallback);
  static void CheckIntensifyEvent(double& probabilityRate, double& priceRate);  // 1: no event

  // --- The bonus of a deck, by theme level + (grade + 1) * (MaxThemeLevel + 1).
  static void InitGradeThemeBonusMap();
  static void SetGradeThemeBonus(int16_t key, int32_t value);
  static int32_t GetGradeThemeBonus(int16_t key);

  // --- Settings, from the downloaded configuration.
  static inline int32_t MaxCardLevel = 5, MaxRCardLevel = 99;
  static inline int32_t MaxThemeLevel = 3;
  static inline int32_t MaxCardScore = 99, MaxCardEnergy = 99;
  static inline int32_t MinRCardScore = 100, MaxRCardScore = 199;
  static inline int32_t MaxRCardTierRange = 10;                                // score points of a tier
  static inline int32_t MaxMaterial = 5;                                       // cards for one enhancement
  static inline std::vector<int32_t> ThemeAbilityValues;                       // by theme level, from 1
  static inline std::string ExtraThemeBonus = "[0,0,0,1,2,3,4,5,6,7,8,9,10]";  // percent, by members of one theme
  static inline int32_t Intensify_Percent_1 = 0, Intensify_Percent_2 = 0, Intensify_Percent_3 = 0,
                        Intensify_Percent_4 = 0;
  static inline int32_t FavoriteCount = 0;                // groups that the player likes
  static constexpr int32_t NotAvailableGroupCode = 9999;  // its cards fit no deck

  // --- What the inventory screen keeps while the player looks at a card or a theme. Close forgets it.
  struct SpecialTypeCard {
    int32_t cardCode = 0;
    CardGrade grade{};
  };
  struct Visit {
    SpecialTypeCard SelectedSpecialTypeCard;
    Shared<CardItem> InventoryLastOpenCard, selectedCardItem, preSelectedCardItem, equippedCardItem;
    CardItems materialCardItemList;
    Shared<ArtistControl::Data> selectedArtistData;
    int32_t LastOpenCellIndex = -1, LastOpenItemIndex = -1;
    float LastScrollPosition = 0;
    bool IsOnInfo = false, IsEquip = false, IsIntensify = false, IsChangeSelectedCardItem = false,
         IsSelectTheme = false;
  };
  static Visit& LastVisit();

 private:
  static void Take(const Shared<CardItem>&);  // a card that is there already keeps its object and gets the new record
  static void Drop(const CardItem&);          // the table of the sign-in keeps it until the next list of cards
};
