#pragma once
#include "app/viewdata/params.h"
#include "content/loading/www_file.h"
#include "engine/video.h"
#include "themes/theme_card_item.h"
#include "ui/sprites.h"
#include "ui/view.h"

// A card of a live theme as every screen draws it. ViewControl makes the records; the parts come with the layout, and
// those that are missing are skipped.
class LiveThemeCardView : public View {
 public:
  using Params = LiveThemeCardViewParams;

  Vec2 FrameLarge{302, 422}, NonframeLarge{280, 400}, FrameSmall{116, 156}, NonframeSmall{96, 132};
  Shared<Texture> nonPhotoTexture;  // in place of what can't be had
  Ref<RawImage> photo, signature;
  Shared<Sprite> frameTexture, nonFrameTexture;  // around an owned card, and around a missing one
  Ref<Image> frame;

  void Hide() override;  // its parts; the card stays where it is
  void whenDestroyed() override;
  FIELDS(LiveThemeCardView, View, FrameLarge, NonframeLarge, FrameSmall, NonframeSmall, nonPhotoTexture, photo,
         signature, frameTexture, nonFrameTexture, frame)

 protected:
  void Draw(const Params&);
  // What still loads when the card gets another record doesn't show any more.
  void Load(Ref<RawImage> part, const Shared<DownloadPath>&, Shared<Texture> otherwise = nullptr);

 private:
  std::vector<Shared<WWWFile::Result>> loads_;
};

class LiveThemeCardSmallView : public LiveThemeCardView {
 public:
  using Params = LiveThemeCardSmallViewParams;
  enum class MARK_INDEX : int32_t { Equip, Material, New, Lock };

  Ref<SpritesComponent> markSprites;  // by MARK_INDEX
  Ref<Image> mark;

  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(LiveThemeCardSmallView, LiveThemeCardView, markSprites, mark)
};

// The artist stands before the theme's video. A new one opens unseen, while the old one still plays.
class LiveThemeCardLargeView : public LiveThemeCardView {
 public:
  using Params = LiveThemeCardLargeViewParams;

  Ref<Object> artistNameBackground;
  Ref<RawImage> artistName, video;  // the latter shows what a player plays
  Ref<VideoPlayer> videoMediaPlayerA, videoMediaPlayerB;

  // `videoLoaded` is called once: when the card's video shows, or can't be had. Never for a record without one.
  using View::Refresh;
  void Refresh(const Params&, std::function<void()> videoLoaded = {});
  Ref<VideoPlayer> PlayingPlayer() const;
  Ref<VideoPlayer> LoadingPlayer() const { return loadingPlayer_; }

  void Hide() override;
  void whenCreated() override;
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
  FIELDS(LiveThemeCardLargeView, LiveThemeCardView, artistNameBackground, artistName, video, videoMediaPlayerA,
         videoMediaPlayerB)

 private:
  Ref<VideoPlayer> loadingPlayer_;
  std::function<void()> videoLoaded_;

  void ShowArtistName(bool);
  void SwapPlayers();
  void TellVideoLoaded();
};

// Whether the player owns a card's sound, or its video.
class LiveThemeItemStateView : public View {
 public:
  Ref<Object> objects, onObject, offObject;  // all of it; owned; not yet

  using View::Refresh;
  void Refresh(LiveThemeItemState);
  FIELDS(LiveThemeItemStateView, View, objects, onObject, offObject)
};
