#include "device/web/webview_root.h"

#include "app/overlays/loading_indicator.h"
#include "app/startup.h"
#include "app/uri_execute.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "net/client.h"
#include "ui/screen/screen_helper.h"

COMPONENT(WebviewRoot)
static const bool isPart = (Startup::AddPart([](Object& game) { Layouts::make("Webview/Root", &game); }), true);

namespace {

Ref<WebviewRoot> instance;

struct State {
  Ref<WebviewRoot> root;
  Shared<WebviewProtocol> protocol;
} state;

// The player as the game server knows him: the page may ask it.
std::string EncryptedLogin() {
  return WebviewManager::GetProtocol().StringArrayToThat({std::to_string(Client::userObjectID()), Client::accessToken},
                                                         std::string(WebviewProtocol::defaultChannel));
}

// Of an absolute address, in small letters; else empty.
std::string SchemeOf(std::string_view address) {
  std::string scheme(address.substr(0, std::min(address.find(':'), address.size())));
  std::ranges::transform(scheme, scheme.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  bool isScheme = scheme.size() < address.size() && std::isalpha(static_cast<unsigned char>(address[0])) &&
                  scheme.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789+-.") == scheme.npos;
  return isScheme ? scheme : "";
}

}  // namespace

Ref<WebviewRoot> WebviewRoot::Instance() { return instance; }

void WebviewRoot::whenCreated() {
  Super::whenCreated();
  instance = this;
  WebviewManager::SetRoot(this);
  if (!wvView) return;
  wvView->btnBackAction = [self = Ref<WebviewRoot>(this)] { self->Back(); };
  wvView->btnCloseAction = [self = Ref<WebviewRoot>(this)] { self->Hide(); };
}

void WebviewRoot::whenDestroyed() {
  if (instance == this) instance = nullptr;
  Super::whenDestroyed();
}

IWebPage* WebviewRoot::Page() const { return wvObject_ ? dynamic_cast<IWebPage*>(wvObject_.get()) : nullptr; }

void WebviewRoot::Show(const std::string& uri, std::function<void()> onHide) { Open(uri, true, std::move(onHide)); }
void WebviewRoot::ShowWithoutURIEncoded(const std::string& uri, std::function<void()> onHide) {
  Open(uri, false, std::move(onHide));
}

void WebviewRoot::Open(const std::string& uri, bool isEncoded, std::function<void()> onHide) {
  if (uri.empty()) return;
  onHide_ = std::move(onHide);
  keepUri_ = LoadURI(uri, isEncoded);
  ShowPage();
}

void WebviewRoot::ShowRetry() {
  if (!keepUri_.empty()) ShowPage();
}

void WebviewRoot::ShowPage() {
  if (!wvObject_) {
    if (wvView) wvView->Init();
    auto self = Ref<WebviewRoot>(this);
    wvObject_ = MakePageView(wvView ? wvView->root : Ref<Object>(object()),
                             {.channels = WebviewManager::GetProtocol().Names(),
                              .message = [self](const std::string& message) { self->CallFromJS(message); },
                              .error = [self](const std::string& message) { self->CallOnError(message); }});
    LoadingIndicator::LeaveInReach(wvObject_->object());
  }
  if (wvView) wvView->SetActiveRoot(true);
  Page()->SetVisibility(true);
  Page()->LoadURL(keepUri_);
}

// Styles the frame by the address, and gives pages that ask for it the login data. Everything else stays as it stood.
std::string WebviewRoot::LoadURI(const std::string& uri, bool isEncoded) {
  try {
    auto info = UriQuery::Parse(uri, isEncoded);
    if (wvView) wvView->SetViewByQuery(info.keyValues);
    if (!isEncoded) return uri;

    std::string query;
    for (auto piece : StringExtension::Split(info.queryText, "&")) {
      auto key = piece.substr(0, piece.find('='));
      if (key.size() == piece.size() || WebviewView::IsStyle(key)) continue;
      query += query.empty() ? "?" : "&";
      bool asksForLogin = key == "req" && *info.keyValues.Find("req") == "data";
      query += asksForLogin ? "req=" + EncryptedLogin() : piece;
    }
    return info.headText + query;
  } catch (const std::exception& e) {
    DebugX::LogWarning("The address of a page is loaded as it is: {0}", e.what());
    return uri;
  }
}

void WebviewRoot::Hide() {
  if (wvView) wvView->SetActiveRoot(false);
  if (!wvObject_) return;
  wvObject_->object()->destroy();
  wvObject_ = nullptr;
  if (auto onHide = std::exchange(onHide_, nullptr)) onHide();  // which may open the next page
}

void WebviewRoot::Back() {
  if (auto page = Page()) page->GoBack();
}

bool WebviewRoot::IsShow() const {
  auto page = Page();
  return page && page->GetVisibility();
}

void WebviewRoot::CallOnError(const std::string&) {
  if (wvView) wvView->CheckStateLoadingFail();
}

void WebviewRoot::CallFromJS(const std::string& message) {
  if (wvView && wvView->CheckStateMessage(message)) return;
  UriQuery::ParseInfo info;
  try {
    info = UriQuery::Parse(message);
  } catch (const std::exception& e) {
    return DebugX::LogWarning("CallFromJS Fail : {0}", e.what());
  }
  auto& protocol = WebviewManager::GetProtocol();
  for (auto& name : std::vector(protocol.Names()))
    if (auto* value = info.keyValues.Find(name))
      if (auto items = protocol.ThatToStringArray(*value, name)) ProcessUriData(*items);
}

void WebviewRoot::ProcessUriData(const std::vector<std::string>& items) {
  for (auto& item : items) {
    if (auto custom = customAction_.find(item); custom != customAction_.end()) {
      auto action = custom->second;  // it may remove itself
      action();
      continue;
    }
    if (item == "wv://hide" || item == "wv://close") {
      Hide();
      continue;
    }
    auto scheme = SchemeOf(item);
    if (scheme.empty()) return;  // no address: the rest isn't trusted either
    if (scheme == "zv")
      UriExecuteControl::OpenUri_AllPopupClose(item, false);
    else if (scheme == "http" || scheme == "https")
      UriExecuteControl::OpenUri(item);
    else
      DebugX::Log("Un defined scheme : {0}\nuri : {1}", scheme, item);
  }
}

void WebviewRoot::SetCustomAction(const std::vector<std::string>& names, std::function<void()> action) {
  for (auto& name : names) customAction_[name] = action;
}
void WebviewRoot::DelCustomAction(const std::vector<std::string>& names) {
  for (auto& name : names) customAction_.erase(name);
}

void WebviewManager::SetRoot(Ref<WebviewRoot> root) {
  if (!state.root) {
    ScreenEx::Init();
    state.protocol = WebviewProtocol::Create();
  }
  state.root = root;
}
Ref<WebviewRoot> WebviewManager::GetRoot() { return state.root; }
WebviewProtocol& WebviewManager::GetProtocol() { return *state.protocol; }

void WebviewManager::Show(const std::string& uri, std::function<void()> onHide) {
  if (state.root) state.root->Show(uri, std::move(onHide));
}
void WebviewManager::ShowWithoutURIEncoded(const std::string& uri, std::function<void()> onHide) {
  if (state.root) state.root->ShowWithoutURIEncoded(uri, std::move(onHide));
}
void WebviewManager::Hide() {
  if (state.root) state.root->Hide();
}
void WebviewManager::SetCustomAction(const std::vector<std::string>& names, std::function<void()> action) {
  if (state.root) state.root->SetCustomAction(names, std::move(action));
}
void WebviewManager::DelCustomAction(const std::vector<std::string>& names) {
  if (state.root) state.root->DelCustomAction(names);
}
