/*
 * Leads the player from a closed card or pack through pages of cards to the end. OpenFirst shows
 * the closed view, OnNext takes each tap, and AppearCardLayout fills a page and opens it after a
 * short wait. While state_ is Back a tap goes to the closed view, and later to the current page.
 * HideAll comes before each new page, and the number it raises stops tasks still waiting for an
 * old one.
 */
#include "carddata/card_get_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/ads/ad_control.h"
#include "ui/ports.h"

COMPONENT(CardGetPopup)
static Layouts::For<CardGetPopup> popup{"Prefabs/Popup/Custom/Popup_Card_Get"};

Shared<CardGetPopup::Params> CardGetPopup::NewParams() {
  auto params = std::make_shared<Params>();
  params->btnOkText = LocaleControl::GetString(120104001);
  params->btnNextText = LocaleControl::GetString(120104002);
  params->touchText = LocaleControl::GetString(120103001);
  params->openNormalSound = AssetControl::SOUND_OPENNORMAL;
  params->openPremiumSound = AssetControl::SOUND_OPENPREMIUM;
  params->receiveWindSound = AssetControl::SOUND_RECIVEWIND;
  params->cardReceiveSound = AssetControl::SOUND_CARDRECIEVE;
  params->equipSound = AssetControl::SOUND_EQUIP;
  return params;
}

void CardGetPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  if (params->preEquip) Equip();
  currentIndex_ = 0;
  isNext_ = false;
  state_ = STATE::Back;
  // Has to come before OpenFirst, since it closes the views and empties btnOk, which OpenFirst
  // then sets.
  HideAll();
  OpenFirst(*params);
}

void CardGetPopup::OnClose() { HideAll(); }

void CardGetPopup::HideAll() {
  // AppearCardLayout remembers this number before it waits and gives up when it has changed. As
  // OnClose comes here too, a closed popup also ends its waiting task.
  ++page_;
  btnOk = {};
  if (one) one->Close();
  for (auto& pack : {normal, premium, prism})
    if (pack) pack->Close();
  for (auto& layout : layouts) layout->Close();
  SetMessageVisible(false);
}

// --- What is still closed

void CardGetPopup::OpenFirst(const Params& params) {
  auto next = [this](bool isSound) { OnNext(isSound); };
  auto openPack = [&](const Ref<OpenCardPackView>& pack, const std::string& sound) {
    type_ = params.itemType;
    btnOk = ButtonCache(pack->button);
    pack->Open(next, params.iconPath, params.touchText, sound);
  };
  bool isPack = params.itemType != TYPE::One && params.itemType != TYPE::CardRefresh;
  if (isPack && params.iconPath) {
    if (params.itemType == TYPE::Normal) return openPack(normal, params.openNormalSound);
    return openPack(params.itemType == TYPE::Premium ? premium : prism, params.openPremiumSound);
  }
  // A pack without an icon ends up here as well and is treated as One, so its cards then come one
  // to a page.
  bool isRefresh = params.itemType == TYPE::CardRefresh;
  type_ = isRefresh ? TYPE::CardRefresh : TYPE::One;
  btnOk = ButtonCache(one->button);
  one->Open(next, params.touchText, params.openNormalSound, params.state, isRefresh);
}

Ref<OpenCardView> CardGetPopup::Opening() const {
  switch (type_) {
    case TYPE::Normal:
      return normal;
    case TYPE::Premium:
      return premium;
    case TYPE::Prism:
      return prism;
    // One and CardRefresh share the same closed view.
    default:
      return one;
  }
}

void CardGetPopup::LeaveOpening() {
  auto opening = Opening();
  // The first tap starts the opening, and taps while it runs are ignored. Once it is over, the
  // next call goes on to the first page.
  if (opening->State() == OpenCardView::STATE::Loop) return opening->OnTouch();
  if (opening->State() == OpenCardView::STATE::Open) return;  // it calls again when it is open
  HideAll();
  startTask(AppearCardLayout(type_ == TYPE::One           ? STATE::Card1X
                             : type_ == TYPE::CardRefresh ? STATE::CardRefresh
                                                          : LayoutOfRest()));
}

