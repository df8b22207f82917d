#include "music/album_views.h"

#include "app/viewdata/make_params.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "ui/ui_extension.h"

COMPONENT(AlbumItemView)
COMPONENT(AlbumStarItemView)
COMPONENT(AlbumLockView)
COMPONENT(MyRecordAlbumItemView)

namespace {

void SetActive(const Ref<Object>& part, bool isActive) {
  if (part) part->setActive(isActive);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}
void SetTitle(const Ref<FlowTitle>& title, const std::string& text) {
  if (title) title->SetText(text);
}

void SetSprite(const Ref<Image>& image, const std::vector<SpriteCache>& sprites, int32_t index) {
  if (image && index >= 0 && size_t(index) < sprites.size()) image->sprite = sprites[size_t(index)].sprite;
}

void ShowStars(const std::vector<Ref<Image>>& stars, const std::vector<SpriteCache>& sprites, int32_t count,
               int32_t difficult) {
  for (size_t i = 0; i < stars.size(); i++) {
    bool isShown = int32_t(i) < count;
    if (isShown) SetSprite(stars[i], sprites, difficult);
    SetActive(stars[i]->object(), isShown);
  }
}

template <class View, class Params>
void ShowAlbum(View& view, const Params& params) {
  if (view.album) WWWManaged::SetCdnTexture(view.album, params.albumPath, nullptr, {}, false);
  if (view.fill) view.fill->color = params.bgColor;
  SetTitle(view.musicName, params.musicName);
  if (view.musicName) view.musicName->SetColor(params.fontColor);
  SetText(view.groupName, params.groupName);
  if (view.groupName) view.groupName->color = params.fontColor;
}

float AlphaOf(const Ref<RawImage>& album) { return album ? album->color.a : 1; }
void SetAlpha(const Ref<RawImage>& album, float alpha) {
  if (album) album->color.a = alpha;
}
bool IsLoaded(const View& view, const Ref<RawImage>& album) {
  return !view.object()->activeInHierarchy() || !album || album->enabled();
}

std::string BonusText(int32_t percent) { return fmt::format("+{}<size=14><b> %</b></size>", percent); }

void Restart(const Ref<Animation>& animation) { EngineExtension::ForcePlay(animation, true); }
void Stop(const Ref<Animation>& animation) { EngineExtension::ForceStop(animation, false); }

}  // namespace

// --- A song

void AlbumItemView::Refresh(const Params& params, bool isHideStars) {
  ShowAlbum(*this, params);
  SetActive(starBase, !isHideStars);
  if (isHideStars || !params.isCleared)
    HideStars();
  else
    UpdateStar(params.starCount, params.difficult);
}
void AlbumItemView::UpdateStar(int32_t starCount, int32_t difficult) {
  ShowStars(stars, starSprites, starCount, difficult);
}
void AlbumItemView::HideStars() { UpdateStar(0, 0); }
AlbumItemView::Params& AlbumItemView::GetParam() { return params_ = {}; }
float AlbumItemView::AlbumAlpha() const { return AlphaOf(album); }
void AlbumItemView::SetAlbumAlpha(float alpha) { SetAlpha(album, alpha); }
bool AlbumItemView::IsDone() const { return IsLoaded(*this, album); }

void MyRecordAlbumItemView::Refresh(const AlbumItemViewParams& params, bool isHideStars) {
  SetTitle(musicName, params.musicName);
  SetTitle(groupName, params.groupName);
  SetActive(starBase, !isHideStars);
  ShowStars(stars, starSprites, isHideStars || !params.isCleared ? 0 : params.starCount, params.difficult);
}

// --- Days of the Vimbrel league

void AlbumStarItemView::Refresh(const Params& params) {
  ShowAlbum(*this, params);
  SetText(score, StringExtension::ToCommaSeparatedStringL(params.score, 3));
  if (!tagObject) return;
  bool hasBonus = params.addScore >= 1;
  SetText(addScore, BonusText(params.addScore));
  SetActive(tagObject, hasBonus);
  if (hasBonus) SetSprite(tagImage, tagSprites, params.index);
  hasBonus ? Restart(tagAnimation) : Stop(tagAnimation);
}
AlbumStarItemView::Params& AlbumStarItemView::GetParam() { return params_ = {}; }
float AlbumStarItemView::AlbumAlpha() const { return AlphaOf(album); }
void AlbumStarItemView::SetAlbumAlpha(float alpha) { SetAlpha(album, alpha); }
bool AlbumStarItemView::IsDone() const { return IsLoaded(*this, album); }

void AlbumLockView::Refresh(const Params& params) {
  if (params.day < 1 || params.day > 7) return;
  SetText(dayText, fmt::format("{}DAY", params.day));
  SetSprite(circleImage, circleSprites, params.day - 1);
  SetText(addScore, BonusText(params.addScore));
  SetActive(tagObject, params.addScore >= 1);
  if (params.addScore < 1) {
    Stop(tagAnimation);
    Stop(lightAnimation);
    return;
  }
  SetSprite(tagImage, tagSprites, params.day - 1);
  if (params.day < 6) return;
  if (lightAnimation) lightAnimation->play(params.day == 7 ? "add_score2" : "add_score1");
  Restart(tagAnimation);
}

// --- What they show

namespace {

MusicFacts FactsOf(const Song& song) {
  return {.code = song.Code(),
          .albumPath = song.AlbumImagePath(),
          .AlbumColorBg = song.AlbumColorBg,
          .AlbumColorFont = song.AlbumColorFont,
          .name = song.MusicName(),
          .displayGroupName = song.DisplayGroupName()};
}

}  // namespace

void ViewControl::GetAlbumItemViewData(const Song& song, AlbumItemViewParams& params) {
  GetAlbumItemViewData(FactsOf(song), params);
}
void ViewControl::GetAlbumStarItemViewData(int32_t index, const Shared<Song>& song, int64_t score, int32_t changeCount,
                                           AlbumStarItemViewParams& params) {
  auto facts = song ? FactsOf(*song) : MusicFacts();
  GetAlbumStarItemViewData(index, song ? &facts : nullptr, score, changeCount, params);
}
