#pragma once
#include "content/types.h"
#include "data/records/event.h"
#include "foundation/types.h"
#include "net/enums.h"

// Events in which plays collect tickets, with the pictures of their tables. Open while the contents are.
class CollectEventDataControl {
 public:
  struct Data {
    explicit Data(Shared<CollectEventData>);
    Shared<CollectEventData> data;
    Shared<DownloadPath> EventItemImagePath, EventBgImagePath;

    int64_t Code() const { return data->code64; }
    std::string ItemName() const, EventTitle() const, EventDescription() const;
  };
  static void Open();
  static void Close();
  static Shared<Data> GetData(int64_t code);  // null: there is no such event
};

// The one that runs: some notes of a play carry a ticket, and tickets open boxes. How far the player is, the server
// says; before it has, all counts are 0.
class CollectEventControl {
 public:
  using Answer = std::function<void(int32_t result)>;
  static void GetCollectEventInfo(Answer);            // 1000 also when nothing runs
  static inline DateTime LastRequestTime = DateNone;  // of the last answer
  static bool CheckEventData();                       // there is one, but nobody knows yet how far the player is

  static Shared<CollectEventDataControl::Data> GetOpenCollectEventData();  // null: nothing runs
  static bool IsEvent();
  static bool IsItemCollectTime();   // in the play that begins
  static DateTime GetEndTime();      // DateNone: there is no event
  static DateTime GetItemEndTime();  // tickets can be used until then
  static int32_t TicketCount();
  static void SetTicketCount(int32_t);
  static Shared<DownloadPath> IconPath();            // of a ticket; null: there is no event
  static inline std::array<int32_t, 3> NoteCount{};  // in a play, by difficulty

  // --- The premium box is free once in some hours, a few times a day.
  static bool GetPremiumBoxOpenAvailable();  // free now
  static bool CheckExceedBoxOpenCount();     // not again today
  static int32_t PremiumBoxOpenCount();
  static DateTime GetPremiumBoxNextOpenTime();

  // Any opening of the premium box counts, and it is free later. Diamonds are the caller's to take.
  using Opened = std::function<void(int32_t result, std::vector<RecentProvide>)>;
  static void PlayGotcha(int64_t code, CollectEventBoxOpenType, Opened);
};
