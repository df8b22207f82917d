#pragma once
#include "rhythm/fever_table.h"
#include "rhythm/screens/fever_fx.h"
#include "rhythm/screens/ingame_card_object.h"
#include "rhythm/screens/perspective2d_settings.h"
#include "widgets/ui_batch_sprite_sorter.h"

// What the play screen is made of, as its layout fills it in. A list of lanes has an entry for each of the 13 columns,
// whatever lanes a chart uses.
class IngameWidgets : public Component {
 public:
  Ref<UIPanel> MainPanel;              // draws the play screen
  Ref<Object> Hud, LeftHud, RightHud;  // all displays around the track, and those at one side

  // --- Notes and their lines.
  Ref<UIBatchSpriteSorter> NoteBatchSorter;
  Ref<UIBatchSprite> NoteBatchSprite;
  Ref<UIBatchPolySprite> LineBatchPolySprite;
  Shared<UIAtlas> ObjectAtlas;                      // with the guides
  float NoteCutOut = 0.5f, LineCutOut = 0.5f;       // what lies nearer the top than this isn't drawn
  std::array<int32_t, 5> SpecialStartIndex{};       // where the notes of each special type begin in the atlas
  Vec3 NoteScaleMaximum, LongNoteScaleMaximum;      // sizes at the judgement line
  Ref<Perspective2dSettings> Perspective2dSetting;  // the lanes

  // --- Lanes.
  std::vector<WidgetUICache> NoteCoolbombs;  // flash at a hit
  std::vector<WidgetUICache> Guides;         // show that a note is near
  std::vector<WidgetUICache> TouchTracks;    // light up under a finger
  Shared<Clip> TouchTrackOut;                // and go out
  WidgetUICache TargetBarAnimObj;            // flash of the judgement bar while a long note is held

  // --- Lights at the sides, which pulse with the beat. Two of them travel along the two lines of `Side2dSetting`.
  std::vector<WidgetUICache> Sides, SideEffs;
  Ref<Perspective2dSettings> Side2dSetting;
  struct SideBall {
    WidgetUICache Sprite;
    Ref<Object> Trans;
    GROUP_FIELDS(SideBall, Sprite, Trans)
  } SideBallLeft, SideBallRight;
  Shared<UIAtlas> SideBallAtlas;

  // --- Judgements, by Note::JUDGEMENT.
  struct JudgeFx {
    WidgetUICache Text, Combo;  // the latter may be absent
    Ref<UINumber> ComboNum;
    GROUP_FIELDS(JudgeFx, Text, Combo, ComboNum)
  };
  std::array<JudgeFx, 4> Judges;
  Ref<UINumber> ComboSuperNum;                // shines through the combo of a SuperPerfect
  WidgetUICache JudgeCardFxBase;              // flash of the front card,
  std::vector<Shared<Clip>> JudgeCardFxAnim;  // with a clip and an object for each tier
  std::vector<WidgetUICache> JudgeCardFxs;
  struct CardBonusData {
    WidgetUICache Obj;
    Ref<UINumber> Num;
    Ref<UISpriteColor> Color;
    GROUP_FIELDS(CardBonusData, Obj, Num, Color)
  } CardBonus;
  Ref<Object> MissShakeAnimTrans;  // what a miss shakes

  // --- Above the track. All but the score's text may be absent.
  WidgetUICache TopScoreBase, TopScoreText;
  Ref<UINumber> TopScore;
  WidgetUICache TopScoreRaveBonusBase;  // the fever's bonus, once it is banked
  Ref<UINumber> TopScoreRaveBonus;
  WidgetUICache TopRaveBonusBase, TopRaveBonusEffect;  // the one that is growing
  Ref<UINumber> TopRaveBonus;
  Shared<Clip> TopRaveBonusAppear, TopRaveBonusDisappear;
  WidgetUICache TopRaveTextLoopAnim;
  WidgetUICache TopMissionBase;
  Ref<UINumber> TopMission;
  WidgetUICache CollectEventBase, CollectEventAnimation, CollectNumAnimation;
  Ref<UINumber> CollectEventNumber;
  WidgetUICache RehearsalBase;  // counts the judgements of a rehearsal
  Ref<UINumber> RehearsalBPM, RehearsalsPer, RehearsalPer, RehearsalGood, RehearsalMiss;

  // --- Life and fever, by FEVER.
  std::vector<Ref<FeverFx>> FeverFxs;
  WidgetUICache FeverBg, FeverText;
  Ref<UIBatchSpriteSorter> ParticleSorter;
  Ref<UIFrameAnimationGauge> LifeGaugeEraseBack;  // lags behind a loss of life
  Ref<UIGaugeNormalizedAction> LifeGaugeEraseBackAction;
  WidgetUICache GaugeSiren;  // life is low

  // --- Cards. Lists of sprites go by a card's place in the play's list, colours by its tier + 1.
  WidgetUICache CardBase;  // its clip is the change of cards
  Ref<IngameCardObject> CardFront, CardRear, CardTemp;
  Shared<UIAtlas> CardAtlas;
  std::vector<AtlasSprite> CardAtlasSprites, TierAtlasSprites, SignatureAtlasSprites, PrismAtlasSprites;
  std::vector<AtlasSprite> CardStarSprites;  // by tier
  std::vector<Color> CardTierColors, CardTierColorsEff, CardTierColorsDark, CardTierColorsFont, CardTierColorsGlow;
  WidgetUICache BottomBar, BottomBarEff, TrackGlowL, TrackGlowR;  // shine in the colours of the front card
  WidgetUICache CardBottomGold, CardBottomPlatinum;

  FIELDS(IngameWidgets, Component, MainPanel, Hud, LeftHud, RightHud, NoteBatchSorter, NoteBatchSprite,
         LineBatchPolySprite, ObjectAtlas, NoteCutOut, LineCutOut, SpecialStartIndex, NoteScaleMaximum,
         LongNoteScaleMaximum, Perspective2dSetting, NoteCoolbombs, Guides, TouchTracks, TouchTrackOut,
         TargetBarAnimObj, Sides, SideEffs, Side2dSetting, SideBallLeft, SideBallRight, SideBallAtlas, Judges,
         ComboSuperNum, JudgeCardFxBase, JudgeCardFxAnim, JudgeCardFxs, CardBonus, MissShakeAnimTrans, TopScoreBase,
         TopScoreText, TopScore, TopScoreRaveBonusBase, TopScoreRaveBonus, TopRaveBonusBase, TopRaveBonusEffect,
         TopRaveBonus, TopRaveBonusAppear, TopRaveBonusDisappear, TopRaveTextLoopAnim, TopMissionBase, TopMission,
         CollectEventBase, CollectEventAnimation, CollectNumAnimation, CollectEventNumber, RehearsalBase, RehearsalBPM,
         RehearsalsPer, RehearsalPer, RehearsalGood, RehearsalMiss, FeverFxs, FeverBg, FeverText, ParticleSorter,
         LifeGaugeEraseBack, LifeGaugeEraseBackAction, GaugeSiren, CardBase, CardFront, CardRear, CardTemp, CardAtlas,
         CardTierColors, CardTierColorsEff, CardTierColorsDark, CardTierColorsFont, CardTierColorsGlow, BottomBar,
         BottomBarEff, TrackGlowL, TrackGlowR, CardBottomGold, CardBottomPlatinum)
};
