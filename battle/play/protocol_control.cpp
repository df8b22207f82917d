/*
 * This runs the player's side of a battle between two while a song is played. The play calls in
 * through the RhythmPorts hooks, and the server's news comes over the event bus. A heartbeat every
 * half second tells the server what fits the phase: Waiting, Playing or Result, until Decided
 * stops it. Items thrown by either side take effect after a common warning time, in which a shield
 * can still be raised. The view is closed once the closing moments are over and the outcome, or
 * the loss of the server, is known.
 */
#include "battle/play/protocol_control.h"

#include "battle/common_control.h"
#include "battle/listen.h"
#include "battle/music_battle_control.h"
#include "battle/net/field_reader.h"
#include "battle/net/pvp_game_server.h"
#include "device/tracking/tracking_control.h"
#include "foundation/event_bus.h"
#include "rhythm/ingame_renderer.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

COMPONENT(IngameMusicBattleProtocolControl)

namespace {

using Control = IngameMusicBattleProtocolControl;
using Item = Note::ITEM_TYPE;
using Values = MusicBattleCommonControl;
using Codes = MusicBattleCommonCodes;
using Server = PVPGameServer;
using LaneEffect = LaneEffects::LANE_EFFECT;

constexpr double beat = 0.5, warning = IngameMusicBattleUseEffectView::warning;
constexpr int32_t used = 3, blocked = 4;   // what is told of an item
constexpr size_t notesBetweenBeats = 128;  // more than anybody hits

// The rows are found by the value of Note::ITEM_TYPE, so they must stand in its order, beginning
// with the type of value 0. Item::None has no row and mustn't be looked up. The -1 marks a type
// without a server code.
constexpr struct {
  Item type;
  int32_t code;  // the server's
  Codes seconds;
} itemKinds[] = {
    {Item::SpeedUp,   100, Codes::ITEM_SPEED_UP_TIME  },
    {Item::SpeedDown, 101, Codes::ITEM_SPEED_DOWN_TIME},
    {Item::FadeIn,    -1,  Codes::INVAILD             },
    {Item::FadeOut,   102, Codes::ITEM_FADE_OUT_TIME  },
    {Item::Bomb,      103, Codes::ITEM_BOMB_TIME      },
    {Item::Shield,    104, Codes::ITEM_SHIELD_TIME    },
};

float SecondsOf(Item type, int32_t level) {
  // FadeIn has no entry among the common values, so its times stand here: 3 seconds, or 6 at the
  // higher level.
  if (type == Item::FadeIn) return level == 0 ? 3 : 6;
  return float(Values::GetValue(itemKinds[size_t(type)].seconds, size_t(level)));
}

// --- What the play asks of a battle. Outside of one there is nobody to ask.

template <class R, class... A>
auto Ask(R (Control::*operation)(A...)) {
  // Instance is read at each call, not when the hook is filled, so the hooks can be set before a
  // battle exists. Outside of one the answer is R(): false, zero or nothing.
  return [operation](A... a) { return Control::Instance ? ((*Control::Instance).*operation)(a...) : R(); };
}
template <class R>
auto Ask(R (Control::*question)() const) {
  return [question] { return Control::Instance ? ((*Control::Instance).*question)() : R(); };
}

// An initializer that fills the hooks while the program's static objects are set up. Its value has
// no other use.
const bool isFilled = [] {
  using namespace RhythmPorts;
  BattleInit = Ask(&Control::Init);
  BattleOnSyncStart = Ask(&Control::OnSyncStart);
  BattleStartSyncSeconds = [] { return double(Server::GetStartSyncSeconds()); };
  // Unlike the hooks made by Ask, this one and BattleIsFinish answer true without a battle, so a
  // play on its own has nothing to wait for.
  BattleOnShowSyncScreenEnd = [] { return !Control::Instance || Control::Instance->OnShowSyncScreenEnd(); };
  BattleOnGameEnd = Ask(&Control::OnGameEnd);
  BattleSetNotePlayEnd = Ask(&Control::SetNotePlayEnd);
  BattleIsFinish = [] { return !Control::Instance || Control::Instance->IsFinish(); };
  BattleRefreshWinnerBG = Ask(&Control::RefreshWinnerBG);
  BattleOnPlayerShieldUse = Ask(&Control::OnPlayerShieldUse);
  BattleSetNoteInfo = [](const NoteReport& note) {
    if (Control::Instance)
      Control::Instance->SetNoteInfo({note.no, note.cardIndex, note.score, note.posX, note.posY, note.distance,
                                      int32_t(note.status), note.touchID, note.time});
  };
  BattleSetJudgementNote = Ask(&Control::SetJudgementNote);
  BattleOnUseItem = Ask(&Control::OnUseItem);
  BattleDoItemUpgrade = Ask(&Control::DoItemUpgrade);
  BattleItemSpeedLevel = Ask(&Control::ItemSpeedLevel);
  BattleItemFadeLevel = Ask(&Control::ItemFadeLevel);
  BattlePlaySoundFx = [](int32_t code) { MusicBattleControl::PlaySoundFx(Codes(code)); };
  BattleCommonFloat = [](int32_t code, float byDefault) { return Values::GetFloat(Codes(code), byDefault); };
  return true;
}();

}  // namespace

