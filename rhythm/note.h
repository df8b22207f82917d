#pragma once
#include "engine/engine.h"
#include "rhythm/seq/seq_context.h"

struct LongNoteInfo;
struct Note;

// Who shows the notes: told when one no longer needs its guide.
struct NoteDelegate {
  virtual ~NoteDelegate() = default;
  virtual void HideNoteGuide(const Note&) = 0;
};

// One event of a chart, as it fares in a play. The notes of a chart lie in one array, by event id, and never move in
// it: they point to each other.
struct Note {
  enum class JUDGEMENT : int32_t { Miss, Good, Perfect, SuperPerfect, Max };  // Max: not judged
  enum class SPECIAL_TYPE : int32_t { CollectEvent, Vimbrel, Bomb, ItemLv1, ItemLv2, Max };
  enum class ITEM_TYPE : int32_t { SpeedUp, SpeedDown, FadeIn, FadeOut, Bomb, Shield, None };
  enum class NOTE_TYPE : int32_t { None = -1, Default, LongStart, Long };  // Long: every later point, the end included
  using JudgementCounts = std::array<int32_t, 4>;

  Note() = default;
  Note(const SeqContext&, const SEQEvent& raw, bool isPlayNote, float noteSyncSec, float calibrationSec,
       Ref<NoteDelegate> = {});

  void Clear();                                                             // back to the start of a play
  void Resync(const SeqContext&, float noteSyncSec, float calibrationSec);  // the origins stay, as a play moved them
  // A miss of a long note takes all of its open points with it.
  void SetJudgement(JudgementCounts&, float rate, JUDGEMENT, int32_t tick);
  void End();
  void SetSpecial(SPECIAL_TYPE type) { SpecialType = type; }
  void SendMusicBattleNoteInfo() const;

  bool IsJudged() const { return Judge != JUDGEMENT::Max; }
  bool IsLongStart() const { return NoteType == NOTE_TYPE::LongStart; }
  bool IsLongMiddle() const { return NoteType == NOTE_TYPE::Long; }
  bool IsLongEnd() const { return IsLongNote && !LongNext; }
  bool IsLongCurrent() const;  // the point that the player has reached
  bool HasLongLine() const { return IsLongNote && LongNext; }
  bool IsSpecial() const { return SpecialType != SPECIAL_TYPE::Max; }
  int32_t GetItemLevel() const;  // 1 or 2; -1: no item
  bool IsItem() const { return GetItemLevel() > 0; }
  bool IsBomb() const { return SpecialType == SPECIAL_TYPE::Bomb; }

  // --- From the chart.
  SEQEvent Raw{};
  bool IsPlayNote = false;  // on a lane of this key mode
  int32_t Id = 0, ChannelId = 0, IndexInChannel = 0;
  int32_t Duration = 0, ObjectId = 0, Property = 0;
  NOTE_TYPE NoteType = NOTE_TYPE::None;
  bool IsLongNote = false;   // part of one
  bool IsLongSlide = false;  // one of several points at the same tick
  int32_t tempoId = 0;       // in charts with several tempos

  // --- When: in the chart, as it is drawn, and as it is judged.
  int32_t TickOrigin = 0, TickEndOrigin = 0, Tick = 0, TickEnd = 0, TickCali = 0, TickEndCali = 0;
  float SecOrigin = 0, SecEndOrigin = 0, Sec = 0, SecEnd = 0, SecCali = 0, SecCaliEnd = 0;

  // --- How it fares.
  bool IsView = false;  // has come into view
  bool IsFirst = true;  // until it is judged
  bool IsEnd = false;
  JUDGEMENT Judge = JUDGEMENT::Max;
  float JudgeRate = 0;
  int32_t JudgeTick = 0;  // of the touch that hit it
  SPECIAL_TYPE SpecialType = SPECIAL_TYPE::Max;
  ITEM_TYPE ItemType = ITEM_TYPE::None;

  // --- Where: written by the screen in each frame. 0 is the far end of the track, 1 the judgement line.
  float PosOrigin01 = 0, Pos01 = 0, PosAccel01 = 0, PosCali01 = 0, PosCaliAccel01 = 0;
  Vec2 Pos2d, PosCali2d, Size2d, RenderSize2d, TouchSize2d;
  Rect Rect2d, TouchRect2d;

  // --- The long note that it is part of.
  std::shared_ptr<LongNoteInfo> LongInfo;
  Note *LongPrev = nullptr, *LongNext = nullptr;

  // --- For the music battle: how it was hit.
  int32_t CardIndex = 0, Score = 0, TouchID = 0;
  float PosX = 0, PosY = 0, Distance = 0;

 private:
  Ref<NoteDelegate> _delegate;
};

using NoteArray = std::vector<Note>;
