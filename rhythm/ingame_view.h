#pragma once
#include "app/scenes/main_view.h"
#include "rhythm/ingame_loading_datas.h"
#include "rhythm/note_judging.h"
#include "rhythm/play_song.h"
#include "rhythm/rules/card_turns.h"
#include "rhythm/rules/lane_effects.h"
#include "rhythm/rules/life_and_fever.h"
#include "widgets/controls/ui_button_color.h"
#include "widgets/ui_panel.h"
#include "widgets/widget_ui_cache.h"

enum class VoiceType : int32_t;
class IngameMenus;
class IngameThemeBonus;
class KeyFingers;

// One play of one chart. The chart's sequencer is the clock: in each frame the view reads the touches, judges the notes
// that are in sight, moves score, life and fever on, and keeps the song in step. It tells its end by an event.
class IngameView : public MainView, public NoteDelegate, private NoteOutcome {
 public:
  static inline Ref<IngameView> Instance;  // from its first frame to Unload

  enum class STATE : int32_t {
    Waiting,
    Idle,
    ReadyToStart,
    Intro,
    DelayTime,
    Running,
    Stopped,
    EndingRaveFinal,
    Ending
  };
  enum class EVENT : int32_t {
    Clear,
    Gameover,
    Lobby,
    SelectMusic,
    Retry,
    Restart,
    Error,
    DeprecatedInterface_SendLeague,
    DeprecatedInterface_ClearAutoSync,
    DeprecatedInterface_ClearTutorial,
    ForceClear
  };
  enum class INGAME_SFX : int32_t {
    RAVE1,
    RAVE2,
    RAVE3,
    RAVE4,
    RAVEFAIL,
    PAUSE,
    RESUMEBEEP,
    SELECT,
    CANCEL,
    GAMEOVER,
    GAMESTART,
    REALRAVE4,
    MaxNum
  };
  using LANE_EFFECT = LaneEffects::LANE_EFFECT;
  using DIFFICULT_MODE = ::DIFFICULT_MODE;
  using FEVER = ::FEVER;
  using IngameCard = ::IngameCard;
  using FeverTableData = ::FeverTableData;
  using TRACK_STATE = ::TRACK_STATE;

  // --- What this kind of play shows and does. The loading sets all of them.
  static inline bool EnableHud = true, EnableLeftHud = true, EnableRightHud = true;
  static inline bool EnableMiss = true;  // its text, and the shake
  static inline bool EnableJudgement = true;
  static inline bool EnableCoolbomb = true, EnableCoolbombLong = true;  // hit effects
  static inline bool EnableNoteGuide = true;
  static inline bool EnableCardData = true;  // the player's own cards
  static inline bool EnableCardBonus = true;
  static inline bool EnableCardAction = true, EnableCardChange = true;
  static inline bool EnableTopScore = true, EnableMission = true;
  static inline bool EnableRaveAndGauge = true;  // the rules of life and fever, too
  static inline bool EnableRaveFx = true, EnableRaveParticle = true;
  static inline bool EnableThemeBonus = true;
  static inline bool EnableAnalytics = true;
  static inline bool EnableNetwork = true;  // without it, the play can always be lost
  static inline bool EnableCollectEvent = false;
  static inline bool IsCustomMode = false;  // an overlay begins and ends the play
  static inline bool IsTutorialPlay = false, IsSyncMode = false, IsInvincible = false;  // these can't be lost
  static inline bool IsLogin = false;                                                   // nor can it without a player
  static inline bool IsTutorialNext = false;
  static inline float CardRotation = 4;               // measures until the next card comes to the front
  static inline int32_t DelayMillisecondsMax = 3000;  // a play begins after a random delay below this
  static constexpr int32_t MUSIC_START_ID = 31;       // the channel of the event that starts the song

  // --- Life, fever and the card in front, for whoever shows them.
  static inline LifeAndFever Life;
  static inline int32_t CurrentCardTier = -1;

  // --- For the play scene.
  void SetLoadingDatas(Shared<IngameLoadingDatas> datas) { LoadingDatas = std::move(datas); }
  void SetDifficult(DIFFICULT_MODE mode) { Difficult = mode; }
  void Load(bool isChallengeMission);
  void Unload();
  void GameInit() { State = STATE::Waiting; }
  void ForceStageClear();  // what is open is missed
  void OnClose();
  void OnBack();  // the Back key
  void ShowGameOverPopup();
  void AppSuspend();
  void AppResume();

