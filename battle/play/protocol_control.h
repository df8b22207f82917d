#pragma once
#include "battle/net/records.h"
#include "battle/play/views.h"
#include "battle/rules/item_slots.h"

class IngameView;

// A battle beside its play: it tells the server how the player fares, shows the opponent, and applies what the two
// throw at each other. The play reaches it through the ports of rhythm/, and asks it whether it may close.
class IngameMusicBattleProtocolControl : public Component {
 public:
  static inline Ref<IngameMusicBattleProtocolControl> Instance;  // null outside of a play

  // --- By the play.
  void Init();
  void SetNoteInfo(const PVPNoteInfo& note) { noteInfos_.push_back(note); }
  void OnSyncStart(double seconds) { syncView->SetSync(float(seconds)); }
  bool OnShowSyncScreenEnd() { return syncView->ShowSyncScreen(); }
  void OnPlayerShieldUse();
  void RefreshWinnerBG();
  void OnGameEnd();  // the notes are over
  void SetNotePlayEnd(bool isOver) { isNotePlayEnd_ = isOver; }
  bool IsFinish() const { return isNotePlayEnd_ && isFinishDataRecieved_ && isFinishTimmingOver_; }

  // --- Items.
  void SetJudgementNote(Note::JUDGEMENT);
  void OnUseItem();                                     // the player has hit the falling one,
  void DoItemUpgrade();                                 // or it has passed
  int32_t ItemFadeLevel() const { return fadeLevel_; }  // of what acts on the player
  int32_t ItemSpeedLevel() const { return speedLevel_; }
  static Note::ITEM_TYPE ToItemTypeFromServer(int32_t code);
  static int32_t ToItemTypeForServer(Note::ITEM_TYPE);

  Ref<IngameMusicBattleItemCycleView> itemView;
  Ref<IngameMusicBattleItemEffectCenterView> centerView;
  Ref<IngameMusicBattleUseEffectView> useEffectView;
  Ref<IngameMusicBattleStatusView> playerStatusView, enemyStatusView;
  Ref<IngameMusicBattleSyncView> syncView;
  Ref<IngameMusicBattleShieldView> shieldView;

  void whenCreated() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(IngameMusicBattleProtocolControl, Component, itemView, centerView, useEffectView, playerStatusView,
         enemyStatusView, syncView, shieldView)

 private:
  enum class Phase { None, Waiting, Playing, Result, Decided };  // as the server hears of it; None: no battle
  Phase phase_ = Phase::None;
  TaskHandle heartbeat_, effect_;
  std::vector<PVPNoteInfo> noteInfos_;  // judged, and not told yet
  bool isListening_ = false;
  bool isNotePlayEnd_ = false, isFinishDataRecieved_ = false, isFinishTimmingOver_ = false;
  int32_t enemyScore_ = 0;
  int32_t fadeLevel_ = 0, speedLevel_ = 0;
  ItemSlots items_;
  int32_t shieldCount_ = 0;
  float shieldTime_ = 0;  // seconds
  bool isUsingShield_ = false;

  void Listen(bool isOn);
  void TakeScoreOver();
  void OpenItems();
  void RefreshItems();

  void Begin(Phase);
  Task Heartbeat();
  void Beat();
  Task Finish();
  void TakeFinish();
  void LoseServer();
  void CloseWhenDone();

  void OnPlayData(std::pair<bool, int> missedAndScore);
  void OnEnemyUseItem(std::pair<int, int> codeAndLevel);
  void OnResult(bool isWin);
  void OnError(const Json& record);
  Task Strike(Note::ITEM_TYPE, int32_t level);
  Task EndEffect(float seconds);
  Task Throw(Note::ITEM_TYPE, int32_t level);
  Task HoldShield();
};
