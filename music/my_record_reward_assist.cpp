/*
 * Collects what the month's reward tiers give, loads their icons and opens a popup with them. Open
 * only hands the work to a task, so the outcome comes later, through closed. The params are filled
 * completely before the one wait, and the icons to load are read from those same rows. Whether the
 * player leaves just this popup or all that lies behind it is told by the flag given to closed.
 */
#include "music/my_record_reward_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "music/music_control.h"
#include "music/my_record_control.h"
#include "music/record_control.h"
#include "music/screens/my_record_reward_info_popup.h"

namespace {

Task Show(std::function<void(bool isAll)> closed) {
  auto params = std::make_shared<MyRecordRewardInfoPopup::Params>();
  if (auto texts = LocalePopupControl::Find(87)) params->title = texts->Title();
  auto tiers = MyRecordControl::CurrentRecordList();
  if (!tiers.empty()) params->period = tiers.front()->PeriodText();
  params->achievementValue = MyRecordRewardAssist::AchievementValue();
  // With false no row is marked, so this popup shows the tiers alike, whatever the player has
  // reached.
  params->rewardParam = MyRecordRewardAssist::GetRewardsParam(false);

  AssetControl::DownloadPaths icons;
  for (auto& tier : params->rewardParam)
    for (auto& item : tier.items) AssetControl::AddPathSafe(&icons, item.icon);
  int32_t screen = SceneControl::Generation();
  LoadingIndicator::Active();
  co_await answered([&](auto done) { AssetControl::PreloadTexture(icons, done); });
  LoadingIndicator::Complete();
  // The player may have gone to another scene while the icons loaded. The generation noted before
  // the wait then differs, and no popup is opened over the new scene, but closed still gets its
  // answer.
  if (screen != SceneControl::Generation()) co_return closed(false);

  auto popup = ViewControl::OpenPopup("Custom/Popup_MyRecord_RewardInfo", params, ViewControl::Telling([closed] {
                                        SoundFx::Play(AssetControl::SOUND_CANCEL);
                                        closed(false);
                                      }));
  if (!popup) co_return;
  popup->BindEvent(MyRecordRewardInfoPopup::EVENT::AllClose, [=](auto&&...) {
    SoundFx::Play(AssetControl::SOUND_CANCEL);
    popup->Abort();
    closed(true);
  });
}

}  // namespace

void MyRecordRewardAssist::Open(std::function<void(bool isAll)> closed) {
  CoroutineTaskManager::AddTask(Show(std::move(closed)));
}

std::vector<RewardTier> MyRecordRewardAssist::GetRewardsParam(bool isSelecting) {
  std::vector<RewardTier> rows;
  auto tiers = MyRecordControl::CurrentRecordList();
  // auto took a copy of the list, so turning it round leaves the source in its own order.
  std::ranges::reverse(tiers);
  for (auto& tier : tiers) {
    auto& row = rows.emplace_back();
    row.title = tier->QualifyingText();
    row.isSelected = isSelecting && tier->Covers(RecordControl::AchievementMusicCount());
    for (auto& reward : tier->Rewards())
      row.items.push_back({reward.icon, StringExtension::ToCommaSeparatedStringI(reward.quantity, 3)});
  }
  return rows;
}

std::string MyRecordRewardAssist::AchievementValue() {
  return Text::Format(LocaleControl::GetString(100102010), RecordControl::AchievementMusicCount(),
                      MusicControl::MusicCount());
}
