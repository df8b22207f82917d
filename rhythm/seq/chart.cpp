/*
 * Finds records by id and turns ticks into seconds and back, by binary searches. They rely on what
 * the reader sets up: ascending ids, ticks and seconds, and at least one tempo.
 */
#include "rhythm/seq/chart.h"

namespace {

template <class Record>
Record* Find(std::vector<Record>& records, int32_t Record::* idOf, int32_t id) {
  auto found = std::ranges::lower_bound(records, id, {}, idOf);
  return found != records.end() && (*found).*idOf == id ? &*found : nullptr;
}

}  // namespace

SEQObject* Chart::Object(int32_t id) { return Find(objects, &SEQObject::objectId, id); }
SEQChannel* Chart::Channel(int32_t id) { return Find(channels, &SEQChannel::channelId, id); }

double Chart::SecOf(double tick) const {
  auto& tempo = TempoAt(tick);
  // At 120 beats a minute and 960 ticks a beat, tick 1920 is second 1.
  return tempoSecs[size_t(tempo.tempoId)] + (tick - tempo.tick) * tempo.secPerTick;
}

double Chart::TickOf(double sec) const {
  // The first tempo is left out of the search, so that a time before 0 falls to it and not in
  // front of the table.
  auto next = std::upper_bound(tempoSecs.begin() + 1, tempoSecs.end(), sec);
  size_t id = size_t(next - tempoSecs.begin()) - 1;
  double tick = tempos[id].tick + (sec - tempoSecs[id]) * tempos[id].tickPerSec;
  // A second that was reckoned from a whole tick gives that tick again, not the fraction before it.
  double whole = std::round(tick);
  return std::abs(tick - whole) < 1e-5 ? whole : tick;
}

const SEQTempo& Chart::TempoAt(double tick) const {
  auto next = std::upper_bound(tempos.begin() + 1, tempos.end(), tick,
                               [](double tick, const SEQTempo& tempo) { return tick < tempo.tick; });
  return *(next - 1);
}
