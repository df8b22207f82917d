#include "music/screens/release_view.h"

COMPONENT(ReleaseView)

void ReleaseView::Refresh(const Params& p) {
  title->text = p.title;
  nothing->text = p.nothingText;
  nothing->object()->setActive(!p.isRelease);
  releaseTexts->setActive(p.isRelease);
  releaseTitle->text = p.releaseTitle;
  releaseDate->text = p.releaseDate;
  bonusText->text = p.bonusText;
  bonusPeriod->text = p.bonusPeriod;
}
