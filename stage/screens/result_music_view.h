#pragma once
#include "music/album_views.h"
#include "ui/ui_cache.h"

// The song of the result screen, and the stars that the play has won: they spring up one by one.
class ResultMusicView : public View, public IWaitable {
 public:
  static constexpr int32_t AllSuperPerfect = 3;  // in place of a difficulty
  struct Params {
    AlbumItemViewParams musicParam;
    int32_t starCount = 0, difficult = 0;
    bool rehealsal = false;  // wins no stars
  };

  using View::Refresh;
  void Refresh(const Params&);
  void StartAnim(int32_t starCount, bool isRehearsal);
  void SkipAnim();  // all stars are there
  bool IsAnimated() const;
  bool IsDone() const override { return !hasCover_ || album->IsDone(); }
  Ref<Object> GetStarTrans(int32_t index) const;  // null: there is no such star
  int32_t StarCount() const { return int32_t(stars.size()); }

  Ref<AlbumItemView> album;
  Ref<Object> starPlaces;  // where stars can be won
  UICache starAniBase;
  std::vector<Shared<Clip>> starAniClips;  // for one, two and three stars
  std::vector<Ref<Image>> stars;
  std::vector<SpriteCache> starSprites;          // by difficulty
  std::vector<Ref<Object>> difficultTags;        // by difficulty: one is shown
  Ref<Object> rehearsalMode, allSuperPerfectFx;  // shown for such a play
  std::string starAniName = "result_star_";      // the clips' names, without their numbers

  FIELDS(ResultMusicView, View, album, starPlaces, starAniBase, starAniClips, stars, starSprites, difficultTags,
         rehearsalMode, allSuperPerfectFx, starAniName)

 private:
  std::string aniName_;  // of the clip that plays
  bool hasCover_ = false;
};
