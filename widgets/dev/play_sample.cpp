/*
 * Draws an endless play from the clock alone. A note's number gives its due time, lane and sprite,
 * so no note is stored between frames. Each frame opens an update on the sorter and both batches,
 * enters the lane strips and the notes with their order numbers, and closes the batches with the
 * order that the sorter returns. Score, combo, gauges and the finger's mark follow from the same
 * clock and the touches.
 */
#include "ui/managed_component.h"
#include "widgets/displays/ui_frame_animation_gauge.h"
#include "widgets/displays/ui_gauge_normalized_action.h"
#include "widgets/displays/ui_number.h"
#include "widgets/ui_batch_poly_sprite.h"
#include "widgets/ui_batch_sprite_sorter.h"
#include "widgets/ui_sprite.h"
#include "widgets/widget_position.h"

namespace {

// A play without a song: notes fall in 13 lanes for ever. ./play --scene dev/widgets
class PlaySample : public ManagedComponent {
 public:
  Ref<UIBatchSprite> notes;
  Ref<UIBatchPolySprite> lines;
  Ref<UIBatchSpriteSorter> sorter;
  Ref<UISprite> touch;  // lies under the finger
  Ref<UINumber> score, combo;
  Ref<UIFrameAnimationGauge> life, fever;
  int notesInView = 200;
  float secondsInView = 4;  // from the top of the track to its target bar

  void whenCreated() override {
    Super::whenCreated();
    WidgetPosition::Setup(1136, 640);
  }

  void eachFrame() override {
    Super::eachFrame();
    sorter->BeginUpdate();
    notes->BeginUpdate();
    lines->BeginUpdate();
    DrawTrack();
    // Seconds between two notes: 4 seconds in view with 200 notes make 0.02.
    double interval = secondsInView / notesInView;
    // The first note that hasn't reached the bar. At 10.01 seconds it is number 501; note 601, due
    // at about 12.02, is then almost halfway down.
    auto next = int64_t(std::ceil(Time::now() / interval));
    for (int64_t id = next; id < next + notesInView; ++id)
      DrawNote(id, 1 - (double(id) * interval - Time::now()) / secondsInView);
    // Comes after everything is drawn, since both batches need the finished order to end their
    // update.
    auto& order = sorter->UpdateRenderingOrder();
    lines->EndUpdate(order);
    notes->EndUpdate(order);
    sorter->EndUpdate();
    Count(next);
    FollowFinger();
  }

  void whenDestroyed() override {
    // The time scale outlives this scene: left while paused, it would stop the next one.
    Time::setScale(1);
    Super::whenDestroyed();
  }

  void OnPause() { Time::setScale(Time::scale() == 0 ? 1 : 0); }
  void OnSkin() {  // a picture with the same notes in other colours
    bool isNight = notes->Atlas->name == "notes_night";
    auto atlas = Resources::load<UIAtlas>(isNight ? "widgets/notes" : "widgets/notes_night");
    // The sprite numbers stay the same with either atlas, so each must mean a matching picture in
    // both.
    notes->ChangeAtlas(atlas);
    lines->ChangeAtlas(atlas);
    sorter->SetAtlas(atlas);
  }
  FIELDS(PlaySample, ManagedComponent, notes, lines, sorter, touch, score, combo, life, fever, notesInView,
         secondsInView, OnPause, OnSkin)

 private:
  // Two separate numberings: these go to `notes`, the next ones to `lines`, and both begin at 0.
  enum Sprite { Tap, Flick, Bonus, Long };
  enum LineSprite { LongLine, Lane };
  // A long note lasts 28 notes and one begins every 10, so at most three are held at once and ten
  // lanes stay free.
  static constexpr int lanes = 13, longEvery = 10, longLasts = 28;  // notes

