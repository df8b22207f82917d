/*
 * Builds the groups from their rows, links each to its artists and collects the emblems to show.
 * Open first fills the table, then hands the emblems to EmblemInfo, whose callback sets isDone at
 * a later point. The constructor of a group reads the artists, and its emblem may need its family,
 * so both of those tables must be loaded before this one. The player's favourites live in a set of
 * codes beside the table; UpdateFavorite carries them over to the groups.
 */
#include "carddata/master/group_control.h"

#include "app/overlays/emblem_info.h"
#include "app/ports/carddata.h"
#include "app/texts/locale.h"
#include "carddata/master/major_group_control.h"
#include "carddata/master/table_rows.h"
#include "cards/inventory_control.h"
#include "content/paths.h"
#include "content/pending.h"
#include "content/stored/version_index.h"
#include "data/shipped_table.h"
#include "wallet/player_choices.h"

using namespace AssetPathControl;
using Emblems = std::vector<Shared<EmblemInfo>>;

namespace {

TableRows<int32_t, GroupData, GroupControl::Data> groups;
// Close leaves this set alone, so UpdateFavorite can mark the groups of a later opening from it.
std::optional<std::set<int32_t>> favorites;  // none: the server hasn't been asked
bool isDone = false;
int32_t groupCount = 0;

ContentControl control{"GroupControl", &GroupControl::Open, &GroupControl::Close};
// Runs as a static initializer, so the ports are filled without anyone calling for it; the value
// itself carries nothing.
const bool isFilled = [] {
  Ports::GroupControl_SetBuiltIn = &GroupControl::SetBuiltIn;
  Ports::GroupControl_EmblemImagePath = [](int32_t code) {
    auto group = GroupControl::Find(code);
    return group ? group->EmblemImagePath() : nullptr;
  };
  return true;
}();

// The groups that are shown, and each family under the name of its first group.
class EmblemList {
 public:
  void Add(const GroupControl::Data& group) {
    // A group without an index gets no emblem and doesn't bring in its family either.
    if (!group.EmblemIndex()) return;
    if (group.MajorGroupCode() < 1) return Add(group, group.Code(), group.EmblemImagePath());
    // insert reports false for a family already met, so several groups of one family yield no more
    // than one emblem.
    if (!families_.insert(group.MajorGroupCode()).second) return;
    auto family = MajorGroupControl::Find(group.MajorGroupCode());
    if (!family) throw std::out_of_range(fmt::format("there is no major group {}", group.MajorGroupCode()));
    // Family 7 is listed as 2100000007. Even the largest int16_t code, 32767, gives 2100032767,
    // which still fits an int32_t.
    Add(group, MajorGroupControl::MAJOR_EMBLEM_CODE + family->Code(), family->EmblemImagePath());
  }
  Emblems Take() { return std::move(list_); }

 private:
  std::set<int16_t> families_;
  Emblems list_;

  void Add(const GroupControl::Data& group, int32_t code, const Shared<DownloadPath>& image) {
    // The index is dereferenced below without a check, since the public Add has already turned
    // away groups that lack one.
    if (group.IsDisplayed())
      list_.push_back(
          std::make_shared<EmblemInfo>(group.EmblemBuiltInResId(), code, *group.EmblemIndex(), image->Url()));
  }
};

// While a newer opening runs, the one before it is told no more.
void UpdateEmblems(Emblems emblems) {
  static int32_t openings = 0;
  // Each signal remembers its own number: once a second opening raises the counter to 2, the
  // condition of signal 1 holds. It also holds as soon as the table is closed.
  auto signal = std::make_shared<CancellableSignal>(
      [opening = ++openings] { return opening != openings || !groups.IsOpened(); }, "GroupControl.Open");
  auto version = WWWFile::ReadVersion(WWWFile::MakeVersionPath(PATH_FILE_ASSET_GROUP));
  EmblemInfo::UpdateNewEmblems(signal, version, std::move(emblems), [] { isDone = true; });
}

}  // namespace

// --- A group

GroupControl::Data::Data(Shared<GroupData> row) : model(std::move(row)) {
  // Every place starts as null and stays so if no artist claims it; a negative member count is
  // taken as 0.
  artistList_.resize(size_t(std::max<int16_t>(MemberCount(), 0)));
  for (auto& artist : ArtistControl::OfGroup(Code())) {
    // Guards the write below: with 5 members the places 0 to 4 are valid, and an artist at 5
    // throws instead of writing past the end.
    if (artist->Index() < 0 || artist->Index() >= MemberCount())
      throw std::out_of_range(
          fmt::format("artist {} stands at {} of {}", artist->Code(), artist->Index(), MemberCount()));
    artistList_[size_t(artist->Index())] = artist;
    // Artists who aren't shown keep their place in the list but add nothing to Summary.
    if (artist->Type()->ViewType() == ArtistViewType::UNEXPOSE)
      ++inactiveArtistCount;
    else if (auto position = artist->Position(); position && std::ranges::find(Summary, *position) == Summary.end())
      Summary.push_back(*position);
  }
  // Empty places don't count as hidden: 3 members with 2 hidden artists and one gap still leave
  // the group shown. A group with 0 members compares 0 to 0 and is not shown.
  isUnExposeAllCard = inactiveArtistCount == MemberCount();
  AssetControl::AddDownloadPath(EmblemImagePath());
}

