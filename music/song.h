#pragma once
#include "carddata/master/group_control.h"
#include "carddata/rules/anniversary.h"
#include "content/types.h"
#include "data/records/music.h"

// A song as everybody passes it around: MusicControl::Data. Whoever holds one keeps it beyond the closing of the
// catalogue. What is made of the row's texts is made on first use and kept.
class Song {
 public:
  explicit Song(Shared<MusicData>);

  Shared<MusicData> model;           // its row
  Shared<GroupControl::Data> Group;  // null: the tables lack it
  Color32 AlbumColorBg, AlbumColorFont;

  int16_t Code() const { return model->code; }
  int32_t GroupCode() const { return model->group; }
  std::string MusicName() const, DisplayGroupName() const, AlbumName() const;  // in the player's language
  int16_t TrackNumber() const { return model->trackNumber; }
  const std::string& AnalyticsData() const { return model->analyticsData; }
  std::vector<std::string> MusicType() const;

  const std::string& Composer() const { return model->composer; }
  const std::vector<std::string>& Composers() const;
  bool IsContainsComposer(std::string_view name) const;
  bool IsSoloComposed() const { return Composers().size() == 1; }
  bool IsCollaborationComposed() const { return Composers().size() > 1; }

  int64_t ReleaseDate() const { return model->releaseDate.value_or(0); }  // both in milliseconds of the server's clock
  int64_t StartAt() const { return model->timeStartAt.value_or(0); }      // 0: always listed
  int32_t Index() const { return model->index.value_or(-1); }
  int32_t IndexDifficulty() const { return model->index2.value_or(-1); }
  int32_t IndexAlphabet() const { return model->indexAlphabet; }

  // --- How it is played.
  bool IsHidden() const { return model->isHidden; }  // never listed
  bool IsMusicBattle() const { return model->isMusicBattle; }
  bool IsMultiTempo() const { return model->isMultiTempo; }
  float CardRotation() const { return model->cardRotation; }
  float OneStarMaxMiss() const { return model->oneStarMaxMiss; }  // percent of all notes
  float TwoStarMaxMiss() const { return model->twoStarMaxMiss; }
  float ThreeStarMaxMiss() const { return model->threeStarMaxMiss; }
  int32_t MyrecordQualifyingScore() const { return model->myrecordQualifyingScore; }
  int32_t WorldrecordQualifyingScore() const { return model->worldrecordQualifyingScore; }

  // --- What it takes to play it.
  bool IsLocked() const { return model->isLocked; }  // until something is cleared
  std::optional<int16_t> LinkCode() const { return model->linkedMusic; }
  Shared<Song> Link() const;  // another form of the song; null: none
  int16_t PriorMusicCode() const { return model->priorMusic.value_or(-1); }
  Shared<Song> PriorMusic() const;  // to be cleared first; null: none

  // --- The player's.
  bool IsFavorite() const { return model->isFavorte; }
  int32_t PlayCount() const { return model->playCount; }
  bool IsAchievement() const;  // this month's qualifying score is reached
  int32_t IndexMyOftenPlay = -1, IndexWorldOftenPlay = -1, IndexWorldFavorateCount = -1;  // -1: the server told none

  // --- Its files. Null: there is none.
  using Path = Shared<DownloadPath>;
  const Path& ImagePath() const;
  const Path& AlbumImagePath() const;
  const Path& SoundDownloadPath() const;
  const Path& SoundPreviewDownloadPath() const;
  const Path& SeqDownloadPath(Difficult) const;
  const Path& SeqDownloadPathEasy() const { return SeqDownloadPath(Difficult::EASY); }
  const Path& SeqDownloadPathNormal() const { return SeqDownloadPath(Difficult::NORMAL); }
  const Path& SeqDownloadPathHard() const { return SeqDownloadPath(Difficult::HARD); }
  const Path& SeqDownloadPathMusicBattle() const;

  // They came with the game, or are on the device in the wanted version.
  bool IsInstalled_Image() const, IsInstalled_Sound() const, IsInstalled_SeqMusicBattle() const;
  bool IsInstalledAll() const;          // for all difficulties
  bool IsInstalled(Difficult) const;    // for this one. If not, the log says what is missing
  bool IsInstalledMusicBattle() const;  // for a battle
  bool IsMusicBattleInstalled() const;  // the same, and the log says what is missing

  // --- Bonuses around the days of its release and of its singers' birthdays. Looked up once a day.
  const Anniversary& CheckAnniversary() const;
  bool IsAnniversary() const { return CheckAnniversary().IsAnniversary(); }
  double TimeAnniversaryBonusValue() const;  // percent of the score, as of the present play's start
  std::string AnniversaryPeriod() const;     // "from ... to ...", around the release day

 private:
  enum File { Image, Album, Sound, Preview, SeqEasy, SeqNormal, SeqHard, SeqBattle };
  mutable std::array<std::optional<Path>, 8> files_;
  mutable std::optional<std::vector<std::string>> composers_;
  mutable Anniversary anniversary_;
  mutable DateTime anniversaryUpdateTime_ = DateNone;

  const Path& PathOf(File) const;
  Path MakePath(File) const;
  bool HasAll(std::initializer_list<File>, bool isLogged) const;
  const Anniversary& CheckAnniversary(DateTime) const;
};
