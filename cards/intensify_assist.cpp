/*
 * Takes one enhancement from the request to the answer. Open stores the callback and starts
 * Enhance, a coroutine that checks the rhythm points, loads the pictures, shows the popup and
 * waits until it closes. Meanwhile the popup calls back: Ask sends the cards and prices, Answer
 * turns the reply into steps, and ShowSuccess or ShowFailure draws a step. These callbacks share
 * one Enhancement, whose prevCardItem must be set by Ask before a step is drawn.
 */
#include "cards/intensify_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/card_intensify_control.h"
#include "cards/rules/card_tiers.h"
#include "cards/rules/enhancement_steps.h"
#include "cards/screens/card_intensify_popup.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "wallet/user_wallet.h"

namespace {

using RESULT = IntensifyAssist::RESULT;
using PopupRef = Ref<CardIntensifyPopup>;

// There is one slot for all runs: a second Open overwrites it, and the run that ends first answers
// whoever is in it.
IntensifyAssist::CompleteCallback waiting;

void Complete(RESULT result) {
  // The slot is emptied before the call, so the callback may call Open again without its new entry
  // being wiped, and a second Complete finds nothing to call.
  if (auto completed = std::exchange(waiting, {})) completed(result);
}

struct Enhancement {
  IntensifyAssist::Params asked;
  Shared<CardItem> prevCardItem{};  // what the player has been shown of the card, a copy