// An unknown code counts as SpeedUp: 103 gives Bomb, 7 gives SpeedUp.
Item IngameMusicBattleProtocolControl::ToItemTypeFromServer(int32_t code) {
  for (auto& kind : itemKinds)
    if (kind.code == code) return kind.type;
  return Item::SpeedUp;
}
int32_t IngameMusicBattleProtocolControl::ToItemTypeForServer(Item type) { return itemKinds[size_t(type)].code; }

// --- Beginning

void IngameMusicBattleProtocolControl::whenCreated() {
  Super::whenCreated();
  Instance = this;
  noteInfos_.reserve(notesBetweenBeats);
}
void IngameMusicBattleProtocolControl::whenDestroyed() {
  Listen(false);
  // There is something to disconnect only after Init has begun a phase.
  if (phase_ != Phase::None) Server::Disconnect();
  // A newer object may have taken the place already, and then it must keep it.
  if (Instance == this) Instance = nullptr;
  Super::whenDestroyed();
}

// The flags are reset first and LoseServer comes last, because it sets isFinishDataRecieved_ and
// stops the listening that is begun here.
void IngameMusicBattleProtocolControl::Init() {
  isNotePlayEnd_ = isFinishDataRecieved_ = isFinishTimmingOver_ = false;
  noteInfos_.clear();
  enemyScore_ = 0;
  Listen(true);
  itemView->Init();
  TakeScoreOver();
  OpenItems();
  useEffectView->OnShieldButtonAreaEffect(false);
  syncView->secondsLeft = &Server::GetStartSyncSeconds;
  syncView->counted = [] { MusicBattleControl::PlaySoundFx(Codes::INGAME_SYNC_COUNT_SOUND); };
  Begin(Phase::Waiting);
  if (Server::OnErrorDisconnect) LoseServer();  // before anybody listened here
}

void IngameMusicBattleProtocolControl::Listen(bool isOn) {
  // Asking twice for the same does nothing, so TakeFinish and whenDestroyed can both stop the
  // listening.
  if (std::exchange(isListening_, isOn) == isOn) return;
  ListenTo(isOn, EventKeys::GameServerUse, {this, &Control::OnEnemyUseItem});
  ListenTo(isOn, EventKeys::GameServerPlay, {this, &Control::OnPlayData});
  ListenTo(isOn, EventKeys::GameServerResult, {this, &Control::OnResult});
  ListenTo(isOn, EventKeys::GameServerReject, {this, &Control::OnError});
}

// The player's score stands in the battle's own panel.
void IngameMusicBattleProtocolControl::TakeScoreOver() {
  auto view = IngameView::Instance;
  auto renderer = view && view->Renderer ? view->Renderer.as<IngameRenderer>() : nullptr;
  // If either is missing, the renderer keeps the score fields it has.
  if (!renderer || !itemView->TopScore) return;
  renderer->TopScoreBase = itemView->TopScoreBase;
  renderer->TopScoreText = itemView->TopScoreText;
  renderer->TopScore = itemView->TopScore;
}

// --- Heartbeats

void IngameMusicBattleProtocolControl::Begin(Phase phase) {
  // One heartbeat runs at a time. Beat gets here from within the task that is being stopped, when
  // Waiting turns into Playing.
  stop(heartbeat_);
  phase_ = phase;
  if (phase != Phase::Decided) heartbeat_ = startTask(Heartbeat());
}

