#pragma once
#include "engine/engine.h"

// The one gauge shows life until that is full, and then the fever.
enum class FEVER : int32_t { LifeGauge, Begin, Fever, FeverEx, FeverEx2, FeverFinal, FeverMaxNum };

// What each level of the fever asks of a chart with so many notes, and what it gives. By FEVER.
struct FeverTableData {
  static constexpr int32_t BaseFeverNoteCount = 100;
  static inline int32_t FeverLevelEnterCount = 10;
  static inline std::array<float, 5> FeverLevelEnter{10, 12, 14, 16, 16};
  static inline std::array<double, 4> FeverLevelScore{0.1f, 0.2f, 0.3f, 0.4f};

  explicit FeverTableData(int32_t noteCount);

  int32_t FeverCount = 0;                   // within so many hits
  std::array<double, 6> FeverLevelPoint{};  // so many points fill the gauge
  std::array<double, 6> FeverLevelBonus{};  // rate that is added to each hit's score
};
