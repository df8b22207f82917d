/*
 * Holds the one enhancement event that is on, or nothing, and hands out copies of it under code 0.
 */
#include "cards/intensify_event_control.h"

#include "data/ports.h"

namespace {

std::optional<IntensifyEventControl::Data> event;
ContentControl control{"IntensifyEventControl", [] {}, &IntensifyEventControl::Close};  // the lobby opens it

}  // namespace

void IntensifyEventControl::Open(double probabilityRate, double priceRate) {
  // A fresh Data each time, so nothing of an earlier event stays.
  event.emplace();
  event->model.probabilityRate = probabilityRate;
  event->model.priceRate = priceRate;
}
void IntensifyEventControl::Close() { event.reset(); }
std::optional<IntensifyEventControl::Data> IntensifyEventControl::Find(int16_t code) {
  return code == 0 ? event : std::nullopt;
}
