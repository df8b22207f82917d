#pragma once
#include "engine/drive.h"
#include "rhythm/ingame_view.h"
#include "rhythm/screens/key_fingers.h"

// Plays what runs on the play screen by keys, in tours and tests:
//   Performer(game).Play();
class Performer {
 public:
  enum class Skill {
    Nothing,  // waits until the play is lost
    Mixed,    // of each kind of judgement some, always the same
    Perfect,
  };
  explicit Performer(Headless& game, Skill skill = Skill::Perfect) : game_(game), skill_(skill) {}

  void Play(double toSec = 3600) {  // of the chart, or until the notes are over or the play stands still
    view_ = IngameView::Instance;
    while (IsRunning() && view_->Sequencer->Sec() < toSec) {
      double now = view_->Sequencer->Sec();
      for (auto& note : *view_->Notes)
        if (note.IsPlayNote && !note.IsJudged() && IsDue(note, now)) Press(note, now);
      Lift(now);
      game_.step();
    }
    Lift(1e9);
  }

 private:
  Headless& game_;
  Skill skill_;
  Ref<IngameView> view_;
  std::array<double, Lanes::laneCount> until_{};  // each lane is held till then; 0: it isn't

  bool IsRunning() const {
    return view_ && view_->State == IngameView::STATE::Running && !view_->IsPaused && !view_->IsGameOver;
  }
  bool IsDue(const Note& note, double now) const {
    constexpr double never = 1e9, lateness[] = {0, 0, 0.15, 0, 0, 0.25, 0, never};
    if (skill_ == Skill::Nothing) return false;
    bool isOnTime = skill_ == Skill::Perfect || note.IsLongMiddle();
    return note.SecCali + (isOnTime ? 0 : lateness[size_t(note.Id) % std::size(lateness)]) <= now + 0.01;
  }
  Key KeyOf(int32_t lane) const {
    return Key(KeyFingers::KeysOf(view_->Tracks.Mode)[size_t(lane / view_->Tracks.TouchTrackStride)]);
  }
  void Press(const Note& note, double now) {
    auto& until = until_[size_t(note.ChannelId)];
    if (until == 0) game_.press(KeyOf(note.ChannelId), true);
    // A long note is held until the next key has taken it over.
    until = std::max(until, note.LongNext ? double(note.LongNext->SecCali) + 0.06 : now + 0.06);
  }
  void Lift(double now) {
    for (int32_t lane = 0; view_ && lane < Lanes::laneCount; ++lane) {
      auto& until = until_[size_t(lane)];
      if (until == 0 || until > now) continue;
      game_.press(KeyOf(lane), false);
      until = 0;
    }
  }
};
