#pragma once
#include "data/records/cards.h"

// All groups of artists.
class GroupControl {
 public:
  struct Data {
    Shared<GroupData> model;
    const std::string& AnalyticsData() const { return model->analyticsData; }
  };
  static Shared<Data> Find(int32_t code);  // null: there is no such group
};
