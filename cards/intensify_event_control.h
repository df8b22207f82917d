#pragma once
#include "data/records/cards.h"

// Days on which enhancing is likelier or cheaper. The lobby opens this with what the server tells.
class IntensifyEventControl {
 public:
  struct Data {
    IntensifyEventData model;
    double ProbabilityRate() const { return model.probabilityRate; }  // of a try, in percent: 200 are two; 1: as always
    double PriceRate() const { return model.priceRate; }              // a discount in percent; 1: none
    Term DisplayTerm() const { return TypeUtility::ToTerm(model, 5, -5); }
    bool IsDisplayed(DateTime now) const { return DisplayTerm().Contains(now); }
  };

  static void Open(double probabilityRate, double priceRate);
  static void Close();
  static std::optional<Data> Find(int16_t code);  // there is one, under 0; none while closed
};
