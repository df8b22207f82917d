#pragma once
#include "carddata/master/artist_control.h"
#include "content/types.h"
#include "data/records/account.h"

// The pictures that a player may choose. Open with the master tables.
class ProfileControl {
 public:
  class Data {
   public:
    explicit Data(Shared<ProfileData> model);

    Shared<ProfileData> model;
    Shared<ArtistControl::Data> artistData;  // null: unknown
    int32_t Index = 0;                       // by artist, then by the picture's own order

    int32_t Code() const { return model->code32; }
    int32_t GroupCode() const { return model->groupCode; }
    int32_t ArtistCode() const { return model->artistCode; }
    std::string Name() const;
    const Shared<DownloadPath>& ProfileImagePath() const { return path_; }
    int32_t EventType() const { return model->eventType; }
    int16_t ProfileType() const { return model->profileType; }
    const std::string& EventCode() const { return model->eventCode; }
    const std::string& AnalyticsData() const { return model->analyticsData; }

    // --- Those that are sold.
    int16_t SaleItem() const { return model->saleItem; }
    int16_t PaymentType() const { return model->paymentType.value_or(0); }
    int32_t Price() const { return model->price; }
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    bool WithinPeriod() const;  // by the server's clock

    int32_t CompareTo(const Data* other) const { return other ? Index - other->Index : 1; }

   private:
    Shared<DownloadPath> path_;
  };

  static void Open();
  static void Close();
  static bool IsOpened();

  static Shared<Data> Find(int32_t code);         // that of a hidden artist is replaced by a fixed one; null: unknown
  static Shared<Data> FirstData();                // for players whose picture's group is gone; null: there is none
  static const std::vector<Shared<Data>>& Map();  // all of them, in the table's order
  static const std::map<int32_t, int32_t>& groupMap();  // group -> code of its first picture

  static inline int32_t FixedReplaceProfileCode = 1001;
};
