#include "music/screens/change_music_popup.h"
#include "music/screens/favorite_music_popup.h"
#include "music/screens/music_anniversary_popup.h"
#include "music/screens/music_content_view_popup.h"
#include "music/screens/music_info_mission_desc_popup.h"
#include "music/screens/music_info_old_popup.h"
#include "music/screens/music_info_popup.h"
#include "music/screens/my_record_info_popup.h"
#include "music/screens/my_record_reward_info_popup.h"
#include "music/screens/new_world_record_popup.h"
#include "music/screens/rehearsal_popups.h"
#include "music/song.h"
#include "tools/tours/gallery_popups.h"

// The popups around songs, with made-up contents.

namespace {

using Heard = PopupGallery::Heard;

template <class Params>
Shared<Params> Named(const std::string& title) {
  auto params = std::make_shared<Params>();
  params->title = title;
  params->btnOkText = LocaleControl::GetString(186000003);
  return params;
}
template <class Params>
Shared<Params> With(int32_t title) {
  return Named<Params>(LocaleControl::GetString(title));
}

Shared<Song> ASong() {
  auto row = std::make_shared<MusicData>();
  row->localeName = 186000001;
  row->trackNumber = 3;
  row->musicType = "1,2";
  return std::make_shared<Song>(row);
}

void ShowOrders(const Heard& heard) {
  auto params = With<FavoriteMusicPopup::Params>(120805401);
  params->tabNames = {LocaleControl::GetString(40104044), LocaleControl::GetString(40104045)};
  ViewControl::OpenPopup("Custom/Popup_FavoriteMusic", params, heard);
}
void ShowBonus(const Heard& heard) {
  auto params = With<MusicAnniversaryPopup::Params>(120806001);
  params->messageList = {"+20%", "7"};
  params->birthdays = {
      {.artistPath = nullptr, .name = "Mina", .birthday = "12-24", .bonus = "+10%", .period = "7"}
  };
  ViewControl::OpenPopup("Custom/Popup_Anniversary", params, heard);
}
template <class Params>
void ShowSong(const Heard& heard, const char* popup) {
  auto params = With<Params>(186000001);
  params->song = ASong();
  ViewControl::OpenPopup(popup, params, heard);
}
void ShowMission(const Heard& heard) {
  auto params = With<MusicInfoMissionDescPopup::Params>(186000002);
  params->messageList = {"Mission", "2/5", "Hint"};
  params->gaugeValue = 0.4f;
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_MissionDesc", params, heard);
}
void ShowMonths(const Heard& heard) {
  auto params = With<MyRecordInfoPopup::Params>(100102000);
  params->years = {"2025", "2026"};
  params->months.assign(12, {.monthText = "May", .score = "998,400", .isPlay = true});
  ViewControl::OpenPopup("Custom/Popup_MyRecord", params, heard);
}
void ShowRewardsOfMonth(const Heard& heard) {
  auto params = With<MyRecordRewardInfoPopup::Params>(100102008);
  params->period = "Dec 1, 2026 to Dec 31, 2026";
  params->achievementValue = "12/345";
  params->rewardParam.assign(
      6, {
             .title = "Songs: 20 ~ 29", .items = {5, {PopupGallery::Picture("card/801_1_large.jpg"), "1,000"}}
  });
  ViewControl::OpenPopup("Custom/Popup_MyRecord_RewardInfo", params, heard);
}
void ShowSeason(const Heard& heard) {
  auto params = With<NewWorldRecordPopup::Params>(100102007);
  params->season.isPeriod = true;
  params->season.rows.resize(5);
  for (auto& row : params->season.rows) row.objectID = 1, row.nickname = "Mina", row.score = "998,400";
  ViewControl::OpenPopup("Custom/Popup_MyRecord_WorldRecord", params, heard);
}
void ShowPicture(const Heard& heard) {
  auto params = std::make_shared<MusicInfoContentViewPopup::Params>();
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_ContentView", params, heard);
}

void ShowRehearsal(const Heard& heard) {
  ViewControl::OpenPopup("Custom/Popup_Rehearsal", Named<RehearsalConfigPopup::Params>("Rehearsal"), heard);
}
void ShowRehearsalCaution(const Heard& heard) {
  auto params = Named<PopupParams>("Rehearsal");
  params->messageList = {"It earns nothing.", "Not again today"};
  ViewControl::OpenPopup("Custom/Popup_Rehearsal_Caution", params, heard);
}

void ShowChange(const Heard& heard) {
  auto params = With<ChangeMusicPopup::Params>(21700035);
  params->message = LocaleControl::GetString(21700038);
  params->btnOkText = "";
  params->selectDay = 1;
  ViewControl::OpenPopup("Custom/Popup_Change_Music", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  constexpr int32_t ok = 186000003;
  return {
      {"The order of songs",       ShowOrders,                                                        {"Custom/Popup_FavoriteMusic", 120805401, {}, ""}                                },
      {"Another song for a day",   ShowChange,                                                        {"Custom/Popup_Change_Music", 21700035, {21700038}, ""}                          },
      {"How to rehearse",          ShowRehearsal,                                                     {"Custom/Popup_Rehearsal", "Rehearsal", {}, ok}                                  },
      {"Before a rehearsal",
       ShowRehearsalCaution,                                                                          {"Custom/Popup_Rehearsal_Caution", "Rehearsal", {"It earns nothing."}, ok}       },
      {"A song's bonuses",         ShowBonus,                                                         {"Custom/Popup_Anniversary", 120806001, {"+20%", "7"}, ok}                       },
      {"A song",
       [](Heard heard) { ShowSong<MusicInfoOldPopup::Params>(heard, "Custom/Popup_MusicInfo_Old"); },
       {"Custom/Popup_MusicInfo_Old", 186000001, {}, ok}                                                                                                                               },
      {"A song with pictures",
       [](Heard heard) { ShowSong<MusicInfoPopup::Params>(heard, "Custom/Popup_MusicInfo"); },
       {"Custom/Popup_MusicInfo", 186000001, {}, ok}                                                                                                                                   },
      {"The mission of a picture",
       ShowMission,                                                                                   {"Custom/Popup_MusicInfo_MissionDesc", 186000002, {"Mission", "2/5", "Hint"}, ok}},
      {"A picture",                ShowPicture,                                                       {"Custom/Popup_MusicInfo_ContentView", "", {}, ""}                               },
      {"Records of a year",        ShowMonths,                                                        {"Custom/Popup_MyRecord", 100102000, {}, ""}                                     },
      {"Rewards of the month",     ShowRewardsOfMonth,                                                {"Custom/Popup_MyRecord_RewardInfo", 100102008, {}, ""}                          },
      {"The world record",         ShowSeason,                                                        {"Custom/Popup_MyRecord_WorldRecord", 100102007, {}, ""}                         },
  };
}};

}  // namespace
