/*
 * Turns the bytes of a chart file into a Chart, or gives null at the first thing that is wrong.
 * SectionsOf checks the header, sizes and checksum and splits the file; the Add functions check
 * the records and derive the rest. Their order counts: events need the seconds of the tempos and
 * refer to objects and channels by id. The channels' lists come after that, since they point into
 * the finished events.
 */
#include "rhythm/seq/chart_reader.h"

#include "rhythm/seq/chart_file.h"

namespace {

// With these bounds sums of ticks fit into 32 bits: a measure has at most 9600 * 64 = 614400
// ticks, which can be added even to 2^30.
constexpr int32_t mostTicksPerBeat = 9600, mostTicks = 1 << 30, mostBeatsPerMeasure = 64, mostMeasures = 100'000;
constexpr double mostBeatsPerMinute = 1000, mostSeconds = 3600;

// T comes from the value alone, so whole-number bounds also serve for a double. NaN counts as
// outside.
template <class T>
bool Within(T value, std::type_identity_t<T> least, std::type_identity_t<T> most) {
  return value >= least && value <= most;
}

struct Sections {
  ChartFile::Header header;
  std::vector<ChartFile::Tempo> tempos;
  std::vector<ChartFile::Object> objects;
  std::vector<ChartFile::Channel> channels;
  std::vector<ChartFile::Event> events;
  std::string_view data;
};

bool AreSizesRight(const ChartFile::Header& header, std::string_view file) {
  // Reckoned in 64 bits, since a huge count would wrap in 32 and could match a small file. After
  // this check, `take` can copy each section without looking at what is left.
  uint64_t size = sizeof(header) + uint64_t(header.tempoCount) * sizeof(ChartFile::Tempo) +
                  uint64_t(header.objectCount) * sizeof(ChartFile::Object) +
                  uint64_t(header.channelCount) * sizeof(ChartFile::Channel) +
                  uint64_t(header.eventCount) * sizeof(ChartFile::Event) + header.dataSize;
  return size == file.size() && header.fileSize == file.size();
}

std::optional<Sections> SectionsOf(std::string_view file) {
  Sections read{};
  auto& header = read.header;
  if (file.size() < sizeof(header)) return {};
  std::memcpy(&header, file.data(), sizeof(header));
  if (std::string_view(header.magic, sizeof(header.magic)) != ChartFile::magic) return {};
  if (header.format != ChartFile::format || header.layout != SEQ_DATA_LAYOUT_VER_LAST_SEQUENCIAL) return {};
  if (!AreSizesRight(header, file) || header.checksum != ChartFile::ChecksumOf(file)) return {};

  file.remove_prefix(sizeof(header));
  // Copies the next section and cuts it off the front, so the calls below must follow the order in
  // the file; what remains is the object data.
  auto take = [&file](auto& section, uint32_t count) {
    section.resize(count);
    size_t size = count * sizeof(section[0]);
    // The data of an empty vector may be null, which memcpy must not get even for zero bytes.
    if (size) std::memcpy(section.data(), file.data(), size);
    file.remove_prefix(size);
  };
  take(read.tempos, header.tempoCount);
  take(read.objects, header.objectCount);
  take(read.channels, header.channelCount);
  take(read.events, header.eventCount);
  read.data = file;
  return read;
}

// Each of these adds one kind of record to the chart; no: the file is wrong.

bool AddTempos(Chart& chart, const std::vector<ChartFile::Tempo>& tempos) {
  auto& info = chart.info;
  if (tempos.empty() || tempos[0].tick != 0) return false;
  double sec = 0;
  for (size_t i = 0; i < tempos.size(); i++) {
    auto& tempo = tempos[i];
    // A tempo lasts until the next one, the last until the end of the chart. As each must begin
    // before its end, equal and falling ticks are turned down here too.
    int32_t end = i + 1 < tempos.size() ? tempos[i + 1].tick : info.tickLength;
    if (tempo.tick >= end || !Within(tempo.beatsPerMinute, 1, mostBeatsPerMinute) ||
        !Within(tempo.beatsPerMeasure, 1, mostBeatsPerMeasure))
      return false;

    SEQTempo record{};
    record.tick = tempo.tick;
    record.tickEnd = end;
    record.calculatedStartTick = tempo.tick;
    record.tempoId = int32_t(i);
    record.beatPerMinute = tempo.beatsPerMinute;
    record.beatPerMeasure = tempo.beatsPerMeasure;
    record.tickPerMeasure = info.tickPerBeat * tempo.beatsPerMeasure;
    record.measurePerBeat = 1. / tempo.beatsPerMeasure;
    record.measurePerTick = 1. / record.tickPerMeasure;
    record.beatPerSec = tempo.beatsPerMinute / 60;
    record.secPerBeat = 60 / tempo.beatsPerMinute;
    record.tickPerSec = record.beatPerSec * info.tickPerBeat;
    record.secPerTick = record.secPerBeat / info.tickPerBeat;
    record.measurePerSec = record.beatPerSec / tempo.beatsPerMeasure;
    record.secPerMeasure = record.secPerBeat * tempo.beatsPerMeasure;
    record.measureStart = info.measureCount;
    // With 3840 ticks a measure, 3840 ticks give 3839 / 3840 + 1 = 1 measure, and 3841 give 2.
    record.measureCount = (end - tempo.tick - 1) / record.tickPerMeasure + 1;  // a begun one counts
    record.sec = float(sec);
    chart.tempoSecs.push_back(sec);
    sec += (end - tempo.tick) * record.secPerTick;
    record.secEnd = float(sec);
    info.measureCount += record.measureCount;
    if (sec > mostSeconds || info.measureCount > mostMeasures) return false;
    chart.tempos.push_back(record);
  }
  info.tempoCount = int32_t(tempos.size());
  info.secLength = sec;
  return true;
}

template <class Record>
bool SortById(std::vector<Record>& records, int32_t Record::* id) {
  // Sorting brings equal ids side by side and the least one to the front, so a look at neighbours
  // and one at the first record suffice.
  std::ranges::sort(records, {}, id);
  bool isTwice = std::ranges::adjacent_find(records, {}, id) != records.end();
  return !isTwice && (records.empty() || records[0].*id >= 0);
}

bool AddObjects(Chart& chart, const std::vector<ChartFile::Object>& objects) {
  for (auto& object : objects) {
    // Subtracting avoids a sum that wraps: start 10 and size 4294967290 would give 4 in 32 bits.
    if (object.dataStart > chart.data.size() || object.dataSize > chart.data.size() - object.dataStart) return false;
    SEQObject record{};
    record.objectId = object.id;
    record.property = object.property;
    record.dataLen = int32_t(object.dataSize);
    record.data = chart.data.data() + object.dataStart;
    chart.objects.push_back(record);
  }
  chart.info.objectCount = int32_t(objects.size());
  return SortById(chart.objects, &SEQObject::objectId);
}

bool AddChannels(Chart& chart, const std::vector<ChartFile::Channel>& channels) {
  for (auto& channel : channels) {
    SEQChannel record{};
    record.channelId = channel.id;
    record.property = channel.property;
    chart.channels.push_back(record);
  }
  chart.info.channelCount = int32_t(channels.size());
  return SortById(chart.channels, &SEQChannel::channelId);
}

bool AddEvents(Chart& chart, const std::vector<ChartFile::Event>& events) {
  int32_t before = 0;
  chart.events.reserve(events.size());
  for (auto& event : events) {
    if (event.tick < before || event.tick >= chart.info.tickLength) return false;
    // This also keeps tickEnd within the chart: of 1000 ticks, an event at 900 may last 100 at
    // most.
    if (!Within(event.duration, 0, chart.info.tickLength - event.tick)) return false;
    auto* channel = chart.Channel(event.channel);
    if (!channel || (event.object != 0 && !chart.Object(event.object))) return false;
    before = event.tick;

    SEQEvent record{};
    record.tick = event.tick;
    record.duration = event.duration;
    record.tickEnd = event.tick + event.duration;
    record.channelId = event.channel;
    record.objectId = event.object;
    record.property = event.property;
    record.eventId = int32_t(chart.events.size());
    record.sec = float(chart.SecOf(record.tick));
    record.secEnd = float(chart.SecOf(record.tickEnd));
    record.indexInChannel = channel->eventCount++;
    chart.events.push_back(record);
  }
  chart.info.eventCount = int32_t(events.size());
  return true;
}

void GiveEventsToChannels(Chart& chart) {
  auto& events = chart.channelEvents;
  events.reserve(chart.events.size());
  for (auto& event : chart.events) events.push_back(&event);
  // Stable, so events of a channel stay in the order of indexInChannel. The channels are sorted by
  // id as well, so their runs follow each other: with counts of 3 and 2 they begin at 0 and 3.
  std::ranges::stable_sort(events, {}, &SEQEvent::channelId);
  auto* next = events.data();
  for (auto& channel : chart.channels) {
    channel.events = next;
    next += channel.eventCount;
  }
}

void AddMeasures(Chart& chart) {
  size_t next = 0;  // event
  for (auto& tempo : chart.tempos)
    for (int32_t i = 0; i < tempo.measureCount; i++) {
      SEQMeasure record{};
      record.measureId = int32_t(chart.measures.size());
      record.tempoId = tempo.tempoId;
      record.tick = tempo.tick + i * tempo.tickPerMeasure;
      record.eventStartId = int32_t(next);
      // The last measure ends with its tempo, even if it is short: with 3840 ticks a measure and a
      // tempo of 5000, the second covers 3840 to 4999.
      int32_t end = i + 1 < tempo.measureCount ? record.tick + tempo.tickPerMeasure : tempo.tickEnd;
      while (next < chart.events.size() && chart.events[next].tick < end) next++;
      record.eventCount = int32_t(next) - record.eventStartId;
      chart.measures.push_back(record);
    }
}

}  // namespace

std::unique_ptr<Chart> ReadChart(std::string_view file) {
  auto sections = SectionsOf(file);
  if (!sections) return {};
  auto& header = sections->header;
  // Comes first, since the tempos and beatPerTick divide by ticksPerBeat.
  if (!Within(header.ticksPerBeat, 1, mostTicksPerBeat) || !Within(header.tickLength, 1, mostTicks)) return {};

  auto chart = std::make_unique<Chart>();
  // The objects will point into this copy, so it has to be complete before AddObjects and stay
  // unchanged after.
  chart->data = sections->data;
  auto& info = chart->info;
  info.layout = header.layout;
  info.type = header.type;
  info.tickLength = header.tickLength;
  info.tickPerBeat = header.ticksPerBeat;
  info.beatPerTick = 1. / header.ticksPerBeat;
  info.beatCount = (header.tickLength - 1) / header.ticksPerBeat + 1;  // a begun one counts, as for measures

  bool isSound = AddTempos(*chart, sections->tempos) && AddObjects(*chart, sections->objects) &&
                 AddChannels(*chart, sections->channels) && AddEvents(*chart, sections->events);
  if (!isSound) return {};
  GiveEventsToChannels(*chart);
  AddMeasures(*chart);
  return chart;
}