// --- Pages

Ref<AppearCardGroupView> CardGetPopup::Current() const {
  // Back is -1 and would become a huge index, so it is ruled out before the layouts are looked at.
  return state_ != STATE::Back && size_t(state_) < layouts.size() ? layouts[size_t(state_)] : nullptr;
}

void CardGetPopup::OnNext(bool isSound) {
  if (state_ == STATE::Back) return LeaveOpening();
  // A tap before the page is done has no effect. Otherwise the page plays its part first and calls
  // NextCard when it has finished.
  if (auto page = Current(); page && page->IsDone()) page->OnClickAppear([this, isSound] { NextCard(isSound); });
}

void CardGetPopup::NextCard(bool isSound) {
  // After the last page the same tap confirms the popup.
  if (!isNext_) return OnOk();
  if (isSound) UIPorts::PlaySound(SelectSound);
  HideAll();
  startTask(AppearCardLayout(type_ == TYPE::One ? STATE::Card1X : LayoutOfRest()));
}

// Picks the smallest layout that holds what is left. If the layouts hold 1, 5 and 10 cards, 12
// cards come as a page of ten and then, with two left, one of five.
CardGetPopup::STATE CardGetPopup::LayoutOfRest() const {
  auto params = GetParam<Params>();
  auto left = int32_t(params->itemParams.size()) - currentIndex_;
  for (auto layout : {STATE::Card1X, STATE::Card5X})
    if (layouts[size_t(layout)]->appearCardCount >= left) return layout;
  return STATE::Card10X;
}

Task CardGetPopup::AppearCardLayout(STATE layout) {
  auto params = GetParam<Params>();
  // Read after HideAll has raised it, so it stands for this page.
  int shown = page_;
  state_ = layout;
  auto page = Current();
  page->ParentPopup = this;
  // Nothing else here moves currentIndex_ forward, so the test of isNext_ below relies on this
  // call to advance it past the cards it takes.
  page->Refresh(params->itemParams, type_ == TYPE::One ? 1 : 10, currentIndex_);
  bool isOffered = params->RemainCardRefreshCount >= 1 && ADControl::IsEnabled(ADType::CardRefresh);
  if (auto refresh = page.as<AppearCardGroupRefreshView>()) refresh->SetEnableRefreshButton(isOffered);

  co_await seconds(0.2);
  if (shown != page_) co_return;
  // With 12 cards and ten of them on this page, the index is 10 and another page follows.
  isNext_ = size_t(currentIndex_) < params->itemParams.size();
  bool isSingle = layout == STATE::Card1X || layout == STATE::CardRefresh;
  page->Open({.equipText = params->btnEquipText,
              .okText = params->btnOkText,
              .nextText = params->btnNextText,
              .message = params->message,
              .cardReceiveSound = params->cardReceiveSound},
             isNext_, !params->preEquip && !params->isMaterialCard,
             params->state == OpenCardView::STATE::Select && isSingle);
  page->SetMessages(params->messageList);
  // Since HideAll, btnOk has been empty; it leads on again only from here.
  btnOk = page->btnOk;
  if (isNext_) co_return;
  // The message appears on the last page only, one interval after the cards: five cards at 0.1
  // seconds each make it wait 0.6.
  co_await seconds(page->appearTimeInterval * float(page->appearCardCount + 1));
  if (shown == page_) page->ShowMessage();
}

void CardGetPopup::OnAppearClick() {
  UIPorts::PlaySound(SelectSound);
  OnNext(false);
}

void CardGetPopup::OnAppearEquip() {
  if (auto params = GetParam<Params>()) UIPorts::PlaySound(params->equipSound);
  // The button is switched off once used, while the page stays open.
  if (auto page = Current()) page->DisableEquip();
  Equip();
}

// The cast relies on AllocResultType, which makes the result of this popup's own type.
void CardGetPopup::Equip() { static_cast<Result&>(GetResult()).isEquip = true; }
