#pragma once
#include "foundation/event_bus.h"

// Begins to hear of an event, or ends it.
template <class V>
void ListenTo(bool isOn, const EventKey<V>& key, typename BroadcastTunnel<std::string, V>::Receiver receiver) {
  if (isOn)
    BroadcastTunnel<std::string, V>::Add(key, std::move(receiver));
  else
    BroadcastTunnel<std::string, V>::Remove(key, receiver);
}
