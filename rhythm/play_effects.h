#pragma once
#include "rhythm/rules/lanes.h"
#include "widgets/kit/ui_atlas.h"

// What the play asks the screen to show; the renderer does it. The rules know only this, so a play without a picture
// goes the same way. `beat01` is how far the present beat has come.
struct PlayEffects {
  virtual ~PlayEffects() = default;

  virtual void SetNoteScale(float) {}
  virtual void Clear() {}  // before each run

  // --- Each frame, in this order. The notes come after the first one.
  virtual void BeginRender() {}
  virtual void RenderSide(double /*beat01*/) {}
  virtual void EndRender(std::span<const TrackInfo> /*useChannels*/) {}

  // --- Notes. In a chart of one tempo the last three are -1.
  virtual void UpdateNotePosition(Note&, double /*viewTopTickReal*/, int32_t /*viewDuration*/, double /*beatPerMinute*/,
                                  double /*noteBeatPerMinute*/, int32_t /*nowTempoId*/) {}
  virtual void RenderNote(const Note&, double /*beat01*/) {}
  virtual void RenderLongLine(const Note&, const Note& /*next*/, double /*beat01*/, bool /*isMissState*/) {}
  virtual void RenderNoteGuide(const Note&) {}
  virtual void HideNoteGuide(const Note&) {}
  virtual void RenderCoolbomb(const Note&, bool /*isFirst*/) {}
  virtual void RenderLongCoolbomb(bool /*on*/, int32_t /*laneL*/, int32_t /*laneR*/) {}  // -1: none
  virtual Vec2 LaneCenter(int32_t lane) const { return {(lane - 6) * 75.7, -230}; }      // on the judgement line

  // --- What a hit or a miss changes.
  virtual void RenderJudgement(const Note&, uint32_t /*combo*/, bool /*isFirst*/) {}
  virtual void SetComboCount(int32_t /*judgement*/) {}  // one more, in a rehearsal
  virtual void RenderCardBonus(const Note&, int32_t /*cardBonus*/) {}
  virtual void PlayMissShake() {}
  virtual void RenderFeverAndLifeGauge(int32_t /*feverLevel*/, double /*gaugeValue*/, bool /*force*/) {}

  // --- Above the track.
  virtual void RenderTopView(int32_t /*score*/) {}
  virtual void PlayRaveComplete(int32_t /*raveBonus*/) {}
  virtual void HideTopRaveBonus(bool /*force*/) {}
  virtual void SetTopRaveBonus(int32_t) {}
  virtual void SetTopMission(int32_t) {}  // 0: there is none
  virtual void SetCollectCount(int32_t) {}
  virtual void PlayCollectDisappear() {}
  virtual void SetRehearsalBPM(int32_t) {}

  // --- Cards. Lists of sprites have an entry for each of the play's cards.
  struct CardImage {
    int32_t number = -1;  // its place in the lists
    int32_t tier = -1;    // -1: an empty slot
    int32_t star = -1;
    int32_t type = 0;  // IngameCard::CardType
    bool isSignature = false, isPrism = false;
  };
  virtual void LoadCardSprites(int32_t /*cardCount*/) {}  // from the card atlas
  virtual void LoadTierSprites(int32_t /*cardCount*/) {}
  virtual void LoadCardSprites_FromLoadedData(std::span<const AtlasSprite>) {}
  virtual void LoadTierSprites_FromLoadedData(std::span<const AtlasSprite>) {}
  virtual void LoadSignSprites_FromLoadedData(std::span<const AtlasSprite>) {}
  virtual void LoadPrismSprites_FromLoadedData(std::span<const AtlasSprite>) {}
  virtual void ResetCardImage(const CardImage& /*front*/, const CardImage& /*rear*/, const CardImage& /*temp*/) {}
  virtual void PlayCardChange() {}
  virtual bool IsPlayCardChangeEnd() const { return true; }
  virtual void SetCardTierColor(int32_t /*frontTier*/) {}
};
