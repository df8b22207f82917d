#pragma once
#include "carddata/master/group_control.h"
#include "data/records/theme.h"

// What live themes there are: the rows of their tables, with the files that belong to them. A theme is a set of cards,
// one for each artist of a group. Each card has a photo, and may have a sound and a video.

class LiveThemeDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<LiveThemeData> row);
    Shared<LiveThemeData> model;
    Shared<GroupControl::Data> Group;        // null: nobody knows the group
    Shared<DownloadPath> VideoDownloadPath;  // behind its cards; null: it has none

    int16_t Code() const { return model->code; }
    int16_t OrderIndex() const { return model->orderIndex; }
    int32_t GroupID() const { return model->groupID; }
    std::string LocaleName() const, SaleLocaleName() const;
    bool IsLiveThemeBackgroundVideo() const { return VideoDownloadPath != nullptr; }
    bool IsLiveThemeAura() const { return model->liveThemeAuraPreset.has_value(); }
    int16_t LiveThemeAuraPreset() const { return model->liveThemeAuraPreset.value_or(int16_t(0)); }
    Color32 LiveThemeAuraColor() const;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such theme
  static const OrderedMap<int16_t, Shared<Data>>& Map();
};

class LiveThemeCardDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<LiveThemeCardData> row);
    Shared<LiveThemeCardData> model;
    Shared<LiveThemeDataControl::Data> LiveTheme;  // null: there is no such theme
    Shared<ArtistControl::Data> ArtistData;        // null: there is no such artist

    int16_t Code() const { return model->code; }
    int16_t LiveThemeID() const { return model->liveThemeID; }
    int32_t ArtistID() const { return model->artistID; }
    int32_t GroupCode() const { return LiveTheme ? LiveTheme->GroupID() : -1; }
    int32_t ArtistIndex() const { return ArtistData ? ArtistData->Index() : -1; }  // the place within the group
    std::string LiveThemeName() const { return LiveTheme ? LiveTheme->LocaleName() : ""; }
    bool IsLiveThemeSign() const { return !model->liveThemeSignLarge.empty(); }
    bool IsLiveThemeSound() const { return model->liveThemeSoundID.has_value(); }
    int16_t LiveThemeSoundID() const { return model->liveThemeSoundID.value_or(int16_t(0)); }
    bool IsLiveThemeGif() const { return model->liveThemeGifID.has_value(); }
    int16_t LiveThemeGifID() const { return model->liveThemeGifID.value_or(int16_t(0)); }

    // --- Its pictures. The last three may be null: not every card has them.
    const Shared<DownloadPath>& EmptyImageSmall() const { return pictures_[0]; }  // while the player doesn't own it
    const Shared<DownloadPath>& EmptyImageLarge() const { return pictures_[1]; }
    const Shared<DownloadPath>& LiveThemeImageSmall() const { return pictures_[2]; }
    const Shared<DownloadPath>& LiveThemeImageLarge() const { return pictures_[3]; }
    const Shared<DownloadPath>& ArtistBgImage() const { return pictures_[4]; }       // behind a play
    const Shared<DownloadPath>& RemoveBGImageLarge() const { return pictures_[5]; }  // the artist, cut out
    const Shared<DownloadPath>& LiveThemeSignLargeImage() const { return pictures_[6]; }
    const Shared<DownloadPath>& LiveThemeSignSmallImage() const { return pictures_[7]; }

   private:
    std::array<Shared<DownloadPath>, 8> pictures_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);            // null: there is no such card
  static Shared<Data> FindAsSoundID(int16_t sound);  // the card with that sound; null: none has it
  static Shared<Data> FindAsVideoID(int16_t video);
  static const OrderedMap<int16_t, Shared<Data>>& Map();
};

class LiveThemeSoundDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<LiveThemeSoundData> row);
    Shared<LiveThemeSoundData> model;
    Shared<DownloadPath> SoundPreviewDownloadPath;  // only the viewer can play it: it is kept back to front
    bool IsExistSoundFile() const;                  // on the device
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);
};

class LiveThemeGifDataControl {  // the videos
 public:
  class Data {
   public:
    explicit Data(Shared<LiveThemeGifData> row);
    Shared<LiveThemeGifData> model;
    Shared<DownloadPath> VideoDownloadPath;  // kept in the same way
    bool IsVideoSound() const { return model->gifSound; }
    bool IsExistVideoFile() const;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);
};

// What is sold together: cards, sounds and videos, by their codes.
class LiveThemePackageDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<LiveThemePackageData> row);
    Shared<LiveThemePackageData> model;
    std::vector<int16_t> LiveThemeCardList, LiveThemeSoundList, LiveThemeLivePhotoList;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such package
};
