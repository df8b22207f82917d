#pragma once
#include "engine/std.h"
#include "rhythm/seq/seq.h"

// An open chart: the records that the library hands out, and its way from ticks to seconds and back.
struct Chart {
  SEQInfo info{};
  std::vector<SEQTempo> tempos;
  std::vector<SEQObject> objects;    // by id
  std::vector<SEQChannel> channels;  // by id
  std::vector<SEQEvent> events;
  std::vector<SEQMeasure> measures;

  std::string path;
  std::string data;                            // of the objects
  std::vector<const SEQEvent*> channelEvents;  // one channel after the other
  std::vector<double> tempoSecs;               // where each tempo begins; the records have only floats

  Chart() = default;
  Chart(const Chart&) = delete;  // its records point into it

  SEQObject* Object(int32_t id);  // these are null when the chart has no such id
  SEQChannel* Channel(int32_t id);

  // Behind the chart's end its last tempo goes on.
  double SecOf(double tick) const;
  double TickOf(double sec) const;
  const SEQTempo& TempoAt(double tick) const;
};
