#include "app/players/league_class_view.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "app/viewdata/make_params.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "leagues/players/league_user_info_assist.h"
#include "leagues/ranking_item.h"
#include "leagues/rules/time_left.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "lobby/info/info_record_view.h"
#include "music/music_control.h"
#include "music/record_control.h"
#include "net/time_control.h"
#include "settings/guide_assist.h"

// "Custom/Popup_League_Weekly_Old": the room with the player's records beside it, as the league's window once was.
class LeagueWeeklyPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<RankingItemParams> itemParams;
    int32_t leagueViewClassIndex = 0;
    bool leagueViewUseLight = false;
    std::string leagueViewClassName, leagueViewClassNameHeader, monthlyAchievement, monthlyAchievementHeader,
        rankingHeader;
    std::function<void(InfoRecordView::Params&, const InfoRecordView&)> infoRecordFunc;
    std::function<void(Ref<LeagueWeeklyPopup>, int32_t index)> OnEventRecordButton;
  };
  void OnBuild() override;
  void OnClose() override;
  void OnClickRewardInfoButton(), OnClickGuide();

  Ref<LeagueClassView> leagueView;
  std::vector<Ref<RankingItem>> items;  // one for each place, with its markers
  std::vector<Ref<Object>> promoteIcons, degradeIcons, keepIcons;
  Ref<Label> monthlyAchievementHeader, monthlyAchievement, rankingHeader, timer;
  Ref<InfoRecordView> infoRecord;
  Ref<Object> btnHelp;
  FIELDS(LeagueWeeklyPopup, Popup, leagueView, items, promoteIcons, degradeIcons, keepIcons, monthlyAchievementHeader,
         monthlyAchievement, rankingHeader, timer, infoRecord, btnHelp, OnClickRewardInfoButton, OnClickGuide)

 private:
  TaskHandle counting_;
  Task UpdateRemainingTime();
  void OnClickRankingItem(int32_t rank);
};

COMPONENT(LeagueWeeklyPopup)

namespace {

const Layouts::For<LeagueWeeklyPopup> popup{"Prefabs/Popup/Custom/Popup_League_Weekly_Old"};

}  // namespace

void LeagueWeeklyPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (size_t i = 0; i < items.size(); i++) {
    bool isUsed = i < params->itemParams.size();
    items[i]->object()->parent()->setActive(isUsed);
    if (!isUsed) continue;
    auto row = params->itemParams[i];
    if (i == 0)
      row.type = RankingType::Promote;
    else if (row.type != RankingType::My)
      row.type = RankingType::None;
    items[i]->Refresh(row);
    items[i]->RemoveEvent(RankingItem::EVENT::PRESS);
    items[i]->BindEvent(RankingItem::EVENT::PRESS,
                        [this](int32_t, const Value& rank) { OnClickRankingItem(int32_t(std::get<int64_t>(rank))); });
    auto zone = ZoneOf(int32_t(i), LeagueControl::MaxCount, LeagueControl::Promote(), LeagueControl::Degrade());
    promoteIcons.at(i)->setActive(zone == LeagueZone::Promote);
    degradeIcons.at(i)->setActive(zone == LeagueZone::Degrade);
    keepIcons.at(i)->setActive(zone == LeagueZone::Keep);
  }
  infoRecord->RemoveEvent(InfoRecordView::EVENT::MusicRecord);
  infoRecord->BindEvent(InfoRecordView::EVENT::MusicRecord,
                        [this, touched = params->OnEventRecordButton](int32_t, const Value& index) {
                          touched(this, int32_t(std::get<int64_t>(index)));
                        });
  leagueView->ShowClass(params->leagueViewClassIndex, params->leagueViewUseLight, params->leagueViewClassName);
  leagueView->classNameHeader->text = params->leagueViewClassNameHeader;
  auto records = infoRecord->GetParam();
  params->infoRecordFunc(*records, *infoRecord);
  infoRecord->Refresh(records);
  monthlyAchievement->text = params->monthlyAchievement;
  monthlyAchievementHeader->text = params->monthlyAchievementHeader;
  rankingHeader->text = params->rankingHeader;
  btnHelp->setActive(Ports::HelpControl_IsEnableHelp());
  stop(counting_);
  counting_ = startTask(UpdateRemainingTime());
}

