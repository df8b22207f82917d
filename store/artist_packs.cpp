#include "app/overlays/loading_indicator.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "specialstores/packs/artist_pack_assist.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "specialstores/packs/install_artist_pack_assist.h"
#include "store/flows.h"
#include "store/store_assist.h"
#include "wallet/user_control.h"

// StoreAssist: what the store does with artist packs. What explains them is in product_details.cpp.

namespace {

using namespace StoreFlows;

// Puts the pack on, or off when it is the one in use.
Task ChangePack(Window window, int16_t pack) {
  bool isInUse = UserControl::ArtistPackCode() == pack;
  if (window) window->Hide();
  bool isReady = isInUse || co_await answered<bool>([&](auto done) { InstallArtistPackAssist::Open(pack, done); });
  Return(window);
  if (!isReady) co_return;
  bool isOk =
      co_await answered<bool>([&](auto done) { StoreAssist::ProcessEquipArtistPack(pack, !isInUse, std::move(done)); });
  if (isOk && window && window->IsOpened()) window->Refresh();
}

}  // namespace

void StoreAssist::OnClickArtistPackCell(int16_t offer) { ArtistPackAssist::OnItemBuyPopup(offer, Current()); }

void StoreAssist::OnClickArtistPackEquip(int16_t offer) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (auto sold = ArtistStoreDataControl::FindData(offer))
    CoroutineTaskManager::AddTask(ChangePack(Current(), sold->ArtistPackID()));
}

static bool IsSigning(const Shared<ArtistPackDataControl::Data>& pack) { return pack && pack->SignatureUse(); }

void StoreAssist::ProcessEquipArtistPack(int16_t code, bool isEquip, std::function<void(bool)> done) {
  bool wasSigned = IsSigning(ArtistPackDataControl::CurrentUsingArtistPack());
  bool isOurs = !LoadingIndicator::IsActive();
  if (isOurs) LoadingIndicator::Active();
  ArtistPackDataControl::EquipArtistPack(code, isEquip, false, [=](bool isOk) {
    if (isOurs) LoadingIndicator::Complete();
    if (isOk && (wasSigned || IsSigning(ArtistPackDataControl::Find(code))))
      for (auto& key : {EventKeys::AutographLobby, EventKeys::AutographSelectMusic, EventKeys::AutographResult})
        BroadcastTunnel<std::string, NoArgs>::Notify(key);
    if (done) done(isOk);
  });
}
