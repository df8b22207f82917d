#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "content/managed.h"
#include "content/paths.h"
#include "data/records/lobby.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "lobby/profile/profile.h"
#include "lobby/profile/profile_control.h"

// What others ask of this folder before it is built: the rows of the tables as they are.

Shared<ProfileControl::Data> ProfileControl::Find(int32_t code) {
  auto row = Storage<int32_t, ProfileData>::IsOpened() ? Storage<int32_t, ProfileData>::Find(code) : nullptr;
  return row ? std::make_shared<Data>(row) : nullptr;
}
std::string ProfileControl::Data::Name() const { return LocaleControl::GetString(model->name.value_or(-1)); }
Shared<DownloadPath> ProfileControl::Data::ProfileImagePath() const {
  return AssetPathControl::ToImagePath(model->profileImage, AssetPathControl::PATH_FOLDER_IMAGE_PROFILE,
                                       std::to_string(Code()));
}

void Profile::UpdateFace(const Shared<DownloadPath>& path, bool) {
  if (face && path) WWWManaged::SetCdnTexture(face, path, nullptr, {}, false);
}
COMPONENT(Profile)

namespace {

const bool isFilled = [] {
  Ports::ProfileControl_Find = [](int32_t code) {
    auto profile = ProfileControl::Find(code);
    return profile ? profile->ProfileImagePath() : nullptr;
  };
  Ports::ProfileControl_Name = [](int32_t code) {
    auto profile = ProfileControl::Find(code);
    return profile ? profile->Name() : "";
  };
  Ports::Profile_UpdateFace = [](const Ref<View>& profile, const auto& path, bool isAllTexture) {
    if (auto face = profile ? profile->object()->get<Profile>() : Ref<Profile>()) face->UpdateFace(path, isAllTexture);
  };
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
