/*
 * Puts a mission's conditions into the formats of its description and its uri. Both functions
 * choose by mission type: the four kinds about an artist or a song use group, song and difficulty,
 * as names in the description and as bare numbers in the uri. Other types put the count to reach
 * into the description and leave the uri as it stands.
 */
#include "events/missions/mission_text.h"

#include "app/texts/locale.h"
#include "carddata/master/group_control.h"
#include "foundation/format.h"
#include "music/music_control.h"

namespace {

std::string GroupName(int32_t code) {
  auto group = GroupControl::Find(code);
  // An unknown code gives an empty name, so the description still forms, with a gap.
  return group ? group->Name() : "";
}

}  // namespace

std::string DescriptionOf(const MissionControl::Data& mission) {
  auto format = mission.assetData->Description();
  // Condition gives 0 for a missing name, so a mission without "music" looks up song 0. If no song
  // is found, singers and name stay empty.
  auto song = MusicControl::GetData(int16_t(mission.Condition("music")));
  auto singers = song ? GroupName(song->GroupCode()) : "", name = song ? song->MusicName() : "";
  // The texts of the difficulties follow one another: difficult 2 reads text 70003006.
  auto difficulty = LocaleControl::GetString(70003004 + mission.Condition("difficult"));
  switch (mission.Type()) {
    case MissionType::ARTIST_CLEAR:
      return Text::Format(format, GroupName(mission.Condition("group")), difficulty);
    case MissionType::MUSIC_CLEAR:
      return Text::Format(format, singers, name, difficulty);
    case MissionType::ARTIST_CLEAR_NONE_DIFFICULT:
      return Text::Format(format, GroupName(mission.Condition("group")));
    case MissionType::MUSIC_CLEAR_NONE_DIFFICULT:
      return Text::Format(format, singers, name);
    default:
      return Text::Format(format, mission.assetData->CompleteCount());
  }
}

std::string UriOf(const MissionControl::Data& mission) {
  auto& format = mission.assetData->UriString();
  auto value = [&](std::string_view name) { return mission.Condition(name); };
  switch (mission.Type()) {
    case MissionType::ARTIST_CLEAR:
      return Text::Format(format, value("group"), value("difficult"));
    case MissionType::MUSIC_CLEAR:
      return Text::Format(format, value("music"), value("difficult"));
    case MissionType::ARTIST_CLEAR_NONE_DIFFICULT:
      return Text::Format(format, value("group"));
    case MissionType::MUSIC_CLEAR_NONE_DIFFICULT:
      return Text::Format(format, value("music"));
    default:
      return format;
  }
}
