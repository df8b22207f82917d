#pragma once
#include "app/ports/port.h"
#include "content/types.h"
#include "ui/view.h"

// The lobby, and who the player is.
namespace Ports {

inline Port<void(std::function<void()> closed)> InfoAssist_Open{"InfoAssist_Open"};
inline Port<Shared<DownloadPath>(int32_t code)> ProfileControl_Find{"ProfileControl_Find"};  // a picture; null: unknown
inline Port<std::string(int32_t code)> ProfileControl_Name{"ProfileControl_Name"};

// --- Views of the lobby that other screens show, too.
inline Port<void(Ref<View> profile, Shared<DownloadPath>, bool isAllTexture)> Profile_UpdateFace{"Profile_UpdateFace"};
inline Port<void(Ref<View> nickName)> NickName_SetMyNickName{"NickName_SetMyNickName"};

// --- The lobby.
inline Port<std::string(int16_t code)> LobbyBgDataControl_ItemName{"LobbyBgDataControl_ItemName"};
inline Port<void(bool isShown)> LobbyView_SetMenuButton{"LobbyView_SetMenuButton"};
inline Port<void(std::function<void()> closed)> MyLobbyAssist_EventBannerOpenBgStore{
    "MyLobbyAssist_EventBannerOpenBgStore"};
inline Port<void(std::function<void()> closed)> EventBannersAssist_Open{"EventBannersAssist_Open"};

}  // namespace Ports
