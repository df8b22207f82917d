#include "app/mini_profiler.h"

#include "engine/engine.h"

namespace {

uint64_t resetTimeMs = 0;

uint64_t ClockMs() { return uint64_t(Time::microseconds() / 1000); }

template <class... A>
void Append(std::string& out, fmt::format_string<A...> text, A&&... values) {
  fmt::format_to(std::back_inserter(out), text, std::forward<A>(values)...);
}

}  // namespace

void MiniProfiler::Data::Print(std::string& out) const {
  Append(out, "N:{}, T:{}, L:{}, C:{}{}", no, timeMs, latencyMs, callCount, IsDone() ? "" : ", TEMP");
}

void MiniProfiler::ResetEnvironment() { resetTimeMs = ClockMs(); }
uint64_t MiniProfiler::ResetTimeMs() { return resetTimeMs; }
uint32_t MiniProfiler::GetTimeMs() { return uint32_t(ClockMs() - resetTimeMs); }

void MiniProfiler::Open(std::string tag, int32_t capacity, uint32_t leastLatencyMs) {
  *this = {};
  tag_ = std::move(tag);
  capacity_ = size_t(std::max(capacity, 0));
  kept_.reserve(capacity_);
  LeastLatencyMs = leastLatencyMs;
  isOpened_ = true;
}

void MiniProfiler::Close() {
  tag_.clear();
  kept_ = {};
  isOpened_ = false;
}

void MiniProfiler::Ready(int32_t no) {
  if (!isOpened_) return;
  startMs_ = GetTimeMs();
  if (isWriting_) return;
  isWriting_ = true;
  lastNo_ = std::max(no, lastNo_ + 1);
  measured_ = {.no = lastNo_, .timeMs = startMs_};
}

void MiniProfiler::Check() {
  if (!isOpened_ || measured_.timeMs == 0) return;
  isChecked_ = true;
  measured_.latencyMs += GetTimeMs() - startMs_;
  ++measured_.callCount;
}

void MiniProfiler::Next() {
  isWriting_ = isChecked_ = false;
  if (measured_.IsDone() && measured_.latencyMs >= LeastLatencyMs && kept_.size() < capacity_)
    kept_.push_back(measured_);
  measured_ = {};
}

MiniProfiler::Data MiniProfiler::Item(int32_t index) const {
  return size_t(index) < kept_.size() ? kept_[size_t(index)] : Data();
}

void MiniProfiler::Print(std::string& out) const {
  Append(out, "TAG:{}, COUNT:{}\r\n", isOpened_ ? tag_ : "null", Count());
  for (size_t i = 0; i < kept_.size(); ++i) {
    Append(out, "IDX:{}, ", i);
    kept_[i].Print(out);
    out += "\r\n";
  }
}

std::string MiniProfiler::ToString() const {
  std::string text;
  Print(text);
  return text;
}

void MiniProfilerGroup::LatencyReport::Print(std::string& out) const {
  Append(out, "P:{}, I:{}, ", profilerIndex, dataIndex);
  data.Print(out);
}

void MiniProfilerGroup::Open(std::string groupTag, std::span<const std::string> tags,
                             std::span<const int32_t> capacities, uint32_t leastLatencyMs, DateTime started) {
  if (tags.size() != capacities.size())
    throw std::invalid_argument(fmt::format("{} profilers with {} capacities", tags.size(), capacities.size()));
  *this = {};
  groupTag_ = std::move(groupTag);
  startDate_ = started;
  profilers_.resize(tags.size());
  for (size_t i = 0; i < tags.size(); ++i) profilers_[i].Open(tags[i], capacities[i], leastLatencyMs);
  isOpened_ = true;
}

void MiniProfilerGroup::Close() {
  profilers_.clear();
  groupTag_.clear();
  isOpened_ = false;
}

void MiniProfilerGroup::Ready(int32_t index) {
  if (auto* profiler = Item(index); profiler && !Pause) profiler->Ready(timelineNo_);
}

void MiniProfilerGroup::Check(int32_t index) {
  if (auto* profiler = Item(index); profiler && !Pause) profiler->Check();
}

void MiniProfilerGroup::Next() {
  if (Pause) return;
  for (auto& profiler : profilers_)
    if (profiler.IsWriting()) profiler.Next();
  ++timelineNo_;
}

