#include "store/points/screens/point_reward_card_select_popup.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "carddata/master/prism_badges.h"
#include "carddata/widgets/card_view_data.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "events/event_select_card_control.h"
#include "foundation/event_bus.h"
#include "foundation/event_keys.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "store/points/claim.h"
#include "store/points/point_reward_control.h"
#include "store/store_assist.h"
#include "store/store_control.h"
#include "ui/ports.h"
#include "wallet/mail/message_control.h"
#include "wallet/rewards/provide_control.h"

COMPONENT(PointRewardDetailCellview)
COMPONENT(PointRewardCardSelectPopup)
static Layouts::For<PointRewardCardSelectPopup> popup{"Prefabs/Popup/Custom/Popup_PointReward"};

// --- A theme

void PointRewardDetailCellview::Refresh(const Params& params) {
  artistName->text = params.artistName;
  WWWManaged::SetCdnTexture(themeName, params.themePath, nullptr, {}, true);
  for (auto& card : params.cards) {
    auto view = cardTemplate->object()->clone(card.view.isPrism ? prismCards : cards)->get<CardSmallView>();
    view->object()->setActive(true);
    view->object()->name = std::to_string(card.code);
    view->Refresh(card.view);
    view->object()->get<Button>()->click.add([choose = params.clickAction, code = card.code] { choose(code); });
  }
  for (auto& group : {cards, prismCards}) group->setActive(!group->children().empty());
}

// --- The popup

void PointRewardCardSelectPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  btnLater.SetText(params->laterButton);
  btnLater.gameObject->setActive(params->isOpenFromStore);
  btnPortraitOk.SetText(params->portraitOkText);
  btnUse.SetText(LocaleControl::GetString(21700013));

  // All of this is for this choice: the next one may be prepared before this popup has quite closed.
  auto& rewards = PointRewardControl::DisplayList();
  auto index = size_t(PointRewardControl::rewardIndex()), choice = size_t(PointRewardControl::rewardThemeIndex());
  reward_.reset();
  if (!PointRewardControl::MessageState() && index < rewards.size()) reward_ = rewards[index]->Code();
  isClaimed_ = false;
  for (auto& row : std::exchange(made_, {})) row->destroy();
  auto& themes = PointRewardControl::CurrentTheme();
  if (choice < themes.size() && choice < PointRewardControl::CardGrade().size()) {
    grade_ = CardGrade(PointRewardControl::CardGrade()[choice]);
    for (auto& theme : themes[choice]) AddRow(StringExtension::TryParse<int32_t>(theme).value_or(0));
  }
  Show(Stage::List);
}

void PointRewardCardSelectPopup::AddRow(int32_t code) {
  auto cards = CardControl::FindThemeToCardList(code);
  auto theme = ThemeControl::Find(code);
  if (cards.empty() || !theme) return;
  std::ranges::stable_sort(cards, {}, [](auto& card) { return card->Artist ? card->Artist->Index() : 0; });

  PointRewardDetailCellview::Params params;
  params.artistName = cards.front()->Artist ? cards.front()->Artist->GroupName : "";
  params.themePath = theme->LargeNameImagePath();
  for (auto& card : cards) params.cards.push_back({card->Code(), StoreAssist::GetCollectionCardViewData(*card)});
  params.clickAction = [self = Ref<PointRewardCardSelectPopup>(this)](int32_t chosen) { self->Choose(chosen); };
  auto row = rowTemplate->object()->clone(rows);
  row->setActive(true);
  row->name = std::to_string(made_.size());
  row->get<PointRewardDetailCellview>()->Refresh(params);
  made_.push_back(row);
}

void PointRewardCardSelectPopup::Show(Stage stage) {
  stage_ = stage;
  list->setActive(stage == Stage::List);
  choice->setActive(stage == Stage::Choice);
  portrait->setActive(stage == Stage::Portrait);
  btnX.gameObject->setActive(stage != Stage::Portrait);
  titleBase->setActive(stage != Stage::Portrait);
  if (stage != Stage::Portrait) rotation_.reset();
}

void PointRewardCardSelectPopup::Choose(int32_t code) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  code_ = code;
  auto view = ViewControl::GetLargeCardViewData(std::make_shared<CardItem>(CardControl::Find(code), grade_, 1));
  Show(Stage::Choice);
  card->Refresh(view);
  portraitCard->Refresh(view);
}
void PointRewardCardSelectPopup::OnChooseAgain() {
  UIPorts::PlaySound(AssetControl::SOUND_CLOSE);
  Show(Stage::List);
}