  // --- For the overlays too.
  void GameFireRun();
  void Reset();        // everything back to the start of the play
  void ResyncNotes();  // after the player's offsets have changed
  void Play(float sec);
  void Pause();
  void Resume();
  void Stop();
  int32_t PlaySfx(INGAME_SFX);                     // its play id; -1: silent
  static Shared<MiniAudioCS> OpenSfx(INGAME_SFX);  // null: it isn't one of the files before GAMESTART
  void SetFeverState(FEVER);
  Action SyncModeOnBackDel;  // the Back key in sync mode

  // --- For the music battle.
  void AddToItemNote(float afterSec, Note::SPECIAL_TYPE, Note::ITEM_TYPE);
  void SetNewSpecialBombNote(float afterSec, float duringSec);
  static void SetSpecialNoteAttr(Note& note, Note::SPECIAL_TYPE type) { note.SetSpecial(type); }
  void RemoveItemNote(Note::SPECIAL_TYPE);
  void SetSpeedChange(float speed) { SpecialEffects.addSpeed = speed; }
  LaneEffects SpecialEffects;

  // --- The chart and its notes.
  Shared<SeqContext> Context;
  Shared<SeqSequencer> Sequencer;  // none: no chart is loaded
  SEQInfo SequenceInfo{};
  Shared<NoteArray> Notes;
  int32_t PlayNoteCount = 0;
  const TempoInfo* GetDynamicTempo(int32_t id) const { return Walk.FindTempo(id); }

  // --- How the play stands.
  STATE State = STATE::Waiting;
  DIFFICULT_MODE Difficult = DIFFICULT_MODE::Easy;
  Shared<IngameLoadingDatas> LoadingDatas;
  bool IsLoaded = false, IsPaused = false, IsSuspended = false, IsGameOver = false;
  bool IsChallengeMission = false, IsLoadFromTool = false;
  Note::JudgementCounts JudgementCount{};
  std::array<Note::JudgementCounts, 5> SpecialJudgementCount{};  // by Note::SPECIAL_TYPE
  int32_t LongExceptCount = 0;                                   // points of long notes that were settled untouched
  int32_t RehearsalMissCount = 0;
  uint32_t ComboCount = 0, ComboCountMax = 0;
  Shared<ScoreData> Score;
  Shared<FeverTableData> FeverTable;
  Lanes Tracks;
  CardTurns Cards;

  // --- Offsets, from the player's settings.
  static constexpr float DefaultNoteSyncSec = 0.08f, DefaultCalibrationSec = 0.1f;
  static float NoteSyncSec();     // notes are drawn so much later than the chart has them,
  static float CalibrationSec();  // and judged so much later
  float AudioSyncSec() const;     // where the song should be

  // --- What the layout binds.
  Ref<PlayEffects> Renderer;
  Rect TouchTrackArea{-568, -320, 1136, 240};  // it also reaches the screen's edges, but no higher
  Ref<UITexture> Background;
  Ref<UIPanel> LanePanel;
  WidgetUICache WaitCollider;  // takes all touches while the screen changes
  WidgetUICache BluetoothObj, RehearsalObj, MusicBattleItemObj;
  Ref<UIButtonColor> BtnPause, BtnShield;
  Ref<IngameThemeBonus> ThemeBonus;
  Ref<IngameMenus> Menus;

  // --- For development: a play without a loading.
  bool IsTestMode = false;                        // begins by itself, with the test song
  DIFFICULT_MODE TestKey = DIFFICULT_MODE::Easy;  // its chart: 4, 7 or 13 lanes
  float TestPlayTime = 0;                         // the second at which it begins

  void OnPauseButton();
  void Raise(EVENT event) { DoEvent(event, object()); }

  IngameView();
  ~IngameView() override;
  void HideNoteGuide(const Note&) override;
  void whenCreated() override;
  void whenFirstFrame() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(IngameView, MainView, Renderer, TouchTrackArea, Background, LanePanel, WaitCollider, BluetoothObj,
         RehearsalObj, MusicBattleItemObj, BtnPause, BtnShield, ThemeBonus, Menus, OnPauseButton, IsTestMode, TestKey)

