#pragma once
#include "content/types.h"
#include "data/records/music.h"

// All songs that there are. Open with the master tables.
class MusicControl {
 public:
  struct Data {
    Shared<MusicData> model;

    int16_t Code() const { return model->code; }
    int32_t GroupCode() const { return model->group; }
    std::string MusicName() const, DisplayGroupName() const;
    bool IsLocked() const { return model->isLocked; }  // until something is cleared
    Shared<Data> Link() const;                         // another form of the song; null: none
    Shared<Data> PriorMusic() const;                   // to be cleared first; null: none
    bool IsMultiTempo() const { return model->isMultiTempo; }
    bool IsHidden() const { return model->isHidden; }
    const std::string& AnalyticsData() const { return model->analyticsData; }
    double TimeAnniversaryBonusValue() const;  // percent of the score, while a release or birthday is celebrated

    // --- Its files, fetched before the first play.
    Shared<DownloadPath> ImagePath() const, SoundDownloadPath() const;
    Shared<DownloadPath> SeqDownloadPath(Difficult) const;  // the chart; null: there is none
    bool IsInstalled(Difficult) const;                      // if not, the log says what is missing
  };

  static void Open();
  static void Close();
  static Shared<Data> GetData(int16_t code);  // null: there is no such song

  // The songs that the player chooses from, in their order.
  static const std::vector<Shared<Data>>& DisplayList();
  static bool IsDisplayMusic(int16_t code);
};