MiniProfiler* MiniProfilerGroup::Item(int32_t index) {
  return size_t(index) < profilers_.size() ? &profilers_[size_t(index)] : nullptr;
}

int32_t MiniProfilerGroup::FindIndex(std::string_view tag) const {
  auto found = std::ranges::find(profilers_, tag, &MiniProfiler::Tag);
  return found == profilers_.end() ? -1 : int32_t(found - profilers_.begin());
}

void MiniProfilerGroup::SetLeastLatencyAll(uint32_t ms) {
  for (auto& profiler : profilers_) profiler.LeastLatencyMs = ms;
}

void MiniProfilerGroup::Print(std::string& out) const {
  Append(out, "GROUPTAG:{}, DATE:{}\r\n", isOpened_ ? groupTag_ : "null", startDate_.ToString());
  for (size_t i = 0; i < profilers_.size(); ++i) {
    Append(out, "PROFILER:{}\r\n", i);
    profilers_[i].Print(out);
  }
  out += "END\r\n";
}

std::string MiniProfilerGroup::ToString() const {
  std::string text;
  Print(text);
  return text;
}

std::vector<MiniProfilerGroup::Row> MiniProfilerGroup::BuildTimeline() const {
  int32_t rowCount = 0;
  for (auto& profiler : profilers_) rowCount = std::max(rowCount, profiler.LastNo());
  std::vector<Row> timeline;
  timeline.resize(size_t(rowCount));
  for (size_t column = 0; column < profilers_.size(); ++column)
    for (int32_t i = 0; i < profilers_[column].Count(); ++i) {
      auto data = profilers_[column].Item(i);
      if (data.no >= rowCount) continue;  // the frame that was measured last isn't complete
      auto& row = timeline[size_t(data.no)];
      row.resize(profilers_.size());
      row[column] = data;
    }
  return timeline;
}

std::string MiniProfilerGroup::ToCsv(const std::vector<Row>& timeline, bool isEraseEmptyColumns) const {
  if (!isOpened_) return "null";
  auto isDone = [](const Row& row, size_t column) { return column < row.size() && row[column].IsDone(); };
  std::vector<size_t> columns;
  for (size_t column = 0; column < profilers_.size(); ++column)
    if (!isEraseEmptyColumns || std::ranges::any_of(timeline, [&](auto& row) { return isDone(row, column); }))
      columns.push_back(column);

  std::string out = fmt::format("\"{}_{}\"", groupTag_, startDate_.ToString());
  for (size_t column : columns)
    Append(out, ",NO.{},\"{}\",{}", column, profilers_[column].Tag(), profilers_[column].Count());
  out += "\r\n";
  for (size_t i = 0; i < timeline.size(); ++i) {
    Append(out, "{}", i);
    for (size_t column : columns) {
      if (!isDone(timeline[i], column)) {
        out += ",,,";
        continue;
      }
      auto& data = timeline[i][column];
      Append(out, ",{},{},{}", data.timeMs, data.latencyMs, data.callCount);
    }
    out += "\r\n";
  }
  return out;
}

std::vector<MiniProfilerGroup::LatencyReport> MiniProfilerGroup::BuildLatencyReport(uint32_t cutLineMs) const {
  std::vector<LatencyReport> report;
  for (int32_t p = 0; p < Count(); ++p)
    for (int32_t i = 0; i < profilers_[size_t(p)].Count(); ++i)
      if (auto data = profilers_[size_t(p)].Item(i); data.latencyMs > cutLineMs) report.push_back({p, i, data});
  std::ranges::sort(report, {}, [](const LatencyReport& r) {
    return std::tuple(-int64_t(r.data.latencyMs), r.data.no, r.profilerIndex);
  });
  return report;
}

std::string MiniProfilerGroup::ToLatencyReportText(std::span<const LatencyReport> report) const {
  std::string out = "LATENCY_REPORT\r\n";
  for (size_t rank = 0; rank < report.size(); ++rank) {
    auto& entry = report[rank];
    auto index = size_t(entry.profilerIndex);
    Append(out, "RANK:{}, TAG:{}, LATENCY:{}, {{", rank, index < profilers_.size() ? profilers_[index].Tag() : "null",
           entry.data.latencyMs);
    entry.Print(out);
    out += "}\r\n";
  }
  return out;
}
