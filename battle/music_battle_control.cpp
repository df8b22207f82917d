#include "battle/music_battle_control.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "battle/common_control.h"
#include "battle/net/pvp_game_server.h"
#include "battle/net/pvp_match_server.h"
#include "battle/rules/skill_score.h"
#include "content/preload.h"
#include "data/ports.h"
#include "device/audio/sound_fx.h"
#include "foundation/log.h"
#include "foundation/main_thread.h"
#include "music/music_control.h"
#include "net/commands/league.h"
#include "net/ports.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_control.h"
#include "wallet/user_prefs.h"

namespace {

using Control = MusicBattleControl;
using Codes = MusicBattleCommonCodes;
using Server = PVPGameServer;

struct {
  bool isOpened = false;
  int16_t season = -1;
  std::optional<MusicBattleResult> seasonResult;
  DateTime lastRequest = DateNone;
  Shared<Control::CurrentMusicBattle> data;
} state;

const ConfiguredSetting isEnabled{"MusicBattleControl.IsEnableMusicBattle", &Control::IsEnableMusicBattle};
const bool isFilled = [] {
  NetPorts::SetMusicBattleWaitCount = [](int32_t count) { Control::MusicBattleWaitCount = count; };
  return true;
}();

std::string InfoKey(int16_t season) { return fmt::format("musicbattle_info_{}", season); }

}  // namespace

void MusicBattleControl::Open() {
  Close();
  state.isOpened = true;
}
void MusicBattleControl::Close() {
  PVPMatchServer::Disconnect();
  PVPMatchServer::ClearValue();
  PVPGameServer::Close();
  if (GameControl::IsMusicBattle()) GameControl::PlayMode = GameControl::PLAYMODE_TYPE::Game;
  state = {};
}
bool MusicBattleControl::IsOpened() { return state.isOpened; }

// --- The season

bool MusicBattleControl::IsOpenMusicBattle() {
  auto season = CheckCurrentSeasonCode();
  if (!IsEnableMusicBattle || season < 0) return false;
  state.season = season;
  return true;
}
int16_t MusicBattleControl::CheckCurrentSeasonCode() {
  auto season = state.isOpened ? MusicBattleSeasonControl::Current(TimeControl::CurrentTime()) : nullptr;
  return season ? season->Code() : int16_t(-1);
}
int16_t MusicBattleControl::CurrentSeasonCode() { return state.season; }
bool MusicBattleControl::IsAvaliablePlay() {
  auto season = MusicBattleSeasonControl::Find(state.season);
  return season && season->IsAvaliablePlay();
}
bool MusicBattleControl::GetSeasonInfoCompleted(int16_t season) {
  return !state.isOpened || UserControl::Prefs::GetString(InfoKey(season), "False") == "True";
}
void MusicBattleControl::SetSeasonInfoCompleted(int16_t season, bool isCompleted) {
  UserControl::Prefs::SetString(InfoKey(season), isCompleted ? "True" : "False");
}

// --- What the server tells

MusicBattleControl::CurrentMusicBattle::CurrentMusicBattle(MusicBattleInfo info)
    : Raw(std::move(info)), SeasonData(MusicBattleSeasonControl::Find(Raw.myPvPRankInfo.seasonCode)) {
  Ranking.resize(MaxRankCount);
  for (size_t i = 0; i < MaxRankCount; ++i) {
    bool isHeld = i < Raw.otherPvPRankInfo.size();
    if (isHeld)
      Ranking[i] = {Raw.otherPvPRankInfo[i], false};
    else
      Ranking[i].info.rank = int64_t(i);
  }
}

void MusicBattleControl::CurrentMusicBattle::ExtractPreloadImagePath(std::vector<Shared<DownloadPath>>& paths) const {
  constexpr size_t inSight = 10;
  for (size_t i = 0; i < inSight; ++i)
    if (!Ranking[i].isEmpty)
      AssetControl::AddPathSafe(&paths, ViewControl::ToProfilePath(int32_t(Ranking[i].info.profileImage)));
  if (!SeasonData) return;
  for (int16_t code : SeasonData->Musics())
    if (auto song = MusicControl::GetData(code)) AssetControl::AddPathSafe(&paths, song->AlbumImagePath());
}

