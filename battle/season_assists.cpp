#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "battle/music_battle_assist.h"
#include "battle/music_battle_control.h"
#include "battle/reward_control.h"
#include "battle/screens/reward_popup.h"
#include "battle/screens/season_popups.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"

// What a season tells the player: its beginning, its rewards and its end.

namespace {

using Done = std::function<void()>;

std::string TitleOf(int32_t popup) {
  auto texts = LocalePopupControl::Find(popup);
  return texts ? texts->Title() : "";
}
std::string ButtonOf(int32_t popup) {
  auto texts = LocalePopupControl::Find(popup);
  return texts ? texts->GetButton(0) : "";
}
std::string NameOf(int16_t season) {
  auto data = MusicBattleSeasonControl::Find(season);
  return data ? data->EventNameLocale() : "";
}

MusicBattleRewardItemView::Params RewardOf(const MusicBattleRewardControl::Data& row) {
  MusicBattleRewardItemView::Params p;
  for (size_t i = 0; i < p.icons.size(); ++i)
    if (auto icon = row.Icon(i)) p.icons[i] = {icon, Grouped(row.Quantity(i))};
  if (row.WinMin() >= 0) p.winText = std::to_string(row.WinMin());
  if (row.WinMin() >= 0 && row.WinMax() >= 0) p.winText += " ~ ";
  if (row.WinMax() >= 0) p.winText += std::to_string(row.WinMax());
  p.winText += T(185000305);
  return p;
}

Task ShowRewards(Done closed) {
  auto params = std::make_shared<MusicBattleRewardPopup::Params>();
  params->title = TitleOf(2202);
  params->rankingRewardText = T(185000302);
  std::vector<Shared<DownloadPath>> pictures;
  for (auto& row : MusicBattleRewardControl::GetCurrentRewardList()) {
    params->rows.push_back(RewardOf(row));
    for (auto& icon : params->rows.back().icons)
      if (!std::ranges::count(pictures, icon.icon)) AssetControl::AddPathSafe(&pictures, icon.icon);
  }
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
  auto popup = ViewControl::OpenPopup("Custom/Popup_MusicBattle_Reward", params, ViewControl::Telling(closed));
  if (!popup) co_return;
  popup->BindEvent(MusicBattleRewardPopup::EVENT::Help, [popup](auto&&...) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    popup->HidePopupBase();
    ViewControl::OpenMusicBattleRewardInfoPopup([popup] {
      if (popup) popup->ShowPopupBase();
    });
  });
}

// A failed question keeps the season, so the next visit to the lobby asks again.
Task ShowSeasonResult(Done closed) {
  LoadingIndicator::Active();
  auto code = co_await answered<int32_t>([](auto done) { MusicBattleControl::GetMyRankAndReward(done); });
  LoadingIndicator::Complete();
  auto result = MusicBattleControl::SeasonResult();
  if (code != ResponseCode::OK || !result) co_return closed();
  MusicBattleControl::SetCurrentRewardSeasonCode(-1);

  auto params = std::make_shared<MusicBattleResultPopup::Params>();
  params->title = TitleOf(2208);
  params->btnOkText = ButtonOf(2208);
  params->endTitle = Text::Format(T(185001102), NameOf(result->seasonCode));
  params->rank = Text::Format(T(185001103), Grouped(result->rank));
  params->rate = Text::Format(T(185000110), Text::Format("{0:F1}", result->rate * 100));
  params->desc = T(185001105);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Result", params, ViewControl::Telling(closed),
                         [](auto&&) { MusicBattleControl::ClearSeasonResult(); });
}

}  // namespace

void MusicBattleInfoAssist::Open(Done closed) {
  auto season = MusicBattleControl::IsOpenMusicBattle() ? MusicBattleControl::CurrentSeasonCode() : int16_t(-1);
  if (season == -1 || MusicBattleControl::GetSeasonInfoCompleted(season)) return closed();
  auto params = std::make_shared<MusicBattleInfoPopup::Params>();
  params->title = TitleOf(2212);
  params->btnOkText = ButtonOf(2212);
  params->startTitle = T(185000002);
  params->musicBattleText = T(185000003);
  params->seasonTitle = NameOf(season);
  params->message = T(185000004);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Info", params, ViewControl::Telling([closed] {
                           auto seen = MusicBattleControl::CurrentSeasonCode();
                           if (seen != -1) MusicBattleControl::SetSeasonInfoCompleted(seen, true);
                           closed();
                         }));
}

void MusicBattleRewardAssist::Open(Done closed) { CoroutineTaskManager::AddTask(ShowRewards(std::move(closed))); }

void MusicBattleResultAssist::Open(Done closed) {
  if (!MusicBattleControl::IsReqeustReward()) return closed();
  CoroutineTaskManager::AddTask(ShowSeasonResult(std::move(closed)));
}

void MusicBattleEndAssist::Open(Done closed) {
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_End", std::make_shared<PopupParams>(), ViewControl::Telling(closed));
}
