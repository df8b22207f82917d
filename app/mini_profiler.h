#pragma once
#include "engine/std.h"
#include "foundation/types.h"

// What the sections of a frame cost, for whoever measures: nothing in the game runs it by itself. Main thread.
//
//   group.Ready(drawing); ... group.Check(drawing);   as often in a frame as the section runs
//   group.Next();                                     once, at the frame's end

// One section.
class MiniProfiler {
 public:
  struct Data {
    int32_t no = 0;       // of the frame in the timeline
    uint32_t timeMs = 0;  // when it started, in profiler time
    uint32_t latencyMs = 0;
    int32_t callCount = 0;

    bool IsDone() const { return callCount > 0; }
    void Print(std::string& out) const;
  };

  static void ResetEnvironment();  // profiler time counts from now
  static uint64_t ResetTimeMs();
  static uint32_t GetTimeMs();

  void Open(std::string tag, int32_t capacity, uint32_t leastLatencyMs);
  void Close();
  bool IsOpened() const { return isOpened_; }

  void Ready(int32_t no);  // again before Next: only the stopwatch starts anew
  void Check();
  void Next();  // keeps the measurement when it took LeastLatencyMs and there is room

  uint32_t LeastLatencyMs = 0;
  const std::string& Tag() const { return tag_; }
  int32_t Count() const { return int32_t(kept_.size()); }
  Data Item(int32_t index) const;  // zero when there is none
  bool IsWriting() const { return isWriting_; }
  bool IsChecked() const { return isChecked_; }
  int32_t LastNo() const { return lastNo_; }

  void Print(std::string& out) const;
  std::string ToString() const;

 private:
  std::string tag_;
  bool isOpened_ = false, isWriting_ = false, isChecked_ = false;
  std::vector<Data> kept_;
  size_t capacity_ = 0;
  Data measured_;  // being written
  uint32_t startMs_ = 0;
  int32_t lastNo_ = -1;
};

// The sections of one frame loop, with a common timeline.
class MiniProfilerGroup {
 public:
  struct LatencyReport {
    int32_t profilerIndex = 0, dataIndex = 0;
    MiniProfiler::Data data;

    void Print(std::string& out) const;
  };
  using Row = std::vector<MiniProfiler::Data>;  // one for each profiler; empty when none measured anything

  // `started`: the present date, in UTC.
  void Open(std::string groupTag, std::span<const std::string> tags, std::span<const int32_t> capacities,
            uint32_t leastLatencyMs, DateTime started);
  void Close();
  bool IsOpened() const { return isOpened_; }

  bool Pause = false;  // Ready, Check and Next do nothing
  void Ready(int32_t index);
  void Check(int32_t index);
  void Next();

  const std::string& GroupTag() const { return groupTag_; }
  DateTime StartDate() const { return startDate_; }
  int32_t TimelineNo() const { return timelineNo_; }
  int32_t Count() const { return int32_t(profilers_.size()); }
  MiniProfiler* Item(int32_t index);  // null when there is none
  int32_t FindIndex(std::string_view tag) const;
  void SetLeastLatencyAll(uint32_t ms);

  void Print(std::string& out) const;
  std::string ToString() const;
  std::vector<Row> BuildTimeline() const;
  std::string ToCsv(const std::vector<Row>& timeline, bool isEraseEmptyColumns) const;
  std::vector<LatencyReport> BuildLatencyReport(uint32_t cutLineMs) const;  // the slowest first
  std::string ToLatencyReportText(std::span<const LatencyReport>) const;

 private:
  std::string groupTag_;
  DateTime startDate_;
  std::vector<MiniProfiler> profilers_;
  int32_t timelineNo_ = 0;
  bool isOpened_ = false;
};
