#include "specialstores/packs/artist_pack_data_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/loading/feature_downloads.h"
#include "content/loading/www_file.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "foundation/system.h"
#include "net/commands/store.h"
#include "net/response_code.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "specialstores/packs/rules/clip_choice.h"
#include "wallet/user_control.h"

namespace {

using Data = ArtistPackDataControl::Data;
using Urls = std::vector<std::string>;

struct State {
  bool isOpened = false;
  ArtistPackDataControl::Packs packs;
} state;

const ContentControl control{"ArtistPackDataControl", &ArtistPackDataControl::Open, &ArtistPackDataControl::Close};
const ConfiguredSetting setting{"ArtistPackDataControl.IsOnArtistPack", &ArtistPackDataControl::IsOnArtistPack};
const bool isFilled = [] {
  Ports::ArtistPackDataControl_IsOpened = &ArtistPackDataControl::IsOpened;
  Ports::ArtistPackDataControl_IsOnArtistPack = [] { return ArtistPackDataControl::IsOnArtistPack; };
  Ports::ArtistPackDataControl_Find = [](int32_t code) -> Shared<IVoicePack> {
    return ArtistPackDataControl::Find(int16_t(code));
  };
  return true;
}();

// --- The situations in which the artist speaks.

struct Situation {
  VoiceType type;
  Urls ArtistPackData::* urls;  // null: they are written as one text
  std::string_view ending;      // of the file's name, before the clip's number
};
using enum VoiceType;
using Row = ArtistPackData;
constexpr Situation situations[] = {
    {Lobby_Ready,           &Row::voiceReady,         "_r" },
    {SelectMusic_Start,     &Row::voiceStart,         "_s" },
    {InGame_Ready,          &Row::voiceIngame,        "_i" },
    {InGame_Rave_Miss,      &Row::voiceMiss,          "_m" },
    {InGame_Rave_Entry,     &Row::voiceUltrarave,     "_u" },
    {Result_Clear,          &Row::voiceClear,         "_c" },
    {Game_Over,             &Row::voiceGameover,      "_o" },
    {Game_Exit,             &Row::voiceExit,          "_e" },
    {Card_Upgrade,          &Row::voiceUpgrade,       "_g" },
    {Store_Open,            &Row::voiceShop,          "_h" },
    {Challenge_Success,     &Row::voiceChallClear,    "_l" },
    {Challenge_Fail,        &Row::voiceChallFailed,   "_lf"},
    {Challenge_Game_Over,   &Row::voiceChallGameover, "_lo"},
    {Game_Retry,            &Row::voiceRetry,         "_t" },
    {Challenge_Retry,       &Row::voiceChallRetry,    "_lt"},
    {VoiceType::Attendance, &Row::voiceAttendance,    "_a" },
    {Card_PowerUp,          &Row::voicePowerUp,       "_p" },
    {TierUp,                &Row::voiceTierUp,        "_ti"},
    {WeeklyMissionClear,    &Row::voiceMissionClear,  "_mc"},
    {InSelectMusicScene,    nullptr,                  "_ms"},
    {voiceLobbyTouch,       &Row::voiceLobbyTouch,    "_lb"},
};

std::optional<size_t> PlaceOf(VoiceType type) {
  auto found = std::ranges::find(situations, type, &Situation::type);
  return found == std::end(situations) ? std::nullopt : std::optional(size_t(found - situations));
}

Urls UrlsOf(const ArtistPackData& row, const Situation& situation) {
  if (situation.urls) return row.*situation.urls;
  if (row.voiceMusicSelect.empty()) return {};
  try {
    return fromJson<Urls>(Json::parse(row.voiceMusicSelect));
  } catch (const JsonError& wrong) {
    DebugX::LogWarning("artist pack {0}: the clips for the selection of songs can't be read: {1}", row.code,
                       wrong.what());
    return {};
  }
}

Data::Paths ClipsOf(const Urls& urls, int16_t pack, const LocalPath& folder, std::string_view ending) {
  Data::Paths paths;
  for (auto& url : urls)
    paths.push_back(
        AssetPathControl::ToSoundPath(url, folder, std::to_string(pack), fmt::format("{}{}", ending, paths.size())));
  return paths;
}

bool AreInstalled(const Data::Paths& files) {
  return std::ranges::all_of(files, [](auto& file) { return WWWFile::DownloadPathExists(file); });
}

}  // namespace

// --- A pack.

Data::Data(Shared<ArtistPackData> row)
    : model(std::move(row)),
      preview_(ClipsOf(model->voicePreview, Code(), AssetPathControl::PATH_FOLDER_SOUND_PREVOICE, "_")) {
  auto autograph = [this](const std::string& url, std::string_view ending) -> Shared<DownloadPath> {
    if (url.empty()) return nullptr;
    return AssetPathControl::ToImagePath(url, AssetPathControl::PATH_FOLDER_IMAGE_SIGNATURE, std::to_string(Code()),
                                         ending);
  };
  ArtistSignaturePathList = {autograph(model->uiReadyBtn, "_rb"), autograph(model->uiStartBtn, "_sb"),
                             autograph(model->uiMusicSelectBtn, "_mb")};
}

