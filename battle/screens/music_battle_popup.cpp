/*
 * Drives the home popup of the music battle: season countdown, ranking, songs, own record and
 * balances. OnBuild sets the fixed texts and the first tab, while OnRefresh pulls the changing
 * data from functions in the params and hands it to the four inner views. Clicks leave as events
 * for the opener to answer. The countdowns are tasks that run on between refreshes, so the info
 * view stops them before starting new ones and when the popup closes.
 */
#include "battle/screens/music_battle_popup.h"

#include "content/managed.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "wallet/user_wallet.h"

COMPONENT(MusicBattleInfoView)
COMPONENT(MusicBattleRankingView)
COMPONENT(MusicBattleMusicItemView)
COMPONENT(MusicBattleMusicListView)
COMPONENT(MusicBattleMyView)
COMPONENT(MusicBattlePopup)

namespace {

const Layouts::For<MusicBattlePopup> popup{"Prefabs/Popup/Custom/Popup_MusicBattle"};

// Days, hours, minutes and seconds: 93784 seconds give 01:02:03:04. A negative span counts as
// zero, and fractions of a second are dropped.
std::string Remaining(TimeSpan time) {
  using namespace std::chrono;
  auto all = duration_cast<std::chrono::seconds>(std::max(time, TimeSpan(0))).count();
  return fmt::format("{:02}:{:02}:{:02}:{:02}", all / 86400, all / 3600 % 24, all / 60 % 60, all % 60);
}

// Counts down in the label, and ends in the first frame after that moment.
Task CountDown(Ref<Label> label, std::function<DateTime()> timeFunc, DateTime end, std::function<void()> ended) {
  // The arguments are taken by value because the coroutine lives on after the call that started
  // it. At now == end it still waits a frame, so whoever is told of the end reads a time that is
  // past it. If the end has passed already, the loop is skipped.
  for (auto now = timeFunc(); now <= end; now = timeFunc()) {
    label->text = Remaining(end - now);
    co_await endOfFrame();
  }
  label->text = Remaining({});
  // The season's countdown passes no callback.
  if (ended) ended();
}

// Cuts the number shown, not the balance: 1200 with a maximum of 999 shows 999.
std::string Capped(int32_t value, int32_t maxValue) {
  return StringExtension::ToCommaSeparatedStringI(std::min(value, maxValue), 3);
}

}  // namespace

// --- Season, hours and buttons

void MusicBattleInfoView::Refresh(const Params& p) {
  btnStart.SetInteractable(p.isAvaliable);
  startLight->setActive(p.isAvaliable);
  // Both go before any label is written. A task left from the last refresh would keep writing its
  // old countdown into the same labels.
  stop(startCountdown_);
  stop(seasonCountdown_);
  period->text = p.period;
  playTitle->text = p.playtimeTitle;
  playTime->text = p.playtime;
  // While closed the label starts at zeros; the countdown below, if there is one, overwrites it.
  btnStartText->text = p.isAvaliable ? p.remainingCount : Remaining({});
  seasonCountdown_ = startTask(CountDown(seasonRemaining, p.timeFunc, p.seasonEndTime, {}));
  // DateNone and DateLast stand for no known opening. Then no task starts, the zeros stay and
  // timeEnd is not called.
  bool opensAgain = !p.isAvaliable && p.nextOpenDateTime != DateNone && p.nextOpenDateTime != DateLast;
  if (opensAgain) startCountdown_ = startTask(CountDown(btnStartText, p.timeFunc, p.nextOpenDateTime, p.timeEnd));
}
void MusicBattleInfoView::End() {
  stop(startCountdown_);
  stop(seasonCountdown_);
  // Has to list each value of EVENT. One left out would keep the handler of the last opener when
  // the popup is opened again.
  for (auto event : {EVENT::My, EVENT::MusicList, EVENT::Start, EVENT::Reward}) RemoveEvent(event);
}
void MusicBattleInfoView::RefreshButton(ViewState state) {
  btnMy.SetSelected(state == ViewState::My);
  btnMusicList.SetSelected(state == ViewState::MusicList);
}
void MusicBattleInfoView::OnMy() { DoEvent(EVENT::My); }
void MusicBattleInfoView::OnMusicList() { DoEvent(EVENT::MusicList); }
void MusicBattleInfoView::OnStart() { DoEvent(EVENT::Start); }
void MusicBattleInfoView::OnReward() { DoEvent(EVENT::Reward); }

