#pragma once
#include "device/web/web_page.h"
#include "device/web/webview_protocol.h"
#include "device/web/webview_view.h"

// Shows web pages inside the game, and does what they ask for. Screens open pages through WebviewManager.
class WebviewRoot : public Component {
 public:
  static Ref<WebviewRoot> Instance();

  void Show(const std::string& uri, std::function<void()> onHide);  // an encoded address
  void ShowWithoutURIEncoded(const std::string& uri, std::function<void()> onHide);
  void ShowRetry();  // the last page once more
  void Hide();
  void Back();
  bool IsShow() const;
  const std::string& LastUri() const { return keepUri_; }
  bool CanGoBack() const { return wvView && wvView->CanGoBack(); }

  void CallFromJS(const std::string& message);
  void CallOnError(const std::string& message);

  // Items of messages that mean something to a screen, instead of to all.
  void SetCustomAction(const std::vector<std::string>& names, std::function<void()> action);
  void DelCustomAction(const std::vector<std::string>& names);

  Ref<WebviewView> wvView;
  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(WebviewRoot, Component, wvView)

 private:
  Ref<Component> wvObject_;  // from showing to hiding
  std::string keepUri_;
  std::function<void()> onHide_;
  std::map<std::string, std::function<void()>, std::less<>> customAction_;

  IWebPage* Page() const;
  void Open(const std::string& uri, bool isEncoded, std::function<void()> onHide);
  void ShowPage();
  std::string LoadURI(const std::string& uri, bool isEncoded);
  void ProcessUriData(const std::vector<std::string>& items);
};

// Without a root these do nothing.
class WebviewManager {
 public:
  static void SetRoot(Ref<WebviewRoot>);
  static Ref<WebviewRoot> GetRoot();
  static WebviewProtocol& GetProtocol();

  static void Show(const std::string& uri, std::function<void()> onHide);
  static void ShowWithoutURIEncoded(const std::string& uri, std::function<void()> onHide);
  static void Hide();
  static void SetCustomAction(const std::vector<std::string>& names, std::function<void()> action);
  static void DelCustomAction(const std::vector<std::string>& names);
};
