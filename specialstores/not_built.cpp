#include "app/texts/locale.h"
#include "content/managed.h"
#include "content/paths.h"
#include "net/commands/store.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "specialstores/artist_pack_assist.h"
#include "specialstores/artist_pack_data_control.h"
#include "specialstores/artist_store_data_control.h"
#include "specialstores/lobby_bg_store_data_control.h"
#include "specialstores/my_store_assist.h"
#include "specialstores/my_store_info_control.h"
#include "specialstores/popup_list_store_assist.h"
#include "specialstores/purchase_cells.h"
#include "specialstores/reward_views.h"

// What others ask of this folder before it is built: the rows of the tables as they are. Nothing is installed, and the
// views show picture and name.

namespace {

template <class Control, class Row>
Shared<typename Control::Data> FirstRow(const std::function<bool(const Row&)>& fits) {
  for (auto row : Storage<int16_t, Row>::Values())
    if (fits(*row)) return std::make_shared<typename Control::Data>(row);
  return nullptr;
}

}  // namespace

Shared<ArtistPackDataControl::Data> ArtistPackDataControl::Find(int16_t code) {
  return FirstRow<ArtistPackDataControl, ArtistPackData>([code](auto& row) { return row.code == code; });
}
bool ArtistPackDataControl::Data::IsInstalledAll() const { return true; }
Shared<ArtistPackDataControl::Data> ArtistPackDataControl::CurrentUsingArtistPack() { return nullptr; }
std::vector<Shared<DownloadPath>> ArtistPackDataControl::Data::VoiceResourcePrePathList() const {
  std::vector<Shared<DownloadPath>> lines;
  for (auto& url : model->voicePreview)
    lines.push_back(AssetPathControl::ToSoundPath(url, AssetPathControl::PATH_FOLDER_SOUND_PREVOICE,
                                                  fmt::format("{}_{}", Code(), lines.size())));
  return lines;
}
void ArtistPackDataControl::GetMyArtistPack(std::function<void(int32_t)> done) {
  Store::getMyArtistPack(
      [done](const Handle& reply, const auto&) { done(reply->isSucceed() ? ResponseCode::OK : reply->code()); });
}
void ArtistPackDataControl::DownloadArtistPack(const Shared<Data>&, std::function<void()> ended) { ended(); }
void MyStoreInfoControl::GetMyStoreInfo(std::function<void(int32_t)> done) {
  done(ResponseCode::NOT_AVAILABLE_MYSTORE);
}
Shared<MyStoreInfoControl::Data> MyStoreInfoControl::DisplayData() { return nullptr; }
AssetControl::DownloadPaths MyStoreInfoControl::GetPathList() { return {}; }
void MyStoreInfoControl::SetSellTimeEnd() { IsSellTimeEndPopup = false; }
void MyStoreAssist::Close() {}
bool MyStoreInfoControl::IsSellNextEvent() { return false; }
bool MyStoreInfoControl::IsItemRefreshTime(DateTime) { return false; }
bool MyStoreInfoControl::IsSellEndTime() { return false; }
bool MyStoreInfoControl::IsSellEndTimeNewCheck() { return true; }
void PopupListStoreAssist::Open(std::function<void()> closed, AttendanceType) { closed(); }
bool PopupListStoreControl::IsBuyCountCheck() { return false; }
void ArtistPackAssist::OnItemBuyPopup(int16_t, const Ref<StorePopup>&) {}
void ArtistPackAssist::Close() {}
void ArtistPackDataControl::ChangePurchased(int16_t, bool) {}
void ArtistPackDataControl::EquipArtistPack(int16_t, bool, bool, std::function<void(bool)> done) { done(false); }
void InstallArtistPackAssist::Open(int16_t, std::function<void(bool)> done) { done(false); }

Shared<ArtistStoreDataControl::Data> ArtistStoreDataControl::FindData(int16_t code) {
  return FirstRow<ArtistStoreDataControl, ArtistStoreData>([code](auto& row) { return row.code == code; });
}
Shared<ArtistStoreDataControl::Data> ArtistStoreDataControl::ArtistCodeFindData(int16_t pack) {
  return FirstRow<ArtistStoreDataControl, ArtistStoreData>([pack](auto& row) { return row.artistPackID == pack; });
}
bool ArtistStoreDataControl::IsBuyProduct() { return false; }
bool ArtistStoreDataControl::HasNewItem(std::string_view, int16_t) { return false; }
std::string ArtistStoreDataControl::Data::ProductName() const { return LocaleControl::GetString(model->productName); }
Shared<DownloadPath> ArtistStoreDataControl::Data::ProductImagePath() const {
  return AssetPathControl::ToImagePath(model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_PRODUCT,
                                       std::to_string(model->code));
}

Shared<DownloadPath> ArtistStoreDataControl::Data::DescriptionImagePath() const {
  return AssetPathControl::ToImagePath(model->descriptionImage, AssetPathControl::PATH_FOLDER_IMAGE_DESC,
                                       std::to_string(model->code), "_d");
}

std::string LobbyBgStoreDataControl::Data::SellName() const {
  return model->sellName ? LocaleControl::GetString(*model->sellName) : "";
}
static LobbyBgStoreDataControl::List backgroundOffers;
void LobbyBgStoreDataControl::UpdateDisplay() {
  backgroundOffers.clear();
  for (auto row : Storage<int16_t, LobbyBgStoreData>::Values())
    if (row->timeStartAt.value_or(0) <= TimeControl::CurrentTimeMs())
      backgroundOffers.push_back(std::make_shared<Data>(row));
}
const LobbyBgStoreDataControl::List& LobbyBgStoreDataControl::DisplayList() { return backgroundOffers; }
bool LobbyBgStoreDataControl::IsUpdateDisplayList() { return false; }
bool LobbyBgStoreDataControl::HasNewItem(std::string_view, int16_t) { return false; }
const std::vector<int32_t>& LobbyBgStoreDataControl::GroupIdList() {
  static const std::vector<int32_t> none;
  return none;
}
Shared<LobbyBgStoreDataControl::Data> LobbyBgStoreDataControl::Find(int16_t code) {
  return FirstRow<LobbyBgStoreDataControl, LobbyBgStoreData>([code](auto& row) { return row.code == code; });
}
Shared<LobbyBgStoreDataControl::Data> LobbyBgStoreDataControl::GetStoreData(int32_t bgCode) {
  return FirstRow<LobbyBgStoreDataControl, LobbyBgStoreData>([bgCode](auto& row) { return row.lobbyBgID == bgCode; });
}

void ArtistPackPackageRewardView::SetData(bool, bool, int32_t count, std::function<std::string(int32_t)> getPackName) {
  std::string lines;
  for (int32_t i = 0; i < count; ++i) lines += (i ? "\n" : "") + getPackName(i);
  if (packName) packName->text = lines;
}
COMPONENT(ArtistPackPackageRewardView)

void MyLobbyBgStroreItem::Refresh(const Param& param) {
  if (bgName) bgName->text = param.bgName;
  if (bgImage) WWWManaged::SetCdnTexture(bgImage, param.bgPath, nullptr, {}, false);
}
COMPONENT(MyLobbyBgStroreItem)

void MyStoreItem::Refresh(const MyStoreItemParams&) {}
COMPONENT(MyStoreItem)
void ArtistPackItem::Refresh(const ArtistPackItemParams&) {}
void ArtistPackItem::SetDetailBtnEvent(std::function<void()>, std::function<void()>) {}
COMPONENT(ArtistPackItem)
void PopupListStoreItem::Refresh(const Param&) {}
COMPONENT(PopupListStoreItem)
