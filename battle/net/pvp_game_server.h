#pragma once
#include "battle/net/client_socket_io.h"
#include "battle/net/records.h"
#include "foundation/types.h"

// The server of one battle, and what is known of that battle: there is one at a time. The screens hear of it on the
// event bus by the keys EventKeys::GameServer...
class PVPGameServer {
 public:
  enum class WIN_STATE : int32_t { Win, Draw, Lose };

  static void Connect(const std::string& serverURL);  // a new battle begins; joins with the match's token
  static void Disconnect();
  static bool IsActive();
  static void ClearValue();  // all but the players and who has won
  static void Close();       // the game starts anew

  // --- What this player tells. Without a connection each of them ends the battle instead.
  static void HeartBeat_Waiting();
  static void HeartBeat_Loading(float progress);
  static void HeartBeat_Play(std::span<const PVPNoteInfo>, int32_t score);
  static void HeartBeat_Result(int32_t miss, int32_t good, int32_t perfect, int32_t sperfect, int32_t score);
  static void ItemStatus(int32_t index, int32_t code, int32_t level, float gauge, int32_t status, int32_t noteNo);

  // --- The battle.
  static inline std::optional<PVPPlayerInfo> MyInfo, EnemyInfo;
  static inline std::optional<DateTime> StartTime;  // by the server's clock
  static inline std::optional<PVPResultInfo> MyResult, EnemyResult;
  static inline WIN_STATE WinState = WIN_STATE::Win;
  static inline bool LeaveEnemy = false;         // the opponent has gone; the battle goes on
  static inline bool OnErrorDisconnect = false;  // it has ended for this player, and nothing more is sent
  static inline std::optional<PVPShortUserInfo> MyRankInfo, NextRankInfo;  // after overtaking somebody
  static inline std::optional<std::vector<PVPRewardInfo>> ResultRewards;

  static float GetStartSyncSeconds();  // until it begins, negative afterwards; 0: nobody knows
};
