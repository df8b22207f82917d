#pragma once
#include "app/viewdata/facts.h"
#include "data/records/theme.h"
#include "net/records.h"

// All cards of live themes. Each may have a sound and a video.
class LiveThemeCardDataControl {
 public:
  struct Data {
    Shared<LiveThemeCardData> model;

    int16_t Code() const { return model->code; }
    int16_t LiveThemeID() const { return model->liveThemeID; }
    int32_t ArtistID() const { return model->artistID; }
    std::string LiveThemeName() const;
    bool IsLiveThemeSign() const { return !model->liveThemeSignSmall.empty(); }
    Shared<DownloadPath> LiveThemeImageSmall() const, LiveThemeSignSmallImage() const;
    Shared<DownloadPath> ArtistBgImage() const;  // behind a play
  };

  // Null: there is no such card.
  static Shared<Data> Find(int16_t code);
  static Shared<Data> FindAsSoundID(int16_t sound);
  static Shared<Data> FindAsVideoID(int16_t video);
};
