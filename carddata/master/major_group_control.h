#pragma once
#include "content/types.h"
#include "data/records/cards.h"

// Families of groups: several groups under one name and emblem.
class MajorGroupControl {
 public:
  // Keeps their emblems apart from those of groups, with which they share a folder and a list.
  static constexpr int32_t MAJOR_EMBLEM_CODE = 2'100'000'000;

  class Data {
   public:
    explicit Data(Shared<MajorGroupData> row);
    Shared<MajorGroupData> model;

    int16_t Code() const { return model->code; }
    std::string Name() const;
    const std::string& AnalyticsData() const { return model->analyticsData; }
    const Shared<DownloadPath>& EmblemImagePath() const;

   private:
    mutable Shared<DownloadPath> emblem_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such family
};
