#pragma once
#include "app/popups/popup.h"
#include "net/ports.h"

// Lets testers choose the game server, in builds that allow it. There is no way out but a choice.
class ServerPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t Server = 0;  // the chosen one's code
  };

  NetPorts::ChosenServer Chosen() const;

  void OnSelect(Ref<Object> button);
  void OnCheckMusicRanking();       // takes the address of the music ranking below
  void OnCheckServerMaintenance();  // asks for the server's state at its port for maintenance

  void OnBuild() override;
  void OnClose() override { isSelected_ = false; }

  Ref<InputField> serverUrlText, rankingUrlText;  // read when a server is chosen
  Ref<Object> musicRankingImageCheck, maintenanceImageCheck, maintenanceGameobject;
  FIELDS(ServerPopup, Popup, serverUrlText, rankingUrlText, musicRankingImageCheck, maintenanceImageCheck,
         maintenanceGameobject, OnSelect, OnCheckMusicRanking, OnCheckServerMaintenance)

 private:
  struct Server {
    int32_t serverCode;
    ButtonCache button;  // none: the layout has none for it
    Ref<Object> selectedBox;
  };
  std::vector<Server> servers_;
  bool isSelected_ = false;
  int32_t selectServer_ = 0;
  std::string serverUrl_, rankingUrl_;
  bool isCheckMusicRanking_ = false, isCheckMaintenance_ = false;

  void SetupServer();
  using Popup::Refresh;
  void Refresh(int32_t server);
};

namespace ViewControl {

Ref<Popup> OpenSeverPopup(std::function<void(const NetPorts::ChosenServer&)>);  // only hears of a choice

}  // namespace ViewControl
