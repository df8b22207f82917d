#include "rhythm/long_note.h"

namespace {

constexpr size_t slideMost = 16;  // points at one tick

// Points at one tick, on their way into a chain.
class Slide {
 public:
  void Add(Note& point) {
    if (count_ < slideMost) points_[count_++] = &point;
  }
  bool IsEmpty() const { return count_ == 0; }
  template <class Append>
  void Link(Append&& append) {  // by property; equal ones as they were added
    auto used = std::span(points_).first(count_);
    for (size_t i = 1; i < used.size(); ++i)
      for (size_t k = i; k > 0 && used[k]->Property < used[k - 1]->Property; --k) std::swap(used[k], used[k - 1]);
    for (Note* point : used) append(*point);
    count_ = 0;
  }

 private:
  std::array<Note*, slideMost> points_{};
  size_t count_ = 0;
};

class Chain {
 public:
  Chain(Note& start, NoteArray& notes) : start_(start), notes_(notes), info_(std::make_shared<LongNoteInfo>()) {
    info_->Start = info_->Last = &start;
    start.LongInfo = info_;
  }

  void Build() {
    TakeEarlierOnes();
    TakeLaterOnes();
    for (Note* point = info_->Start; point->LongNext; point = point->LongNext)
      if (point->Tick == point->LongNext->Tick) point->IsLongSlide = point->LongNext->IsLongSlide = true;
  }

 private:
  Note& start_;
  NoteArray& notes_;
  std::shared_ptr<LongNoteInfo> info_;
  Slide slide_;

  bool IsFree(const Note& note) const {  // a point that this chain may take
    bool fits = start_.Property == 11 ? note.Property <= 20 : note.Property >= 20;
    return note.IsLongMiddle() && !note.LongInfo && fits;
  }
  bool EndsChain(const Note& note) const { return note.IsLongStart() && note.Property == start_.Property; }

  void Append(Note& point) {
    info_->Last->LongNext = &point;
    point.LongPrev = info_->Last;
    info_->Last = &point;
    point.LongInfo = info_;
  }
  void LinkSlide() {
    slide_.Link([this](Note& point) { Append(point); });
  }

  void TakeEarlierOnes() {  // those that stand before the start, at its tick
    for (size_t i = IndexOf(start_); i-- > 0 && notes_[i].TickOrigin == start_.TickOrigin;)
      if (IsFree(notes_[i])) slide_.Add(notes_[i]);
    LinkSlide();
  }

  void TakeLaterOnes() {
    for (size_t i = IndexOf(start_) + 1; i < notes_.size(); ++i) {
      Note& note = notes_[i];
      if (EndsChain(note)) return;
      if (!IsFree(note)) continue;
      for (size_t k = i + 1; k < notes_.size() && notes_[k].TickOrigin == note.TickOrigin; ++k) {
        if (EndsChain(notes_[k])) return;
        if (IsFree(notes_[k])) slide_.Add(notes_[k]);
      }
      if (slide_.IsEmpty()) {
        Append(note);
      } else {
        slide_.Add(note);
        LinkSlide();
      }
    }
  }

  size_t IndexOf(const Note& note) const { return size_t(&note - notes_.data()); }
};

}  // namespace

void LongNoteInfo::Create(Note& start, NoteArray& notes) {
  if (!start.LongInfo) Chain(start, notes).Build();
}

void LongNoteInfo::ReleaseOrphans(NoteArray& notes) {
  for (auto& note : notes) {
    if (!note.IsLongNote || note.LongInfo) continue;
    note.IsLongNote = false;
    note.NoteType = Note::NOTE_TYPE::Default;
  }
}

void LongNoteInfo::Clear() {
  Touch = nullptr;
  Current = nullptr;
  ComboDuration = 0;
  IsMiss = IsMissEvenOnce = IsReleased = IsReleasedEvenOnce = false;
}
