#include "music/select_music_control.h"
#include "tests/stage/songs.h"

using enum SelectMusicControl::OPTION;
using enum Difficult;

namespace {

constexpr int32_t lockedFolder = SelectMusicControl::LOCKED_FOLDER_GROUP_CODE;

// "[1 +] 2 [3]": a folder that is open, its song, and one that is closed.
std::string list() {
  std::string text;
  for (auto& slot : SelectMusicControl::DisplayList()) {
    if (!text.empty()) text += " ";
    if (slot.Music)
      text += std::to_string(slot.Music->Code());
    else if (slot.Folder->GroupCode == lockedFolder)
      text += slot.Folder->IsOpened ? "[locked +]" : "[locked]";
    else
      text += fmt::format("[{}{}]", slot.Folder->GroupCode, slot.Folder->IsOpened ? " +" : "");
  }
  return text;
}

MusicData songOf(int16_t code, int32_t group, bool isLocked = false) {
  auto song = aSong(code, isLocked);
  song.group = group;
  song.index = code;
  return song;
}

// Groups 2 and 3 stand together. Song 4 is locked, as is all of group 5.
struct Folders : Songs {
  Folders()
      : Songs({songOf(1, 1), songOf(2, 2), songOf(3, 3), songOf(4, 1, true), songOf(5, 5, true), songOf(6, 2)},
              groups()) {
    MusicControl::UpdateDisplayList();
  }
  static std::vector<GroupData> groups() {
    std::vector all{aGroup(1), aGroup(2), aGroup(3), aGroup(4), aGroup(5)};
    all[1].majorGroupCode = all[2].majorGroupCode = int16_t(7);
    return all;
  }
};

}  // namespace

TEST(Slots, foldersOfGroups) {
  Folders game;
  struct Case {
    std::vector<int32_t> open;
    const char* expected;
  } cases[] = {
      {{},                "[1] [2] [locked]"          },
      {{-1},              "[1] [2] [locked]"          },
      {{1},               "[1 +] 1 [2] [locked]"      },
      {{3},               "[1] [2 +] 2 3 6 [locked]"  },
      {{lockedFolder},    "[1] [2] [locked +] 4 5"    },
      {{1, lockedFolder}, "[1 +] 1 [2] [locked +] 4 5"},
  };
  for (auto& c : cases) {
    SelectMusicControl::Open(Group, EASY, c.open);
    EXPECT_EQ(list(), c.expected);
  }
  SelectMusicControl::Open(Music, EASY);
  EXPECT_EQ(list(), "1 2 3 4 5 6");
  SelectMusicControl::Close();
  EXPECT_EQ(list(), "");
}

TEST(Slots, aSongIsUnlockedAtOneDifficulty) {
  Folders game;
  game.cleared(4, NORMAL, 2);
  game.cleared(1, NORMAL, 3);
  SelectMusicControl::Open(Group, NORMAL);
  auto& folder = *SelectMusicControl::DisplayList()[0].Folder;
  EXPECT_EQ(folder.SubSlotCount, 2);
  EXPECT_EQ(folder.StarCurrent, 5);
  EXPECT_EQ(folder.StarMax, 6);
  SelectMusicControl::Open(Group, HARD);
  EXPECT_EQ(SelectMusicControl::DisplayList()[0].Folder->SubSlotCount, 1);
  EXPECT_EQ(SelectMusicControl::DisplayList()[0].Folder->StarCurrent, 0);
}

TEST(Slots, whereSomethingStands) {
  Folders game;
  SelectMusicControl::Open(Group, EASY, {2});  // [1] [2 +] 2 3 6 [locked]
  EXPECT_EQ(SelectMusicControl::FindHeaderIndex(2), 1);
  EXPECT_EQ(SelectMusicControl::FindHeaderIndex(3), -1);
  EXPECT_EQ(SelectMusicControl::FindMusicIndex(6), 4);
  EXPECT_EQ(SelectMusicControl::FindMusicIndex(1), -1);  // in a closed folder
  EXPECT_EQ(SelectMusicControl::FindFirstOpenedHeaderIndex(0, 6), 1);
  EXPECT_EQ(SelectMusicControl::FindFirstOpenedHeaderIndex(2, 6), -1);
  EXPECT_EQ(SelectMusicControl::FindFirstOpenedHeaderIndex(9, INT32_MAX), -1);
  EXPECT_EQ(SelectMusicControl::SearchIndex(1, 9, SelectMusicControl::SEARCH_TYP_MUSIC), 2);
}
