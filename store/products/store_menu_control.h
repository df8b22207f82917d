#pragma once
#include "content/types.h"
#include "data/records/store.h"
#include "foundation/collections/ordered_map.h"
#include "foundation/types.h"

enum class StoreMunuBadgeType : int32_t { OFF, EVENT };

// The store's menus: each belongs to a group, and has a type that says which products it lists.
class StoreMenuControl {
 public:
  enum TAPGROUP : int16_t {
    New0,
    Recommand1,
    Cardpack2,
    DiamondGroup,
    Select4,
    MyStoreGroup = 6,
    Lobbybg7,
    ArtistPack8,
    Inventory9,
    PopupStoreGroup
  };
  enum STORECODE : int16_t {
    Recommand100 = 100,
    Recommand101,
    Recommand102,
    Cardpack2000 = 2000,
    Cardpack2001,
    Diamond = 3000,
    Rhytmpoint,
    Headphone,
    FreeDiamond = 3004,
    Select4000 = 4000,
    Select4001,
    Select4002,
    MyStore = 6000,
    Lobbybg7000 = 7000,
    Lobbybg7001,
    Lobbybg7002,
    ArtistPack = 8000,
    Inventory = 9000,
    PopupStore = 10000
  };

  class Data {
   public:
    Data() = default;
    explicit Data(Shared<StoreMenuData> row);
    Shared<StoreMenuData> data;
    std::optional<std::vector<int16_t>> PointRewardIDList;

    int16_t Code() const { return data->code; }
    int16_t TapGroup() const { return data->tabGroup; }
    int16_t OderIndex() const { return data->orderIndex; }
    int16_t StoreType() const { return data->storeType; }  // a StorePopup::TYPE
    std::optional<int64_t> TapGroupName() const { return data->tabGroupName; }
    std::optional<int64_t> TapName() const { return data->tabName; }
    StoreMunuBadgeType BadgeIconType() const { return StoreMunuBadgeType(data->badgeIcon); }
    bool IsFreeMenu() const { return Code() == Cardpack2000 || Code() == Cardpack2001; }
    bool IsFree() const;  // a card pack there is free now

    // --- The banner, and when it is shown.
    int64_t DisplayStartAt() const { return data->timeStartAt.value_or(0); }
    int64_t DisplayEndAt() const { return data->timeEndAt.value_or(0); }
    bool IsDisplayed(DateTime now) const;
    bool BannerImagePathValid() const { return !data->bannerContentsKR.empty() || !data->bannerContentsUS.empty(); }
    Shared<DownloadPath> BannerImagePath() const;  // null: none now

   private:
    mutable Shared<DownloadPath> korean_, english_;
  };
  using List = std::vector<Shared<Data>>;
  using Codes = OrderedMap<int16_t, int16_t>;

  static void Open(bool isFirstOpen = false);  // isFirstOpen: without the lists
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is no such menu

  static const std::vector<int16_t>& CurrentOpenMap();  // all, by their codes
  static const Codes& MapTapGroup();                    // the first menu of each group, in the order of the headers
  static const Codes& MapStoreType();                   // ... and of each type

  // --- Lists, as of their last update.
  static void UpdateDisplayListAll();
  static const List& DisplayListAll();                // that have products
  static const List& DisplayList_ForBanner();         // whose banner is shown
  static void UpdateDisplayList(int16_t tabGroup);    //
  static const List& DisplayList();                   // of that group
  static std::vector<int16_t> IsUpdateDisplayList();  // groups that have gained products since
  static bool IsUpdateDisplayList_ForBanner(int16_t code);

  // --- Is there something?
  static bool HasChildStoreItem(int32_t storeType, int32_t menu);
  static bool HasParentsStoreItem(int32_t code);
  static bool GetItemCount(int16_t code);  // for the lobby's badge

  // --- What the player hasn't seen. Without isOnlyCheck it counts as seen from then on.
  static std::string GetNewMark(int16_t code);  // when it was seen; empty: never
  static bool CheckNewMark(int16_t code, bool isOnlyCheck);
};
