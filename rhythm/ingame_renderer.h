#pragma once
#include "widgets/kit/ui_atlas.h"

struct Note;
struct TrackInfo;

// Shows the play: the track with its notes, judgements, score, gauges, fever and cards. It keeps no rules. The play
// tells it what to show, in every frame in this order:
//
//   renderer->BeginRender();
//   for (each note in view) { renderer->UpdateNotePosition(note, ...); ... renderer->RenderNote(note, beat); }
//   renderer->RenderSide(beat);
//   renderer->EndRender(lanes);
//
// `beat01` is how far the present beat has come.
class IngameRenderer : public Component {
 public:
  float NoteScale = 1;  // the player's setting

  void Clear();  // before each run
  void BeginRender();
  void RenderSide(double beat01);
  void EndRender(std::span<const TrackInfo> useChannels);

  // --- Notes.

  // Writes where the note is, its size and its touch area. `viewTopTickReal` is the tick at the far end of the track,
  // `viewDuration` the length of the track in ticks. In a chart of one tempo the last three are -1.
  void UpdateNotePosition(Note&, double viewTopTickReal, int32_t viewDuration, double beatPerMinute,
                          double noteBeatPerMinute, int32_t nowTempoId);
  void RenderNote(const Note&, double beat01);
  void RenderLongLine(const Note&, const Note& next, double beat01, bool isMissState);
  void RenderNoteGuide(const Note&);  // its lane shows that it is near
  void HideNoteGuide(const Note&);
  void RenderCoolbomb(const Note&, bool isFirst);                  // flash of a hit
  void RenderLongCoolbomb(bool on, int32_t laneL, int32_t laneR);  // while long notes are held; -1: none

  // --- What a hit or a miss changes.
  void RenderJudgement(const Note&, uint32_t combo, bool isFirst);
  void SetComboCount(int32_t judgement);  // one more of Note::JUDGEMENT, in a rehearsal
  void RenderCardBonus(const Note&, int32_t cardBonus);
  void PlayMissShake();
  void StopMissShake();
  bool IsMissShakeAnimPlaying() const;

  // --- Above the track.
  void RenderTopView(int32_t score);  // counts up to it
  void PlayRaveComplete(int32_t raveBonus);
  void ShowTopRaveBonus();
  void HideTopRaveBonus(bool force);  // else it disappears gently
  void SetTopRaveBonus(int32_t bonus);
  void SetTopMission(int32_t value);  // 0: there is none
  void SetCollectCount(int32_t count);
  void SetRehearsalBPM(int32_t beatPerMinute);
  void PlayCollectDisappear();

  // --- Life and fever. `feverLevel` is an IngameView::FEVER; `force`: at once.
  void RenderFeverAndLifeGauge(int32_t feverLevel, double gaugeValue, bool force);

  // --- Cards. Lists of sprites have an entry for each of the play's cards.
  struct CardImage {
    int32_t number = -1;  // its place in the lists
    int32_t tier = -1;    // -1: an empty slot
    int32_t star = -1;
    int32_t type = 0;  // IngameView::CardType
    bool isSignature = false, isPrism = false;
  };
  void LoadCardSprites(int32_t cardCount);  // from the card atlas
  void LoadTierSprites(int32_t cardCount);
  void LoadSignSprites(int32_t cardCount);
  void LoadPrismSprites(int32_t cardCount);
  void LoadCardSprites_FromLoadedData(std::span<const AtlasSprite>);
  void LoadTierSprites_FromLoadedData(std::span<const AtlasSprite>);
  void LoadSignSprites_FromLoadedData(std::span<const AtlasSprite>);
  void LoadPrismSprites_FromLoadedData(std::span<const AtlasSprite>);
  void ResetCardImage(const CardImage& front, const CardImage& rear, const CardImage& temp);
  void PlayCardChange();
  void StopCardChange();
  bool IsPlayCardChangeEnd() const;
  void SetCardTierColor(int32_t frontTier);

  FIELDS(IngameRenderer, Component)
};
