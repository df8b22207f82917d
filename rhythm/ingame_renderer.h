#pragma once
#include "rhythm/play_effects.h"
#include "rhythm/screens/ingame_widgets.h"

// Shows the play: the track with its notes, judgements, score, gauges, fever and cards. It keeps no rules; it only
// moves the widgets of its layout. What the play asks of it stands in PlayEffects.
class IngameRenderer : public IngameWidgets, public PlayEffects {
 public:
  static constexpr int lateOrder = -200;  // before the widgets, and before the drivers of their colours

  void SetNoteScale(float scale) override { noteScale = scale; }
  void Clear() override;
  void BeginRender() override;
  void RenderSide(double beat01) override;
  void EndRender(std::span<const TrackInfo> useChannels) override;

  // --- Notes (ingame_renderer_track.cpp).
  void UpdateNotePosition(Note&, double viewTopTickReal, int32_t viewDuration, double beatPerMinute,
                          double noteBeatPerMinute, int32_t nowTempoId) override;
  void RenderNote(const Note&, double beat01) override;
  void RenderLongLine(const Note&, const Note& next, double beat01, bool isMissState) override;
  void RenderNoteGuide(const Note&) override;
  void HideNoteGuide(const Note&) override;
  void RenderCoolbomb(const Note&, bool isFirst) override;
  void RenderLongCoolbomb(bool on, int32_t laneL, int32_t laneR) override;
  Vec2 LaneCenter(int32_t lane) const override;

  // --- Displays (ingame_renderer_hud.cpp).
  void RenderJudgement(const Note&, uint32_t combo, bool isFirst) override;
  void SetComboCount(int32_t judgement) override;
  void RenderCardBonus(const Note&, int32_t cardBonus) override;
  void PlayMissShake() override;
  void StopMissShake();
  bool IsMissShakeAnimPlaying() const { return MissShakeAnimSecRemain > 0; }
  void RenderTopView(int32_t score) override;
  void PlayRaveComplete(int32_t raveBonus) override;
  void ShowTopRaveBonus();
  void HideTopRaveBonus(bool force) override;
  void SetTopRaveBonus(int32_t) override;
  void SetTopMission(int32_t) override;
  void SetCollectCount(int32_t) override;
  void PlayCollectDisappear() override;
  void SetRehearsalBPM(int32_t) override;
  void RenderFeverAndLifeGauge(int32_t feverLevel, double gaugeValue, bool force) override;

  // --- Cards (ingame_renderer_cards.cpp).
  void LoadCardSprites(int32_t cardCount) override;
  void LoadTierSprites(int32_t cardCount) override;
  void LoadSignSprites(int32_t cardCount);
  void LoadPrismSprites(int32_t cardCount);
  void LoadCardSprites_FromLoadedData(std::span<const AtlasSprite>) override;
  void LoadTierSprites_FromLoadedData(std::span<const AtlasSprite>) override;
  void LoadSignSprites_FromLoadedData(std::span<const AtlasSprite>) override;
  void LoadPrismSprites_FromLoadedData(std::span<const AtlasSprite>) override;
  void ResetCardImage(const CardImage& front, const CardImage& rear, const CardImage& temp) override;
  void PlayCardChange() override;
  void StopCardChange();
  bool IsPlayCardChangeEnd() const override;
  void SetCardTierColor(int32_t frontTier) override;

  void whenCreated() override;
  void whenFirstFrame() override;
  void eachFrameLate() override;
  FIELDS(IngameRenderer, IngameWidgets)

 private:
  bool IsBeginRender = false;  // the late part of the frame is still to come
  void PrepareClips();

  // --- Track.
  float noteScale = 1;
  AtlasSprite GuideSprite, GuideSpecialSprite;
  std::vector<AtlasSprite> SideBallSprites;  // by the front card's tier + 1
  double SideBallAnimStartTime_L = 0, SideBallAnimStartTime_R = -9;
  void SetUpTrack();
  void ClearTrack();
  void EndNotes();
  void HideFinishedFlashes();
  void RenderTrack(std::span<const TrackInfo> useChannels);
  void MoveSideBalls();
  void RenderLongCoolbombTouch(int32_t lane);
  int32_t SpriteOf(const Note&, double beat01) const;

  // --- Displays.
  int32_t TopScoreOrigin = 0, TopScoreTarget = 0;  // it counts from one to the other
  double TopScoreAnimStart = 0;
  bool TopScoreAnim = false;
  bool IsShowTopRaveBonus = false;
  double MissShakeAnimSecRemain = 0;
  int32_t FeverLevel = 0;
  Ref<FeverFx> FeverFxSelected;
  void SetUpHud();
  void ClearHud();
  void HideHits();
  void HideFinishedDisplays();
  void UpdateTopScore();
  void UpdateMissShake();
  void UpdateGauges();
  void RenderFeverAndLifeGaugeFirst();
  void SelectFever(int32_t feverLevel, bool force);
  void RenderGaugeSiren(bool on);
  void BeginParticles();
  void UpdateFever();  // the late part of the frame

  // --- Cards.
  Color CurrentTierColorFont;
  void SetUpCards();
};
