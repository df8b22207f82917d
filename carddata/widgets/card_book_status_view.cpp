#include "carddata/widgets/card_book_status_view.h"

#include "app/ports/settings.h"

COMPONENT(CardBookStatusView)

void CardBookStatusView::Refresh(const Param& p) {
  if (!grade) return;
  grade->sprite = gradeSprites->GetSprite(p.grade);
  bool hasLevel = p.isRGrade && !p.isMaxLevel;
  if (maxLevel) maxLevel->setActive(p.isRGrade && p.isMaxLevel);
  if (level) {
    level->object()->setActive(hasLevel);
    if (hasLevel) level->SetValue(uint32_t(p.level));
    level->object()->setAnchoredPosition(p.level > 9 ? Vec2() : unitsPlacePosition);
  }
  bool isGleaming = p.isRGrade && p.useEffect && !Ports::Setting_IsLowQuality();
  for (auto& effect : effectList) effect->setActive(isGleaming);
  if (gauge && gaugeSprites) gauge->sprite = gaugeSprites->GetSprite(p.grade);
  SetGauge(p.gauge);
}

void CardBookStatusView::SetGauge(float share) {
  if (!gauge) return;
  gauge->fillAmount = share;
  for (auto& end : {tailStart, tailEnd})
    if (end) end->setActive(0 < share && share < 1);
  if (tailEnd) tailEnd->setLocalRotation(Quat::degrees({0, 0, (gauge->fillReverse ? 360 : -360) * double(share)}));
}
