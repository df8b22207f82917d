#pragma once
#include "app/texts/flow_title.h"
#include "app/viewdata/params.h"
#include "music/song.h"
#include "ui/sprites.h"

// Songs as album cells, wherever they are listed. Each part may be missing from a layout.

class AlbumItemView : public View {
 public:
  using Params = AlbumItemViewParams;

  Ref<Graphic> fill;  // the background, in the album's colour
  Ref<RawImage> album;
  Ref<FlowTitle> musicName;
  Ref<Label> groupName;
  Ref<Object> starBase;
  std::vector<Ref<Image>> stars;
  std::vector<SpriteCache> starSprites;  // by difficulty; the last one: all of it was super-perfect

  using View::Refresh;
  void Refresh(const Params&, bool isHideStars);
  void UpdateStar(int32_t starCount, int32_t difficult);
  void HideStars();
  Params& GetParam();  // the view's own record, cleared, so that scrolling makes no new ones

  float AlbumAlpha() const;  // 1 without a picture
  void SetAlbumAlpha(float);
  bool IsDone() const;  // the picture is there, or nobody sees the cell

  FIELDS(AlbumItemView, View, fill, album, musicName, groupName, starBase, stars, starSprites)

 private:
  Params params_;
};

// A day of the Vimbrel league that is open: the song's score, and the day's bonus on a tag.
class AlbumStarItemView : public View {
 public:
  using Params = AlbumStarItemViewParams;

  Ref<Graphic> fill;
  Ref<RawImage> album;
  Ref<FlowTitle> musicName;
  Ref<Label> groupName, score, addScore;
  Ref<Button> changeMusic;
  Ref<Object> tagObject;
  Ref<Image> tagImage;
  std::vector<SpriteCache> tagSprites;  // by day
  Ref<Animation> tagAnimation;

  using View::Refresh;
  void Refresh(const Params&);
  Params& GetParam();

  float AlbumAlpha() const;
  void SetAlbumAlpha(float);
  bool IsDone() const;

  FIELDS(AlbumStarItemView, View, fill, album, musicName, groupName, score, addScore, changeMusic, tagObject, tagImage,
         tagSprites, tagAnimation)

 private:
  Params params_;
};

// A day of the league that is still to come.
class AlbumLockView : public View {
 public:
  struct Params {
    int32_t day = 0;       // 1 to 7
    int32_t addScore = 0;  // its bonus, in percent
  };

  Ref<Image> circleImage, tagImage;
  std::vector<SpriteCache> circleSprites, tagSprites;  // by day
  Ref<Label> dayText, addScore;
  Ref<Object> tagObject;
  Ref<Animation> lightAnimation, tagAnimation;

  using View::Refresh;
  void Refresh(const Params&);  // another day changes nothing

  FIELDS(AlbumLockView, View, circleImage, tagImage, circleSprites, tagSprites, dayText, addScore, tagObject,
         lightAnimation, tagAnimation)
};

// Title and stars without a picture.
class MyRecordAlbumItemView : public View {
 public:
  Ref<FlowTitle> musicName, groupName;
  Ref<Object> starBase;
  std::vector<Ref<Image>> stars;
  std::vector<SpriteCache> starSprites;

  using View::Refresh;
  void Refresh(const AlbumItemViewParams&, bool isHideStars);

  FIELDS(MyRecordAlbumItemView, View, musicName, groupName, starBase, stars, starSprites)
};

namespace ViewControl {  // both fill the record that the row has already

void GetAlbumItemViewData(const Song&, AlbumItemViewParams&);
void GetAlbumStarItemViewData(int32_t index, const Shared<Song>&, int64_t score, int32_t changeCount,
                              AlbumStarItemViewParams&);

}  // namespace ViewControl
