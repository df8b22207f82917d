#pragma once
#include "content/types.h"
#include "data/records/event.h"
#include "events/missions/mission_types.h"

// Every event that runs now, of any kind. Special events are those for new and for returning players. Open with the
// master tables.
class EventManagementControl {
 public:
  class Data {
   public:
    explicit Data(Shared<EventManagementData> row);
    Shared<EventManagementData> model;

    int16_t Code() const { return model->code; }
    EventManagementType EventType() const { return model->eventType; }
    int16_t EventCode() const { return model->eventCode; }  // in the tables of its kind
    int16_t Index() const { return model->index; }
    int32_t GroupCode() const { return model->groupCode.value_or(0); }
    std::string EventName() const, HelpDesc() const;
    bool IsSpecialEventType() const;

    // --- When. Milliseconds that the row lacks are 0.
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    int64_t EventItemEndAt() const { return model->eventItemEndAt.value_or(0); }  // its items can be used until then
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    bool IsDisplayed(DateTime now) const { return DisplayTerm().Contains(now); }
    const Term& DisplayPeriodTerm() const { return period_; }  // of special events for this player
    bool IsEventDisplayed(DateTime now) const { return period_.Contains(now); }
    bool IsUnlimited() const { return isUnlimited_; }             // a special event without an end
    void InfoDisplayEndTime(int64_t startedAt, int64_t endedAt);  // milliseconds; 0: without an end
    DateTime EndTime() const;                                     // as players see it; DateLast: it has none

    // --- Pictures, in the player's language. All but the first may be null.
    Shared<DownloadPath> EventMainPath() const, EventHeadPath() const, EventTailPath() const, EventTailBgPath() const;
    const bool PassAddPath;  // it was over when the tables opened: its pictures aren't downloaded beforehand

   private:
    Term period_;
    bool isUnlimited_ = false;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();

  static Shared<Data> Find(int16_t code);  // null: there is no such event, as below
  static Shared<Data> Find(EventManagementType, int16_t eventCode);
  static Shared<Data> FindMission(int16_t eventCode);  // one with missions
  static Shared<Data> GetOpenCollect();                // in which something is collected now, or can be used
  static bool EnableDownloadPath(int16_t eventCode);
  static MISSION_CATEGORY_TYPE GetCategoryType(EventManagementType);  // of its missions

  // --- What runs now.
  static bool IsEvent();
  static void UpdateDisplayList();                // the next ones tell of the moment when this was called
  static const List& DisplayList();               // by their index
  static int32_t FidDisplayIndex(int16_t code);   // -1: it isn't there
  static int32_t EventCount();                    // ordinary ones
  static int32_t SpecialEventCount();             // special ones in which there is something left to do
  static EventManagementType SpecialEventType();  // of the last of these; NONE: there is none

  // --- Special events, as the missions that the server sent tell of them.
  struct SpData {
    int16_t eventCode = 0;
    Term timeTerm;
    bool allClear = true;  // done, or over
  };
  static const std::vector<SpData>& SpecialTime();
  static const SpData* FindSpecial(int16_t eventCode);  // null: the player has none of its missions
  static void SetSpecialTime(std::vector<SpData>);
  static bool IsRefreshSpecialTime();            // one has ended, or the missions are old
  static bool RefreshSpecialEventAllClear();     // looks again which are done; true: their number has changed
  static inline bool IsMissionNavigator = true;  // the lobby points at their missions
};
