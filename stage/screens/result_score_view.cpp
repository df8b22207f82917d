#include "stage/screens/result_score_view.h"

#include "content/managed.h"
#include "foundation/format.h"
#include "stage/missions.h"
#include "stage/rules/counting_up.h"

COMPONENT(ResultScoreView)

namespace {

void SetActive(const Ref<Label>& label, bool isActive) { label->object()->setActive(isActive); }
void ShowText(const Ref<Label>& label, const std::string& text) {
  label->text = text;
  SetActive(label, true);
}
void ShowOne(const std::vector<Ref<Object>>& objects, size_t shown) {
  for (size_t i = 0; i < objects.size(); ++i) objects[i]->setActive(i == shown);
}
void Count(const Ref<Label>& label, int32_t score, double progress) {
  label->text = Text::Format("{0:N0}", CountedUp(score, progress));
}

}  // namespace

void ResultScoreView::Init(const std::string& basicHeader, const std::string& bonusHeader,
                           const std::string& totalHeader, bool isEnableBonusScore) {
  ShowOne(challengeMissionBGObj, 0);
  for (auto& text : {missionHeader, missionText, noMissionText, missionScoreText}) SetActive(text, false);
  for (auto& part : {collectEvent, rehearsalMode, weeklyBonusObj, cardBookBonusObj})
    if (part) part->setActive(false);

  basicScoreHeader->text = basicHeader;
  bonusScoreHeader->text = bonusHeader;
  totalScoreHeader->text = totalHeader;
  for (auto& score : {basicScoreText, bonusScoreText, totalScoreText}) {
    score->text = "0";
    SetActive(score, false);
  }
  if (!isEnableBonusScore) bonusScoreHeader->object()->parent()->setActive(false);
  stageBase.gameObject->setActive(false);
}

void ResultScoreView::SetMission(const std::string& header, const std::string& text, int32_t value) {
  if (value == GameControl::noGoal) return ShowText(noMissionText, text);
  ShowText(missionHeader, header);
  ShowText(value == GameControl::unlockGoal ? missionText : missionScoreText, text);
}

void ResultScoreView::SetCollectCount(const Shared<DownloadPath>& icon, const std::string& text) {
  collectEvent->setActive(true);
  collectIcon->object()->parent()->setActive(icon != nullptr);  // no event, no empty slot for its picture
  WWWManaged::SetCdnTexture(collectIcon, icon, nullptr, {}, false);
  collectCount->text = text;
}

void ResultScoreView::SetRehearsalMode(const std::string& text, const std::string& progress) {
  rehearsalMode->setActive(true);
  rehearsalProgressText->text = text;
  rehearsalProgressValueText->text = progress;
}
void ResultScoreView::SetRehesalProgress(float max, float progress) {
  rehearsalProgressBar->fillAmount = max * std::min(progress, 1.0f);
}

void ResultScoreView::SetSuccess(StageType type) {
  ShowOne(challengeMissionBGObj, size_t(type));
  ShowOne(challengeMissionTextObj, size_t(type));
  stageBase.AnimationPlayAndShow(true, true);
}

void ResultScoreView::SetBasicScoreActive() { SetActive(basicScoreText, true); }
void ResultScoreView::SetBonusScoreActive() { SetActive(bonusScoreText, true); }
void ResultScoreView::SetTotalScoreActive() { SetActive(totalScoreText, true); }
void ResultScoreView::SetBasicScore(int32_t score, double progress) { Count(basicScoreText, score, progress); }
void ResultScoreView::SetBonusScore(int32_t score, double progress) { Count(bonusScoreText, score, progress); }
void ResultScoreView::SetTotalScore(int32_t score, double progress) { Count(totalScoreText, score, progress); }

void ResultScoreView::whenDestroyed() {
  if (collectIcon) collectIcon->texture = nullptr;
  Super::whenDestroyed();
}
