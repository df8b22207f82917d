#include "rhythm/ingame_renderer.h"
#include "rhythm/ingame_view.h"
#include "rhythm/rules/note_distance.h"
#include "rhythm/screens/strip.h"

namespace {

// All quads of the track are drawn in this order. Lines lie under the notes, and later notes under earlier ones.
constexpr int32_t firstNoteOrder = 20'000'000, firstLineOrder = 10'000'000, orderStep = 100;
constexpr int32_t lineStrips = 3;  // a line is drawn so often, each time a bit wider
constexpr Color32 darkGray{51, 51, 51, 64}, clearWhite{255, 255, 255, 51}, white;

constexpr float guideStart = 0.3f, guideLast = 0.8f, guideLength = 0.5f, guideEnd = 1;  // accelerated places

bool IsMissed(const Note& note) {
  bool wasHit = note.IsJudged() && note.Judge != Note::JUDGEMENT::Miss;
  return note.LongInfo && note.LongInfo->IsMiss && !wasHit;
}

Rect Around(Vec2 middle, Vec2 size) { return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}; }

void PoseAt(WidgetUICache& light, double share) {  // of its clip
  auto state = light.DefaultAnimState();
  if (!state) return;
  state->time = share * state->clip->length;
  light.animation->sample();
}

}  // namespace

void IngameRenderer::SetUpTrack() {
  // The index of a sprite is its place in the atlas.
  for (UIBatchSprite* batch : {NoteBatchSprite.get(), static_cast<UIBatchSprite*>(LineBatchPolySprite.get())}) {
    batch->SpriteNames.clear();
    for (auto& sprite : ObjectAtlas->spriteList) batch->SpriteNames.push_back(sprite.name);
    batch->Reset();
  }
  GuideSprite = ObjectAtlas->GetSprite("note_guide 01");
  GuideSpecialSprite = ObjectAtlas->GetSprite("gem_guide 01");

  constexpr std::string_view sideBalls[] = {"Main_side light_EM", "Main_side light_C", "Main_side light_B",
                                            "Main_side light_A",  "Main_side light_S", "Main_side light_R"};
  for (auto name : sideBalls) SideBallSprites.push_back(SideBallAtlas->GetSprite(name));
  for (auto lights : {&Sides, &SideEffs})
    for (auto& light : *lights) light.Show(true);
  for (auto ball : {&SideBallLeft, &SideBallRight}) ball->Sprite.Show(true);

  constexpr double speed = 10;  // a finger leaves its lane dark at once
  for (auto& track : TouchTracks)
    if (auto out = track.animation->state(TouchTrackOut->name)) out->speed = speed;
  ClearTrack();
}

void IngameRenderer::ClearTrack() {
  for (auto lanes : {&NoteCoolbombs, &TouchTracks, &Guides})
    for (auto& lane : *lanes) lane.Show(false);
  for (auto& guide : Guides) guide.widget->SetAlpha(0);
  TargetBarAnimObj.Show(false);
}

// --- Where notes are.

void IngameRenderer::UpdateNotePosition(Note& note, double viewTopTickReal, int32_t viewDuration, double beatPerMinute,
                                        double noteBeatPerMinute, int32_t nowTempoId) {
  auto tempo = [](int32_t id) { return IngameView::Instance ? IngameView::Instance->GetDynamicTempo(id) : nullptr; };
  auto own = nowTempoId == -1 ? nullptr : tempo(note.tempoId);
  double below =
      own ? TicksBelowTop(note, viewTopTickReal, {beatPerMinute, noteBeatPerMinute, *own, tempo(note.tempoId - 1)})
          : TicksBelowTop(note, viewTopTickReal);
  auto& track = *Perspective2dSetting;
  note.Pos01 = float(below / viewDuration);
  double scale = own ? beatPerMinute / noteBeatPerMinute : 1;
  note.PosCali01 = float((below + scale * (note.Tick - note.TickCali)) / viewDuration);
  note.PosAccel01 = float(track.ToAcceleration(note.Pos01));
  note.PosCaliAccel01 = float(track.ToAcceleration(note.PosCali01));
  note.Pos2d = track.SampleTopToBottomCen(note.ChannelId, note.PosAccel01);
  note.PosCali2d = track.SampleTopToBottomCen(note.ChannelId, note.PosCaliAccel01);

  auto sizeOf = [&](Vec3 largest) { return Vec2{largest.x, largest.y} * (double(note.PosAccel01) * noteScale); };
  note.Size2d = sizeOf(NoteScaleMaximum);
  note.RenderSize2d = note.IsLongMiddle() ? sizeOf(LongNoteScaleMaximum) : note.Size2d;
  if (note.SpecialType == Note::SPECIAL_TYPE::Vimbrel) note.RenderSize2d = note.RenderSize2d * 1.1;
  note.Rect2d = Around(note.Pos2d, note.Size2d);

  // Touches follow the sound, not the picture.
  double high = note.IsLongMiddle() ? 2.5 : 2;
  note.TouchSize2d = {NoteScaleMaximum.x * note.PosCaliAccel01 * 1.1, NoteScaleMaximum.y * note.PosCaliAccel01 * high};
  note.TouchRect2d = Around(note.PosCali2d, note.TouchSize2d);
}

