#include "battle/music_battle_params.h"

#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "battle/music_battle_control.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/time.h"
#include "music/music_control.h"
#include "net/time_control.h"
#include "wallet/special_user_control.h"
#include "wallet/user_control.h"

namespace {

std::string Day(int64_t ms) {
  if (ms == 0) return "";
  auto date = TimeExtension::MsToDateTime(ms);
  return fmt::format("{:04}.{:02}.{:02}", date.Year(), date.Month(), date.Day());
}
std::string Hour(DateTime date) { return fmt::format("{:02}:{:02}:{:02}", date.Hour(), date.Minute(), date.Second()); }
std::string Hour(const std::string& text) {
  auto time = TimeOfDay(text);
  return time ? Hour(DateTime(0) + *time) : text;
}

MusicBattleRankingItemView::Params RowOf(const MusicBattleControl::MusicBattleRanking& row, int64_t place) {
  MusicBattleRankingItemView::Params p;
  p.isPlayer = !row.isEmpty;
  p.rank = row.isEmpty ? place + 1 : row.info.rank;
  p.isFirst = p.rank == 1;
  if (row.isEmpty) {
    p.none = "-";
    p.win = Text::Format(T(185000104), "-");
    p.draw = Text::Format(T(185000105), "-");
    p.lose = Text::Format(T(185000106), "-");
    return p;
  }
  auto& info = row.info;
  p.nickname = SpecialUserControl::GetNickNameParam(info.nickname, 0);
  p.time = Day(info.createdAt) + " " + Hour(TimeExtension::MsToDateTime(info.createdAt));
  auto record = RecordTexts(info.win, info.draw, info.lose);
  p.win = record.win, p.draw = record.draw, p.lose = record.lose;
  p.profilePath = ViewControl::ToProfilePath(int32_t(info.profileImage));
  p.isSelect = info.nickname == UserControl::Nickname();
  return p;
}

// "Every day 12:00:00 ~ 14:00:00, 18:00:00 ~ 20:00:00"
std::string HoursOf(const MusicBattleSeasonData& season) {
  std::string text;
  for (size_t i = 0; i < season.playableTimeStart.size(); ++i)
    if (!season.playableTimeStart[i].empty())
      text += T(i == 0 ? 185000116 : 185000120) + Hour(season.playableTimeStart[i]) + T(185000119) +
              Hour(season.playableTimeEnd[i]);
  return text;
}

}  // namespace

BattleRecord RecordTexts(int64_t win, int64_t draw, int64_t lose) {
  return {Text::Format(T(185000104), win), Text::Format(T(185000105), draw), Text::Format(T(185000106), lose)};
}

Shared<MusicBattlePopup::Params> GetMusicBattleParams() {
  auto p = std::make_shared<MusicBattlePopup::Params>();
  p->infoParam = &GetInfoParams;
  p->rankingParam = &GetRankingParams;
  p->musicListParam = &GetMusicListParams;
  p->myParam = &GetMyParams;
  p->myInfoText = T(185000107);
  p->musicListText = T(185000108);
  p->maxText = T(43003034);
  p->isHelpButton = Ports::HelpControl_IsEnableHelp();
  return p;
}

MusicBattleRankingView::Params GetRankingParams() {
  MusicBattleRankingView::Params p{.globalTitle = T(185000114), .paramsList = {}};
  if (auto& data = MusicBattleControl::MusicBattleCurrentData())
    for (auto& row : data->Ranking) p.paramsList.push_back(RowOf(row, int64_t(p.paramsList.size())));
  return p;
}

MusicBattleMusicListView::Songs GetMusicListParams() {
  MusicBattleMusicListView::Songs songs;
  auto& data = MusicBattleControl::MusicBattleCurrentData();
  if (!data || !data->SeasonData) return songs;
  for (int16_t code : data->SeasonData->Musics())
    if (auto song = MusicControl::GetData(code))
      songs.push_back({song->AlbumImagePath(), song->DisplayGroupName(), song->MusicName()});
  return songs;
}

MusicBattleMyView::Params GetMyParams() {
  MusicBattleMyView::Params p;
  p.profile = ViewControl::ToProfilePath(UserControl::ProfileCode());
  p.nickname = UserControl::Nickname();
  p.winTitle = T(185000111);
  p.drawTitle = T(185000112);
  p.loseTitle = T(185000113);
  auto& data = MusicBattleControl::MusicBattleCurrentData();
  if (!data) return p;
  auto& me = data->Me();
  bool isRanked = me.rank != 0;
  p.rank = Text::Format(T(185001103), isRanked ? Grouped(me.rank) : "-");
  p.rate = Text::Format(T(185000110), isRanked ? Text::Format("{0:F1}", me.rate * 100) : "-");
  p.win = Grouped(me.win);
  p.draw = Grouped(me.draw);
  p.lose = Grouped(me.lose);
  return p;
}

MusicBattleInfoView::Params GetInfoParams() {
  MusicBattleInfoView::Params p;
  p.playtimeTitle = T(185000103);
  p.timeFunc = &TimeControl::CurrentTime;
  auto& data = MusicBattleControl::MusicBattleCurrentData();
  if (!data || !data->SeasonData) return p;
  auto& season = *data->SeasonData;
  p.isAvaliable = season.IsAvaliablePlay();
  p.remainingCount = fmt::format("{}/{}", data->Me().playableCount, season.Playable());
  if (!p.isAvaliable) p.nextOpenDateTime = season.GetNextOpenTime();
  p.period = fmt::format("{} ~ {}", Day(season.StartAt()), Day(season.EndAt()));
  p.seasonEndTime = season.EndAt() == 0 ? DateNone : TimeExtension::MsToDateTime(season.EndAt());
  p.playtime = HoursOf(*season.model);
  return p;
}