void PointRewardCardSelectPopup::OnDetail() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  rotation_.emplace();
  bool isUpright = Screen::orientation() == Orientation::LandscapeRight;
  portrait->setRotation(Quat::degrees({0, 0, isUpright ? 0. : 180.}));
  Show(Stage::Portrait);
}

void PointRewardCardSelectPopup::OnBack() {
  if (stage_ == Stage::List) return Popup::OnBack();
  if (stage_ == Stage::Choice) return OnChooseAgain();
  UIPorts::PlaySound(AssetControl::SOUND_CLOSE);
  Show(Stage::Choice);
}

// --- The end

void PointRewardCardSelectPopup::OnUse() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  CoroutineTaskManager::AddTask(reward_ ? UseOfReward(this, *reward_, code_) : UseOfMessage(this, code_));
}

Task PointRewardCardSelectPopup::UseOfReward(Ref<PointRewardCardSelectPopup> self, int16_t reward, int32_t card) {
  auto result = co_await Claimed(reward, card);
  if (self) self->isClaimed_ = true;
  if (result != ResponseCode::OK && result != cardsCameByMail) co_return;
  if (self) self->Hide();
  if (result == ResponseCode::OK)
    co_await ClaimShown();
  else
    co_await answered<>([](auto read) { ViewControl::OpenInventoryFullPopup(read); });
  if (self) self->Close();
}

Task PointRewardCardSelectPopup::UseOfMessage(Ref<PointRewardCardSelectPopup> self, int32_t card) {
  LoadingIndicator::Active();
  auto rewards = co_await answered<ProvideList>([card](auto done) {
    MessageControl::TakeAttachedCard(PointRewardControl::MessageID(), card, PointRewardControl::MessageLimited(),
                                     [done](int32_t, ProvideList list) { done(std::move(list)); });
  });
  ProvideControl::Clear();
  ProvideControl::AddRewards(rewards, "");
  if (self) self->Hide();
  LoadingIndicator::Complete();
  co_await ClaimShown();
  if (self) self->Close();
  PointRewardControl::SetPointRewardMessage(false, -1, false);
}

// Who closes it without a choice isn't left without the reward: the server sends a message to choose later.
void PointRewardCardSelectPopup::OnClose() {
  Popup::OnClose();
  Show(Stage::List);  // the screen may turn again
  if (!reward_) return PointRewardControl::ClearInfo();
  if (isClaimed_) return;
  StoreControl::GetPointRewardItem(*reward_, std::nullopt, [](bool, int32_t) {
    MessageControl::SetIsOpenMessagePopup(false);
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::Message);
  });
}

// --- Its openers

static CardSmallViewParams Offered(const CardControl::Data& card, const std::vector<int32_t>& grades, int32_t choice) {
  auto grade = size_t(choice) < grades.size() ? CardGrade(grades[size_t(choice)]) : CardGrade::C;
  CardSmallViewParams view;
  view.photoPath = card.SmallImagePath();
  if (card.ThemeType) view.tierPath = card.ThemeType->GetGradeImagePath(grade, ThemeTypeControl::TYPE::Collection);
  view.tier = grade;
  view.isRCard = grade == CardGrade::R;
  view.isStencil = true;
  view.isPrism = card.IsPrism();
  if (auto& prism = card.PrismData; prism && prism->ServerDataUse())
    view.prismPath = prism->PrismImageSmallPath();
  else if (prism)
    view.prismSprite = CardSpritesControl::GetSmallPrismSprite(prism->Code());
  return view;
}
CardSmallViewParams StoreAssist::GetCollectionCardViewData(const CardControl::Data& card) {
  return Offered(card, PointRewardControl::CardGrade(), PointRewardControl::rewardThemeIndex());
}
CardSmallViewParams StoreAssist::GetEventSelectCardViewData(const CardControl::Data& card) {
  return Offered(card, EventSelectCardControl::CardGrade(), EventSelectCardControl::RewardCurrentIndex());
}

void StoreAssist::OpenPointRewardSelectPopup(bool isOpenFromStore, Done done) {
  auto params = std::make_shared<PointRewardCardSelectPopup::Params>();
  params->title = LocaleControl::GetString(181471003);
  params->btnCancelText = LocaleControl::GetString(21004005);
  params->laterButton = LocaleControl::GetString(181471004);
  params->portraitOkText = LocaleControl::GetString(21600000);
  params->isOpenFromStore = isOpenFromStore;
  ViewControl::OpenPopup("Custom/Popup_PointReward", params, ViewControl::Telling(std::move(done)));
}
