/*
 * Runs the store's window: one menu is current, and its type decides which single area in `menus`
 * is active and gets filled. Touches in the column arrive through OnMenuSelected, pass
 * SelectParentsMenu or SelectChildMenu, and normally end in SetState(const Menu&), which records
 * the code and type before SetItems fills the area. Buttons and the figures on top go out through
 * the callbacks in Params, and the figures come back through the Refresh methods. OnBuild has to
 * come first, because it connects the list and chooses the first menu; OnClose ends the
 * subscription it made.
 */
#include "store/store_popup.h"

#include "app/scenes/scene_control.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/ads/ad_control.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "settings/help_assist.h"
#include "stage/game_control.h"
#include "store/products/special_store_control.h"
#include "store/screens/store_areas.h"
#include "store/screens/store_menu_list_view.h"
#include "store/store_assist.h"
#include "wallet/mail/rules/countdown.h"
#include "wallet/user_control.h"
#include "wallet/user_wallet.h"

COMPONENT(StorePopup)
static Layouts::For<StorePopup> popup{"Prefabs/Popup/Custom/Popup_Store"};

namespace {

using namespace std::chrono_literals;
using Bus = BroadcastTunnel<std::string, Action>;
using Menu = StorePopup::Menu;

// Goes from the type to a menu code and from that to the menu. The result is null when the type
// has no code, so SetState(TYPE) falls back on the news and SelectParentsMenu ignores it.
Menu FirstOf(StorePopup::TYPE type) {
  auto code = StoreMenuControl::MapStoreType().Find(int16_t(type));
  return code ? StoreMenuControl::Find(*code) : nullptr;
}

// Compares before it assigns, because eachFrame comes here about ten times a second with a text
// that changes once a second. A label that isn't there is skipped.
void Write(const Ref<Label>& label, const std::string& text) {
  if (label && label->text != text) label->text = text;
}
bool IsFull() { return UserControl::Headphone() >= UserControl::MaxRechagableHeadphone; }
void SetActive(const Ref<Object>& part, bool isActive) {
  if (part) part->setActive(isActive);
}

}  // namespace

// The result serves as an index into `menus`, so that list needs an area for each value, in the
// order of POPUP_TYPE. A type without a case of its own shares CommonScroll.
StorePopup::POPUP_TYPE StorePopup::GetPopupType(TYPE type) {
  switch (type) {
    case TYPE::NewBanner:
    case TYPE::PopupStore:
      return POPUP_TYPE::Banner;
    case TYPE::InvenExpand:
      return POPUP_TYPE::InventoryExpand;
    case TYPE::MyStore:
      return POPUP_TYPE::MyStore;
    case TYPE::BGStore:
      return POPUP_TYPE::BGStore;
    case TYPE::ArtistPack:
      return POPUP_TYPE::ArtistPack;
    default:
      return POPUP_TYPE::CommonScroll;
  }
}

// --- From its opening to its close

void StorePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Bus::Remove(EventKeys::StoreMenuItems, {this, &StorePopup::OnMenuItems});  // when it is built again
  Bus::Add(EventKeys::StoreMenuItems, {this, &StorePopup::OnMenuItems});

  // An event other than ParentStoreMenu counts as a touch on an entry below a header.
  storeMenuListView->OnMenuSelected = [this](auto event, auto& menu) {
    event == StoreMenuListView::EVENT::ParentStoreMenu ? SelectParentsMenu(menu) : SelectChildMenu(menu);
  };
  storeMenuListView->SetSelectedCode(0);
  storeMenuListView->RefreshItems(true);
  // Cleared so that the check after SetState can tell whether a menu was accepted: SetState
  // returns before it writes mType_ when the menu offers nothing. A type left from an earlier
  // opening would hide that.
  mType_ = TYPE::None;
  SetState(params->code);
  if (mType_ == TYPE::None) SetState(TYPE::NewBanner);  // that menu offers nothing now

  RefreshTop();
  SetActive(btnAd.gameObject, params->showAd);
  SetActive(btnAdOfferwall.gameObject, params->showAdOfferwall);
  Write(probabilityText, params->probabilityText);
  Write(popupStoreText, params->popupStoreText);

  InventoryControl::OpenGroup();
  if (SceneControl::SceneId() == SCENE_TYPE::SelectMusic && GameControl::RehearsalModeState())
    GameControl::SelectedRehearsal.Set(Rehearsal::STANDARD);
}

// Other popups stand in its place now. Moving it out of sight isn't enough: what is inactive isn't polled either.
void StorePopup::Hide() { object()->setActive(false); }
void StorePopup::Show() {
  // Has to come before RefreshTop, because Draw writes nothing while the window is inactive.
  object()->setActive(true);
  Popup::Show();
  RefreshTop();
}