// --- Lists

void MusicBattleRankingView::SetData(Params params) {
  // Stored before Reload, because the list reads its count, heights and rows from here through the
  // source.
  params_ = std::move(params);
  globalTitle->text = params_.globalTitle;
  scroller->source = this;
  scroller->Reload();
}
Ref<ListCell> MusicBattleRankingView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto row = list.TakeCell(cell);
  // The row may have shown another entry before, so it is filled anew each time it is handed out.
  row->Refresh(params_.paramsList[size_t(dataIndex)]);
  return row;
}

void MusicBattleMusicItemView::Refresh(const Params& p) {
  WWWManaged::SetCdnTexture(albumImage, p.albumPath, nullptr, {}, false);
  artist->text = p.artist;
  title->text = p.title;
}
void MusicBattleMusicListView::SetData(Songs songs) {
  // As in the ranking, the data must be in place before the list reloads.
  songs_ = std::move(songs);
  scroller->source = this;
  scroller->Reload();
}
Ref<ListCell> MusicBattleMusicListView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto row = list.TakeCell(cell);
  row->Refresh(songs_[size_t(dataIndex)]);
  return row;
}

void MusicBattleMyView::Refresh(const Params& p) {
  profile->UpdateFace(p.profile, false);
  nickname->text = p.nickname;
  rank->text = p.rank;
  rate->text = p.rate;
  winTitle->text = p.winTitle;
  drawTitle->text = p.drawTitle;
  loseTitle->text = p.loseTitle;
  win->text = p.win;
  draw->text = p.draw;
  lose->text = p.lose;
}

// --- The popup

void MusicBattlePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  // Without params the popup keeps what its layout holds, and no callback is called.
  if (!params) return;
  subTitle->text = params->subTitle;
  infoView->btnMy.text->text = params->myInfoText;
  infoView->btnMusicList.text->text = params->musicListText;
  infoView->btnStart.SetText(params->startText);
  infoView->btnReward.SetText(params->rewardText);
  helpButton->setActive(params->isHelpButton);
  headphoneMax->text = params->maxText;
  payMoreOpenBtn->setActive(false);
  isPayOpened_ = false;
  // Brings the area in line with the flag just cleared, in case it was left open.
  SwitchPayMore();
  // The opener gets the popup itself here, and can fill the balances through the Refresh methods
  // below.
  RefreshTop();
  SetInfoView(MusicBattleInfoView::ViewState::My);
}

void MusicBattlePopup::OnRefresh() {
  Super::OnRefresh();
  auto params = GetParam<Params>();
  if (!params) return;
  // These four functions are called without a test, so an opener has to set them all. The last
  // call also restarts the countdowns.
  rankingView->SetData(params->rankingParam());
  musicListView->SetData(params->musicListParam());
  myView->Refresh(params->myParam());
  infoView->Refresh(params->infoParam());
}

void MusicBattlePopup::ShowAgain() {
  ShowPopupBase();
  // Balances may have changed while the popup was hidden. The inner views are not refreshed by
  // this method.
  RefreshTop();
}
void MusicBattlePopup::RefreshTop() {
  auto params = GetParam<Params>();
  if (params && params->callbackRefreshTop) params->callbackRefreshTop(this);
}

