#include "music/my_record_info_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/ports/settings.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "music/my_record_reward_assist.h"
#include "music/new_world_record_assist.h"
#include "music/record_control.h"
#include "music/screens/my_record_info_popup.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "stage/game_records.h"

namespace {

using EVENT = MyRecordInfoPopup::EVENT;
using Params = MyRecordInfoPopup::Params;

std::string MonthName(int month) {  // 1 to 12
  constexpr const char* names[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  return LocaleControl::LanguageCode() == Language::koKR ? fmt::format("{}월", month) : names[month - 1];
}

std::vector<MyRecordInfoCellView::Param> Months() {
  std::vector<MyRecordInfoCellView::Param> months;
  int present = TimeControl::CurrentTime().Month();
  for (auto& record : RecordControl::myRecords()) {
    int month = int(months.size()) + 1;
    bool isPlay = record.isPlay && record.score > 0;
    months.push_back({.monthText = MonthName(month),
                      .score = isPlay ? Grouped(record.score) : T(100102011),
                      .isPlay = isPlay,
                      .isCurrentMonth = month == present});
  }
  return months;
}

Shared<Params> ParamsFor(const Song& song) {
  auto params = std::make_shared<Params>();
  if (auto texts = LocalePopupControl::Find(85)) params->title = texts->Title();
  ViewControl::GetAlbumItemViewData(song, params->musicParam);
  params->picture = song.AlbumImagePath();
  params->scoreValue = Grouped(song.MyrecordQualifyingScore());
  params->achievementValue = MyRecordRewardAssist::AchievementValue();
  params->years = RecordControl::GetYears();
  params->months = Months();
  params->rewards = MyRecordRewardAssist::GetRewardsParam(true);
  params->isHelpActive = Ports::HelpControl_IsEnableHelp();
  return params;
}

Task Fetch(int16_t musicCode, std::string year, int32_t& result) {
  LoadingIndicator::Active();
  result = co_await answered<int32_t>([&](auto done) { RecordControl::GetMyRecords(done, musicCode, year); });
  LoadingIndicator::Complete();
}

// --- The open popup

Task Turn(Ref<MyRecordInfoPopup> popup, int16_t musicCode, int32_t page) {
  auto params = popup->GetParam<Params>();
  if (page < 0 || size_t(page) >= params->years.size()) co_return;
  int32_t result = 0;
  co_await Fetch(musicCode, params->years[size_t(page)], result);
  if (result != ResponseCode::OK) {
    popup->Close();
    ViewControl::OpenGetRecordErrorPopup();
    co_return;
  }
  params->months = Months();
  popup->SetPage(page);
}

// Hidden while something else is open, and back whichever way that closes.
void Leave(Ref<MyRecordInfoPopup> popup, const std::function<void(std::function<void()> closed)>& open) {
  popup->HidePopupBase();
  open([popup] {
    if (popup) popup->ShowPopupBase();
  });
}

void Bind(Ref<MyRecordInfoPopup> popup, int16_t musicCode) {
  auto bind = [popup](EVENT event, std::function<void(int32_t page)> handler) {
    popup->BindEvent(event, [handler](int32_t, const Value& value) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      auto page = std::get_if<int64_t>(&value);
      handler(page ? int32_t(*page) : 0);
    });
  };
  bind(EVENT::Left, [=](int32_t page) { popup->startTask(Turn(popup, musicCode, page - 1)); });
  bind(EVENT::Right, [=](int32_t page) { popup->startTask(Turn(popup, musicCode, page + 1)); });
  bind(EVENT::Reward, [=](int32_t) { popup->ShowRewards(true); });
  bind(EVENT::MyRecord, [=](int32_t) { popup->ShowRewards(false); });
  bind(EVENT::WordRecord, [=](int32_t) {
    popup->HidePopupBase();
    NewWorldRecordAssist::Open([popup](bool isAll) {
      if (popup) isAll ? popup->Close() : popup->ShowPopupBase();
    });
  });
  bind(EVENT::Guide, [=](int32_t) {
    Leave(popup, [](auto closed) { Ports::GuideAssist_Open(Ports::GuideType::MyRecord, closed); });
  });
}

Task Show(Shared<Song> song, std::function<void()> closed) {
  int32_t result = 0, screen = SceneControl::Generation();
  co_await Fetch(song->Code(), std::to_string(TimeControl::CurrentTime().Year()), result);
  RecordControl::CheckMonthlyAchievementTime();
  if (screen != SceneControl::Generation()) co_return;  // the player has gone on
  if (result != ResponseCode::OK) {
    ViewControl::OpenGetRecordErrorPopup();
    co_return;
  }
  auto opened = ViewControl::OpenPopup("Custom/Popup_MyRecord", ParamsFor(*song), ViewControl::Telling(closed));
  if (auto popup = opened.as<MyRecordInfoPopup>()) Bind(popup, song->Code());
}

}  // namespace

void MyRecordInfoAssist::Open(std::function<void()> closed) {
  auto song = GameControl::SelectedMusic();
  if (song && GameControl::IsPriorCleared(song)) CoroutineTaskManager::AddTask(Show(song, closed));
}