Vec2 IngameRenderer::LaneCenter(int32_t lane) const { return Perspective2dSetting->BottomCenPos.at(size_t(lane)); }

// --- Notes and their lines.

int32_t IngameRenderer::SpriteOf(const Note& note, double beat01) const {
  auto frame = int32_t(beat01 * 11.99);  // of the twelve in a beat
  if (note.IsItem()) return SpecialStartIndex[size_t(note.SpecialType)] + int32_t(note.ItemType);
  if (note.IsSpecial()) return SpecialStartIndex[size_t(note.SpecialType)] + frame;
  if (note.IsLongStart()) return FeverFxSelected->LongStartIndex + frame;
  return (note.IsLongNote ? FeverFxSelected->LongNoteIndex : FeverFxSelected->NoteIndex) + frame;
}

void IngameRenderer::RenderNote(const Note& note, double beat01) {
  if (note.Pos01 < NoteCutOut || !NoteBatchSprite->IsAvailablePool()) return;
  constexpr double itemSizes[] = {1.2, 1.5};  // by level
  Vec2 size = note.RenderSize2d * (note.IsItem() ? itemSizes[note.GetItemLevel() - 1] : 1);
  auto& quad = NoteBatchSprite->RenderSprite(firstNoteOrder - note.Id * orderStep);
  quad.UpdatePosition(note.Pos2d, size, NoteBatchSprite->SpriteDefaultPivot);
  if (int32_t sprite = SpriteOf(note, beat01); sprite != quad.sprIdx) quad.UpdateUV(*NoteBatchSprite, sprite);
  quad.color = IsMissed(note) ? darkGray : white;
}

void IngameRenderer::RenderLongLine(const Note& note, const Note& next, double, bool isMissState) {
  if (note.Pos01 < LineCutOut) return;
  constexpr double widthOfNote = 0.4, widening = 1.3;
  Vec2 far = next.IsView ? next.Pos2d : Perspective2dSetting->TopPos, near = note.Pos2d, way = far - near;
  double distance = length(way);
  if (distance == 0) return;
  Vec2 across{way.y / distance / 2, -way.x / distance / 2};
  Vec2 farHalf = across * (next.IsView ? next.Size2d.y * widthOfNote : 1),
       nearHalf = across * (note.Size2d.y * widthOfNote);
  farHalf.x *= noteScale * widening;
  nearHalf.x *= noteScale * widening;
  for (int32_t i = 0; i < lineStrips; ++i) {
    Vec2 wider{double(i), 0};
    RenderStrip(*LineBatchPolySprite, firstLineOrder - note.Id * orderStep + i, FeverFxSelected->LongLineIndex + i,
                {far + farHalf + wider, far - farHalf - wider, near - nearHalf - wider, near + nearHalf + wider},
                isMissState ? darkGray : clearWhite);
  }
}

void IngameRenderer::EndNotes() {
  auto& order = NoteBatchSorter->UpdateRenderingOrder();
  LineBatchPolySprite->EndUpdate(order);
  NoteBatchSprite->EndUpdate(order);
  NoteBatchSorter->EndUpdate();
}

// --- Lanes.

