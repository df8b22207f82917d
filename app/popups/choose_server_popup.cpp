/*
 * Lets the user pick a server and hands the choice to whoever opened the popup. OnBuild draws the
 * list with OK disabled; OnSelect records the server and the two URLs and draws again, now with OK
 * enabled. Closing with OK passes the values gathered by Chosen to the callback.
 */
#include "app/popups/choose_server_popup.h"

#include "app/popups/view_control.h"
#include "net/key_vault.h"

COMPONENT(ServerPopup)

namespace {

constexpr Color32 grey{120, 120, 120, 255}, white{255, 255, 255, 255};

std::string UpperCase(std::string name) {
  // std::toupper is undefined for negative values, which a plain char may hold, hence the unsigned
  // parameter.
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::toupper(c); });
  return name;
}

}  // namespace

NetPorts::ChosenServer ServerPopup::Chosen() const {
  return {selectServer_, serverUrl_, rankingUrl_, isCheckMusicRanking_, isCheckMaintenance_};
}

void ServerPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  Refresh(params ? params->Server : 0);
}

void ServerPopup::SetupServer() {
  // Refresh comes here at each selection, so the list would otherwise grow by all servers every
  // time.
  servers_.clear();
  for (auto& server : KeyVault::ServerSettingInfo().serverList) {
    // The layout must name its buttons in capitals: a server called "dev" is looked up as
    // "Servers/DEV".
    auto button = EngineExtension::FindObject(contentsBase, "Servers/" + UpperCase(server.name));
    servers_.push_back({server.code, ButtonCache(button), EngineExtension::FindObject(button, "Base/SelectedBox")});
  }
}

void ServerPopup::Refresh(int32_t chosen) {
  SetupServer();
  for (auto& server : servers_) {
    // Until something has been selected no server is marked, even if the code from the parameters
    // matches one.
    bool isChosen = isSelected_ && server.serverCode == chosen;
    if (server.selectedBox) server.selectedBox->setActive(isChosen);
    if (server.button.label) server.button.label->color = isChosen ? white : grey;
  }
  btnOk.SetInteractable(isSelected_);
  if (!isSelected_) SetBtnXVisible(false);
  if (maintenanceGameobject) maintenanceGameobject->setActive(false);
}

void ServerPopup::OnSelect(Ref<Object> button) {
  // Must be set before Refresh, which otherwise marks nothing and leaves OK disabled.
  isSelected_ = true;
  isCheckMaintenance_ = false;
  // A button that belongs to no server leaves the former choice as it was.
  for (auto& server : servers_)
    if (server.button.gameObject == button) selectServer_ = server.serverCode;
  Refresh(selectServer_);
  if (serverUrlText) serverUrl_ = serverUrlText->text();
  if (rankingUrlText) rankingUrl_ = rankingUrlText->text();
}

static void Flip(bool& isChecked, const Ref<Object>& mark) {
  isChecked = !isChecked;
  if (mark) mark->setActive(isChecked);
}
void ServerPopup::OnCheckMusicRanking() { Flip(isCheckMusicRanking_, musicRankingImageCheck); }
void ServerPopup::OnCheckServerMaintenance() { Flip(isCheckMaintenance_, maintenanceImageCheck); }

Ref<Popup> ViewControl::OpenSeverPopup(std::function<void(const NetPorts::ChosenServer&)> callback) {
  auto params = std::make_shared<ServerPopup::Params>();
  params->backBtnLock = true;
  params->btnOkText = "OK";
  return OpenPopup("System/Popup_Server", params, [callback](Ref<Popup> popup, const Popup::Result& result) {
    // When the popup closes in another way, the callback is not called.
    if (result.isOk) callback(popup.as<ServerPopup>()->Chosen());
  });
}
