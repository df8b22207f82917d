#include "music/music_ranking_control.h"

#include "content/loading/custom_assets.h"
#include "content/paths.h"
#include "data/ports.h"
#include "foundation/storage.h"
#include "music/music_control.h"
#include "music/rules/ranking.h"
#include "music/world_record_control.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "stage/game_records.h"
#include "wallet/user_control.h"

namespace {

using Data = MusicRankingControl::Data;

struct {
  Shared<CancellableSignal> session;  // of the player; null while nobody is signed in
  std::map<int16_t, Shared<Data>> loaded;
} state;

constexpr size_t largestFile = 4 << 20;  // a hundred rows take a tenth of it

const ConfiguredSetting settings[] = {
    {"MusicRankingControl.DisplayCount",          &MusicRankingControl::DisplayCount         },
    {"MusicRankingControl.RefreshSummarySeconds", &MusicRankingControl::RefreshSummarySeconds},
    {"MusicRankingControl.RefreshViewSeconds",    &MusicRankingControl::RefreshViewSeconds   },
};

std::optional<std::vector<MusicRank::Item>> Read(const std::string& file) {
  if (file.size() > largestFile) return {};
  try {
    return fromText<std::vector<MusicRank::Item>>(file);
  } catch (const JsonError& error) {
    DebugX::LogWarning("a ranking can't be read: {0}", error);
    return {};
  }
}

struct CachedRanking {
  int16_t code = -1;
  MusicRank rankDataRaw;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<CachedRanking>({
        {"code",        &CachedRanking::code       },
        {"rankDataRaw", &CachedRanking::rankDataRaw}
    });
    return list;
  }
};

Shared<Data> NoRows(int16_t musicCode) {
  auto data = std::make_shared<Data>();
  data->Code = musicCode;
  return data;
}

void SaveCache(const Data& data) {
  auto path = AssetPathControl::PATH_FOLDER_DATA + fmt::format("{}/{}.json", UserControl::ObjectID(), data.Code);
  auto warn = [path](int code) {
    if (code != IO::Storage::OK) DebugX::LogWarning("MUSICRANK_CONTROL_SAVE_EXCEPT:{0} can't be written", path);
  };
  IO::Storage::WriteAllText(path, toText(CachedRanking{data.Code, data.Raw}), warn, false);
}

Shared<Data> Load(int16_t musicCode, int16_t season, MusicRank::Type type, std::vector<MusicRank::Item> rows) {
  bool isSummary = type == MusicRank::Type::Summary;
  auto data = std::make_shared<Data>();
  data->Code = musicCode;
  data->Raw.type = type;
  data->Raw.nextUpdate = TimeControl::CurrentTimeUnixMs() + (isSummary ? MusicRankingControl::RefreshSummarySeconds
                                                                       : MusicRankingControl::RefreshViewSeconds);
  data->Raw.ranking = std::move(rows);
  Rebuild(*data, UserControl::ObjectID());

  auto record = Storage<int16_t, Record>::IsOpened() ? GameControl::GetRecord(musicCode) : nullptr;
  if (record && season == WorldRecordControl::GetCurrentWorldRecordSeasonCode())
    MergeMine(*data, *UserControl::Me(), *record, season);
  return state.loaded[musicCode] = data;
}

}  // namespace

const JsonFields& MusicRank::Card::Fields() {
  static const JsonFields list = jsonFields<Card, LeaderCard>({
      {"cardID", &Card::cardID},
      {"grade",  &Card::grade },
      {"level",  &Card::level }
  });
  return list;
}
User MusicRank::Item::ToUser() const {
  User user;
  user.objectID = objectID;
  user.nickname = nickname;
  user.specialUserCode = specialUserCode;
  user.profileCode = profileCode;
  user.leaderCard = leaderCard;
  return user;
}
const JsonFields& MusicRank::Item::Fields() {
  static const JsonFields list = jsonFields<Item>({
      {"objectID",        &Item::objectID       },
      {"specialUserCode", &Item::specialUserCode},
      {"nickname",        &Item::nickname       },
      {"profileCode",     &Item::profileCode    },
      {"leaderCard",      &Item::leaderCard     },
      {"cards",           &Item::cards          },
      {"highscore",       &Item::highscore      },
      {"updatedAt",       &Item::updatedAt      }
  });
  return list;
}
const JsonFields& MusicRank::Fields() {
  static const JsonFields list = jsonFields<MusicRank>({
      {"type",       &MusicRank::type      },
      {"nextUpdate", &MusicRank::nextUpdate},
      {"ranking",    &MusicRank::ranking   }
  });
  return list;
}

Shared<Song> MusicRankingControl::Data::Music() const { return MusicControl::GetData(Code); }

Shared<MusicRankingControl::MusicRanking> MusicRankingControl::Data::CalcWorldRanker(
    const User& user, const Shared<Record>& record) const {
  auto holder = WorldRanker();
  if (!record || !holder || holder->User->ObjectID() == user.objectID) return holder;
  if (record->seasonCode != WorldRecordControl::GetCurrentWorldRecordSeasonCode()) return holder;
  auto item = ToItem(user, *record);
  Standing before{holder->Score, holder->UpdatedTimeMs(), holder->User->ObjectID()};
  bool isBehind = CalcNewRanker(before, {item.highscore, item.updatedAt, item.objectID}) < 0;
  return isBehind ? holder : ToRow(item, -1);
}

void MusicRankingControl::Open() {
  Close();
  state.session = std::make_shared<CancellableSignal>();
}
void MusicRankingControl::Close() {
  CancellableSignal::Cancel(state.session);
  state = {};
}

Shared<Data> MusicRankingControl::Get(int16_t musicCode) {
  auto found = state.loaded.find(musicCode);
  return found == state.loaded.end() ? nullptr : found->second;
}

void MusicRankingControl::LoadRankData(int16_t musicCode, int16_t worldRecordCode, bool, MusicRank::Type type,
                                       Callback done) {
  auto url = NetworkControl::GetMusicRankingAddress(musicCode, worldRecordCode, type == MusicRank::Type::Summary);
  if (!state.session) {  // there is no player, whose record could be merged
    if (done) done(NoRows(musicCode));
    return;
  }
  auto answer = [=, session = state.session](CustomAssetControl::DOWNLOAD_RESULT result, const std::string& file) {
    if (CancellableSignal::IsCanceled(session)) return;
    auto rows = result == CustomAssetControl::DOWNLOAD_RESULT::Ok ? Read(file) : std::nullopt;
    auto data = rows ? Load(musicCode, worldRecordCode, type, std::move(*rows)) : NoRows(musicCode);
    if (rows) SaveCache(*data);
    if (done) done(data);
  };
  CustomAssetControl::Download(state.session, url, answer);
}