// The first beat comes half a second after the phase begins. Once the connection has failed the
// task ends, since there is nobody left to tell.
Task IngameMusicBattleProtocolControl::Heartbeat() {
  for (;;) {
    co_await seconds(beat);
    if (Server::OnErrorDisconnect) co_return;
    Beat();
  }
}

void IngameMusicBattleProtocolControl::Beat() {
  auto view = IngameView::Instance;
  if (!view) return;
  auto score = view->Score ? view->Score->CurrentScore() : 0;
  if (phase_ == Phase::Waiting) {
    Server::HeartBeat_Waiting();
    if (syncView->IsSyncEnd()) Begin(Phase::Playing);
  } else if (phase_ == Phase::Playing) {
    Server::HeartBeat_Play(noteInfos_, score);
    // Cleared after sending, so the next beat tells just the notes judged since. The reserved room
    // stays.
    noteInfos_.clear();
    enemyStatusView->SetScore(enemyScore_);
    RefreshWinnerBG();
  } else if (phase_ == Phase::Result) {
    // The totals are sent again at each beat until OnResult decides the battle or the connection
    // fails.
    auto [miss, good, perfect, superPerfect] = view->JudgementCount;
    Server::HeartBeat_Result(miss, good, perfect, superPerfect, score);
  }
}

// --- The end

void IngameMusicBattleProtocolControl::OnGameEnd() {
  startTask(Finish());
  // The result may have come before the song was over. Going back to Result would start the
  // heartbeat again on a closed connection.
  if (phase_ != Phase::Decided) Begin(Phase::Result);
}

// With the default delay the closing takes 2 + 1 = 3 seconds. The flag is set at the end, so the
// view doesn't close under the animation.
Task IngameMusicBattleProtocolControl::Finish() {
  co_await seconds(Values::GetFloat(Codes::NOTE_FINISH_DELAY, 2));
  MusicBattleControl::PlaySoundFx(MusicBattleControl::SOUND_TYPE::GameOver);
  TrackingControl::TrackEvent("musicbattle_finish", Server::LeaveEnemy ? "1playerFinished" : "2playersFinished", 1);
  useEffectView->OnFinish();
  co_await seconds(1);
  isFinishTimmingOver_ = true;
  CloseWhenDone();
}

// Finish and TakeFinish both come here after setting their own flag, so it doesn't matter which of
// them is last.
void IngameMusicBattleProtocolControl::CloseWhenDone() {
  if (IsFinish() && IngameView::Instance) IngameView::Instance->OnClose();
}

void IngameMusicBattleProtocolControl::TakeFinish() {
  isFinishDataRecieved_ = true;
  Listen(false);
  CloseWhenDone();
}

// The heartbeat is stopped before the connection is given up. The outcome in the argument isn't
// used here.
void IngameMusicBattleProtocolControl::OnResult(bool) {
  Begin(Phase::Decided);
  Server::Disconnect();
  TakeFinish();
}

void IngameMusicBattleProtocolControl::OnError(const Json& record) {
  bool disconnects = false;
  FieldReader::Read(record, "disconnect", disconnects);
  // A rejection that doesn't disconnect is passed over, and the battle goes on.
  if (disconnects) LoseServer();
}

// Whoever is still connected goes on telling how he fares: it is the other one's battle, too.
void IngameMusicBattleProtocolControl::LoseServer() {
  // phase_ is left as it is, so the heartbeat runs on unless it finds OnErrorDisconnect set.
  itemView->PlayAnimation_NetworkFail();
  TakeFinish();
}

// --- The opponent

void IngameMusicBattleProtocolControl::OnPlayData(std::pair<bool, int> missedAndScore) {
  auto [isMissed, score] = missedAndScore;
  if (isMissed) enemyStatusView->OnMiss();
  // A score below zero is taken as 0.
  enemyScore_ = std::max(score, 0);
  enemyStatusView->SetScore(enemyScore_);
  RefreshWinnerBG();
}

void IngameMusicBattleProtocolControl::RefreshWinnerBG() {
  auto view = IngameView::Instance;
  // A tie counts as ahead for the player: 500 against 500 lights his panel and not the enemy's. So
  // does a view without a score.
  bool isAhead = !view || !view->Score || view->Score->CurrentScore() >= enemyScore_;
  playerStatusView->SetWinBGSet(isAhead);
  enemyStatusView->SetWinBGSet(!isAhead);
}

