#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/task_manager.h"
#include "store/flows.h"
#include "store/packs/card_pack_preview_assist.h"
#include "store/rules/payment_category.h"
#include "store/screens/store_detail_popup.h"

// StoreFlows: more about a product, for the window and for the question before a purchase.

namespace {

using namespace StoreFlows;

std::string T(int32_t code) { return LocaleControl::GetString(code); }

Task TellWithPicture(Ref<Popup> behind, std::string text, Shared<DownloadPath> picture) {
  LoadingIndicator::Active();
  co_await AssetControl::PreloadTextureAsync(picture);
  LoadingIndicator::Complete();
  auto params = std::make_shared<StoreDetailPopup::Params>();
  params->icon = T(63201001);
  params->title = T(63202001);
  params->message = text;
  params->btnOkText = T(63204001);
  params->imagePath = picture;
  ViewControl::OpenPopup("Custom/Popup_Store_Detail", params, ViewControl::Telling([behind] { Return(behind); }));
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
  CoroutineTaskManager::AddTask(TellWithPicture(behind, product.Description(), product.DescriptionImagePath()));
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
