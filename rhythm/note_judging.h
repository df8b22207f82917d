#pragma once
#include "rhythm/long_note.h"
#include "rhythm/play_effects.h"
#include "rhythm/rules/tempo.h"
#include "rhythm/rules/timing.h"
#include "rhythm/seq/seq_sequencer.h"

// What the clock of a play says at one moment.
struct PlayMoment {
  int32_t tick = 0;
  float tickReal = 0, sec = 0, beat01 = 0, measure = 0;
};

// What a play makes of its notes.
struct NoteOutcome {
  virtual ~NoteOutcome() = default;
  virtual void OnHit(Note&, float rate, Note::JUDGEMENT, int32_t tick) = 0;  // by a touch
  virtual void OnHeld(Note&) = 0;                                            // a long note goes on to hit
  virtual void OnPassed(Note&, int32_t tick, bool isSeeking) = 0;            // no touch can hit it any more
  virtual void OnLeftOver(Note&, int32_t tick) = 0;  // point of a long note that has ended, and wasn't judged
  virtual void OnSong(const Note&, float sec) = 0;   // an event of the song: it begins there
};

// Walks over the notes in sight, once a frame: places them, finds those that the touches hit, and ends those that are
// over.
class NoteWalk {
 public:
  struct Frame {
    PlayMoment now;
    float deltaSec = 0;
    float secondsInSight = 5;  // from the top of the track to the judgement line
    bool isSeeking = false;    // to where a play begins: nothing is shown
    bool isAutomatic = false;  // the game plays by itself
    bool hasGuides = true, hasLongFlashes = true;
  };

  NoteWalk(Lanes& lanes, NoteOutcome& play) : lanes_(lanes), play_(play) {}
  void Open(Shared<SeqSequencer>, Shared<NoteArray>, bool isMultiTempo);
  void Close();
  void Clear();          // back to the start of the play
  void ForgetTouches();  // the clock stands still: another finger may hold the long notes afterwards

  // In each frame, in this order. The touches come before them, and aim at the notes of the last frame.
  void ReleaseLongNotes();  // those whose finger has lifted
  void Update(const Frame&, PlayEffects&);

  std::span<Note* const> BottomNotes() const { return bottomNotes_; }  // open, and in the touch area
  const TempoInfo* FindTempo(int32_t id) const { return tempos_.Find(id); }

  JudgementTiming Timing;
  Rect TouchArea;

 private:
  struct Pass {
    const Frame& frame;
    PlayEffects& effects;
    const SEQTempo& tempo;
    int32_t ticksInSight;
    bool isHolding = false;  // a long note
  };
  struct TouchMoment {
    int32_t tick;
    float sec;
  };

  Lanes& lanes_;
  NoteOutcome& play_;
  Shared<SeqSequencer> sequencer_;
  Shared<NoteArray> notes_;
  bool isMultiTempo_ = false;
  Tempos tempos_;

  std::vector<Note*> bottomNotes_;
  std::vector<LongNoteInfo*> longNotes_;      // in sight
  std::vector<const Note*> renderBuffer_;     // in the order of the chart
  std::array<LongNoteInfo*, 2> heldNotes_{};  // in this frame
  int32_t firstEventId_ = 0;                  // all events before it have ended

  bool UpdateNote(Pass&, Note&);  // false: the walk ends here
  void ComeIntoView(Note&);
  void Place(const Pass&, Note&) const;
  void End(Note&);
  TouchMoment MomentFor(const Note&, const PlayMoment& now) const;
  static bool IsInTurn(const Note& point);  // of a long note: the one that the player has reached, or the next

  bool Judge(Pass&, Note&, const TouchMoment&);  // true: it is done
  bool Touch(Note&, const TouchMoment&);         // true: a touch has hit it
  bool IsTouched(const Note&, const TrackInfo&, float sec) const;
  void Hold(Pass&, Note&);
  void Keep(LongNoteInfo&);  // among the held ones

  void UpdateLongNotes(const Pass&);
  bool Settle(LongNoteInfo&, int32_t tick);  // false: it isn't over
};
