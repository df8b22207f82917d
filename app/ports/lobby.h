#pragma once
#include "app/players/nick_name.h"
#include "app/ports/port.h"
#include "content/types.h"

// The lobby, and who the player is.
namespace Ports {

inline Port<void(std::function<void()> closed)> InfoAssist_Open{"InfoAssist_Open"};
inline Port<Shared<DownloadPath>(int32_t code)> ProfileControl_Find{"ProfileControl_Find"};  // a picture; null: unknown
inline Port<std::string(int32_t code)> ProfileControl_Name{"ProfileControl_Name"};
inline Port<NickName::Params()> SpecialUserControl_GetNickNameParam{"SpecialUserControl_GetNickNameParam"};

// --- The lobby.
inline Port<std::string(int16_t code)> LobbyBgDataControl_ItemName{"LobbyBgDataControl_ItemName"};
inline Port<void(bool isShown)> LobbyView_SetMenuButton{"LobbyView_SetMenuButton"};
inline Port<void(std::function<void()> closed)> MyLobbyAssist_EventBannerOpenBgStore{
    "MyLobbyAssist_EventBannerOpenBgStore"};
inline Port<void(std::function<void()> closed)> EventBannersAssist_Open{"EventBannersAssist_Open"};

}  // namespace Ports
