#pragma once
#include "app/popups/popup.h"
#include "content/types.h"

// How every screen opens popups. Those with ready-made texts are in app/popups/notices/.
namespace ViewControl {

using Done = std::function<void()>;  // called once, however the popup was closed
using Answer = std::function<void(bool isOk)>;

// Each gives the opened popup. One that can't be loaded is null, and `result` is called at once with an empty result:
// nobody waits for it in vain.
Ref<Popup> OpenPopup(const std::string& name, Shared<PopupParams>, Popup::OnResultCallback result = {},
                     Popup::OnLoadedCallback loaded = {}, Popup::OnResultEndFrameCallback endFrame = {},
                     bool setColor = true, bool forceRemoveUnusedAndGC = false);  // setColor: nobody reads it

// With a text for Cancel it has two buttons.
Ref<Popup> OpenNoticePopup(Shared<PopupParams>, Answer = {});
Ref<Popup> OpenNoticePopup_Portrait(Shared<PopupParams>, Answer = {});  // for a device that is held upright

// For openers who don't look at the popup itself.
Popup::OnResultCallback Telling(Done);
Popup::OnResultCallback TellingIsOk(Answer);
Popup::OnResultCallback TellingResult(std::function<void(const PopupResult&)>);

// By the code of its texts. Before the contents are open, these answer false.
Ref<Popup> OpenLocalePopup(int32_t code, Answer = {});
Ref<Popup> OpenLocalePopup(int32_t code, const std::string& message, Answer = {});
Ref<Popup> OpenLocalePopupMessageFormat(int32_t code, const std::string& argument, Answer = {});
// The texts alone; the arguments fill {0} and {1} of the message.
Shared<PopupParams> MakeSimplePopupParam(int32_t code, const std::string& first = "", const std::string& second = "");

Ref<Popup> OpenUnknownPopup(const std::string& message, Done);         // a message of the server's
void OpenUnknownPopup(const std::string& message);                     // opens nothing
void OpenCustomMessagePopup(const std::string& message, const Done&);  // opens nothing, and calls back
Ref<Popup> OpenDebugPopup(const std::string& text1, const std::string& text2, const std::string& text3,
                          Popup::OnResultCallback);
Ref<Popup> OpenWarningCheckPopup(const std::string& text, Done = {});

void OpenHelpPopup(int16_t code, Done = {});
void OpenExitPopup();
void OpenDateOfBirthPopup(Done, Done cancel = {});  // at once when it is known

// How the player came to the lobby, which clears them when it has greeted.
inline bool IsEscapeTitle = false;   // from the title or the tutorial
inline bool IsEscapeResult = false;  // from the result of a play
inline bool IsRelogin = false;       // by a link that signs in again

inline int32_t MemberBubbleCount = 0;  // what the members in the lobby can say; the configuration sets it

void InnerOpen();                  // what the top bar sets for all screens when it opens
void HideTopViewAndLobbyButton();  // and all open popups: the game can't go on as it is

Shared<DownloadPath> ToProfilePath(int32_t code);  // a player's picture; null when there is none of that code

}  // namespace ViewControl