std::string GroupControl::Data::Name() const { return LocaleControl::GetString(model->localeName); }
std::string GroupControl::Data::CardGroupName() const { return LocaleControl::GetString(model->cardLocaleName); }
std::string GroupControl::Data::ProfileGroupName() const { return LocaleControl::GetString(model->profileGroupName); }
int32_t GroupControl::Data::GetArtistIndex(int32_t artistCode) const {
  auto artist = ArtistControl::Find(artistCode);
  return artist ? artist->Index() : -1;
}
int32_t GroupControl::Data::Index() const {
  // Sorting 0 means by alphabet, any other value by debut.
  return LoginControl::GroupSorting() == 0 ? OrderIndexAlphabet() : OrderIndexDebutDate();
}

const Shared<DownloadPath>& GroupControl::Data::EmblemImagePath() const {
  return Kept(emblem_,
              [&] { return ToImagePath(model->emblemImage, PATH_FOLDER_IMAGE_EMBLEM, std::to_string(Code())); });
}
const Shared<DownloadPath>& GroupControl::Data::BestCardbookImage() const {
  return Kept(bestCardbook_, [&] {
    return ToImagePath(model->bestCardbookImage, PATH_FOLDER_IMAGE_BESTCARD_BG, std::to_string(Code()));
  });
}

// --- The table

void GroupControl::Open() {
  // Clears isDone before the new emblems are requested, so a result from the last opening can't
  // pass for this one.
  Close();
  EmblemList emblems;
  groups.Open([&](auto& row) {
    auto group = std::make_shared<Data>(row);
    emblems.Add(*group);
    return group;
  });
  auto list = emblems.Take();
  // Counted before the list is moved away in the next step. A family counts once here, however
  // many groups it has.
  groupCount = int32_t(list.size());
  UpdateEmblems(std::move(list));
}
void GroupControl::Close() {
  groups.Close();
  isDone = false;
  groupCount = 0;
}

void GroupControl::SetBuiltIn() {
  using enum TypeUtility::CsvToJsonParseInfo::TYPE;
  // Fills a table of raw rows with code and name only; the groups that Find serves are not
  // touched.
  OpenShippedTable<int32_t, GroupData>("Data/tutorial_group_builtin",
                                       {
                                           {"code",       Plain},
                                           {"localeName", Plain}
  },
                                       2, [](auto& row) { return row.code32; });
}

bool GroupControl::IsOpened() { return groups.IsOpened(); }
bool GroupControl::IsDone() { return isDone; }
Shared<GroupControl::Data> GroupControl::Find(int32_t code) { return groups.Find(code); }
const OrderedMap<int32_t, Shared<GroupControl::Data>>& GroupControl::Map() { return groups.All(); }
int32_t GroupControl::GetFirstGroupCode() { return Map().empty() ? 0 : Map().begin()->first; }
int32_t GroupControl::GroupCount() { return groupCount; }

// --- Plays and favourites

void GroupControl::UpdatePlayCount() {
  // Starts from zero, as the loop below adds to what is there; otherwise a second call would
  // double the counts.
  for (auto& [code, group] : Map()) group->PlayCount = 0;
  for (auto music : Storage<int16_t, MusicData>::Values())
    if (music->playCount > 0) AddGroupPlayCount(music->group, music->playCount);
}
void GroupControl::AddGroupPlayCount(int32_t code, int32_t count) {
  // Plays for a code without a group are dropped.
  if (auto group = Find(code)) group->PlayCount += count;
}

void GroupControl::InitFavoriteLocalData() {
  // SetWorldOftenPlayCountList writes only the groups it is given, so the others keep this -1.
  for (auto& [code, group] : Map()) group->OrderIndexMyOftenPlay = -1;
  // Leaves an empty set, which differs from none. The IsFavorite flags keep their values until
  // UpdateFavorite runs.
  favorites.emplace();
}
void GroupControl::SetFavoriteList(const std::vector<int32_t>& codes) {
  favorites.emplace(codes.begin(), codes.end());
  UpdateFavorite();
}
void GroupControl::SetWorldOftenPlayCountList(const std::vector<GroupCountInfo>& list) {
  for (auto& each : list)
    if (auto group = Find(each.code)) group->OrderIndexMyOftenPlay = each.count;
}

void GroupControl::UpdateFavorite() {
  // Counted anew from the groups in the table: favourites 3, 8 and 99 give 2 if there is no group
  // 99.
  InventoryControl::FavoriteCount = 0;
  for (auto& [code, group] : Map()) {
    group->IsFavorite = favorites && favorites->contains(code);
    if (group->IsFavorite) ++InventoryControl::FavoriteCount;
  }
}

namespace {

void SetFavoriteData(int32_t code, bool isFavorite) {
  auto known = LoginControl::GroupFavoriteList();
  // A removed favourite is stored as false rather than erased, so the list still holds an entry
  // for it.
  known[code] = isFavorite;
  LoginControl::SetGroupFavoriteList(known);
}

}  // namespace

void GroupControl::AddFavoriteGroup(int32_t code, bool isUserSet) {
  if (!favorites) favorites.emplace();
  favorites->insert(code);
  UpdateFavorite();
  // Without isUserSet the change stays in this set and isn't written to the list in LoginControl.
  if (isUserSet) SetFavoriteData(code, true);
}
void GroupControl::RemoveFavoriteGroup(int32_t code) {
  // With no set there is nothing to erase, yet the removal is still recorded below.
  if (favorites) favorites->erase(code);
  UpdateFavorite();
  SetFavoriteData(code, false);
}