void IngameMusicBattleProtocolControl::OnEnemyUseItem(std::pair<int, int> codeAndLevel) {
  auto type = ToItemTypeFromServer(codeAndLevel.first);
  // The server's level is forced into the two known ones: 5 becomes 1, -1 becomes 0.
  auto level = std::clamp(codeAndLevel.second, 0, 1);
  MusicBattleControl::PlaySoundFx(type, false);
  // A shield acts on the enemy himself, so it shows at once, without a warning or a strike.
  if (type == Item::Shield) return enemyStatusView->OnStatusStart(type, level, SecondsOf(type, level));
  useEffectView->OnItemRecieve(type, level);
  // While the warning runs, the shield button is lit if the player has a shield left.
  useEffectView->OnShieldButtonAreaEffect(shieldCount_ > 0);
  startTask(Strike(type, level));
}

// The strike lands after the warning, and what counts is whether the shield is up at that moment,
// not when the item was thrown. The battle may have ended during the wait, so it is checked again.
Task IngameMusicBattleProtocolControl::Strike(Item type, int32_t level) {
  co_await seconds(warning);
  auto view = IngameView::Instance;
  if (!Server::IsActive() || !view) co_return;
  if (isUsingShield_) {
    Server::ItemStatus(0, ToItemTypeForServer(Item::Shield), 0, 0, blocked, 0);
    centerView->OnItemDisable(Item::Shield);
    playerStatusView->OnStatusStart(type, 0, 0);  // it takes the shield with it
    co_return;
  }
  auto time = SecondsOf(type, level);
  playerStatusView->OnStatusStart(type, level, time);
  centerView->OnItemRecieve(type, level);
  MusicBattleControl::PlaySoundFx_ItemFxOn(type);
  // A bomb adds a note and leaves a running speed or fade effect alone, as it also does on the
  // panel.
  if (type == Item::Bomb) {
    view->SetNewSpecialBombNote(float(warning), time);
    co_return;
  }
  // The new effect replaces the one that runs.
  stop(effect_);
  // The item's value is used directly as a LANE_EFFECT, so the two enums must agree for the speed
  // and fade types. The earlier EndEffect had to be stopped above, or it would cut the new effect
  // short.
  view->SpecialEffects.Speed = view->SpecialEffects.Fade = LaneEffect(type);
  // One of the two levels is set and the other goes to 0: a FadeOut of level 1 gives fadeLevel_ 1
  // and speedLevel_ 0.
  fadeLevel_ = type == Item::FadeIn || type == Item::FadeOut ? level : 0;
  speedLevel_ = type == Item::SpeedUp || type == Item::SpeedDown ? level : 0;
  effect_ = startTask(EndEffect(time));
}

// Strike stops this task when another speed or fade item lands first, so it clears just the effect
// it was started for.
Task IngameMusicBattleProtocolControl::EndEffect(float time) {
  co_await seconds(time);
  fadeLevel_ = speedLevel_ = 0;
  if (auto view = IngameView::Instance) view->SpecialEffects.Speed = view->SpecialEffects.Fade = LaneEffect::NONE;
}

// --- The player's items

void IngameMusicBattleProtocolControl::OpenItems() {
  std::vector<Item> given;
  // Without the player's own record the slots are opened with no items given.
  if (Server::MyInfo)
    for (auto& item : Server::MyInfo->items) given.push_back(ToItemTypeFromServer(item.code));
  auto points = [](size_t i) { return Values::GetValue(Codes::ITEM_SKILL_GAUGE_JUDGE_VALUE, i); };
  items_.Open({points(0), points(1), points(2), Values::GetValue(Codes::ITEM_SKILL_GAUGE_MAX_VALUE, 0)}, given);
  RefreshItems();
  shieldCount_ = Values::GetValue(Codes::ITEM_SHIELD_EQUIP_COUNT, 0);
  shieldTime_ = SecondsOf(Item::Shield, 0);
  isUsingShield_ = false;
  shieldView->Refresh(shieldCount_);
}

// To be called after each change of items_, since the views don't follow it by themselves.
void IngameMusicBattleProtocolControl::RefreshItems() {
  itemView->uiFilledGauge->fillAmount = float(items_.Fill());
  for (size_t i = 0; i < itemView->slots.size(); ++i)
    itemView->slots[i].Show(items_.Slots().at(i).item, items_.Slots()[i].level);
  auto falling = items_.Falling();
  itemView->center.Show(falling.item, falling.level);
}

