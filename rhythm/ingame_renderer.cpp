/*
 * Runs the life of the play's screen and sets the order of its frame. Creation sets up track,
 * displays and cards first, then initialises the widgets and poses the clips. In a frame,
 * BeginRender opens the batches, and EndRender finishes the notes and moves the displays on. The
 * fever follows in the late part of the frame.
 */
#include "rhythm/ingame_renderer.h"

#include "rhythm/ingame_view.h"
#include "widgets/displays/ui_sprite_color_group.h"
#include "widgets/displays/ui_sprite_frame.h"

COMPONENT(IngameWidgets)
COMPONENT(IngameRenderer)

namespace {

template <class T>
void InitialiseAll(const Object& screen) {
  for (auto& part : screen.allInChildren<T>(true))
    if (!part->IsInited()) part->Init();
}

}  // namespace

// --- Its life.

void IngameRenderer::whenCreated() {
  Super::whenCreated();
  SetUpTrack();
  SetUpHud();
  SetUpCards();
  for (auto& number : object()->allInChildren<UINumber>(true))
    if (!number->IsInit()) number->Init();
  InitialiseAll<UISpriteColor>(*object());
  InitialiseAll<UISpriteColorGroup>(*object());
  InitialiseAll<UISpriteFrame>(*object());
  PrepareClips();
}

// A clip looks for what it moves when it shows its first pose: now, and not while somebody plays.
void IngameRenderer::PrepareClips() {
  for (auto& player : object()->allInChildren<Animation>(true)) {
    auto usual = player->clip;
    for (auto& state : player->states()) {
      player->clip = state.clip;
      player->sample();
    }
    // The usual clip is sampled last, so the widgets are left in its pose and not in that of the
    // last state.
    player->clip = usual;
    player->sample();
  }
}

void IngameRenderer::whenFirstFrame() {
  Super::whenFirstFrame();
  for (auto& panel : object()->allInChildren<UIPanel>()) panel->Refresh();
  // Until now the fields held offsets from the start, 0 and -9. If the time is 100, they become
  // 100 and 91, so the right ball runs nine seconds ahead.
  SideBallAnimStartTime_L += Time::now();
  SideBallAnimStartTime_R += Time::now();
  RenderSide(0);
}

void IngameRenderer::Clear() {
  ClearTrack();
  ClearHud();
  MainPanel->Refresh();
  if (!IsPlayCardChangeEnd()) StopCardChange();
}

// --- A frame.

void IngameRenderer::BeginRender() {
  IsBeginRender = true;
  NoteBatchSorter->BeginUpdate();
  NoteBatchSprite->BeginUpdate();
  LineBatchPolySprite->BeginUpdate();
  if (IngameView::EnableRaveParticle) BeginParticles();
}

void IngameRenderer::EndRender(std::span<const TrackInfo> useChannels) {
  EndNotes();
  HideFinishedFlashes();
  HideFinishedDisplays();
  RenderTrack(useChannels);
  UpdateGauges();
  UpdateTopScore();
  UpdateMissShake();
}

void IngameRenderer::eachFrameLate() {
  Super::eachFrameLate();
  MoveSideBalls();
  // UpdateFever ends the particle batches that BeginRender has opened, so a frame without
  // BeginRender must skip it.
  if (std::exchange(IsBeginRender, false)) UpdateFever();
}
