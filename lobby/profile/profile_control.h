#pragma once
#include "content/types.h"
#include "data/records/account.h"

// The pictures that a player may choose.
class ProfileControl {
 public:
  struct Data {
    Shared<ProfileData> model;

    int32_t Code() const { return model->code32; }
    int32_t ArtistCode() const { return model->artistCode; }
    const std::string& AnalyticsData() const { return model->analyticsData; }
    std::string Name() const;
    Shared<DownloadPath> ProfileImagePath() const;
  };

  static Shared<Data> Find(int32_t code);  // null: there is no such picture
};
