#include "cards/select_theme_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/notices/feature.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/book/card_book_control.h"
#include "cards/card_look_assist.h"
#include "cards/rules/card_order.h"
#include "cards/screens/select_theme_popup.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/task_manager.h"
#include "settings/guide_assist.h"
#include "wallet/user_profile.h"

namespace {

using CardItems = InventoryControl::CardItems;
using Popups = Ref<SelectThemePopup>;

std::function<void(bool)> waiting;  // for the end of the present flow

struct Row {
  int32_t themeCode;
  SelectThemeCellView::Param shown;
  CardItems best;  // that the player has, by the artist's index; null: none
};
struct Themes {
  int32_t groupCode;
  std::vector<Row> rows;
};

// --- What the rows show

void FindBestCards(Themes& themes) {
  for (auto& [_, card] : InventoryControl::CardMap()) {
    if (!card->Card || card->Card->GroupCode() != themes.groupCode || !card->Card->Artist) continue;
    auto row = std::ranges::find(themes.rows, card->Card->ThemeCode(), &Row::themeCode);
    auto index = size_t(card->Card->Artist->Index());
    if (row == themes.rows.end() || index >= row->best.size()) continue;
    auto& best = row->best[index];
    if (!best || CompareBest(*card, *best) < 0) best = card;
  }
}

Themes ThemesOf(const BookGroup& group) {
  Themes themes{group.Group->Code(), {}};
  for (auto& theme : group.ThemeList)
    themes.rows.push_back({theme->Data->Code(), {}, CardItems(theme->CardList.size())});
  FindBestCards(themes);
  for (size_t i = 0; i < themes.rows.size(); ++i) {
    auto& [code, shown, best] = themes.rows[i];
    auto& theme = *group.ThemeList[i];
    shown.equipThemeText = T(40103055);
    shown.themePath = theme.Data->LargeNameImagePath();
    shown.isLineVisible = i + 1 < themes.rows.size();
    for (size_t artist = 0; artist < best.size(); ++artist) {
      auto& slot = shown.cardParam.emplace_back();
      auto& known = theme.CardList[artist];
      if (!known || !known->Data->IsViewCard) continue;
      slot = ViewControl::GetSelectThemeSmallCardViewData(best[artist], known->Data, true);
      shown.isHaveCard |= best[artist] != nullptr;
    }
  }
  return themes;
}

int64_t IdentifierOf(const Shared<CardItem>& card) { return card ? card->ObjectID() : 0; }

bool IsDeck(const Row& row, int32_t groupCode) {
  auto deck = InventoryControl::FindToGroupItem(groupCode);
  return deck && std::ranges::any_of(row.best, &Shared<CardItem>::operator bool) &&
         std::ranges::equal(row.best, deck->CardItemList, {}, IdentifierOf, IdentifierOf);
}

CardItems FilledOf(const CardItems& slots) {
  CardItems cards;
  std::ranges::copy_if(slots, std::back_inserter(cards), [](auto& card) { return card != nullptr; });
  return cards;
}

const SelectThemeCellView::Param& ShownNow(Themes& themes, int32_t index) {
  auto& row = themes.rows[size_t(index)];
  row.shown.isAllEquip = IsDeck(row, themes.groupCode);
  row.shown.isLock = std::ranges::all_of(row.best, [](auto& card) { return !card || card->IsLock(); });
  row.shown.isLeaderTheme = row.themeCode == UserControl::LeaderTheme();
  return row.shown;
}

// --- What the player does with a row

// The popup makes room for a notice.
void Tell(const Popups& popup, const ViewControl::CodedNotice& notice) {
  popup->Hide();
  notice([popup] {
    if (!popup) return;
    popup->Show();
    popup->Refresh();
  });
}

Task Equip(Popups popup, Shared<Themes> themes, int32_t index) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  auto cards = FilledOf(themes->rows[size_t(index)].best);
  std::erase_if(cards, [](auto& card) { return !card->Card->IsEquipCard(); });
  if (cards.empty()) co_return Tell(popup, ViewControl::InventoryThemeEquipFailedPopup);

  auto deck = FilledOf(InventoryControl::FindToGroupItem(themes->groupCode)->CardItemList);
  LoadingIndicator::Active();
  auto failed = &ViewControl::InventoryAllUnEquipFailedPopup;
  int32_t result = co_await answered<int32_t>([&](auto done) { InventoryControl::AllUnequipCard(deck, done); });
  if (result == 1000) {
    failed = &ViewControl::InventoryThemeEquipFailedPopup;
    result = co_await answered<int32_t>([&](auto done) { InventoryControl::MulitEquip(cards, done); });
  }
  LoadingIndicator::Complete();
  if (!popup) co_return;
  if (result != 1000) co_return Tell(popup, *failed);
  Toast::Active(T(40103060), false, 2);
  popup->Close();
}

