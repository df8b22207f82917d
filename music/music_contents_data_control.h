#pragma once
#include "content/types.h"
#include "data/records/music.h"

// Pictures and videos of songs, which players collect. A song has them in tabs. Open with the master tables.
class MusicContentsDataControl {
 public:
  struct Data {
    explicit Data(Shared<MusicContentsData> row);
    Shared<MusicContentsData> model;
    Shared<DownloadPath> PreviewImage;     // small, downloaded with the game's contents
    Shared<DownloadPath> ContentResource;  // the picture or video itself, when the player asks for it; null: none

    int16_t Code() const { return model->code; }
    MusicContentInfo::Type Type() const { return model->type; }
    int32_t OrderIndex() const { return model->contentsOrderIndex.value_or(0); }
    int32_t MissionValue() const { return model->value.value_or(-1); }  // what the mission counts up to; -1: nothing
    std::string ContentName() const, MissionDesc() const;
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    MusicContentInfo::Status Status() const;  // the player's
  };
  using Contents = std::vector<Shared<Data>>;

  struct Tab {
    Shared<MusicContentsTabData> model;
    int32_t OrderIndex() const { return model->tabOrderIndex.value_or(0); }
    std::string TabName() const;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is none

  // --- In their order.
  static std::vector<Tab> TabsOf(int16_t musicCode);
  static Contents FindList(int16_t tabCode);  // those that are shown now
  static Contents OfSong(int16_t musicCode);  // of all its tabs
  static std::vector<int16_t> Songs();        // that have tabs

  static bool IsContentsOn(int16_t musicCode) { return !OfSong(musicCode).empty(); }
  static bool HasAll(int16_t musicCode);  // it has some, and the player has them all
};
