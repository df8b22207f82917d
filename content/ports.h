#pragma once
#include "foundation/plain_port.h"
#include "net/ports.h"

// What this folder asks of later ones, beside what net/ports.h names already (waiting, languages, the back key): each
// stands for the operation of that name there, which fills it in when the program starts. Unset, every question is
// answered yes (ports.cpp), so that the game downloads without a display, too.
namespace ContentPorts {

// --- Popups, by their code: 53 asks before the game's own files are fetched, 54 before those of one feature.
inline PlainPort<std::string(int32_t code)> PopupMessage;  // the first one, where {0} stands for the size
inline PlainPort<void(int32_t code, std::string message, NetPorts::Answer)> OpenLocalePopup;

// --- NetworkStatusCheck.
enum class NetworkType : int32_t { NONE, WIFI, MOBILE };
inline PlainPort<NetworkType()> GetNetworkType;

// --- VideoControl: the films behind the screens.
inline PlainPort<bool(int32_t type, std::string uri)> ReplaceUri;  // of the film of that type
inline PlainPort<void()> SetDefaultURI;                            // back from the title's film to the usual one

}  // namespace ContentPorts