Task Lock(Popups popup, Shared<Themes> themes, int32_t index, bool isOn) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  LoadingIndicator::Active();
  auto cards = FilledOf(themes->rows[size_t(index)].best);
  int32_t result = co_await answered<int32_t>([&](auto done) { InventoryControl::MultiLock(cards, isOn, done); });
  LoadingIndicator::Complete();
  if (!popup) co_return;
  if (result != 1000) co_return Tell(popup, ViewControl::InventoryLockFailedPopup);
  popup->Refresh();
  Toast::Active(T(isOn ? 40103059 : 40103058), false, 2);
}

Task Lead(Popups popup, Shared<Themes> themes, int32_t index, bool isOn) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  LoadingIndicator::Active();
  int32_t theme = isOn ? themes->rows[size_t(index)].themeCode : -1;
  int32_t result = co_await answered<int32_t>(
      [&](auto done) { UserControl::ChangeMyInfo(PlayerInfoCategory::LeaderTheme, theme, "", done); });
  LoadingIndicator::Complete();
  if (result == 1000) Toast::Active(T(isOn ? 40103739 : 40103740));
  if (popup) popup->Refresh();  // also after a refusal: the toggle has moved already
}

// Shows a card, and where the list stood when the player comes back from the card's own screen.
void Look(const Popups& popup, const Shared<Themes>& themes, int32_t index, int32_t artist, bool isSound) {
  auto& card = themes->rows[size_t(index)].best[size_t(artist)];
  if (!card) return;
  if (isSound) SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->Hide();
  auto leave = [=] {
    auto& visit = InventoryControl::LastVisit();
    visit.IsSelectTheme = true;
    visit.LastScrollPosition = float(popup->Scroller()->ScrollPosition());
    visit.LastOpenCellIndex = index;
    visit.LastOpenItemIndex = artist;
    popup->Close();
  };
  CardLookAssist::OpenInfo(card, leave, [popup] {
    if (popup) popup->Show();
  });
}

// Where the player was before he looked at a card on its own screen.
void GoBack(const Popups& popup, const Shared<Themes>& themes) {
  auto& visit = InventoryControl::LastVisit();
  popup->Scroller()->SetScrollPosition(std::exchange(visit.LastScrollPosition, 0.f));
  int32_t index = std::exchange(visit.LastOpenCellIndex, -1), artist = std::exchange(visit.LastOpenItemIndex, -1);
  if (index >= 0 && artist >= 0) Look(popup, themes, index, artist, false);
}

void OpenGuide(const Popups& popup) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->Hide();
  GuideAssist::Open(GuideAssist::GuideType::SelectTheme, [popup](bool) {
    if (popup) popup->Show();
  });
}

// --- The flow

Shared<SelectThemePopup::Params> ParamsFor(const Shared<Themes>& themes) {
  auto params = std::make_shared<SelectThemePopup::Params>();
  if (auto texts = LocalePopupControl::Find(2052)) params->title = texts->Title();
  params->themeCount = int32_t(themes->rows.size());
  params->maxMemberCount = GroupControl::Find(themes->groupCode)->MemberCount();
  params->isHelpButton = Ports::HelpControl_IsEnableHelp();
  params->eventCallback = [=](int32_t row) -> auto& { return ShownNow(*themes, row); };
  params->onClickEventHandler = [=](auto popup, int32_t row, int32_t card) { Look(popup, themes, row, card, true); };
  params->onClickEquipCallback = [=](auto popup, int32_t row) {
    CoroutineTaskManager::AddTask(Equip(popup, themes, row));
  };
  params->onClickLockCallback = [=](auto popup, int32_t row, bool isOn) {
    CoroutineTaskManager::AddTask(Lock(popup, themes, row, isOn));
  };
  params->onClickLeaderToggleCallback = [=](auto popup, int32_t row, bool isOn) {
    CoroutineTaskManager::AddTask(Lead(popup, themes, row, isOn));
  };
  return params;
}

void Complete() {
  if (auto closed = std::exchange(waiting, {})) closed(true);
}

Task Begin(int32_t groupCode) {
  auto group = CardBookControl::GetGroupItem(CardBookControl::MyInfo()->GroupList, groupCode);
  if (!group) co_return Complete();

  AssetControl::DownloadPaths pictures;
  group->ExtractTexturePath(pictures);
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();

  auto themes = std::make_shared<Themes>(ThemesOf(*group));
  ViewControl::OpenPopup("Custom/Popup_Theme_Select", ParamsFor(themes), ViewControl::Telling(&Complete),
                         [themes](const Ref<Popup>& opened) {
                           auto popup = opened.as<SelectThemePopup>();
                           popup->BindEvent(SelectThemePopup::EVENT::Help, [popup](auto&&...) { OpenGuide(popup); });
                           GoBack(popup, themes);
                         });
}

}  // namespace

void SelectThemeAssist::Open(int32_t groupCode, std::function<void(bool)> closed) {
  waiting = std::move(closed);
  CoroutineTaskManager::AddTask(Begin(groupCode));
}
