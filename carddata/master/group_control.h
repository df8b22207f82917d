#pragma once
#include "carddata/master/artist_control.h"

// All groups of artists.
class GroupControl {
 public:
  struct Data {
    Shared<GroupData> model;
    int32_t Code() const { return model->code32; }
    std::optional<GROUP_TYPE> GroupType() const { return model->groupType; }
    bool IsDisplayed(DateTime now) const;
    int32_t MemberCount() const { return model->memberCount; }
    std::vector<Shared<ArtistControl::Data>> ArtistList() const;  // in their order
    const std::string& AnalyticsData() const { return model->analyticsData; }
  };
  static Shared<Data> Find(int32_t code);  // null: there is no such group
};
