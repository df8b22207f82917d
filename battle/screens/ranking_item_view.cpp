#include "battle/screens/ranking_item_view.h"

COMPONENT(MusicBattleRankingItemView)

void MusicBattleRankingItemView::Refresh(const Params& p) {
  base.root->setActive(!p.isFirst);
  first.root->setActive(p.isFirst);
  select->setActive(p.isSelect);
  promote->setActive(p.isPromote);

  auto& shown = p.isFirst ? first : base;
  auto medal = size_t(p.rank - 1);
  bool hasMedal = p.rank > 0 && medal < rankSprites.size();
  shown.rankImage->object()->setActive(hasMedal);
  if (hasMedal) shown.rankImage->sprite = rankSprites[medal];
  shown.medal->text = std::to_string(p.rank);
  shown.rankText->text = hasMedal ? "" : std::to_string(p.rank);
  shown.profile->object()->setActive(p.isPlayer);
  shown.profile->UpdateFace(p.profilePath, false);
  shown.nickname->SetNickName(p.nickname);
  shown.win->text = p.win;
  shown.draw->text = p.draw;
  shown.lose->text = p.lose;
  shown.time->text = p.time;
  shown.noneText->text = p.none;
}
