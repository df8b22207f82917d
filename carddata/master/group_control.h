#pragma once
#include "carddata/master/artist_control.h"
#include "data/records/music.h"

// All groups of artists; a soloist is a group of one.
class GroupControl {
 public:
  class Data {
   public:
    explicit Data(Shared<GroupData> row);
    Shared<GroupData> model;
    std::vector<PositionType> Summary;  // what those who are shown do, each once
    int32_t inactiveArtistCount = 0;    // who aren't shown
    bool isUnExposeAllCard = false;     // nobody is

    // --- Of the player. A new opening forgets them.
    bool IsFavorite = false;
    int32_t PlayCount = 0;
    int32_t OrderIndexMyOftenPlay = -1;  // how often, as the server counts the most played ones; -1: not among them

    int32_t Code() const { return model->code32; }
    int16_t MemberCount() const { return model->memberCount; }
    int32_t ActiveMemberCount() const { return MemberCount() - inactiveArtistCount; }
    int32_t SummaryCount() const { return int32_t(Summary.size()); }
    int16_t MajorGroupCode() const { return model->majorGroupCode.value_or(0); }  // 0: it has no family
    std::optional<GROUP_TYPE> GroupType() const { return model->groupType; }
    std::string Name() const, CardGroupName() const, ProfileGroupName() const;
    const std::string& AnalyticsData() const { return model->analyticsData; }
    // One for each place in a deck; null where nobody stands.
    const std::vector<Shared<ArtistControl::Data>>& ArtistList() const { return artistList_; }
    int32_t GetArtistIndex(int32_t artistCode) const;  // -1: nobody knows the artist

    // --- Its places in lists.
    int32_t OrderIndexAlphabet() const { return model->index; }
    int32_t OrderIndexDebutDate() const { return model->index2; }
    int32_t Index() const;  // as the player sorts groups
    int32_t CompareTo(const Data* other) const { return other ? Index() - other->Index() : 1; }

    // --- When it is shown.
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 5, -5); }
    bool IsDisplayed() const { return !isUnExposeAllCard; }
    bool IsDisplayed(DateTime now) const { return !isUnExposeAllCard && DisplayTerm().Contains(now); }

    const std::optional<int16_t>& EmblemIndex() const { return model->emblemIndex; }
    const std::string& EmblemBuiltInResId() const { return model->emblemBuiltInResId; }
    const Shared<DownloadPath>& EmblemImagePath() const;
    const Shared<DownloadPath>& BestCardbookImage() const;  // behind the group in the card book

   private:
    std::vector<Shared<ArtistControl::Data>> artistList_;
    mutable Shared<DownloadPath> emblem_, bestCardbook_;
  };

  static void Open();
  static void Close();
  static void SetBuiltIn();  // the few that came with the game, until the tables are there
  static bool IsOpened();
  static bool IsDone();  // the list of emblems is up to date

  static Shared<Data> Find(int32_t code);  // null: there is no such group
  static const OrderedMap<int32_t, Shared<Data>>& Map();
  static int32_t GetFirstGroupCode();  // 0: there are none
  static int32_t GroupCount();         // emblems that the last opening found

  // --- Favourites and plays of the player.
  static void UpdatePlayCount();  // counts the plays of all songs
  static void AddGroupPlayCount(int32_t code, int32_t count);
  static void InitFavoriteLocalData();  // forgets them; comes first
  static void SetFavoriteList(const std::vector<int32_t>& codes);
  static void SetWorldOftenPlayCountList(const std::vector<GroupCountInfo>&);
  static void AddFavoriteGroup(int32_t code, bool isUserSet);
  static void RemoveFavoriteGroup(int32_t code);
  static void UpdateFavorite();
};