  const Shared<CardItem>& Card() const { return asked.selectedCardItem; }
};
using Run = Shared<Enhancement>;

// --- What came of one material

void Show(const PopupRef& popup, const Shared<CardItem>& before, const Shared<CardItem>& now) {
  popup->FormerStat()->Refresh(ViewControl::GetCardStatInfoViewData(before));
  popup->Stat()->Refresh(ViewControl::GetCardStatInfoViewData(now));
  popup->NewCard()->Refresh(ViewControl::GetLargeCardViewData(now));
}

// The gauge of an R card runs from its former score to the new one; at its top level it fills its tier.
CardStatInfoView::ParamsAnimGauge GaugeOf(const CardItem& card, int32_t deltaScore) {
  auto fill = [](float score) {
    return FillOfRCardTier(score, InventoryControl::MinRCardScore, InventoryControl::MaxRCardTierRange);
  };
  // With a score of 112 after a rise of 2, the number starts at 110 and stands at 111 at half
  // progress, unless the top level picks another end.
  auto from = float(card.Score() - deltaScore);
  auto to = float(card.IsRCard() && card.IsMaxLevel() ? GetTensDigit(card.Score()) : card.Score());
  return {.deltaScore = deltaScore,
          .barValuePrev = fill(from),
          .timeDelay = 1,
          .timeLength = 1,
          .ScoreFunc = [=](float progress) { return std::lerp(from, to, progress); },
          .barValueFunc = fill};
}

void ShowSuccess(Enhancement& run, const PopupRef& popup, bool isRCard) {
  // NextLevel is worked out from the old copy before exchange replaces it, so `before` and `now`
  // are one success apart even when the live card is already further on.
  auto before = std::exchange(run.prevCardItem, NextLevel(*run.prevCardItem, run.Card()));
  auto& now = run.prevCardItem;
  int32_t deltaScore = now->Score() - before->Score(), deltaEnergy = now->Energy() - before->Energy();
  Show(popup, before, now);
  auto stats = *ViewControl::GetCardStatInfoViewData(now);
  if (isRCard) popup->Stat()->RefreshAnimGauge(stats, GaugeOf(*now, deltaScore));
  popup->Stat()->RefreshRise(stats, deltaScore, deltaEnergy);
}

void ShowFailure(const Enhancement& run, const PopupRef& popup) {
  // The live card may already hold a success that comes later in the row. If the copy is at level
  // 2 and the card at 3, the copy is shown, so that the failure doesn't give the rise away.
  bool isHalfway = run.prevCardItem->Level() < run.Card()->Level();
  auto& shown = isHalfway ? run.prevCardItem : run.Card();
  Show(popup, shown, shown);
  if (auto& effect = popup->NewCard()->effect; isHalfway && effect) effect->object()->setActive(false);
}

// --- The server's answer

void TellNewPrice(const PopupRef& popup) {
  // Hidden and not closed, since the popup is still needed to take MissMatchPrice once the notice
  // has been answered; it may be gone by then, hence the test.
  popup->Hide();
  auto params = ViewControl::Texts{52011001, 52012001, 52013001, 52014001}.Params();
  ViewControl::OpenNoticePopup(params, [popup](bool) {
    if (popup) popup->MissMatchPrice();
  });
}

void TellShortage(const PopupRef& popup) {
  popup->Hide();
  ViewControl::OpenRhythmPointShortagePopup([popup] {
    if (popup) popup->Close();
  });
}

void Answer(const Enhancement& run, const PopupRef& popup, int32_t result,
            const std::vector<CardIntensifyResult>& tries) {
  constexpr int32_t succeeded = 1000, otherPrice = -7012;
  if (result == otherPrice) return TellNewPrice(popup);
  if (result == ResponseCode::TOO_FEW_RHYTHM_POINTS) return TellShortage(popup);
  if (result != succeeded) return popup->TakeBack();
  std::vector<bool> steps;  // what was tried before the card reached its top level
  // Failure, success, abort becomes {false, true}: an aborted material gets no step, and whatever
  // else isn't SUCCESS counts as a failure.
  for (auto each : tries)
    if (each != CardIntensifyResult::ABORT) steps.push_back(each == CardIntensifyResult::SUCCESS);
  popup->IntensifyResult(run.Card()->IsMaxLevel(), std::move(steps));
}

std::vector<int32_t> PricesOf(const Enhancement& run) {
  std::vector<int32_t> prices;
  // One entry for each material in the same order, as Intensify expects; a pair of codes without a
  // table entry still takes its place, with 0.
  for (auto& material : run.asked.materialCardItemList) {
    auto entry = CardIntensifyControl::Find(run.Card()->IntensifyCode, material->IntensifyCode);
    prices.push_back(material->IsMaterialCard() ? CardIntensifyControl::MaterialIntensifyPrice
                     : entry                    ? entry->Price
                                                : 0);
  }
  return prices;
}

void Ask(const Run& run, const PopupRef& popup) {
  // The copy has to be made before the request, because Intensify changes the card itself before
  // it answers and the former stats would be lost.
  run->prevCardItem = std::make_shared<CardItem>(*run->Card()->Raw);
  auto& asked = run->asked;
  LoadingIndicator::ActiveWithSmooth();
  InventoryControl::Intensify(run->Card(), asked.materialCardItemList, PricesOf(*run), asked.probabilityRate,
                              asked.priceRate, [=](int32_t result, const std::vector<CardIntensifyResult>& tries) {
                                LoadingIndicator::Complete();
                                if (popup) Answer(*run, popup, result, tries);
                              });
}

// --- The way there

Shared<CardIntensifyPopup::Params> ParamsOf(const Run& run) {
  auto& card = run->Card();
  auto params = std::make_shared<CardIntensifyPopup::Params>();
  params->isRCard = card->IsRCard();
  params->isMaxLevel = card->IsMaxLevel();
  params->icon = T(120201001);
  params->title = T(params->isRCard ? 120202003 : params->isMaxLevel ? 120202002 : 120202001);
  params->btnOkText = T(120204001);
  params->btnCancelText = T(120204002);
  params->nextText = T(120204003);
  params->powerupText = T(120204004);
  params->upgradeText = T(120204005);
  params->ratingupText = T(50504003);
  params->soundSucceed = AssetControl::SOUND_POWERUPSUCCESS;
  params->soundFailed = AssetControl::SOUND_POWERUPFAIL;
  params->selectedCardParams = ViewControl::GetLargeCardViewData(card);
  params->selectedStatParams = ViewControl::GetCardStatInfoViewData(card);
  // Each callback holds `run` itself, so the cards outlive the coroutine for as long as the popup
  // keeps these parameters.
  params->materialCardParams = [run](size_t index) {
    return ViewControl::GetLargeCardViewData(run->asked.materialCardItemList.at(index));
  };
  params->onResultSucceed = [run](auto popup, bool isRCard) { ShowSuccess(*run, popup, isRCard); };
  params->onResultFailed = [run](auto popup) { ShowFailure(*run, popup); };
  params->onEventTry = [run](auto popup) { Ask(run, popup); };
  return params;
}

// All cards are shown large, the materials too.
answered<> PicturesOf(const IntensifyAssist::Params& asked) {
  AssetControl::DownloadPaths pictures;
  ViewControl::ExtractLargeImagePath(pictures, FactsOf(*asked.selectedCardItem));
  for (auto& material : asked.materialCardItemList) ViewControl::ExtractLargeImagePath(pictures, FactsOf(*material));
  return answered<>([pictures](auto done) { AssetControl::PreloadTexture(pictures, done); });
}

Task Enhance(Run run) {
  // The reference stays good across every co_await, since the coroutine owns `run` as a parameter
  // by value.
  auto& asked = run->asked;
  if (UserControl::RhythmPoint() < asked.price) {
    LoadingIndicator::Complete();
    co_await answered<>([](auto done) { ViewControl::OpenRhythmPointShortagePopup(done); });
    co_return Complete(RESULT::NotEnough);
  }
  if (!asked.selectedCardItem || asked.materialCardItemList.empty()) co_return LoadingIndicator::Complete();

  co_await PicturesOf(asked);
  struct End {
    bool isOk = false, isMaxLevel = false, isMissMatchPrice = false;
  };
  auto end = co_await answered<End>([&](auto done) {
    auto name = asked.selectedCardItem->IsRCard() ? "Custom/Popup_Card_Intensify_R" : "Custom/Popup_Card_Intensify";
    auto closed = [done](auto&&, const PopupResult& result) {
      LoadingIndicator::Complete();  // of a popup that couldn't be loaded
      // A result of another type makes the cast null; the default End then leads to RESULT::None.
      auto more = dynamic_cast<const CardIntensifyPopup::Result*>(&result);
      done(more ? End{result.isOk, more->isMaxLevel, more->isMissMatchPrice} : End{});
    };
    ViewControl::OpenPopup(name, ParamsOf(run), closed, [](auto&&) { LoadingIndicator::Complete(); });
  });
  if (!end.isOk) co_return Complete(end.isMissMatchPrice ? RESULT::MissMatchPrice : RESULT::None);
  co_await answered<>([](auto done) { ViewControl::OpenCardBookGradeupPopup(done, true); });
  Complete(end.isMaxLevel ? RESULT::MaxLevel : RESULT::Refresh);
}

}  // namespace

void IntensifyAssist::Open(Params params, CompleteCallback completed) {
  waiting = std::move(completed);
  CoroutineTaskManager::AddTask(Enhance(std::make_shared<Enhancement>(std::move(params))));
}

// A run under way goes on to its end; its Complete then finds the slot empty.
void IntensifyAssist::Close() { waiting = {}; }
