#pragma once
#include "engine/engine.h"
#include "foundation/uri.h"

// Links that news, banners, mails, missions and web pages hold: "zv://store?menu=3" is a command to the game, a web
// address opens a page. They come from outside: what is wrong with one ends in a warning.
class UriExecuteControl {
 public:
  enum class URI_RESULT : int32_t { Ok, Cancel };
  enum class URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE : int32_t { OPEN, CLOSE };  // the notice that there is no network
  using OnResult = std::function<void(URI_RESULT)>;
  using OnNetworkError = std::function<void(URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE)>;

  // Most commands report when the popup or flow that they opened has ended, or when the scene changes. Some never do:
  // "messagelist", an unknown event or attendance, and another scheme. `external`: web pages go to the system's
  // browser.
  static void OpenUri(const std::string& uri, bool external = false, OnResult = {}, OnNetworkError = {});
  // For commands alone: first closes the popups that would lie above the screen it leads to.
  static void OpenUri_AllPopupClose(const std::string& uri, bool external);

  // Reports Ok before the page opens, or Cancel without a network. `delay`: seconds, in which nothing can be touched.
  static void OpenUrlSafe(const std::string& url, bool external, double delay, OnResult = {}, OnNetworkError = {});
  // The same without a look at the network, and the address reaches the page as it is.
  static void OpenUrlSafeWithoutEncoded(const std::string& url, bool external, double delay,
                                        std::function<void()> hidden);
};

namespace ViewControl {

void OpenWebSignUpPopup(std::function<void()> done = {});  // asks, then opens the page of the maker's account
void OpenWebBrowser(const std::string& address, double delay, bool useIndicator);

}  // namespace ViewControl
