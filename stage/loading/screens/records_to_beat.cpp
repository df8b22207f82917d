#include "stage/loading/screens/records_to_beat.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "data/config.h"
#include "leagues/arena/arena_control.h"
#include "leagues/weekly/league_control.h"
#include "net/time_control.h"
#include "stage/game_records.h"
#include "stage/rules/world_record.h"
#include "wallet/special_user_control.h"
#include "wallet/user_control.h"

using namespace GameControl;

namespace {

IngameLoadingRecordView::Params Nobody(int32_t header) {
  IngameLoadingRecordView::Params p;
  p.header = T(header);
  p.nickname.nickName = T(80303001);
  p.noRecord = T(80303002);
  return p;
}

// Until a certain day a low score was no world record.
bool IsHeld(const Song& music, int32_t score) {
  auto freeFrom = DateOrLongPast(ConfigControl::GetSafe("", GameConfig::WORLDRECORD_VER));
  return TimeControl::CurrentTime() >= freeFrom || score >= music.WorldrecordQualifyingScore();
}

// Where the player stands better: among the week's players, or in the arena.
Shared<Ranking> MyBestRanking() {
  Shared<Ranking> weekly = LeagueControl::MyRanking(), arena = ArenaControl::MyRanking();
  if (!weekly || !arena) return weekly;
  auto scoreOf = [](const Ranking& row) {
    auto top = row.TopRecord();
    return top ? top->Score : -1;
  };
  return scoreOf(*arena) > scoreOf(*weekly) ? arena : weekly;
}

}  // namespace

IngameLoadingRecordView::Params WorldRecordOf(const Song& music, const Shared<MusicRankingControl::Data>& ranking) {
  auto p = Nobody(90803010);
  auto holder = ranking ? ranking->CalcWorldRanker(*UserControl::Me(), GetRecord(music.Code())) : nullptr;
  if (!holder || !IsHeld(music, holder->Score)) return p;
  p.emblemPath = ViewControl::ToEmblemPath(holder->GetEmblemGroupCode());
  p.profilePath = ViewControl::ToProfilePath(holder->ProfileCode());
  p.nickname = SpecialUserControl::GetNickNameParam(holder->Name(), holder->SpecialUserCode());
  p.score = holder->Score;
  p.cardParams = ViewControl::GetSmallCardViewData(holder->CardItem());
  return p;
}

IngameLoadingRecordView::Params MyRecordOf(const Song& music) {
  auto p = Nobody(90903011);
  if (UserControl::IsOpened()) {
    p.profilePath = ViewControl::ToProfilePath(UserControl::ProfileCode());
    p.nickname = SpecialUserControl::GetNickNameParam();
  }
  if (auto ranking = MyBestRanking()) {
    p.emblemPath = ViewControl::ToEmblemPath(ranking->GetEmblemGroupCode());
    p.cardParams = ViewControl::GetSmallCardViewData(ranking->CardItem());
  }
  if (auto record = GetRecord(music.Code())) p.score = record->highscore;
  return p;
}
