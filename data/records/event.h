#pragma once
#include "data/storage.h"
#include "foundation/term.h"
#include "net/records.h"

enum class EventManagementType : int32_t { NONE, COLLECT, MISSION, STARPASS, NEWBIE, COMEBACK };

// Every event of the hub.
struct EventManagementData : IAsset, ITiming {
  EventManagementType eventType{};
  int64_t eventNameLocale = 0, helpDescLocale = 0;
  int16_t eventCode = 0;  // in the tables of its kind
  std::optional<int32_t> groupCode;
  std::string eventImageMain, eventImageHead, eventImageTail, eventImageTailbg;
  std::optional<int64_t> eventItemEndAt;  // until then its items can be used
  int16_t index = 0;
  static const JsonFields& Fields();
};

// Boxes that open for collected tickets; `code64` is the event's eventCode.
struct CollectEventData : IAsset64 {
  int64_t itemLocale = 0, eventDescLocale = 0, titleLocale = 0, descLocale1 = 0, descLocale2 = 0;
  int32_t openItemValue1 = 0;  // tickets for the general box
  int16_t openItemCooltime1 = 0;
  int32_t openItemValue2 = 0;     // tickets for the premium box
  int16_t openItemCooltime2 = 0;  // hours
  int32_t openItemMaxcount = 0;   // premium boxes a day
  std::string eventItemImage, eventBgImage;
  int32_t openItemValue3 = 0;  // diamonds for the premium box
  int32_t paymentItem = 0;
  static const JsonFields& Fields();
};

// Tickets for a card of one's choice.
struct EventSelectCardData {
  int32_t code = 0;
  int32_t name = 0;
  std::optional<int32_t> description;
  std::string productImage;
  int16_t cardType = 0;  // 1: no prism cards, 2: only those
  static const JsonFields& Fields();
};

// --- What the server says.

struct CollectEventInfo {
  int32_t ticketCount = 0;
  std::optional<int64_t> normalBoxLastOpenTime, premiumBoxLastOpenTime;
  int32_t premiumBoxOpenCount = 0;
  static const JsonFields& Fields();
};

// An opened box.
struct PlayGotcha {
  std::vector<RecentProvide> receiveItem;
  int32_t ticketCount = 0;
  static const JsonFields& Fields();
};

// What a ticket may be used for.
struct EventCardSelectContext {
  int32_t grade = 0;
  std::vector<std::string> groupList, themeList, cardList, artist;
  bool groupLimited = false;
  int32_t itemCode = 0;
  static const JsonFields& Fields();
};

struct GameEventInfo {
  struct Event : ITiming {
    int64_t code = 0;
    int32_t type = 0;  // 1: better chances, 2: better prices
    bool isEnable = false;
    int32_t value = 0;
    static const JsonFields& Fields();
  };
  std::vector<Event> gmEventList;
  int32_t version = 0;
  static const JsonFields& Fields();
};
