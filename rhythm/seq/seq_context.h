#pragma once
#include "engine/std.h"
#include "rhythm/seq/seq.h"

namespace SEQ {

// One chart, open in the chart library. Whoever holds it closes it; forgotten, it stays open there.
//
// The openers close what was open before. When they fail they throw, and the id is the library's error code.
class SeqContext {
 public:
  int32_t ContextId = SEQ_INVALID;
  bool IsOpened() const { return ContextId >= 0; }

  static Shared<SeqContext> Link(int32_t contextId);  // takes over an id; null for an error code
  void Open(int32_t streamId);
  void Open(const std::string& path);
  void OpenFromUri(const std::string& uri);
  void OpenFromMemory(std::span<const uint8_t> bytes);  // copied
  void Close();

  // All of these are null when the chart doesn't have them. They die with the chart.
  const SEQInfo* Info() const { return seq_context_get_info(ContextId); }
  const SEQTempo* GetTempo(int32_t tempoId) const { return seq_context_get_tempo(ContextId, tempoId); }
  const SEQObject* GetObject(int32_t objectId) const { return seq_context_get_object(ContextId, objectId); }
  const SEQChannel* GetChannel(int32_t channelId) const { return seq_context_get_channel(ContextId, channelId); }
  const SEQEvent* GetEvent(int32_t eventId) const { return seq_context_get_event(ContextId, eventId); }
  const SEQMeasure* GetMeasure(int32_t measureId) const { return seq_context_get_measure(ContextId, measureId); }
  const SEQEvent* GetEventFromChannel(int32_t channelId, int32_t indexInChannel) const;

  float TickToSec(int32_t tick) const { return seq_calc_convert_tick_to_sec(ContextId, tick); }
  int32_t SecToTick(float sec) const { return seq_calc_convert_sec_to_tick(ContextId, sec); }

  // Android's packaged files need its activity. Here, these do nothing.
  static void OpenJni() {}
  static void CloseJni() {}

 private:
  void Opened(int32_t contextId, const std::string& call);
};

}  // namespace SEQ

using SEQ::SeqContext;