const std::array<Data::Paths, Data::situations>& Data::Clips() const {
  static_assert(std::size(::situations) == situations);
  if (clips_) return *clips_;
  clips_.emplace();
  for (size_t i = 0; i < situations; i++)
    (*clips_)[i] = ClipsOf(UrlsOf(*model, ::situations[i]), Code(), AssetPathControl::PATH_FOLDER_SOUND_VOICE,
                           ::situations[i].ending);
  return *clips_;
}
Data::Paths Data::GetVoiceList(VoiceType type) const {
  auto place = PlaceOf(type);
  return place ? Clips()[*place] : Paths();
}
const Data::Paths& Data::VoiceResourcePathList() const {
  if (allClips_.empty())
    for (auto& clips : Clips()) allClips_.insert(allClips_.end(), clips.begin(), clips.end());
  return allClips_;
}

int16_t Data::GetNextPlayIndex(VoiceType type) const {
  auto place = PlaceOf(type);
  return place ? next_[*place] : int16_t(-1);
}
int32_t Data::GetCurrentPlayVoiceResourceCode(VoiceType type) {
  auto place = PlaceOf(type);
  if (!place) return 0;
  return ChooseClip(ClipOrder(PlayType()), Clips()[*place].size(), next_[*place],
                    [](int32_t below) { return SystemExtension::RandomRange(0, below); });
}

Data::Paths Data::SignatureFiles() const {
  Paths files;
  if (SignatureUse())
    for (auto& autograph : ArtistSignaturePathList)
      if (autograph) files.push_back(autograph);
  return files;
}
Data::Paths Data::VoiceFiles() const { return VoiceUse() ? VoiceResourcePathList() : Paths(); }
bool Data::IsInstalledSign() const { return AreInstalled(SignatureFiles()); }
bool Data::IsInstalledVoice() const { return AreInstalled(VoiceFiles()); }
bool Data::IsInstalledAll() const { return IsInstalledSign() && IsInstalledVoice(); }

// --- All packs.

void ArtistPackDataControl::Open() {
  Close();
  state.isOpened = true;
  for (auto [code, row] : Storage<int16_t, ArtistPackData>::KeyValues()) {
    auto pack = std::make_shared<Data>(row);
    for (auto& line : pack->VoiceResourcePrePathList()) AssetControl::AddDownloadPath(line);
    state.packs.Add(code, pack);
  }
}
void ArtistPackDataControl::Close() { state = {}; }
bool ArtistPackDataControl::IsOpened() { return state.isOpened; }
const ArtistPackDataControl::Packs& ArtistPackDataControl::Map() { return state.packs; }
Shared<Data> ArtistPackDataControl::Find(int16_t code) {
  auto pack = state.packs.Find(code);
  return pack ? *pack : nullptr;
}
Shared<Data> ArtistPackDataControl::CurrentUsingArtistPack() { return Find(int16_t(UserControl::ArtistPackCode())); }

// --- The player's.

void ArtistPackDataControl::ChangePurchased(int16_t code, bool isOwned) {
  auto pack = Find(code);
  if (!pack) return;
  pack->purchased = isOwned;
  ArtistStoreDataControl::ChangePurchasedState(code, isOwned);
}

void ArtistPackDataControl::GetMyArtistPack(std::function<void(int32_t)> done) {
  Store::getMyArtistPack([done](const Handle& reply, const std::vector<ArtistPackContext>& owned) {
    if (!reply->isSucceed()) return done(reply->code());
    for (auto& pack : owned) ChangePurchased(pack.artistPackCode, true);
    done(ResponseCode::OK);
  });
}

void ArtistPackDataControl::DownloadArtistPack(const Shared<Data>& pack, std::function<void()> ended) {
  AssetControl::DownloadArtistPack(pack->SignatureFiles(), pack->VoiceFiles(),
                                   [ended](const AssetControl::FeatureProgress& now) {
                                     if (now.isDone) ended();
                                   });
}

void ArtistPackDataControl::EquipArtistPack(int16_t code, bool isEquip, bool skipToast,
                                            std::function<void(bool)> done) {
  constexpr int32_t notOwned = -5110, notOwnedNotice = 2061;
  Store::equipArtistPack(
      [=](const Handle& reply) {
        if (!reply->isSucceed()) {
          if (reply->code() != notOwned) return done(false);
          LoadingIndicator::Complete();  // whoever asked holds it: it would cover the notice
          ViewControl::OpenLocalePopup(notOwnedNotice, [done](bool) { done(false); });
          return;
        }
        UserControl::SetArtistPackCode(isEquip ? code : -1);
        done(true);
        auto offer = skipToast ? nullptr : ArtistStoreDataControl::ArtistCodeFindData(code);
        if (!offer) return;
        Toast::Active(Text::Format(LocaleControl::GetString(isEquip ? 63230002 : 63230001), offer->ProductName()));
      },
      code, isEquip);
}