void MusicBattleControl::GetMusicBattle(Answer answer) {
  MusicBattle::getList([answer](const Handle& reply, const std::optional<MusicBattleInfo>& info) {
    if (!reply->isSucceed() || !info) return answer(reply->isSucceed() ? -1000 : reply->code());
    state.data = std::make_shared<CurrentMusicBattle>(*info);
    state.lastRequest = TimeControl::CurrentTime();
    answer(ResponseCode::OK);
  });
}
const Shared<Control::CurrentMusicBattle>& MusicBattleControl::MusicBattleCurrentData() { return state.data; }
DateTime MusicBattleControl::LastRequestTime() { return state.lastRequest; }

int16_t MusicBattleControl::PlayAvaliableCount() {
  return state.isOpened && state.data ? state.data->Me().playableCount : int16_t(0);
}
void MusicBattleControl::IncreaseMusicBattlePlayCount() {
  if (state.isOpened && state.data) --state.data->Raw.myPvPRankInfo.playableCount;
}

void MusicBattleControl::StartSearch(
    std::function<void(int32_t, const std::string& token, const std::string& matchServer)> answer) {
  MusicBattle::startSearch([answer](const Handle& reply, const std::string& token, const std::string& matchServer) {
    bool isOk = reply->isSucceed();
    answer(isOk ? ResponseCode::OK : reply->code(), isOk ? token : "", isOk ? matchServer : "");
  });
}

int16_t MusicBattleControl::CurrentRewardSeasonCode() { return int16_t(UserControl::MusicBattleRewardCode()); }
void MusicBattleControl::SetCurrentRewardSeasonCode(int16_t season) { UserControl::SetMusicBattleRewardCode(season); }
bool MusicBattleControl::IsReqeustReward() {
  auto season = CurrentRewardSeasonCode();
  return season != -1 && season != CheckCurrentSeasonCode();
}
void MusicBattleControl::GetMyRankAndReward(Answer answer) {
  MusicBattle::getMyRankAndReward([answer](const Handle& reply, const std::optional<MusicBattleResult>& result) {
    if (!reply->isSucceed()) return answer(reply->code());
    state.seasonResult = result;
    answer(ResponseCode::OK);
  });
}
const std::optional<MusicBattleResult>& MusicBattleControl::SeasonResult() { return state.seasonResult; }
void MusicBattleControl::ClearSeasonResult() { state.seasonResult = std::nullopt; }

// --- How the last battle went

bool MusicBattleControl::IsExistGameInfo() {
  return Server::MyInfo && Server::EnemyInfo && Server::MyResult && Server::EnemyResult;
}
bool MusicBattleControl::IsRankUp() { return Server::NextRankInfo.has_value(); }

MusicBattleResultState MusicBattleControl::ScoreResultState() {
  using enum MusicBattleResultState;
  if (!IsExistGameInfo() || Server::MyResult->score == Server::EnemyResult->score) return Draw;
  return Server::MyResult->score > Server::EnemyResult->score ? Win : Lose;
}
MusicBattleResultState MusicBattleControl::TotalScoreResultState() { return MusicBattleResultState(Server::WinState); }

std::vector<Shared<ProvideData>> MusicBattleControl::ResultRewards() {
  if (!Server::ResultRewards) return {};
  return ProvideControl::CreateList({Server::ResultRewards->begin(), Server::ResultRewards->end()});
}

namespace {

constexpr std::array judgementCodes{Codes::JUDGMENT_SPERFECT_VALUE, Codes::JUDGMENT_PERFECT_VALUE,
                                    Codes::JUDGMENT_GOOD_VALUE, Codes::JUDGMENT_MISS_VALUE};

JudgementCounts CountsOf(bool isMe) {
  auto& result = isMe ? Server::MyResult : Server::EnemyResult;
  return result ? JudgementCounts{result->sperfect, result->perfect, result->good, result->miss} : JudgementCounts{};
}

}  // namespace

