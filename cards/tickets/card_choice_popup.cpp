#include "cards/tickets/card_choice_popup.h"

#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "content/local_paths.h"
#include "ui/ports.h"
#include "wallet/mail/message_control.h"
#include "wallet/rewards/rewards_shown.h"

COMPONENT(CardChoicePopup)

void CardChoicePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  btnLater.SetText(params->laterButton);
  btnPortraitOk.SetText(params->portraitOkText);
  btnUse.SetText(LocaleControl::GetString(21700013));
  SetBtnCancelString(LocaleControl::GetString(21004005));
  for (auto& row : std::exchange(made_, {})) row->destroy();
  Show(Page::List);
}

void CardChoicePopup::AddTheme(ThemeCardsView::Params params) {
  params.clickAction = [self = Ref<CardChoicePopup>(this)](int32_t chosen) { self->Choose(chosen); };
  auto row = rowTemplate->object()->clone(rows);
  row->setActive(true);
  row->name = std::to_string(made_.size());
  row->get<ThemeCardsView>()->Refresh(params);
  made_.push_back(row);
}

void CardChoicePopup::Show(Page page) {
  page_ = page;
  list->setActive(page == Page::List);
  choice->setActive(page == Page::Card);
  portrait->setActive(page == Page::Portrait);
  btnX.gameObject->setActive(page != Page::Portrait);
  titleBase->setActive(page != Page::Portrait);
  if (page != Page::Portrait) rotation_.reset();
}

void CardChoicePopup::Choose(int32_t code) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  code_ = code;
  auto view = ViewControl::GetLargeCardViewData(std::make_shared<CardItem>(CardControl::Find(code), grade, 1));
  Show(Page::Card);
  card->Refresh(view);
  portraitCard->Refresh(view);
}
void CardChoicePopup::OnChooseAgain() {
  UIPorts::PlaySound(AssetControl::SOUND_CLOSE);
  Show(Page::List);
}

void CardChoicePopup::OnDetail() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  rotation_.emplace();
  bool isUpright = Screen::orientation() == Orientation::LandscapeRight;
  portrait->setRotation(Quat::degrees({0, 0, isUpright ? 0. : 180.}));
  Show(Page::Portrait);
}

void CardChoicePopup::OnBack() {
  if (page_ == Page::List) return Popup::OnBack();
  if (page_ == Page::Card) return OnChooseAgain();
  UIPorts::PlaySound(AssetControl::SOUND_CLOSE);
  Show(Page::Card);
}

void CardChoicePopup::OnClose() {
  Popup::OnClose();
  Show(Page::List);  // the screen may turn again
}

Task CardChoicePopup::TakeFromMessage(Ref<CardChoicePopup> self, int64_t message, int32_t card, bool isLimited) {
  LoadingIndicator::Active();
  auto rewards = co_await answered<ProvideList>([=](auto done) {
    MessageControl::TakeAttachedCard(message, card, isLimited,
                                     [done](int32_t, ProvideList list) { done(std::move(list)); });
  });
  ProvideControl::Clear();
  ProvideControl::AddRewards(rewards, "");
  if (self) self->Hide();
  LoadingIndicator::Complete();
  co_await RewardsShown();
  if (self) self->Close();
}
