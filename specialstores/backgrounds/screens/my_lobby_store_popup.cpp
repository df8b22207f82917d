/*
 * Lists the offers of backgrounds under the player's filters and sends him on to details,
 * currencies or the guide. Choices go through MyLobbyAssist, which calls OnChosen; that keeps a
 * copy of the filter and fills the list. Other screens are opened after Hide, and coming back
 * through Show refreshes everything. Because the filtered list is shared with the large store,
 * OnRefresh first applies this popup's own filter again.
 */
#include "specialstores/backgrounds/my_lobby_store_popup.h"

#include "app/players/profile.h"
#include "app/ports/settings.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "net/time_control.h"
#include "settings/guide_assist.h"
#include "specialstores/backgrounds/my_lobby_bg_store_slot_view.h"
#include "store/flows.h"
#include "store/screens/store_sort_views.h"
#include "store/store_assist.h"

// The store of backgrounds that opens over the lobby.
namespace {

using Bus = BroadcastTunnel<std::string, NoArgs>;
using Cash = PaymentCash::TYPE;

class BackgroundStorePopup : public Popup {
 public:
  void OnBuild() override;
  void OnRefresh() override;
  void OnClose() override;
  void Show() override;
  void eachFrame() override;

  void OnTab(Ref<Object> tab);
  void OnBalance(Ref<Object> currency);
  void OnCoinSwitch();
  void OnGuide();

  Ref<StoreSortView> topView;
  Ref<MyLobbyBgStoreSlotView> slotView;
  Ref<Label> diamond, rhythmPoint, headphone, quarvCoin, allSortText, emptyText;
  Ref<Profile> artistSort;  // the chosen group
  Ref<Object> empty, helpBtn;
  std::vector<Ref<Label>> tabTexts;  // by SelectTapType
  std::vector<Ref<Object>> coins;    // of which one is shown
  FIELDS(BackgroundStorePopup, Popup, topView, slotView, diamond, rhythmPoint, headphone, quarvCoin, allSortText,
         emptyText, artistSort, empty, helpBtn, tabTexts, coins, OnTab, OnBalance, OnCoinSwitch, OnGuide)

 private:
  OnLoadedCallback closeCallBack_;  // a link waits for the end
  OfferFilter chosen_;              // by the player, here: the large store filters the same list while it is open
  int64_t lastSecond_ = -1;

  void OnChosen();
  void Fill();
  void ShowBalances();
  void OnGroup();
  void OnHave(int32_t choice);
  void OnItem(int32_t index);
};

}  // namespace

COMPONENT(BackgroundStorePopup)
static Layouts::For<BackgroundStorePopup> popup{"Prefabs/Popup/Custom/Popup_MyLobby_Store"};

void BackgroundStorePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<MyLobbyStorePopup::Params>();
  if (!params) return;
  // Taken out of LoadedCallback and kept, so that it is called from OnClose instead and only once.
  closeCallBack_ = std::exchange(LoadedCallback, nullptr);
  // OnClose removes the same pairs of key and method; the two lists must stay alike, or the bus
  // would keep a handler of a closed popup.
  for (auto& key : {EventKeys::Diamond, EventKeys::RhythmPoint})
    Bus::Add(key, {this, &BackgroundStorePopup::ShowBalances});
  MyLobbyAssist::MyLobbyDataRefresh();

  const std::string titles[] = {params->tapAllTitle, params->tapLimitTitle, params->tapEventTitle,
                                params->tapNormalTitle};
  for (size_t i = 0; i < tabTexts.size(); i++) tabTexts[i]->text = titles[i];
  topView->SettingTopView();
  // The old handlers go first, so that each choice is answered by this popup's handler alone.
  topView->RemoveEvent(StoreSortView::EVENT::Group);
  topView->RemoveEvent(StoreSortView::EVENT::Have);
  topView->BindEvent(StoreSortView::EVENT::Group, [this](auto&&...) { OnGroup(); });
  topView->BindEvent(StoreSortView::EVENT::Have,
                     [this](int32_t, const Value& choice) { OnHave(convert<int32_t>(choice)); });
  artistSort->object()->setActive(false);
  allSortText->object()->setActive(true);
  allSortText->text = params->sortTypeAllTitle;
  emptyText->text = params->noItemTitle;
  helpBtn->setActive(Ports::HelpControl_IsEnableHelp());
  // Comes last, since it draws the cells and balances from what is set up above.
  OnChosen();
}

