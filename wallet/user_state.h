#pragma once
#include "foundation/event_bus.h"
#include "net/handler.h"
#include "net/response_code.h"
#include "wallet/user_control.h"

// What the files of UserControl share; nobody else looks at it.

struct UserState {  // all that goes when the player signs out
  Shared<Player> me;
  std::optional<PlayerInfo> myInfo;
  // None until they were loaded.
  std::optional<std::map<StatisticsInfoType, StatisticsInfo>> statistics;
  std::optional<std::map<int16_t, MusicContentInfo>> musicContents;
  std::optional<std::vector<int32_t>> favoriteGroups;
  int64_t headphoneRemainingTimeMs = -1;
};
extern UserState userState;

using UserEvents = BroadcastTunnel<std::string, NoArgs>;

inline int32_t ResultOf(const Handle& reply) { return reply->isSucceed() ? ResponseCode::OK : reply->code(); }
inline void Tell(const UserControl::Answer& answer, int32_t result) {
  if (answer) answer(result);
}
// Whether somebody is signed in. If not, whoever waits hears of it.
inline bool IsSignedInFor(const UserControl::Answer& answer) {
  if (!UserControl::IsOpened()) Tell(answer, ResponseCode::EXCEPT);
  return UserControl::IsOpened();
}