Task LeagueWeeklyPopup::UpdateRemainingTime() {
  for (; TimeControl::CurrentTime() < LeagueControl::EndTime(); co_await seconds(1))
    timer->text = DaysToSeconds(LeagueControl::EndTime() - TimeControl::CurrentTime());
}
void LeagueWeeklyPopup::OnClose() {
  Super::OnClose();
  stop(counting_);
}

void LeagueWeeklyPopup::OnClickRewardInfoButton() {
  PlaySelectSound();
  Hide();
  LeagueRewardInfoAssist::Open([self = Ref<LeagueWeeklyPopup>(this)] {
    if (self) self->Show();
  });
}
void LeagueWeeklyPopup::OnClickGuide() {
  PlaySelectSound();
  Hide();
  GuideAssist::Open(GuideAssist::GuideType::WeeklyLeague, [self = Ref<LeagueWeeklyPopup>(this)](bool isOk) {
    if (self && !isOk) self->Show();
  });
}
void LeagueWeeklyPopup::OnClickRankingItem(int32_t rank) {
  PlaySelectSound();
  auto row = LeagueControl::Find(rank);
  if (!row || !row->User || row->User->ObjectID() == -1) return;
  Hide();
  LeagueUserInfoAssist::Open(row->User->ObjectID(), LeagueUserInfoAssist::TYPE::Weekly,
                             [self = Ref<LeagueWeeklyPopup>(this)](bool isChangeScene) {
                               if (self) isChangeScene ? self->Close() : self->Show();
                             });
}

// --- Its contents

static void OnInfoRecord(InfoRecordView::Params& p, const InfoRecordView& view) {
  p.header = T(40103003);
  p.totalScoreHeader = T(40103004);
  p.slotParams.assign(view.SlotCount(), {.albumPath = nullptr, .name = T(40103026)});
  p.arenaSlotParams.assign(view.ArenaSlotCount(), {.albumPath = nullptr, .name = T(40103026)});
  p.isLobbyModeArena = false;
  auto mine = LeagueControl::MyRanking();
  if (!mine) return;
  p.totalScore = mine->Score;
  for (size_t i = 0; i < p.slotParams.size(); i++) {
    auto song = MusicControl::GetData(mine->GetRecordMusic(int32_t(i)));
    int32_t score = mine->GetRecordScore(int32_t(i));
    if (song && score != -1 && !song->MusicName().empty())
      p.slotParams[i] = {.albumPath = song->AlbumImagePath(), .name = song->MusicName(), .score = score};
  }
}

static void OnEventRecordButton(Ref<LeagueWeeklyPopup> popup, int32_t index) {
  PlaySelectSound();
  auto mine = LeagueControl::MyRanking();
  int16_t song = mine ? mine->GetRecordMusic(index) : int16_t(-1);
  if (song < 0) return;
  popup->Close();
  UriExecuteControl::OpenUri(fmt::format("zv://selectmusic?music={}", song));
}

void LeagueControl::OnWeeklyLeague() {
  PlaySelectSound();
  auto params = std::make_shared<LeagueWeeklyPopup::Params>();
  params->icon = T(37101001);
  params->title = T(37102001);
  params->btnOkText = T(37104001);
  params->leagueViewClassIndex = int32_t(LeagueClass());
  params->leagueViewUseLight = LeagueClassView::IsLit(params->leagueViewClassIndex);
  params->leagueViewClassName = ClassName();
  params->leagueViewClassNameHeader = T(40103029);
  auto songs = std::max(RecordControl::AchievementMusicCount(), 0);
  params->monthlyAchievementHeader = Text::Format(T(100102013), songs);
  params->monthlyAchievement = Text::Format("{0:N0}", songs);
  params->rankingHeader = T(40103030);
  params->infoRecordFunc = &OnInfoRecord;
  params->OnEventRecordButton = &::OnEventRecordButton;
  auto places = int32_t(RankingList().size());
  for (auto& row : RankingList()) {
    auto zone = ZoneOf(row->Rank, places, Promote(), Degrade());
    auto type = row->IsMe()                   ? RankingType::My
                : zone == LeagueZone::Promote ? RankingType::Promote
                : zone == LeagueZone::Degrade ? RankingType::Degrade
                                              : RankingType::None;
    ViewControl::GetRankingItemViewData(
        row.get(), {.place = RankingPlace::RANKING_RESULT, .type = type, .leagueClass = int16_t(LeagueClass())},
        params->itemParams.emplace_back());
  }
  ViewControl::OpenPopup("Custom/Popup_League_Weekly_Old", params);
}
