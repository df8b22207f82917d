#pragma once
#include "specialstores/lobby_bg_store_data_control.h"
#include "specialstores/reward_views.h"

// All backgrounds of the lobby.
class LobbyBgDataControl {
 public:
  struct Data {
    std::string ItemName;
  };
  static Shared<Data> Find(int16_t code);  // null: there is no such background
};

// The backgrounds that the player owns.
class MyLobbyControl {
 public:
  static void AddMyLobbBgList(int16_t bgCode);

  // The offer that sells a background; null: there is none.
  static Shared<LobbyBgStoreDataControl::Data> FindBgStoreDataFromBgCode(int16_t bgCode);
  static MyLobbyBgStroreItem::Param GetMyLobbyBgStoreItemParm(const LobbyBgStoreDataControl::Data&,
                                                              MyLobbyBgStroreItem::OPEN_TYPE);
};
