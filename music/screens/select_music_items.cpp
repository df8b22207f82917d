#include "music/screens/select_music_items.h"

#include "app/ports/settings.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "wallet/player_choices.h"

COMPONENT(ChosenCover)
COMPONENT(SelectMusicItemView)
COMPONENT(SelectMusicFoldingView)
COMPONENT(SelectMusicStarItemView)

namespace {

constexpr double usual = 1, chosen = 1.25, growth = 0.2;
enum HeartClip { Liked, NotAnyMore };

void SetActive(const Ref<Object>& part, bool isActive) {
  if (part) part->setActive(isActive);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

// With the favourites alone in the list, the list itself changes in place of the heart.
void PlayHeart(const Ref<Animation>& heart, bool isFavorite) {
  if (!heart || LoginControl::IsFavoriteSort()) return;
  heart->clip = heart->clips.at(isFavorite ? Liked : NotAnyMore);
  EngineExtension::ForcePlay(heart, true);
}

}  // namespace

void ChosenCover::Choose(bool isChosen, bool isAtOnce) {
  if (isChosen == isChosen_ && !isAtOnce) return;
  isChosen_ = isChosen;
  SetActive(glow, isChosen);
  stop(growing_);
  double from = base->localScale().x, to = isChosen ? chosen : usual;
  auto grow = [base = base, from, to](double part) {
    double size = from + (to - from) * part;
    if (base) base->setLocalScale({float(size), float(size), 1});
  };
  if (isAtOnce)
    grow(1);
  else
    growing_ = startTask(tween(growth, Ease::Out, grow));
}

// --- A song

void SelectMusicItemView::Refresh(const Params& p) {
  Choose(p.isSelected, musicCode_ != p.musicCode);
  if (challengeX) challengeX->setInteractable(p.isSelected);

  enum {
    Mission,
    Challenge,
    Locked,
    Usual
  } look = p.isMission                             ? Mission
           : p.isChallenge && p.challengeCount > 0 ? Challenge
           : p.isLocked                            ? Locked
                                                   : Usual;
  SetActive(missionBase, look == Mission);
  SetActive(challengeBase, look == Challenge);
  SetActive(lockBase, look == Locked);
  SetActive(album->object(), look != Locked);
  if (look == Locked) {
    WWWManaged::SetCdnTexture(lockAlbum, p.itemParams.albumPath, nullptr, {}, false);
    SetText(lockName, p.itemParams.musicName);
  } else {
    album->Refresh(p.itemParams, look != Usual);
  }
  if (look == Challenge) {
    for (size_t i = 0; i < challengeCounts.size(); i++) SetActive(challengeCounts[i], int32_t(i) < p.challengeCount);
    SetText(challengeScoreText, StringExtension::ToCommaSeparatedStringI(p.challengeScore, 3));
  }

  SetActive(detailBtnNormal, !p.isContentsOn);
  SetActive(detailBtnMusicContent, p.isContentsOn);
  SetActive(collectComplete, p.isContentsAllCollect);
  SetActive(anniversary, p.isAnniversary);
  SetActive(anniversaryAnim, !Ports::Setting_IsLowQuality());
  SetActive(newlockBase, !p.isPriorCleared);

  musicCode_ = p.musicCode;
  callback_ = p.callbackEvent;
  isFavorite_ = p.isFavorite;
  SetActive(favoriteObj, isFavorite_);
  SetActive(favoriteOnObj, false);
  SetText(playedCountText, StringExtension::ToCommaSeparatedStringI(p.playCount, 3));
}

void SelectMusicItemView::Tell(EVENT event) const {
  auto callback = callback_;  // the list may be built anew in it
  if (callback) callback(event, event == EVENT::GiveUpChallenge ? int16_t(0) : musicCode_);
}

void SelectMusicItemView::OnFavorite() {
  isFavorite_ = !isFavorite_;
  SetActive(favoriteObj, isFavorite_);
  SetActive(favoriteOnObj, isFavorite_);
  PlayHeart(animHeart, isFavorite_);
  Tell(isFavorite_ ? EVENT::FavoriteON : EVENT::FavoriteOFF);
}
void SelectMusicItemView::OnGiveUpChallenge() { Tell(EVENT::GiveUpChallenge); }
void SelectMusicItemView::OnAnniversary() { Tell(EVENT::Anniversary); }
void SelectMusicItemView::OnInfo() { Tell(EVENT::Info); }

// --- A folder

void SelectMusicFoldingView::Refresh(const Param& p) {
  SetActive(opened, p.isOpened);
  SetActive(locked, !p.emblemPath);
  SetActive(emblem->object(), bool(p.emblemPath));
  if (p.emblemPath) WWWManaged::SetCdnTexture(emblem, p.emblemPath, nullptr, {}, false);
  if (size_t(p.difficult) < starSprites.size()) star->sprite = starSprites[size_t(p.difficult)].sprite;
  SetText(starCount, p.starCount);
  SetText(groupName, p.groupName);
  SetText(playListHeader, p.playListHeader);
  SetText(playCount, StringExtension::ToCommaSeparatedStringI(p.playCount, 3));
  SetText(allSuperPerfectCount, p.allSuperPerfectStarCount);

  groupCode_ = p.groupCode;
  callback_ = p.callbackEvent;
  isFavorite_ = p.isFavorite;
  SetActive(favorite, bool(p.emblemPath));  // nobody likes locked songs as such
  SetActive(favoriteObj, isFavorite_);
}

void SelectMusicFoldingView::OnFavorite() {
  isFavorite_ = !isFavorite_;
  SetActive(favoriteObj, isFavorite_);
  PlayHeart(animHeart, isFavorite_);
  auto callback = callback_;
  if (callback) callback(isFavorite_ ? EVENT::FavoriteON : EVENT::FavoriteOFF, groupCode_);
}

// --- A day of the league

void SelectMusicStarItemView::Refresh(const Params& p) {
  Choose(p.isSelected, itemIndex_ != p.itemIndex);
  itemIndex_ = p.itemIndex;
  bool isToCome = p.dayInterval >= 1;
  SetActive(openObj->object(), !isToCome);
  SetActive(lockObj->object(), isToCome);
  if (isToCome)
    lockObj->Refresh({.day = p.itemIndex + 1, .addScore = p.itemParams.addScore});
  else
    openObj->Refresh(p.itemParams);
  SetActive(mark, p.isShowNewMark && !isToCome && !p.isSelected);
}