void StorePopup::OnRefresh() {
  Popup::OnRefresh();
  RefreshTop();
  // While no menu has been accepted mType_ is None, which GetPopupType maps to CommonScroll, so
  // the index is valid even then.
  menus[size_t(GetPopupType(mType_))]->Refresh();
}

void StorePopup::OnClose() {
  Bus::Remove(EventKeys::StoreMenuItems, {this, &StorePopup::OnMenuItems});
  object()->setActive(true);  // it may have been hidden, and opens again soon
  StoreAssist::MyLobbyDataRefresh();
}

// Does its work at most every 100 ms. With lastTime_ at 10.00 s, a frame at 10.05 s is passed over
// and one at 10.11 s goes through. If the clock falls back to 9.00 s, the first comparison lets
// that frame through and lastTime_ becomes 9.00 s; otherwise the window would stand still until
// 10.10 s came round again.
void StorePopup::eachFrame() {
  auto params = GetParam<Params>();
  auto now = TimeControl::CurrentTime();
  bool isTime = now < lastTime_ || now - lastTime_ > 100ms;  // the server's clock may have been set back
  if (!params || !IsOpened() || !isTime) return;
  lastTime_ = now;
  if (params->updateCallback) params->updateCallback(this);
  RefreshRemainingTime();
}

// --- Menus

void StorePopup::SetState(StoreMenuCode code) {
  auto menu = StoreMenuControl::Find(int16_t(code));
  menu ? SetState(menu) : SetState(TYPE::NewBanner);
}
void StorePopup::SetState(TYPE type) {
  auto menu = FirstOf(type);
  if (!menu) menu = FirstOf(TYPE::NewBanner);
  // With neither menu in the tables, the current menu and its area stay as they are.
  if (!menu) return DebugX::LogWarning("The store has no menu of type {0}, and no news", int32_t(type));
  SetState(menu);
}
void StorePopup::SetState(const Menu& menu) {
  // Leaves before anything is written, so the former menu stays current and shown. OnBuild relies
  // on this to notice a refusal.
  if (!StoreMenuControl::HasParentsStoreItem(menu->Code())) return;
  current_select_code_ = StoreMenuCode(menu->Code());
  StoreAssist::CheckNewMark(menu->Code());
  // Must be set before the loop and SetItems below, since both find the area by it.
  mType_ = TYPE(menu->StoreType());
  if (mType_ == TYPE::Special) SpecialStoreControl::UpdateDisplayList(PaymentCategory::MAX, false, -1);
  // Leaves exactly one area active. For TYPE::MyStore the index is 4, so menus[4] is switched on
  // and the others off.
  for (size_t i = 0; i < menus.size(); i++) menus[i]->object()->setActive(i == size_t(GetPopupType(mType_)));
  EngineExtension::ForcePlay(turn, true);
  SetItems(menu);
  if (current_select_code_ == StoreMenuCode(menu->Code()))  // else it was empty, and led to the news
    storeMenuListView->ScrollTo(menu->TapGroup(), menu->Code());
}

// A null menu, as OnBalance may pass, and the menu already shown are ignored without a sound.
void StorePopup::SelectParentsMenu(const Menu& menu) {
  if (!menu || StoreMenuCode(menu->Code()) == current_select_code_) return;
  PlaySelectSound();
  storeMenuListView->RefreshItems(true);
  if (TYPE(menu->StoreType()) != TYPE::BGStore) return SetState(menu);
  // The switch waits for the callback. The window may be gone by then, so it is held as a Ref and
  // tested; the menu is captured as a shared copy, not as the caller's reference.
  HelpAssist::Open(HelpControl::STATE::Store_LobbyBG, [store = Ref<StorePopup>(this), menu] {
    if (store) store->SetState(menu);
  });
}
void StorePopup::SelectChildMenu(const Menu& menu) {
  if (!menu || StoreMenuCode(menu->Code()) == current_select_code_) return;
  PlaySelectSound();
  storeMenuListView->RefreshItems(true);
  // The free diamonds have no page here. The current code isn't changed on this path, so unless
  // the callback picks a menu, another touch on the entry asks for the offers again.
  TYPE(menu->StoreType()) == TYPE::FreeDiamond ? OnClickOfferwall() : SetState(menu);
}
void StorePopup::OnClickMoveStore(int16_t code) {
  // This code leads to a callback and not to a menu of the window, so it is sorted out before the
  // lookup.
  if (code == StoreMenuControl::PopupStore) return OnClickPopupStore();
  PlaySelectSound();
  if (auto menu = StoreMenuControl::Find(code)) SetState(menu);
}
void StorePopup::OnBalance(int32_t type) { SelectParentsMenu(FirstOf(TYPE(type))); }

