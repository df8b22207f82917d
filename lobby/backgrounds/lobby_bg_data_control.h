#pragma once
#include "content/types.h"
#include "data/records/lobby.h"

// All backgrounds of the lobby. Open with the master tables.
class LobbyBgDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<LobbyBgData> row);

    Shared<LobbyBgData> model;

    int16_t Code() const { return model->code; }
    int32_t GroupID() const { return model->groupID; }
    bool IsAvailable() const;  // else it may no longer be shown
    std::string BgName() const, ItemName() const;
    const std::string& AnalyticsData() const { return model->analyticsData; }
    Color ProductBgColor() const, ProductFontColor() const;  // of its offer
    const Shared<DownloadPath>& BgImageSmall() const { return small_; }
    const Shared<DownloadPath>& BgImageLarge() const { return large_; }  // fetched when it is shown

   private:
    Shared<DownloadPath> small_, large_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such background
  static const std::vector<Shared<Data>>& All();

  static inline std::string DefaultBG;                      // codes, as the configuration has them: "[1,2]"
  static const std::vector<Shared<Data>>& DefaultBGData();  // the first one is for players who have none left
};
