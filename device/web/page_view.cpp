#include "device/web/rules/page_text.h"
#include "device/web/web_page.h"
#include "foundation/uri.h"

namespace {

// The login data that the game sends to its own pages is nobody else's.
std::string WithoutLogin(const std::string& url) {
  auto start = url.find("req=");
  if (start == url.npos || (url[start - 1] != '?' && url[start - 1] != '&')) return url;
  auto end = url.find('&', start);
  return url.substr(0, end == url.npos ? start - 1 : start) + (end == url.npos ? "" : url.substr(end + 1));
}

}  // namespace

class PageView : public Component, public IWebPage {
 public:
  void Start(Host host) { host_ = std::move(host); }
  void LoadURL(const std::string& url) override {
    history_.push_back(url);
    Load();
  }
  void GoBack() override {
    if (history_.size() < 2) return;
    history_.pop_back();
    Load();
  }
  void SetVisibility(bool isVisible) override { object()->setActive(isVisible); }
  bool GetVisibility() const override { return object()->activeSelf(); }

  void eachFrame() override {
    if (!request_ || !request_->done()) return;
    auto answer = std::exchange(request_, nullptr);
    if (answer->failure() != WebRequest::None) {
      Show({.title = "", .blocks = {{"⚠ " + answer->error(), ""}}});
      host_.message("lf");
      host_.error(answer->error());
      return;
    }
    Show(ReadPage(answer->body()));
    host_.message(history_.size() > 1 ? "lecb" : "le");
  }
  void whenDestroyed() override {
    if (request_) request_->abort();
  }
  FIELDS(PageView, Component)

 private:
  Host host_;
  std::vector<std::string> history_;  // the present page is the last
  std::shared_ptr<WebRequest> request_;

  void Load() {
    if (request_) request_->abort();
    request_ = WebRequest::send({.url = history_.back(), .connectTimeout = 30, .silence = 60});
    host_.message("ls");
  }

  void Show(const PageText& page) {
    auto content = object()->get<ScrollView>()->content;
    for (auto& old : std::vector(content->children())) old->destroy();
    for (auto& block : page.blocks) {
      auto row = Layouts::make(block.link.empty() ? "Webview/Text" : "Webview/Link", content);
      auto text = row->getInChildren<Label>();
      text->text = block.text;
      text->bold = block.isHeading;
      if (!block.link.empty()) Bind(row, ResolveLink(history_.back(), block.link));
    }
    auto row = Layouts::make("Webview/Link", content);
    row->getInChildren<Label>()->text = "↗ " + WithoutLogin(history_.back());
    row->get<Button>()->click.add([url = WithoutLogin(history_.back())] { App::openUrl(url); });
  }

  void Bind(const Ref<Object>& row, const std::string& url) {
    row->get<Button>()->click.add([this, url] { SpeaksToGame(url) ? host_.message(url) : LoadURL(url); });
  }
  bool SpeaksToGame(const std::string& url) const {
    return std::ranges::any_of(host_.channels, [&](auto& channel) {
      return url.find("?" + channel + "=") != url.npos || url.find("&" + channel + "=") != url.npos;
    });
  }
};
COMPONENT(PageView)

Ref<Component> MakePageView(Ref<Object> parent, IWebPage::Host host) {
  auto view = Layouts::make("Webview/Page", parent)->get<PageView>();
  view->Start(std::move(host));
  return view;
}