void MusicBattlePopup::eachFrame() {
  using namespace std::chrono_literals;
  Super::eachFrame();
  auto now = TimeControl::CurrentTime();
  // Runs each frame but does its work about ten times a second at most, which is enough for a
  // clock that shows seconds.
  if (now - lastTime_ <= 100ms) return;
  lastTime_ = now;
  bool isFull = UserControl::Headphone() >= UserControl::MaxRechagableHeadphone;
  RemainingTimeBase->setActive(!isFull);
  if (isFull) return;
  // Minutes are not wrapped into hours: 3725 seconds show as 62:05.
  auto all = std::chrono::duration_cast<std::chrono::seconds>(UserControl::HeadphoneRemainingTime()).count();
  hdRemainingTime->text = fmt::format("{:02}:{:02}", all / 60, all % 60);
}

void MusicBattlePopup::RefreshHeadPhone(int32_t value, int32_t maxValue) {
  headphone->text = Capped(value, maxValue);
  // Goes by the wallet, not by the value passed in. It uses the same test as eachFrame, so the
  // label for full and the remaining time take turns.
  headphoneMax->object()->setActive(UserControl::Headphone() >= UserControl::MaxRechagableHeadphone);
}
void MusicBattlePopup::RefreshRhythmPoint(int32_t value, int32_t maxValue) {
  rhythmPoint->text = Capped(value, maxValue);
}
void MusicBattlePopup::RefreshDiamond(int32_t value, int32_t maxValue) { diamond->text = Capped(value, maxValue); }

void MusicBattlePopup::SetInfoView(MusicBattleInfoView::ViewState state) {
  // There are two tabs, so whatever is not My shows the songs. The ranking is not touched.
  bool isMine = state == MusicBattleInfoView::ViewState::My;
  myView->object()->setActive(isMine);
  musicListView->object()->setActive(!isMine);
  infoView->RefreshButton(state);
}

void MusicBattlePopup::OnBack() {
  auto params = GetParam<Params>();
  // Called before the base handles the step back. The close button in OnClickOverride does the
  // same, so both ways out tell the opener.
  if (params && params->lobbyOpenCallback) params->lobbyOpenCallback(this);
  Super::OnBack();
}
bool MusicBattlePopup::OnClickOverride(Ref<Object> what) {
  auto params = GetParam<Params>();
  if (what == btnX.gameObject && params && params->lobbyOpenCallback) params->lobbyOpenCallback(this);
  return Super::OnClickOverride(what);
}

void MusicBattlePopup::SwitchPayMore() {
  for (auto& part : {payMoreOpenAreaObj, cancelArea}) part->setActive(isPayOpened_);
}
void MusicBattlePopup::CloseAndTell(EVENT event) {
  // The event goes out first, so a handler still finds the area as it was; it is folded away
  // afterwards.
  DoEvent(event);
  isPayOpened_ = false;
  SwitchPayMore();
}
void MusicBattlePopup::OnHelp() { CloseAndTell(EVENT::Help); }
void MusicBattlePopup::OnHeadphone() { CloseAndTell(EVENT::Headphone); }
void MusicBattlePopup::OnRhythmPoint() { CloseAndTell(EVENT::RhythmPoint); }
void MusicBattlePopup::OnDiamond() { CloseAndTell(EVENT::Diamond); }
void MusicBattlePopup::OnMic() { CloseAndTell(EVENT::Mic); }
void MusicBattlePopup::OnArenaCoin() { CloseAndTell(EVENT::ArenaCoin); }
void MusicBattlePopup::OnQuarvCoin() { CloseAndTell(EVENT::QuarvCoin); }
void MusicBattlePopup::OnPayMore() {
  // The flag turns before the event, so a handler that calls SwitchPayMore draws the new state.
  // The objects are not switched here.
  isPayOpened_ = !isPayOpened_;
  DoEvent(EVENT::PayMore);
}
void MusicBattlePopup::OnMoreCancel() {
  isPayOpened_ = !isPayOpened_;
  DoEvent(EVENT::MoreCancel);
}