int32_t MusicBattleControl::GetJudgmentSkillScore(ResultControl::NOTE_TYPE type, bool isMe) {
  if (type < 0 || size_t(type) >= judgementCodes.size()) return 0;
  return SkillScore(MusicBattleCommonControl::GetFloat(judgementCodes[size_t(type)], 0), CountsOf(isMe)[size_t(type)]);
}
int32_t MusicBattleControl::GetJudgmentTotalSkillScore(bool isMe) {
  JudgementValues values;
  std::ranges::transform(judgementCodes, values.begin(),
                         [](Codes code) { return MusicBattleCommonControl::GetFloat(code, 0); });
  return TotalSkillScore(values, CountsOf(isMe));
}

// --- Sounds

namespace {

bool IsKorean() { return LocaleControl::LanguageCode() == Language::koKR; }

}  // namespace

int32_t MusicBattleControl::PlaySoundFx(MusicBattleCommonCodes code) {
  auto sound = MusicBattleCommonControl::GetURL(code);
  if (!sound) return -1;
  return SoundFx::PlayVoice(sound->FilePath(), MusicBattleCommonControl::GetFloat(Codes::SOUND_VOLUME, 1), 0);
}

int32_t MusicBattleControl::PlaySoundFx(SOUND_TYPE type) {
  if (type < SOUND_TYPE::Send_SpeedUp || type > SOUND_TYPE::ItemLevelUp) {
    DebugX::LogError("정의 되지 않은 Sound Type 입니다.");
    return -1;
  }
  if (type == SOUND_TYPE::ItemLevelUp) return PlaySoundFx(IsKorean() ? Codes::FX_ITEM_LV_UP : Codes::FX_ITEM_LV_UP_EN);
  int32_t place = int32_t(type) + (type >= SOUND_TYPE::GameOver ? 1 : 0);  // one voice is played by nobody
  return PlaySoundFx(Codes(int32_t(IsKorean() ? Codes::SPEED_UP_1 : Codes::SPEED_UP_1_EN) + place));
}

int32_t MusicBattleControl::PlaySoundFx(Note::ITEM_TYPE item, bool myItem) {
  using enum Note::ITEM_TYPE;
  constexpr std::pair<Note::ITEM_TYPE, SOUND_TYPE> sounds[] = {
      {SpeedUp,   SOUND_TYPE::Send_SpeedUp  },
      {SpeedDown, SOUND_TYPE::Send_SpeedDown},
      {FadeOut,   SOUND_TYPE::Send_FadeOut  },
      {Bomb,      SOUND_TYPE::Send_Bomb     },
      {Shield,    SOUND_TYPE::MyShield      }
  };
  constexpr int32_t ofOpponent = int32_t(SOUND_TYPE::Receive_SpeedUp);
  for (auto& [type, sound] : sounds)
    if (type == item) return PlaySoundFx(SOUND_TYPE(int32_t(sound) + (myItem ? 0 : ofOpponent)));
  return -1;
}

int32_t MusicBattleControl::PlaySoundFx_ItemFxOn(Note::ITEM_TYPE item) {
  using enum Note::ITEM_TYPE;
  constexpr std::pair<Note::ITEM_TYPE, Codes> sounds[] = {
      {SpeedUp,   Codes::FX_SPEED_UP  },
      {SpeedDown, Codes::FX_SPEED_DOWN},
      {FadeOut,   Codes::FX_FADE_OUT  },
      {Bomb,      Codes::FX_BOMB      },
      {Shield,    Codes::FX_SHIELD    }
  };
  for (auto& [type, sound] : sounds)
    if (type == item) return PlaySoundFx(sound);
  return -1;
}

std::vector<MusicBattleCommonCodes> MusicBattleControl::SoundsOfBattle() {
  std::vector<Codes> sounds;
  auto add = [&](Codes first, Codes last) {
    for (auto code = int16_t(first); code <= int16_t(last); ++code) sounds.push_back(Codes(code));
  };
  IsKorean() ? add(Codes::SPEED_UP_1, Codes::DRAW) : add(Codes::SPEED_UP_1_EN, Codes::DRAW_EN);
  sounds.push_back(IsKorean() ? Codes::FX_ITEM_LV_UP : Codes::FX_ITEM_LV_UP_EN);
  add(Codes::FX_SPEED_UP, Codes::FX_SHIELD);
  add(Codes::FX_BOMB, Codes::INGAME_SYNC_COUNT_SOUND);
  return sounds;
}
