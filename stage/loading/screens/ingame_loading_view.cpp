#include "stage/loading/screens/ingame_loading_view.h"

#include "app/texts/locale.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "stage/missions.h"

COMPONENT(LoadingMusicTop)
COMPONENT(IngameLoadingRecordView)
COMPONENT(IngameLoadingView)

namespace {

std::string Points(int32_t score) { return StringExtension::ToCommaSeparatedStringI(score, 3); }

std::string NameOf(Difficult difficult) {
  switch (difficult) {
    case Difficult::EASY:
      return T(90103001);
    case Difficult::NORMAL:
      return T(90103002);
    case Difficult::HARD:
      return T(90103003);
  }
  return "";
}

// A picture that is laid over its whole parent keeps that size.
bool IsStretched(const Object& object) {
  auto isNear = [](Vec2 a, Vec2 b) { return length(a - b) < 1e-5; };
  return isNear(object.anchorMin(), {0, 0}) && isNear(object.anchorMax(), {1, 1});
}

}  // namespace

void LoadingMusicTop::Refresh(const Song& song, Difficult played) {
  if (emblem) emblem->UpdateEmblem(song.Group ? song.Group->EmblemImagePath() : nullptr, Emblem::DIRECTION::Center);
  if (album) WWWManaged::SetCdnTexture(album, song.AlbumImagePath(), nullptr, {}, !IsStretched(*album->object()));
  if (musicName) musicName->text = song.MusicName();
  if (groupName) groupName->text = song.DisplayGroupName();
  if (difficult) difficult->text = NameOf(played);
}

// --- A record

void IngameLoadingRecordView::whenCreated() {
  Super::whenCreated();
  AddView("rank", profile);
  AddView("rank", card);
}

void IngameLoadingRecordView::Refresh(const Params& p) {
  header->text = p.header;
  profile->UpdateFace(p.profilePath, false);
  nickname->SetNickName(p.nickname);
  bool hasScore = p.score > 0 || p.noRecord.empty();
  score->object()->setActive(hasScore);
  noRecord->object()->setActive(!hasScore);
  (hasScore ? score : noRecord)->text = hasScore ? Points(p.score) : p.noRecord;
  emblem->object()->setActive(p.emblemPath != nullptr);
  emblem->UpdateEmblem(p.emblemPath, Emblem::DIRECTION::Center);
  card->object()->setActive(p.cardParams.photoPath != nullptr);
  card->Refresh(p.cardParams);
}

bool IngameLoadingRecordView::IsDone() const {
  return !IsActivate() || !emblem->IsActivate() || emblem->emblem->enabled();
}

// --- The screen

void IngameLoadingView::whenCreated() {
  Super::whenCreated();
  for (auto& layout : {normalBase, quarvBase, syncBase, hiddenBase})
    if (layout) layout->setActive(false);
  AddView("rank", workdRecord);
  AddView("rank", myRecord);
  loadingGauge->fillAmount = 0;
  HideProgress();
}

void IngameLoadingView::whenDestroyed() {
  if (hidden) hidden->texture = nullptr;
  Super::whenDestroyed();
}

void IngameLoadingView::ShowLayout(const Ref<Object>& shown) {
  for (auto& layout : {normalBase, quarvBase, syncBase, hiddenBase})
    if (layout) layout->setActive(layout == shown);
}

void IngameLoadingView::ShowSyncLayout(bool isTutorial) {
  ShowLayout(syncBase);
  syncTutorial->text = isTutorial ? T(900000080) : "";
  syncCheckYour->text = isTutorial ? "" : T(900000081);
}

void IngameLoadingView::ShowHiddenLayout(const Shared<DownloadPath>& image) {
  ShowLayout(hiddenBase);
  WWWManaged::SetCdnTexture(hidden, image, nullptr, {}, !IsStretched(*hidden->object()));
}

void IngameLoadingView::ShowMission(int32_t value) {
  bool isUnlock = value == GameControl::unlockGoal, isChallenge = !isUnlock && value != GameControl::noGoal;
  bottomBox->setActive(isUnlock || isChallenge);
  for (auto& part : {clearMissionBase, rewardMissionBase}) part->setActive(isUnlock);
  for (auto& part : {clearChallengeBase, rewardChallengeBase}) part->setActive(isChallenge);
  clearHeader->text = T(isUnlock ? 90603008 : 90703009);
  clearMission->text = T(90403006);
  rewardMissionHeader->text = T(90203001);
  clearChallenge->text = Points(value);
  clearChallengeFooter->text = T(90503007);
  rewardChallengeHeader->text = T(90303001);
}

void IngameLoadingView::StartProgress() {
  loadingGauge->fillAmount = 0;
  loadingGauge->object()->parent()->setActive(true);
}
void IngameLoadingView::UpdateProgress(float progress) {
  loadingGauge->fillAmount = std::max(loadingGauge->fillAmount, std::clamp(progress, 0.f, 1.f));
}
void IngameLoadingView::HideProgress() { loadingGauge->object()->parent()->setActive(false); }

bool IngameLoadingView::IsDone() const {
  bool isShown = normalMusicTop && normalMusicTop->object()->activeInHierarchy();
  return !isShown || !normalMusicTop->album || normalMusicTop->album->enabled();
}
