#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/task_manager.h"
#include "net/payment_category.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "store/flows.h"
#include "store/packs/card_pack_preview_assist.h"
#include "store/screens/store_detail_popup.h"
#include "store/store_assist.h"
#include "store/store_music.h"

// StoreFlows and StoreAssist: more about a product, for the window and for the question before a purchase.

namespace {

using namespace StoreFlows;

struct Details {
  std::string text;
  Shared<DownloadPath> picture;
  std::string voice{};  // a file; empty: none can be heard
};

Task TellWithPicture(Details details, std::function<void()> closed) {
  LoadingIndicator::Active();
  co_await AssetControl::PreloadTextureAsync(details.picture);
  LoadingIndicator::Complete();
  auto params = std::make_shared<StoreDetailPopup::Params>();
  params->icon = T(63201001);
  params->title = T(63202001);
  params->message = details.text;
  params->btnOkText = T(63204001);
  params->imagePath = details.picture;
  params->isVoiceBtn = !details.voice.empty();
  params->voicePreviewText = T(181500005);
  ViewControl::OpenPopup("Custom/Popup_Store_Detail", params, ViewControl::Telling(closed), [details](auto popup) {
    popup->BindEvent(StoreDetailPopup::EVENT::PreviewListen, [popup, details](auto&&...) {
      StoreMusic::OnPreviewListen(popup.template as<StoreDetailPopup>(), details.voice);
    });
  });
}

void StepBack(const Ref<Popup>& behind) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  behind->Hide();
}
void TellText(const Ref<Popup>& behind, const std::string& text) {
  StepBack(behind);
  ViewControl::OpenStoreDetailPopup(text, [behind] { Return(behind); });
}

void PreviewCardPack(const Window& window, const Shared<CardStoreControl::Data>& pack) {
  int32_t year = IsCardPackYear(pack->PaymentCat()) ? pack->CardPackCode() : 0;
  CardPackPreviewAssist::Open(window, year, pack->Description(), [=](bool wantsIt) {
    if (wantsIt)
      CoroutineTaskManager::AddTask(BuyCardPack(window, pack));
    else
      Return(window);
  });
}

}  // namespace

void StoreFlows::TellMore(const Ref<Popup>& behind, const RecommendStoreControl::Data& product) {
  enum : int16_t { withText = 1, withPicture };
  if (product.Description().empty()) return;
  if (product.DescriptionType() == withText) return TellText(behind, product.Description());
  if (product.DescriptionType() != withPicture) return;
  StepBack(behind);
  CoroutineTaskManager::AddTask(
      TellWithPicture({product.Description(), product.DescriptionImagePath()}, [behind] { Return(behind); }));
}
void StoreFlows::TellMore(const Ref<Popup>& behind, const SpecialStoreControl::Data& item) {
  if (!item.Description().empty()) TellText(behind, item.Description());
}

void StoreFlows::OnItemDetail(const Window& window, int16_t code, StorePopup::TYPE type) {
  if (type == StorePopup::TYPE::Special)
    if (auto item = SpecialStoreControl::Find(code)) TellMore(window, *item);
  if (type == StorePopup::TYPE::Recommend)
    if (auto product = RecommendStoreControl::Find(code)) TellMore(window, *product);
  if (type == StorePopup::TYPE::CardPack)
    if (auto pack = CardStoreControl::Find(code)) PreviewCardPack(window, pack);
}

void StoreAssist::OnClickArtistPackDetail(int16_t offer, ArtistPackItem::TYPE touched, Done done) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  auto sold = ArtistStoreDataControl::FindData(offer);
  if (!sold) return done ? done() : void();
  auto pack = ArtistPackDataControl::Find(sold->ArtistPackID());
  auto lines = pack ? pack->VoiceResourcePrePathList() : std::vector<Shared<DownloadPath>>();
  auto voice = lines.empty() ? "" : DownloadPath::GetFileInstalledUri(lines.front(), true);
  auto closed = [=, window = Current()] {
    if (touched == ArtistPackItem::TYPE::StorePopup) Return(window);  // else the question stands in its place
    if (done) done();
  };
  if (auto window = Current()) window->Hide();
  CoroutineTaskManager::AddTask(TellWithPicture({T(sold->Description()), sold->DescriptionImagePath(), voice}, closed));
}
