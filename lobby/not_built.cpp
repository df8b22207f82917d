#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "content/paths.h"
#include "data/records/lobby.h"
#include "lobby/backgrounds/my_lobby_control.h"

// What others ask of this folder before it is built: the rows of the tables as they are.

namespace {

const bool isFilled = [] {
  Ports::LobbyBgDataControl_ItemName = [](int16_t code) {
    auto background = LobbyBgDataControl::Find(code);
    return background ? background->ItemName : "";
  };
  return true;
}();

Shared<LobbyBgData> FindBackground(int16_t code) {
  return Storage<int16_t, LobbyBgData>::IsOpened() ? Storage<int16_t, LobbyBgData>::Find(code) : nullptr;
}

}  // namespace

Shared<LobbyBgDataControl::Data> LobbyBgDataControl::Find(int16_t code) {
  auto row = FindBackground(code);
  return row ? std::make_shared<Data>(LocaleControl::GetString(row->itemName)) : nullptr;
}

void MyLobbyControl::AddMyLobbBgList(int16_t) {}
Shared<LobbyBgStoreDataControl::Data> MyLobbyControl::FindBgStoreDataFromBgCode(int16_t bgCode) {
  return LobbyBgStoreDataControl::GetStoreData(bgCode);
}
MyLobbyBgStroreItem::Param MyLobbyControl::GetMyLobbyBgStoreItemParm(const LobbyBgStoreDataControl::Data& offer,
                                                                     MyLobbyBgStroreItem::OPEN_TYPE openType) {
  auto row = FindBackground(offer.model->lobbyBgID);
  if (!row) return {.openType = openType};
  return {.bgName = LocaleControl::GetString(row->bgName),
          .bgPath = AssetPathControl::ToImagePath(row->bgImageSmall, AssetPathControl::PATH_FOLDER_IMAGE_LOBBY_BG_STORE,
                                                  std::to_string(row->code), "_s"),
          .openType = openType};
}
