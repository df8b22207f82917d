#pragma once
#include "content/types.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// A song and its score, or the place for one.
class LeagueRecordSlot : public View {
 public:
  Ref<Button> button;
  Ref<RawImage> album;
  Ref<Label> name, score, noTitle, day;
  Ref<Object> arrow, objDisable, objEnable;
  void OnPress();  // tells the view above
  FIELDS(LeagueRecordSlot, View, button, album, name, score, noTitle, day, arrow, objDisable, objEnable, OnPress)
};

// The best songs of a player's week. A touch on one of them tells its place.
class LeagueRecordView : public View {
 public:
  enum class EVENT : int32_t { Record };

  struct Record {
    Shared<DownloadPath> albumPath;  // null: the slot is empty
    std::string noTitle, name;
    int32_t score = 0;
  };
  struct Params {
    std::string header;
    std::vector<Record> slotParams;
    std::vector<std::string> day;  // beside them, where each stands for a day
  };
  using View::Refresh;
  void Refresh(const Params&);
  void OnRecord(const LeagueRecordSlot&);

  Ref<Label> recordSlotHeader;
  std::vector<Ref<LeagueRecordSlot>> recordSlots;
  FIELDS(LeagueRecordView, View, recordSlotHeader, recordSlots)
};

// The songs that a row counts, as the view shows them.
class Ranking;
LeagueRecordView::Params RecordsOf(const Ranking*, size_t count);
