#pragma once
#include <cstdint>

// What a picture is paid in.
enum class Currency { Diamond, RhythmPoint };

constexpr Currency CurrencyOf(int32_t paymentType) {
  return paymentType == 3 ? Currency::RhythmPoint : Currency::Diamond;
}
