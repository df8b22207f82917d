/*
 * Fills and animates the screen on which two players are shown before a battle. Refresh copies
 * ready-made texts into labels and spreads the cards over a fixed set of slots, in one row or two.
 * A caller can then start the slide-in on both sides at once and poll until it has ended and the
 * card pictures are in.
 */
#include "battle/screens/loading_view.h"

#include "wallet/special_user_control.h"

COMPONENT(MusicBattleLoadingUserInfoView)
COMPONENT(MusicBattleLoadingView)

void MusicBattleLoadingUserInfoView::Refresh(const Params& p) {
  profile->UpdateFace(p.profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(p.nickname, p.specialUserCode));
  rank->text = p.rank;
  rankPercentage->text = p.rankPercentage;
  winText->text = p.winText;
  winCount->text = p.winCount;
  drawText->text = p.drawText;
  drawCount->text = p.drawCount;
  loseText->text = p.loseText;
  loseCount->text = p.loseCount;
  cardTitleText->text = p.cardTitleText;

  // Larger groups stand in two rows, in turn above and below. Else the upper one has the room of both.
  bool hasTwoRows = p.cardList.size() > cardListTop.size();
  cardListBottomObj->setActive(hasTwoRows);
  // Half the cards, rounded up, so a single row folds into two lines at most: 8 cards give 4
  // columns, while 2 cards still give 3.
  size_t columns = hasTwoRows ? cardListTop.size() : std::max<size_t>((p.cardList.size() + 1) / 2, 3);
  cardListTopObj->get<LayoutGroup>()->columns = int(columns);
  double size = hasTwoRows ? 1 : 1.28;
  cardListTopObj->setLocalScale({size, size, 1});
  for (auto* row : {&cardListTop, &cardListBottom})
    for (size_t i = 0; i < row->size(); ++i) {
      // With two rows the top slots take cards 0, 2, 4 and the bottom ones 1, 3, 5. With one row
      // the slot index is the card index.
      size_t place = hasTwoRows ? 2 * i + (row == &cardListBottom ? 1 : 0) : i;
      bool isUsed = place < p.cardList.size() && (hasTwoRows || row == &cardListTop);
      (*row)[i]->object()->parent()->setActive(isUsed);
      if (isUsed) (*row)[i]->Refresh(p.cardList[place]);
    }
}

void MusicBattleLoadingUserInfoView::SetProgressSlider(float value) {
  progressSlider->set(value);
  // The cast drops the fraction, so 0.999 still reads 99%.
  progressValue->text = fmt::format("{}%", int32_t(value * 100));
}

bool MusicBattleLoadingUserInfoView::CheckCardVisible() const {
  // Refresh leaves spare slots inactive. They count as shown, since a picture that nobody asked
  // for could hold up the wait.
  auto isShown = [](auto& card) { return !card->object()->activeInHierarchy() || card->photo->enabled(); };
  return std::ranges::all_of(cardListTop, isShown) && std::ranges::all_of(cardListBottom, isShown);
}

void MusicBattleLoadingView::PlayAnimation_CardListSlideIn() {
  for (auto& side : {myInfo, enemyInfo}) {
    side->cardSlideInAnim->object()->setActive(true);
    side->cardSlideInAnim->rewind();
    side->cardSlideInAnim->play();
  }
}
bool MusicBattleLoadingView::IsPlayingAnimation_CardListSlideIn() const {
  return myInfo->cardSlideInAnim->isPlaying() || enemyInfo->cardSlideInAnim->isPlaying();
}