 private:
  PlayMoment prev_;  // of the frame before
  float Speed = 1;
  NoteWalk Walk{Tracks, *this};
  PlayEffects& Effects() const;  // that of a play without a picture when there is no renderer

  // --- Beginning and end (ingame_view.cpp).
  bool isOpened_ = false, IsUsingThemeBonus = false;
  int64_t lastTime = 0, delayTime = 0;  // the start delay, in milliseconds
  void Open();
  void GameReady();
  void OnReady();
  void GameStart();
  void UpdateIntro();
  void OnDelayTime();
  void OnEnd();
  void CloseOrAwaitBattle();
  void RaiseClear() { Raise(EVENT::Clear); }

  void UpdatePlay();
  void UpdateGame(const PlayMoment&, bool isPlaying);
  void RenderNothing();  // the track alone
  PlayMoment Read() const;

  // --- Loading (ingame_view_load.cpp).
  void ShowBackground();  // the song's picture, when there is one
  void TakeLoadingDatas();
  bool LoadStandalone();
  void LoadTrackInfo(int32_t startTick);
  Rect TouchArea() const;
  void PlaceLanes();  // for the present screen

  // --- Touches (ingame_view_input.cpp).
  bool IsAutoPlay = false;
  std::vector<Finger> fingers_;  // of this frame
  std::pair<int, int> screen_;   // the size for which the lanes are placed
  std::unique_ptr<KeyFingers> keys_;
  void UpdateInput(bool trackEnabled, float sec);
  void ContainsGUI(const IngameTouch&);

  // --- Notes (ingame_view_notes.cpp).
  bool hasScored_ = false;  // in this frame
  void UpdateNotes(const PlayMoment&, float deltaSec, bool isSeeking);
  float SecondsInSight() const;
  void OnHit(Note&, float rate, Note::JUDGEMENT, int32_t tick) override;
  void OnHeld(Note&) override;
  void OnPassed(Note&, int32_t tick, bool isSeeking) override;
  void OnLeftOver(Note&, int32_t tick) override;
  void OnMiss(Note&, int32_t tick, bool isEffect);
  void ShowHit(Note&, bool isFirst, bool hasJudgement);
  void CountInRehearsal(Note::JUDGEMENT);

  // --- Score, life, fever and cards (ingame_view_score.cpp).
  void RenderScore();
  void RenderGauge();
  void CalcLifeAndFeverState(Note::JUDGEMENT);
  void PlayFeverSfx();
  void OnLifeOut();
  bool IsGameOverReachability() const;
  void OnGameOver();

  bool CardAnimation = false;  // a card change is showing
  void LoadCard();
  void StartCards();
  void UpdateCard(bool isPlaying, float measure);
  void SetCardInfo();
  void ResetCardImage();

  // --- Sound and interruptions (ingame_view_audio.cpp).
  PlaySong Song;
  std::vector<Shared<MiniAudioCS>> PreloadedIngameSfxs;
  bool wasPausedBefore_ = false;     // when the game went to the background
  static bool PlayVoice(VoiceType);  // false: the artist has no line for this
  void LoadSfxs(bool isReload);
  void CloseAudio();
  void ApplyBluetoothDelay();  // the song's start event moves ahead
  void OnSong(const Note&, float sec) override;
  void OnBeginSuspendAudio();
  void OnEndSuspendAudio();
  void OnFocused(bool);
  bool IsInterrupted() const;  // by a menu
  bool HasPauseMenu() const;   // else a play that was interrupted goes on by itself
  void OpenPausePopup();

  // --- The music battle (ingame_view_battle.cpp).
  std::optional<float> lastNoteSec_;  // none: the battle knows that the notes are over
  Vec4 laneClipRange_;
  void StartBattle();
  void RefreshLastNoteTick();
  void UpdateBattle();
  void TellNotesAreOver();  // once
  void HitInBattle(Note&, float rate, Note::JUDGEMENT, int32_t tick);
  void PassInBattle(Note&, int32_t tick);
  void ReportToBattle(Note&);
};
