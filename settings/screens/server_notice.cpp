#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/popups/popup_root.h"
#include "app/scenes/scene_control.h"
#include "app/startup.h"
#include "device/web/webview_root.h"
#include "settings/server_notice_control.h"

// The strip at the lower edge on which announcements run, one at a time. It lives through all scenes.
class ServerNotice : public View {
 public:
  void eachFrame() override;

  Ref<Object> noticeObj;  // the strip
  Ref<Label> label;
  float speed = 140;  // units a second
  FIELDS(ServerNotice, View, noticeObj, label, speed)

 private:
  bool isActive_ = false;  // an announcement runs

  Task Run(std::string text);
};

COMPONENT(ServerNotice)

namespace {

const bool isPart = (Startup::AddPart([](Object& game) { Layouts::make("Notices/ServerNotice", &game); }), true);

// The store's window fills the screen like one: only what opens above it counts.
bool IsCovered() {
  auto root = PopupRoot::Instance();
  return Popup::OpenCount() > (root && root->ExistStore() ? 1 : 0);
}

bool IsMenu(SCENE_TYPE type) {
  using enum SCENE_TYPE;
  constexpr SCENE_TYPE others[] = {Ingame, IngameLoading, MusicBattleLoading, None, Entry, Title};
  return std::ranges::find(others, type) == std::end(others);
}

bool IsWebPageShown() {
  auto root = WebviewManager::GetRoot();
  return root && root->IsShow();
}

bool MayRun() {
  return ServerNoticeControl::IsStarted() && !IsCovered() && IsMenu(SceneControl::SceneId()) &&
         !LoadingIndicator::IsActive() && !IsWebPageShown();
}

}  // namespace

void ServerNotice::eachFrame() {
  if (isActive_) return;
  auto text = MayRun() ? ServerNoticeControl::GetServerNotice() : "";
  noticeObj->setActive(!text.empty());  // between two announcements it stays
  if (text.empty()) return;
  isActive_ = true;
  startTask(Run(std::move(text)));
}

// It takes as long as the text is: from the right edge until nothing of it is left.
Task ServerNotice::Run(std::string text) {
  std::ranges::replace(text, '\n', ' ');
  label->text = text;
  auto place = label->object();
  double width = label->preferredWidth(), from = place->parent()->rect().width;
  place->setSizeDelta({width, place->sizeDelta().y});
  for (double x = from; x > -width; x -= speed * Time::delta()) {
    place->setAnchoredPosition({x, place->anchoredPosition().y});
    co_await nextFrame();
  }
  isActive_ = false;
}