// Runs after a choice made here, when the shared filter is this popup's own and can be copied.
void BackgroundStorePopup::OnChosen() {
  chosen_ = MyLobbyControl::Chosen();
  Fill();
}
void BackgroundStorePopup::Fill() {
  auto count = MyLobbyAssist::DisplayCount();
  empty->setActive(count < 1);
  // Copied out of the parameters, because the list keeps the function and calls it later, whenever
  // it draws a cell.
  auto cell = GetParam<MyLobbyStorePopup::Params>()->getParamCallBack;
  slotView->SetSlot(
      count, [cell](int32_t index) { return cell(index, MyLobbyBgStroreItem::STORE); },
      [this](int32_t index) { OnItem(index); });
  ShowBalances();
}
void BackgroundStorePopup::OnRefresh() {
  Popup::OnRefresh();
  // Fill sets the list from its start, so the place is read before it and put back after it. The
  // filter must also be applied before Fill, which counts the offers that it leaves.
  auto place = slotView->list->ScrollPosition();
  MyLobbyControl::SortSetting(chosen_);
  Fill();
  slotView->list->SetScrollPosition(place);
}
void BackgroundStorePopup::Show() {
  Popup::Show();
  // Ownership, balances and the shared filter may have changed while the popup was hidden.
  Refresh();
}
void BackgroundStorePopup::ShowBalances() {
  const std::pair<Ref<Label>, Cash> balances[] = {
      {diamond,     Cash::Diamond    },
      {rhythmPoint, Cash::RhythmPoint},
      {headphone,   Cash::Headphone  },
      {quarvCoin,   Cash::QuarvCoin  }
  };
  for (auto& [label, type] : balances) label->text = MyLobbyAssist::TopCashRefresh(type);
}

void BackgroundStorePopup::eachFrame() {
  auto second = TimeControl::CurrentTimeMs() / 1000;
  bool isInFront = IsOpened() && Popup::Focused() == this;
  // Lets one check through each second. Behind another popup lastSecond_ isn't touched, so after a
  // longer stay there the first frame in front checks at once.
  if (!isInFront || second == std::exchange(lastSecond_, second)) return;
  MyLobbyAssist::MyLobbyStoreUpdate([this] { Refresh(); });  // the sale of another one has begun
}

void BackgroundStorePopup::OnClose() {
  for (auto& key : {EventKeys::Diamond, EventKeys::RhythmPoint})
    Bus::Remove(key, {this, &BackgroundStorePopup::ShowBalances});
  MyLobbyAssist::MyLobbyNewMarkSetting(false);
  // The field is emptied before the call, so the waiting link can't be told twice.
  if (auto tell = std::exchange(closeCallBack_, nullptr)) tell(this);
}

// --- What the player looks at.

void BackgroundStorePopup::OnTab(Ref<Object> tab) {
  // A change of tab can report both toggles; only the one that is now on counts.
  if (!tab->get<Toggle>()->isOn()) return;
  PlaySelectSound();
  // The tab's object is named by its number: "2" gives 2, and a name that is no number gives 0.
  auto number = StringExtension::TryParse<int32_t>(tab->name).value_or(0);
  MyLobbyAssist::DisplayTapSortSetting(MyLobbyAssist::TapType(number), [this] { OnChosen(); });
}
void BackgroundStorePopup::OnHave(int32_t choice) {
  MyLobbyAssist::DisplayHaveSortSetting(MyLobbyAssist::HaveType(choice), [this] { OnChosen(); });
}
void BackgroundStorePopup::OnGroup() {
  Hide();
  Ref<BackgroundStorePopup> self = this;
  // The first callback brings the popup back with its filter unchanged; the second takes over the
  // chosen group before showing it.
  MyLobbyAssist::DisplayGroupSortSetting(
      artistSort, [self] { StoreFlows::Return(self); },
      [self](int32_t group) {
        if (!self) return;
        // Group -1 stands for all artists, and only then is the general text shown.
        self->allSortText->object()->setActive(group == -1);
        self->OnChosen();
        self->Show();
      });
}

// --- Where he goes from here.

void BackgroundStorePopup::OnItem(int32_t index) {
  PlaySelectSound();
  Hide();
  // The index counts within the list as filtered now. The popup passes itself along so that the
  // details can refresh it after a change.
  MyLobbyAssist::OpenMyLobbyStoreDetailPopup(index, this, [self = Ref(this)] { StoreFlows::Return(self); });
}
void BackgroundStorePopup::OnBalance(Ref<Object> currency) {
  static const std::map<std::string, StorePopup::TYPE> tabs{
      {"RhythmPoint", StorePopup::TYPE::RhythmPoint},
      {"Diamond",     StorePopup::TYPE::Diamond    },
      {"QuarvCoin",   StorePopup::TYPE::Recommend  },
  };
  auto tab = tabs.find(currency->name);
  // A currency without an entry, such as one named "Headphone", does nothing; the test stands
  // before Hide so that the popup stays in view.
  if (tab == tabs.end()) return;
  PlaySelectSound();
  Hide();
  StoreAssist::Open(tab->second, [self = Ref(this)] { StoreFlows::Return(self); });
}
void BackgroundStorePopup::OnCoinSwitch() {
  PlaySelectSound();
  // Each coin is flipped, so with two of them and one shown, the other takes its place.
  for (auto& coin : coins) coin->setActive(!coin->activeSelf());
}
void BackgroundStorePopup::OnGuide() {
  constexpr auto backgrounds = GuideAssist::GuideType(8);
  PlaySelectSound();
  Hide();
  GuideAssist::Open(backgrounds, [self = Ref(this)](bool isLeft) {
    // If the player left for elsewhere from the guide, this popup isn't brought back.
    if (!isLeft) StoreFlows::Return(self);
  });
}
