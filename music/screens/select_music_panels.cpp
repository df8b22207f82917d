#include "music/screens/select_music_panels.h"

#include "foundation/string.h"
#include "wallet/special_user_control.h"

COMPONENT(SelectMusicInfoView)
COMPONENT(SelectMusicRecordView)
COMPONENT(SelectMusicScoreView)

void SelectMusicInfoView::Refresh(const std::optional<Params>& p) {
  button->setInteractable(p.has_value());
  cardListBase->setActive(p.has_value());
  barBase->setActive(p.has_value());
  if (!p) return;
  size_t count = std::min(p->cardParams.size(), cardList.size());
  float interval = count > 6 ? cardArea / float(count - 1) : cardInterval;
  for (size_t i = 0; i < cardList.size(); i++) {
    auto place = cardList[i]->object()->parent();
    place->setActive(i < count);
    if (i >= count) continue;
    place->setAnchoredPosition({interval * float(i), place->anchoredPosition().y});
    cardList[i]->Refresh(p->cardParams[i]);
  }
  grade->text = p->isGrade ? "+" + StringExtension::ToCommaSeparatedStringI(p->gradeBonusValue, 3) : "-";
  theme->text = p->themeText.empty() ? "-" : p->themeText;
}

void SelectMusicRecordView::Refresh(const Params& p) {
  profile->UpdateFace(p.profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(p.nickname, p.specialUserCode), true, 140);
  bool hasScore = p.score > 0 || p.noRecord.empty();
  score->object()->setActive(hasScore);
  noRecord->object()->setActive(!hasScore);
  score->text = StringExtension::ToCommaSeparatedStringI(p.score, 3);
  noRecord->text = p.noRecord;
}

void SelectMusicScoreView::Refresh(const Params& p) {
  normal->setActive(p.isShow);
  clear->setActive(p.isShow && p.isClear);
  score->text = p.qualifyingScore;
}
