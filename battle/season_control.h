#pragma once
#include "battle/rules/play_windows.h"
#include "data/records/battle.h"

// The seasons of the live battle. Open with the master tables.
class MusicBattleSeasonControl {
 public:
  class Data {
   public:
    explicit Data(Shared<MusicBattleSeasonData> row) : model(std::move(row)) {}
    Shared<MusicBattleSeasonData> model;

    int16_t Code() const { return model->code; }
    int32_t Playable() const { return model->playable; }  // battles a day
    std::string EventNameLocale() const, HelpDescLocale() const;
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }  // milliseconds; 0: no such bound
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    const std::vector<int16_t>& Musics() const;  // its songs, in their order
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    bool IsDisplayed(DateTime now) const { return DisplayTerm().Contains(now); }
    bool IsCurrent(DateTime now) const;  // its last moment belongs to the next one

    // --- Its hours. They are laid out once a day.
    bool IsAvaliablePlay() const;
    DateTime GetNextOpenTime() const;  // DateLast while one is open; DateNone: never

   private:
    mutable std::optional<std::vector<int16_t>> musics_;
    mutable std::vector<PlayWindow> windows_;
    mutable DateTime avaliablePlayUpdateTime_ = DateNone;
    mutable bool isFaultTold_ = false;
    void LayOut(DateTime now) const;
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static Shared<Data> Current(DateTime now);
  static inline bool IsForcedRequest = false;  // the next look at some season's hours lays them out anew
};
