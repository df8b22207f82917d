#pragma once
#include "device/tracking/tracked_event.h"
#include "net/records.h"

// The events that recur: rewards, cards, purchases, and what the player holds. A holding is sent as the range that it
// lies in; outside of all ranges nothing is.
class TrackingBusinessControl {
 public:
  using Provides = std::vector<RecentProvide>;

  // --- Rewards, one event for each currency. `valueName`: where they come from ("message", "IAP", "attendance").
  static void SendProvideList(const Provides*, const std::string& parameter1, const std::string& valueName);
  static void SendProvideList_EarnAds(const Provides*, const std::string& ads_place);

  // --- Cards.
  struct Card {
    std::string groupLabel, artistLabel, themeLabel;  // of the tables
    bool isMaterial = false, isPrism = false;
    CardGrade grade{};
    int32_t level = 0;  // of an R card its tier
    int32_t sellPrice = 0;
  };
  static void SendCard(const std::string& name, const Card&);
  static void SendCardSell(const Card&);
  static void SendCardPackOpen(std::string kind);  // of the pack, or of its card

  struct InvenExpand {  // a larger inventory, after it was bought
    std::string eventCode, label;
    int32_t price = 0, capacity = 0;
  };
  static void SendBuyInvenExpand(const InvenExpand&);

  // --- Holdings.
  static void SendDiamond(const std::string& name, int32_t value);
  static void SendRhythmPoint(const std::string& name, int32_t value);
  static void SendHeadphone(const std::string& name, int32_t value);
  static void SendQuarvCoin(const std::string& name, int32_t value);
  static void SendArenacoin(const std::string& name, int32_t value);
  static void SendMic(const std::string& name, int32_t value);
  static void SendExpasionInventory(int32_t value);
  static void SendHaveCard(const std::string& name, int32_t value);
  static void SendHaveCard_R();
  static void SendHaveCard_S();
  static void SendHaveSelectArtist(const std::string& name, int32_t value);
  static void SendSelectedArtistCard(const std::string& name, int32_t value);
  static void SendHaveSelectGroup(const std::string& name, int32_t value);
  static void SendSelectedGroupCard(const std::string& name, int32_t value);

  // --- Ratings.
  struct BookGroup {
    std::string label;
    CardGrade rating{};
    int32_t level = 0;
  };
  static void SendCardBook(std::span<const BookGroup>);
  static void SendLeagueResult(int16_t leagueClass, int16_t updateClass);
};