  // A place on the track: 0 is its far end, 1 the target bar.
  struct Place {
    Vec2 point;
    double scale;
  };
  // Position and size grow with the same power of `along`, so a note speeds up as it comes near.
  // At 0 all lanes meet in one point; at 1 they are 78 apart, with lane 6 in the middle.
  static Place OnTrack(double lane, double along) {
    constexpr double top = 330, bottom = -215, laneWidth = 78, acceleration = 2.2;
    // The end of a long note may lie before the far end, and a negative base with this exponent
    // would give no number.
    double near = std::pow(std::max(along, 0.0), acceleration);
    return {
        {(lane - (lanes - 1) / 2.0) * laneWidth * near, top + (bottom - top) * near},
        near
    };
  }
  static bool IsLong(int64_t id) { return id % longEvery == 0; }
  static int LaneOf(int64_t id) {
    // Steps of 5 through 13 lanes repeat only after 13 long notes, so those held together never
    // share a lane.
    if (IsLong(id)) return int(id / longEvery * 5 % lanes);
    auto isHeld = [&](int lane) {  // by a long note, and then nothing else comes there
      // Goes back over the long notes still held at `id`. The recursion ends at once, because
      // `held` is a multiple of `longEvery`.
      for (int64_t held = id / longEvery * longEvery; held >= 0 && held + longLasts >= id; held -= longEvery)
        if (LaneOf(held) == lane) return true;
      return false;
    };
    int lane = int(id * 7919 % 104'729 % lanes);
    while (isHeld(lane)) lane = (lane + 6) % lanes;
    return lane;
  }

  // From one place to another, as wide as the lane is there.
  void DrawStrip(int32_t order, int32_t sprite, Place from, Place to, double width, Color32 color) {
    if (!lines->IsAvailablePool()) return;
    auto& entry = lines->RenderSprite(order);
    auto corner = [&](const Place& p, double side) {
      return Vec2f{float(p.point.x + side * width / 2 * p.scale), float(p.point.y)};
    };
    // The corners go far right, near right, near left, far left when `from` is the near end; the
    // texture corners below keep the same order.
    entry.pos[0] = corner(to, 1);
    entry.pos[1] = corner(from, 1);
    entry.pos[2] = corner(from, -1);
    entry.pos[3] = corner(to, -1);
    entry.start = 0;
    entry.count = 1;
    entry.color = color;
    // The corners and the colour change in each frame, the texture corners only with the sprite.
    if (entry.sprIdx == sprite) return;
    entry.sprIdx = sprite;
    Rect uv = lines->GetSpriteUV(sprite);
    auto left = float(uv.xMin()), right = float(uv.xMax()), low = float(uv.yMin()), high = float(uv.yMax());
    entry.uv = {
        // the pictures lie on their side: their left end is the near one
        {right, low },
        {left,  low },
        {left,  high},
        {right, high}
    };
  }

  void DrawTrack() {
    for (int lane = 0; lane < lanes; ++lane)
      DrawStrip(lane, Lane, OnTrack(lane, 1.3), OnTrack(lane, 0.2), 74, {90, 140, 255, uint8_t(lane % 2 ? 50 : 80)});
  }

  void DrawNote(int64_t id, double along) {
    int lane = LaneOf(id);
    auto place = OnTrack(lane, along);
    if (IsLong(id)) {
      // The strip reaches back by 28 of 200 notes, which is 0.14 of the track.
      auto end = OnTrack(lane, along - double(longLasts) / notesInView);
      DrawStrip(int32_t(10'000'000 - id * 100), LongLine, place, end, 44, {255, 255, 255, 200});
    }
    if (!notes->IsAvailablePool()) return;
    // The order of the tests decides: note 51 fits both Bonus and Flick and becomes Bonus.
    int sprite = IsLong(id) ? Long : id % 16 == 3 ? Bonus : id % 5 == 1 ? Flick : Tap;
    auto& entry = notes->RenderSprite(int32_t(20'000'000 - id * 100));
    entry.UpdatePosition(place.point, Vec2{76, 26} * place.scale, notes->SpriteDefaultPivot);
    if (entry.sprIdx != sprite) entry.UpdateUV(*notes, sprite);
  }

  void Count(int64_t hits) {
    score->SetValue(uint32_t(hits * 1'250 + std::fmod(Time::now(), 1) * 1'000));
    combo->SetValue(uint32_t(hits % 2'000));
    fever->SetValue(std::fmod(Time::now() / 8, 1));
    auto move = life->object()->get<UIGaugeNormalizedAction>();
    // A new goal is set only when the last move has ended, so life swings between 0.9 and 0.3.
    if (!move->IsAction()) move->Play(move->Value() < 0.5 ? 0.9 : 0.3, Time::now());
    move->Update(Time::now());
    life->SetValue(move->Value());
  }

  // Only the first touch counts. Without one the mark turns transparent and stays where it was.
  void FollowFinger() {
    auto& touches = Input::touches();
    touch->SetAlpha(touches.empty() ? 0 : 1);
    if (touches.empty()) return;
    Vec2 place = WidgetPosition::TouchPosToWidgetLocalPos(touches[0].position);
    touch->object()->setLocalPosition({place.x, place.y, touch->object()->localPosition().z});
  }
};
COMPONENT(PlaySample)

}  // namespace