void StorePopup::SetCurrentItems() { SetCurrentItems(current_select_code_); }
// Changes neither the current code nor mType_: the contents of the given menu go into the area
// that is active now.
void StorePopup::SetCurrentItems(StoreMenuCode code) {
  if (auto menu = StoreMenuControl::Find(int16_t(code))) SetItems(menu);
}
void StorePopup::SetItems(const Menu& menu) {
  storeMenuListView->SetSelectedCode(menu->Code());
  storeMenuListView->SetSelectedGroup(menu->TapGroup());
  storeMenuListView->RefreshMenuItem(menu->TapGroup(), true);
  storeMenuListView->RefreshChildMenu(menu->TapGroup(), menu->Code(), true);
  // The area follows mType_, not the type of `menu`, so a caller that changes the type must set
  // mType_ first, as SetState does.
  menus[size_t(GetPopupType(mType_))]->SetItems(menu);
}

void StorePopup::RefreshMenuList(const std::vector<int16_t>& tabGroups) {
  storeMenuListView->RefreshMenuList(tabGroups);
}
void StorePopup::ResetMenuList(int16_t tabGroup) {
  storeMenuListView->SetSelectedCode(0);
  storeMenuListView->RefreshMenuList({tabGroup});
}
void StorePopup::RefreshStoreMenuItems() { storeMenuListView->RefreshItems(false); }

// --- What the player has

void StorePopup::RefreshTop() {
  auto params = GetParam<Params>();
  if (params && params->callbackRefreshTop) params->callbackRefreshTop(this);
}
// Caps only what is drawn: 1200 with a maximum of 999 appears as 999.
void StorePopup::Draw(const Ref<Label>& label, int32_t value, int32_t maxValue) const {
  if (IsActivate()) Write(label, StringExtension::ToCommaSeparatedStringI(std::min(value, maxValue), 3));
}
void StorePopup::RefreshHeadPhone(int32_t value, int32_t maxValue) {
  Draw(headphone, value, maxValue);
  // The mark follows the player's real count through IsFull, not the two arguments, which serve
  // for the text alone.
  if (IsActivate()) SetActive(headphoneMax, IsFull());
}
void StorePopup::RefreshRhythmPoint(int32_t value, int32_t maxValue) { Draw(rhythmPoint, value, maxValue); }
void StorePopup::RefreshDiamond(int32_t value, int32_t maxValue) { Draw(diamond, value, maxValue); }
void StorePopup::RefreshQuarvCoin(int32_t value, int32_t maxValue) { Draw(quarvCoin, value, maxValue); }
void StorePopup::SetLeagueActive() { SetActive(quarvCoinObj, false); }

void StorePopup::RefreshRemainingTime() {
  SetActive(RemainingTimeBase, !IsFull());
  if (IsFull()) return;
  // Whole seconds are split for the text: 245 s gives 245 / 60 = 4 and 245 % 60 = 5, shown as
  // 04:05.
  auto seconds = std::chrono::duration_cast<std::chrono::seconds>(UserControl::HeadphoneRemainingTime()).count();
  Write(hdRemainingTime, fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
}

// --- Buttons

void StorePopup::RefreshAdButton(bool isActive, const std::string& bonusText, const std::string& hourText,
                                 const std::string& minuteText) {
  SetActive(btnAd.gameObject, IsStoreADEnable);
  SetActive(objAdAvailable, isActive);
  if (isActive) return btnAd.SetText(bonusText);
  TimeLeft left(ADControl::RemainingTime(ADType::Lobby) - TimeControl::CurrentTime());
  // Only the larger unit is named: 2 hours and 15 minutes use hourText with 2, while 40 minutes
  // use minuteText with 40. If the minutes are below 0, neither branch runs and the former text
  // stays.
  if (left.hours >= 1)
    btnAd.SetText(Text::Format(hourText, left.hours));
  else if (left.minutes >= 0)
    btnAd.SetText(Text::Format(minuteText, left.minutes));
}

void StorePopup::OnClickAD() { Tell(&Params::clickedAdCallback); }
void StorePopup::OnClickProbability() { Tell(&Params::clickedProbabilityCallback); }
void StorePopup::OnClickPopupStore() { Tell(&Params::clickedPopupStoreCallback); }
// Takes a pointer to a member, so that the three buttons share one test for a callback that isn't
// set. The first `*` binds before `.*`: the parameters are dereferenced, then the callback is
// picked from them. The window must have its Params by then.
void StorePopup::Tell(Params::Clicked Params::* callback) {
  if (auto& tell = *GetParam<Params>().*callback) tell(this);
}

void StorePopup::OnClickOfferwall() {
  auto& asked = GetParam<Params>()->clickedAdOfferwallCallback;
  // True means that the callback has switched menus, and SetState has then put the column right
  // already; only false needs the steps below.
  if (!asked || asked(this)) return;
  // The offers opened over the store: the column returns to what the window shows.
  if (auto menu = StoreMenuControl::Find(int16_t(current_select_code_)))
    storeMenuListView->RefreshChildMenu(menu->TapGroup(), menu->Code(), true);
  storeMenuListView->RefreshItems(true);
}