void IngameRenderer::RenderNoteGuide(const Note& note) {
  float place = note.PosAccel01;
  if (place < guideStart) return;
  auto& guide = Guides.at(size_t(note.ChannelId));
  float alpha = place > guideEnd ? 0 : std::clamp((std::min(place, guideLast) - guideStart) / guideLength, 0.0f, 1.0f);
  if (alpha == 0) return HideNoteGuide(note);
  guide.Show(true);
  if (alpha <= guide.widget->Alpha()) return;  // a nearer note has shown itself
  guide.widget->SetAlpha(alpha);
  guide.sprite->SetSprite(note.IsSpecial() ? GuideSpecialSprite : GuideSprite);
}

void IngameRenderer::HideNoteGuide(const Note& note) {
  auto& guide = Guides.at(size_t(note.ChannelId));
  guide.widget->SetAlpha(0);
  guide.Show(false);
}

void IngameRenderer::RenderCoolbomb(const Note& note, bool isFirst) {
  if (note.Judge == Note::JUDGEMENT::Miss) return;
  auto& flash = NoteCoolbombs.at(size_t(note.ChannelId));
  if (!note.IsLongNote)
    flash.PlayAnimation(note.IsSpecial() ? "NoteCoolbomb_Star" : "NoteCoolbomb");
  else if (isFirst)
    flash.AnimationPlayAndShow(true, true);
}

void IngameRenderer::RenderLongCoolbomb(bool on, int32_t laneL, int32_t laneR) {
  if (TargetBarAnimObj.animation->isPlaying() != on) TargetBarAnimObj.AnimationPlayAndShow(on, true);
  RenderLongCoolbombTouch(laneL);
  RenderLongCoolbombTouch(laneR);
}

void IngameRenderer::RenderLongCoolbombTouch(int32_t lane) {
  if (lane == -1) return;
  constexpr double again = 0.3;  // of its length: a held lane flashes all the time
  auto& flash = NoteCoolbombs.at(size_t(lane));
  auto state = flash.DefaultAnimState();
  if (!flash.animation->isPlaying() || (state && state->normalized() > again)) flash.AnimationPlayAndShow(true, true);
}

void IngameRenderer::HideFinishedFlashes() {
  for (auto& flash : NoteCoolbombs) flash.AnimationAutoHide();
}

void IngameRenderer::RenderTrack(std::span<const TrackInfo> useChannels) {
  for (size_t lane = 0; lane < std::min(useChannels.size(), TouchTracks.size()); ++lane) {
    auto state = useChannels[lane].State;
    if (state == TRACK_STATE::None) continue;
    auto& light = TouchTracks[lane];
    bool isShown = light.gameObject->activeSelf(), isFull = light.widget->Alpha() == 1;
    bool isReleased = state == TRACK_STATE::Idle || state == TRACK_STATE::Lost || state == TRACK_STATE::End;
    if (isReleased && isShown) {
      if (isFull)
        light.AnimationPlayAndShow(true, true);
      else
        light.AnimationAutoHide();
    } else if (!isReleased && !(isShown && isFull)) {
      light.animation->stop();
      light.Show(true);
      light.widget->SetAlpha(1);
    }
  }
}

// --- The sides.

void IngameRenderer::RenderSide(double beat01) {
  for (auto& light : SideEffs) PoseAt(light, beat01);
  for (auto ball : {&SideBallLeft, &SideBallRight}) PoseAt(ball->Sprite, beat01);
}

// Also while nothing is played: they would jump when it goes on.
void IngameRenderer::MoveSideBalls() {
  auto travel = [&](SideBall& ball, int32_t line, double start, double seconds) {
    double way = std::fmod((Time::now() - start) / seconds, 1);  // up and down again
    double height = way < 0.5 ? 2 * way : 1 - (way - 0.5) * 2;
    double y = Side2dSetting->ToAcceleration(height * 0.55 + 0.45), size = y * 0.5 + 0.5;
    ball.Trans->setLocalPosition(Side2dSetting->SampleTopToBottom(line, y));
    ball.Trans->setLocalScale({size, size, 0});
  };
  constexpr double secondsLeft = 10, secondsRight = 15;
  travel(SideBallLeft, 0, SideBallAnimStartTime_L, secondsLeft);
  travel(SideBallRight, 1, SideBallAnimStartTime_R, secondsRight);
}