void IngameMusicBattleProtocolControl::eachFrame() {
  constexpr float ahead = 6;  // seconds
  auto view = IngameView::Instance;
  // Fall is asked last, so it isn't called while the song isn't running. When it says yes, the
  // item is put on a coming note.
  if (!view || view->State != IngameView::STATE::Running || !items_.Fall()) return;
  auto falling = items_.Falling();
  // Levels count from 0, so level 1 is shown as ItemLv2.
  view->AddToItemNote(ahead, falling.level == 1 ? Note::SPECIAL_TYPE::ItemLv2 : Note::SPECIAL_TYPE::ItemLv1,
                      falling.item);
  RefreshItems();
}

void IngameMusicBattleProtocolControl::SetJudgementNote(Note::JUDGEMENT judge) {
  items_.Judge(judge);
  RefreshItems();
}

void IngameMusicBattleProtocolControl::OnUseItem() {
  auto item = items_.Use();
  RefreshItems();
  // Nothing was there to use. This also keeps None away from the table of item kinds.
  if (item.item == Item::None) return;
  MusicBattleControl::PlaySoundFx(item.item, true);
  useEffectView->OnItemAttack(item.item, item.level);
  startTask(Throw(item.item, item.level));
  // With the server lost or the battle decided, the player still sees his throw, but it is neither
  // sent nor tracked.
  if (Server::OnErrorDisconnect || phase_ == Phase::Decided) return;
  // The note number is that of the last note since the latest beat, or 0 if there was none,
  // because Beat empties the list.
  Server::ItemStatus(item.index, ToItemTypeForServer(item.item), item.level, float(items_.Gauge()), used,
                     noteInfos_.empty() ? 0 : noteInfos_.back().no);
  TrackingControl::TrackEvent("musicbattle_item", fmt::format("useItemLv{}", item.level + 1), 1);
}

// Waits as long as Strike does, so the effect shows on the enemy's panel when his warning is over.
Task IngameMusicBattleProtocolControl::Throw(Item type, int32_t level) {
  co_await seconds(warning);
  if (Server::IsActive()) enemyStatusView->OnStatusStart(type, level, SecondsOf(type, level));
}

void IngameMusicBattleProtocolControl::DoItemUpgrade() {
  // A copy, to find which slots have risen: levels 0, 0 before and 0, 1 after animate the slot of
  // index 1 alone.
  auto before = items_.Slots();
  auto passed = items_.Pass();
  RefreshItems();
  if (passed != ItemSlots::Passed::Upgraded) return;
  MusicBattleControl::PlaySoundFx(MusicBattleControl::SOUND_TYPE::ItemLevelUp);
  for (size_t i = 0; i < before.size(); ++i)
    if (before[i].level != items_.Slots()[i].level) itemView->OnItemLevelUp(i);
}

// --- The shield

void IngameMusicBattleProtocolControl::OnPlayerShieldUse() {
  // A second shield can't be raised while one holds, so none is spent in vain.
  if (!Server::IsActive() || shieldCount_ < 1 || isUsingShield_) return;
  shieldView->Refresh(--shieldCount_);
  startTask(HoldShield());
  MusicBattleControl::PlaySoundFx(Item::Shield, true);
  MusicBattleControl::PlaySoundFx_ItemFxOn(Item::Shield);
  playerStatusView->OnStatusStart(Item::Shield, 0, shieldTime_);
  TrackingControl::TrackEvent("musicbattle_item", "useItemShield", 1);
  Server::ItemStatus(0, ToItemTypeForServer(Item::Shield), 0, 0, used, 0);
  centerView->OnItemRecieve(Item::Shield, -1);
  // The hint has done its work once the shield is up; the next item thrown by the enemy may light
  // it again.
  useEffectView->OnShieldButtonAreaEffect(false);
}

// Time alone ends the shield: an item that it blocks doesn't clear isUsingShield_. Strike reads
// this flag, not the panel.
Task IngameMusicBattleProtocolControl::HoldShield() {
  isUsingShield_ = true;
  co_await seconds(shieldTime_);
  isUsingShield_ = false;
}
