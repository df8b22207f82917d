#include "stage/screens/result_music_view.h"

#include "ui/ui_extension.h"

COMPONENT(ResultMusicView)

void ResultMusicView::Refresh(const Params& params) {
  album->Refresh(params.musicParam, false);
  hasCover_ = params.musicParam.albumPath != nullptr;
  if (album->starBase) album->starBase->setActive(false);  // the stars of the record: here stand those of the play
  starAniBase.gameObject->setActive(false);
  rehearsalMode->setActive(params.rehealsal);
  starPlaces->setActive(!params.rehealsal);
  if (!params.rehealsal && params.starCount > 0 && params.starCount <= int32_t(starAniClips.size()))
    starAniBase.ChangeAnimByClip(starAniClips[size_t(params.starCount - 1)]);

  for (auto& star : stars) UIExtension::TrySetSprite(star, starSprites.at(size_t(params.difficult)));
  for (size_t i = 0; i < difficultTags.size(); ++i) difficultTags[i]->setActive(int32_t(i) == params.difficult);
  allSuperPerfectFx->setActive(params.difficult == AllSuperPerfect);
}

void ResultMusicView::StartAnim(int32_t starCount, bool isRehearsal) {
  if (starCount < 1 || isRehearsal || starAniName.empty()) return;
  starAniBase.gameObject->setActive(true);
  aniName_ = starAniName + std::to_string(starCount - 1);
  EngineExtension::ForcePlay(starAniBase.animation, true);
  starAniBase.animation->sample();  // no star shows before its turn
}

void ResultMusicView::SkipAnim() {
  if (auto state = starAniBase.animation->state(aniName_)) state->time = state->clip->length;
}

bool ResultMusicView::IsAnimated() const {
  return starAniBase.gameObject->activeInHierarchy() && starAniBase.animation->isPlaying();
}

Ref<Object> ResultMusicView::GetStarTrans(int32_t index) const {
  return index >= 0 && index < StarCount() ? stars[size_t(index)]->object() : nullptr;
}
