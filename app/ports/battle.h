#pragma once
#include "app/ports/port.h"

// The live battle.
namespace Ports {

inline Port<void(std::function<void()> completed, Action closed, bool isAutoOpenLobby)> MusicBattleAssist_Open{
    "MusicBattleAssist_Open"};

}  // namespace Ports
