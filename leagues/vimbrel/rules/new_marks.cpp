#include "leagues/vimbrel/rules/new_marks.h"

static constexpr int32_t daysOfWeek = 7;

const JsonFields& VimbrelLeagueNewMark::MusicInfo::Fields() {
  static const JsonFields list = jsonFields<MusicInfo>({
      {"day",                &MusicInfo::day               },
      {"isCurrentDay",       &MusicInfo::isCurrentDay      },
      {"isMusicClick",       &MusicInfo::isMusicClick      },
      {"isStartButtonClick", &MusicInfo::isStartButtonClick},
      {"isFutureSong",       &MusicInfo::isFutureSong      }
  });
  return list;
}
const JsonFields& VimbrelLeagueNewMark::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueNewMark>({
      {"yearWeek",   &VimbrelLeagueNewMark::yearWeek  },
      {"musicInfos", &VimbrelLeagueNewMark::musicInfos}
  });
  return list;
}

VimbrelLeagueNewMark VimbrelLeagueNewMark::Fresh(int32_t yearWeek, int32_t curDay) {
  VimbrelLeagueNewMark marks{.yearWeek = yearWeek, .musicInfos = {}};
  for (int32_t day = 1; day <= daysOfWeek; ++day)
    marks.musicInfos.push_back({.day = day,
                                .isCurrentDay = day == curDay,
                                .isMusicClick = day < curDay,
                                .isStartButtonClick = day<curDay, .isFutureSong = day> curDay});
  return marks;
}

VimbrelLeagueNewMark VimbrelLeagueNewMark::FromText(std::string_view json) {
  auto marks = fromText<VimbrelLeagueNewMark>(json);
  if (marks.musicInfos.size() != daysOfWeek)
    throw std::runtime_error(fmt::format("marks for {} days", marks.musicInfos.size()));
  return marks;
}

void VimbrelLeagueNewMark::RefreshInfo(int32_t curDay) {
  for (auto& info : musicInfos) {
    if (info.day < curDay && !info.isCurrentDay) continue;
    bool hasPassed = info.day < curDay;
    info.isCurrentDay = info.day == curDay;
    info.isMusicClick = info.isStartButtonClick = hasPassed;
    info.isFutureSong = info.day > curDay;
  }
}

VimbrelLeagueNewMark::MusicInfo VimbrelLeagueNewMark::GetInfo(int32_t day) const {
  return day >= 1 && size_t(day) <= musicInfos.size() ? musicInfos[size_t(day - 1)] : MusicInfo{};
}
void VimbrelLeagueNewMark::SetInfo(int32_t day, bool song, bool start) {
  if (day < 1 || size_t(day) > musicInfos.size()) return;
  musicInfos[size_t(day - 1)].isMusicClick = song;
  musicInfos[size_t(day - 1)].isStartButtonClick = start;
}
bool VimbrelLeagueNewMark::IsShowVimbrelLeagueNewMark() const {
  return std::ranges::any_of(musicInfos, [](auto& info) { return info.isMusicClick || info.isStartButtonClick; });
}
