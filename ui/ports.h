#pragma once
#include "foundation/plain_port.h"
#include "foundation/types.h"

struct DownloadPath;  // a file that is downloaded when it is needed

// What this folder asks of later ones, which fill it in when the program starts. Unset, each does nothing and gives an
// empty answer, or what ports.cpp says.
namespace UIPorts {

inline PlainPort<void()> CompleteLoadingIndicator;
inline PlainPort<void(const std::string& file)> PlaySound;
inline std::string selectSound;  // the file for PlaySound when the player has chosen something

// Loads the picture and shows it, and hides the image until then. `autoSize`: the image becomes as large as it.
inline PlainPort<void(Ref<RawImage>, const DownloadPath&, bool autoSize)> SetCdnTexture;
// Puts the names that folders have in the game's files in place of those that they have in the caches.
inline PlainPort<std::string(const std::string& path)> ToShippedFolders;

inline PlainPort<DateTime()> ServerNow;                 // the game server's clock
inline std::string sequentialRequestHeader, apiHeader;  // for EngineExtension::HeaderType

}  // namespace UIPorts
