#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view.h"
#include "content/managed.h"
#include "net/time_control.h"
#include "store/gifts/screens/store_send_popup.h"
#include "store/packs/screens/card_pack_preview_popup.h"
#include "store/screens/remain_time_popup.h"
#include "store/screens/store_detail_popup.h"
#include "store/store_buy_popup.h"
#include "tools/tours/gallery_popups.h"

// What the store asks and tells around a purchase.
namespace {

using Heard = PopupGallery::Heard;
using ViewControl::Texts;

constexpr auto Picture = &PopupGallery::Picture;

// --- The question before a purchase

using Amend = ViewControl::AmendStoreBuy;

void Ask(const Heard& heard, StoreBuyType type, const std::string& picture, const Amend& amend) {
  constexpr int32_t name = 900002001;
  ViewControl::OpenStoreBuyPopup(type, Picture(picture), Picture("extra/1201.png"), 0, true, name, amend,
                                 [heard](auto&&, const PopupResult& result) { heard(result); });
}

void AskForDiamonds(const Heard& heard) {
  Ask(heard, StoreBuyType::Diamond, "product/goods_1_enUS.png",
      [](auto& p) { p.price = "5,900", p.priceSymbol = "₩"; });
}
void AskForPack(const Heard& heard) {
  Ask(heard, StoreBuyType::CardPack, "", [](auto& p) { p.price = "1,400", p.isGift = p.isReflection = true; });
}
void AskForRoom(const Heard& heard) {
  Ask(heard, StoreBuyType::InvenExpand, "product/goods_13_enUS.png",
      [](auto& p) { p.price = "50", p.currentQuantity = "1,200", p.increasedQuantity = "1,210"; });
}
void AskForTwoPrices(const Heard& heard) {
  Ask(heard, StoreBuyType::Special, "product/goods_9_enUS.png",
      [](auto& p) { p.price = "1,400", p.isSecondPrice = true, p.secondPrice = "120,000"; });
}
void TellShortage(const Heard& heard) {
  Ask(heard, StoreBuyType::Special, "product/goods_9_enUS.png", [](auto& p) {
    p.price = "1,400", p.isSecondPrice = true, p.secondPrice = "120,000";
    p.message = T(60403001), p.btnOkText = T(21600000);
    auto& shortage = p.payShortageData.emplace();
    shortage.IsPayShortage = true;
    shortage.PayShortageTxt = fmt::format("{} {}\n{} {}", T(40103607), Text::Format(T(40103613), "12"), T(40103608),
                                          Text::Format(T(40103612), "1,250,000"));
  });
}

// --- What a product is

void ShowDetails(const Heard& heard, int lines, bool hasVoice) {
  auto params = std::make_shared<StoreDetailPopup::Params>();
  Texts{63201001, 63202001, 0, 63204001}.Fill(*params);
  for (int i = 0; i < lines; i++) params->message += (i ? "\n" : "") + T(900002002);
  params->imagePath = Picture("product/artist_1_description.jpg");
  params->isVoiceBtn = hasVoice;
  params->voicePreviewText = T(181500005);
  ViewControl::OpenPopup("Custom/Popup_Store_Detail", params,
                         [heard](auto&&, const PopupResult& result) { heard(result); });
}

void ShowProduct(const Heard& heard) { ShowDetails(heard, 1, false); }
void ShowVoice(const Heard& heard) { ShowDetails(heard, 8, true); }

void ShowTime(const Heard& heard) {
  auto params = std::make_shared<RemainTimePopup::Param>();
  Texts{63201001, 63202001, 0, 63204001}.Fill(*params);
  params->messageList = {T(900002001), T(900002002)};
  params->remainTimeTitle = T(62503010);
  params->EndTime = TimeControl::CurrentTime() + std::chrono::hours(50);
  ViewControl::OpenPopup("System/Popup_RemainTime_Notice_1Btn", params,
                         [heard](auto&&, const PopupResult& result) { heard(result); });
}

// --- A present, and what a pack may bring

void ShowPresent(const Heard& heard) {
  auto params = std::make_shared<StoreSendPopup::Params>();
  params->title = T(61702001);
  params->headerNickname = T(61703001);
  params->headerMessage = T(61703003);
  params->guide = T(61903001);
  params->btnOkTextInput = T(61704001);
  params->btnCancelTextInput = T(61704002);
  params->productPath = Picture("product/goods_1_enUS.png");
  params->price = 1'400;
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {{.placeHolder = T(61703002)}, {.placeHolder = T(61703004)}};
  ViewControl::OpenPopup("Custom/Popup_Store_Send", params,
                         [heard](auto&&, const PopupResult& result) { heard(result); });
}

void ShowCards(const Heard& heard) {
  auto params = std::make_shared<CardPackPreviewPopup::Params>();
  Texts{100704004, 100704005, 900002002, 100704006}.Fill(*params);
  params->groupSize = 12;
  for (int i = 0; i < 60; i++)
    params->cards.push_back(i % 20 == 0 ? CardBegins::Group : i % 10 == 0 ? CardBegins::Theme : CardBegins::Nothing);
  params->createItemCallback = [](int32_t index, const Ref<Object>& cell) {
    CardSmallViewParams card;
    card.photoPath = Picture(fmt::format("card/801_{}_small.jpg", index % 20 + 1));
    cell->find("Card/CardSmall")->get<CardSmallView>()->Refresh(card);
  };
  params->createThemeCallback = [](auto&&, const Ref<Object>& header) {
    header->find("Name")->get<Label>()->text = "Winter Stage";
  };
  params->createGroupCallback = [](int32_t index, const Ref<Object>& header) {
    WWWManaged::SetCdnTexture(header->find("Emblem")->get<RawImage>(), Picture(fmt::format("emblem/{}.png", index + 1)),
                              nullptr, {}, false);
  };
  params->createMenuCallback = [](auto&&...) {};
  params->clickedMenuCallback = [](auto&&...) {};
  ViewControl::OpenPopup("Custom/Popup_CardPack_Preview", params,
                         [heard](auto&&, const PopupResult& result) { heard(result); });
}

constexpr const char *buy = "Custom/Popup_Store_Buy", *detail = "Custom/Popup_Store_Detail",
                     *clock = "System/Popup_RemainTime_Notice_1Btn", *send = "Custom/Popup_Store_Send",
                     *preview = "Custom/Popup_CardPack_Preview";

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"to buy diamonds", AskForDiamonds,  {buy, 62702001, {62703001}, 61404001}              },
      {"to buy a pack",   AskForPack,      {buy, 62702001, {62703001}, 61404001}              },
      {"to buy room",     AskForRoom,      {buy, 62702001, {62703001}, 61404001}              },
      {"to pay twice",    AskForTwoPrices, {buy, 62702001, {62703001}, 61404001}              },
      {"too dear",        TellShortage,    {buy, 62702001, {60403001}, 21600000}              },
      {"a product",       ShowProduct,     {detail, 63202001, {}, 63204001}                   },
      {"a voice",         ShowVoice,       {detail, 63202001, {}, 63204001}                   },
      {"time left",       ShowTime,        {clock, 63202001, {900002001, 900002002}, 63204001}},
      {"a present",       ShowPresent,     {send, 61702001, {}, 61704001, 61704002}           },
      {"cards of a pack", ShowCards,       {preview, 100704005, {900002002}, 100704006}       },
  };
}};

}  // namespace
