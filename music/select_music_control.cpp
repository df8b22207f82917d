#include "music/select_music_control.h"

#include "cards/inventory_control.h"
#include "data/ports.h"
#include "stage/game_records.h"

namespace {

using Songs = MusicControl::Songs;
using Slot = SelectMusicControl::Slot;
using Folder = SelectMusicControl::FoldableData;
using enum SelectMusicControl::CATEGORY;
using enum SelectMusicControl::TYPE;

struct {
  bool isOpened = false;
  std::vector<Slot> slots;
} state;

constexpr auto cautionKey = "Close_AutoPopupRehearsal_Caution";

int32_t StarsOf(const Songs& songs, Difficult difficult) {
  return GameControl::ExtractStarCount(songs, [difficult](const Shared<Record>& record) {
    return GameControl::GetRecordStarCountByDifficult(record, difficult);
  });
}

void AddFolder(SelectMusicControl::CATEGORY category, Folder folder, const Songs& songs) {
  folder.SubSlotCount = int32_t(songs.size());
  folder.StarMax = 3 * folder.SubSlotCount;
  auto shared = std::make_shared<const Folder>(std::move(folder));
  state.slots.push_back({category, Header, shared, nullptr});
  if (!shared->IsOpened) return;
  for (auto& song : songs) state.slots.push_back({category, Music, shared, song});
}

// The displayed songs by group, and apart from them those that can't be played at this difficulty yet.
struct Shelves {
  std::unordered_map<int32_t, Songs> byGroup;
  Songs locked;

  explicit Shelves(Difficult difficult) {
    for (auto& song : MusicControl::DisplayList())
      (GameControl::IsCleared(song, difficult) ? byGroup[song->GroupCode()] : locked).push_back(song);
  }
};

std::vector<int32_t> GroupCodes(const GroupItem& item) {
  if (!item.IsSubGroup()) return {item.Group->Code()};
  std::vector<int32_t> codes;
  for (auto& deck : item.SubGroupList) codes.push_back(deck->Group->Code());
  return codes;
}

// In the order of the display list, also when they come from several groups.
Songs SongsOf(const std::vector<int32_t>& groups, Difficult difficult, const Shelves& shelves) {
  if (groups.size() == 1) {
    auto found = shelves.byGroup.find(groups[0]);
    return found == shelves.byGroup.end() ? Songs() : found->second;
  }
  Songs songs;
  std::ranges::copy_if(MusicControl::DisplayList(), std::back_inserter(songs), [&](auto& song) {
    return std::ranges::count(groups, song->GroupCode()) > 0 && GameControl::IsCleared(song, difficult);
  });
  return songs;
}

void AddFolders(Difficult difficult, const std::vector<int32_t>& openFolders) {
  auto isOpen = [&](int32_t group) { return group != -1 && std::ranges::count(openFolders, group) > 0; };
  Shelves shelves(difficult);
  InventoryControl::UpdateDisplayGroupList(false);
  for (auto& item : InventoryControl::DisplayGroupList()) {
    auto groups = GroupCodes(*item);
    auto songs = SongsOf(groups, difficult, shelves);
    if (songs.empty()) continue;
    Folder folder;
    folder.GroupCode = item->Group->Code();
    folder.IsOpened = std::ranges::any_of(groups, isOpen);
    folder.StarCurrent = StarsOf(songs, difficult);
    folder.AllSuperPerfectStarCount = GameControl::GetAllSuperPerfectStarCount(songs, difficult);
    folder.GroupItem = item;
    AddFolder(Team, std::move(folder), songs);
  }
  if (shelves.locked.empty()) return;
  Folder folder;
  folder.GroupCode = SelectMusicControl::LOCKED_FOLDER_GROUP_CODE;
  folder.IsOpened = isOpen(folder.GroupCode);
  AddFolder(Locked, std::move(folder), shelves.locked);
}

int32_t IndexOf(const std::function<bool(const Slot&)>& isWanted) {
  auto found = std::ranges::find_if(state.slots, isWanted);
  return found == state.slots.end() ? -1 : int32_t(found - state.slots.begin());
}

// Opened by the selection itself, and closed with the songs.
const ContentControl control{"SelectMusicControl", [] {}, &SelectMusicControl::Close};

}  // namespace

void SelectMusicControl::Open(OPTION option, Difficult difficult, const std::vector<int32_t>& openFolders) {
  Close();
  state.isOpened = true;
  state.slots.reserve(2 * MusicControl::DisplayList().size());
  if (option == OPTION::Group) AddFolders(difficult, openFolders);
  if (option == OPTION::Music)
    for (auto& song : MusicControl::DisplayList()) state.slots.push_back({Default, Music, nullptr, song});
}

void SelectMusicControl::Close() { state = {}; }
bool SelectMusicControl::IsOpened() { return state.isOpened; }
const std::vector<Slot>& SelectMusicControl::DisplayList() { return state.slots; }

int32_t SelectMusicControl::FindHeaderIndex(int32_t groupCode) {
  return IndexOf([groupCode](auto& slot) { return slot.Type == Header && slot.Folder->GroupCode == groupCode; });
}
int32_t SelectMusicControl::FindMusicIndex(int16_t musicCode) {
  return IndexOf([musicCode](auto& slot) { return slot.Type == Music && slot.Music->Code() == musicCode; });
}
int32_t SelectMusicControl::FindFirstOpenedHeaderIndex(int32_t start, int32_t count) {
  return SearchIndex(start, count, SEARCH_TYP_HEADER | SEARCH_OPENED);
}

int32_t SelectMusicControl::SearchIndex(int32_t start, int32_t count, int32_t flags) {
  auto admits = [flags](const Slot& slot) {
    if (slot.Type == Music) return bool(flags & SEARCH_TYP_MUSIC);  // a song is neither open nor closed
    return (flags & SEARCH_TYP_HEADER) && (flags & (slot.Folder->IsOpened ? SEARCH_OPENED : SEARCH_CLOSED));
  };
  int64_t end = std::min<int64_t>(int64_t(start) + count, int64_t(state.slots.size()));
  for (int64_t i = std::max(start, 0); i < end; i++)
    if (admits(state.slots[size_t(i)])) return int32_t(i);
  return -1;
}

bool SelectMusicControl::RehearsalCautionSameTodayCheck() {
  return !state.isOpened || UserControl::SameDayCheck(cautionKey);
}
void SelectMusicControl::RehearsalCautionTodayCheckSave() { UserControl::SaveDayCheck(cautionKey); }
