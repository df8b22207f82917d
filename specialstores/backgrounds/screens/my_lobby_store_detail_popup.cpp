/*
 * Shows one background with a single button whose effect depends on a stored status. StatusRefresh
 * reads ownership and slideshow through Look, lets StatusOf choose the status and dresses the
 * button; OnAction then acts on that status by buying, changing the slideshow, going to the event
 * or closing. Flows that wait for an answer or for another popup hold a Ref to this one, since it
 * may be gone when they go on. On closing, the stores behind it are refreshed if ownership or
 * slideshow differ from the opening.
 */
#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/players/profile.h"
#include "app/popups/popup_root.h"
#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "device/tracking/tracking_control.h"
#include "events/hub/event_management_control.h"
#include "events/missions/event_mission_assist.h"
#include "events/pass/star_pass_assist.h"
#include "foundation/task_manager.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "specialstores/backgrounds/my_lobby_store_popup.h"
#include "specialstores/backgrounds/rules/bg_status.h"
#include "ui/ports.h"
#include "wallet/user_control.h"

// One background: what it is, and what the player can do with it now.
namespace {

using Shown = MyLobbyStoreDetailPopup::Params;

constexpr int32_t slideshowIsFull = 40103086, oneMustStay = 40103087;

class BackgroundPopup : public Popup {
 public:
  void OnBuild() override;
  void OnClose() override;
  void StatusRefresh();

  void OnAction();
  void OnLeader();

  Ref<RawImage> bgImage;
  Ref<Profile> group;
  Ref<Label> bgName, description, status;
  Ref<Object> limited, event, leader, leaderIcon;
  Ref<Toggle> leaderToggle;
  ButtonCache action;
  Shared<Sprite> lit, dim;  // dim: a touch only tells why not
  FIELDS(BackgroundPopup, Popup, bgImage, group, bgName, description, status, limited, event, leader, leaderIcon,
         leaderToggle, action, lit, dim, OnAction, OnLeader)

 private:
  struct Ownership {
    bool isOwned = false, isShown = false;
    bool operator==(const Ownership&) const = default;
  };
  // StatusRefresh renews last_ while first_ stays as it was, and OnClose compares the two.
  Ownership first_, last_;  // at its opening, and now
  // IsRefused and OnAction read this value and don't work it out again, so StatusRefresh must run
  // after whatever changes it.
  BgStatus isBgStatus_{};
  bool isLeader_ = false;

  int32_t Code() const { return GetParam<Shown>()->bgData->Code(); }
  Ownership Look() const;
  void ShowLeader(bool isOn);
  bool IsRefused() const;
  void Buy();
  void GoToEvent();
  static void ReturnTo(const Ref<BackgroundPopup>&);
  static Task ChangeSlideshow(Ref<BackgroundPopup>, int32_t code, bool isAdded);
  static Task GoToPass(Ref<BackgroundPopup>, int16_t pass);
  static Task GoToMissions(Ref<BackgroundPopup>, int16_t event);
};

}  // namespace

COMPONENT(BackgroundPopup)
static Layouts::For<BackgroundPopup> popup{"Prefabs/Popup/Custom/Popup_MyLobby_StoreDetailInfo"};

BackgroundPopup::Ownership BackgroundPopup::Look() const {
  bool isOwned = MyLobbyControl::IsHaveBgState(Code());
  // A background that isn't owned never counts as shown, even if its code is in the slideshow
  // list.
  return {isOwned, isOwned && std::ranges::count(UserControl::MyLobbySlide(), Code()) > 0};
}

void BackgroundPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Shown>();
  if (!params || !params->bgData) return;
  auto& background = *params->bgData;
  WWWManaged::SetCdnTexture(bgImage, background.BgImageLarge(), nullptr, {}, false);
  bgName->text = background.BgName();
  description->text = params->bgStoreData->Description();
  auto owner = InventoryControl::FindToGroupItem(background.GroupID());
  group->object()->setActive(owner != nullptr);
  if (owner) {
    group->UpdateFace(owner->GroupEmblemPath(), false);
    group->UpdateProfileName(owner->ProfileGroupName());
  }
  // This must come before StatusRefresh can follow any change, or OnClose would have nothing true
  // to compare with.
  first_ = Look();
  isLeader_ = params->leaderToggleInit;
  StatusRefresh();
}

void BackgroundPopup::ShowLeader(bool isOn) {
  // The field is set before the toggle, so if the toggle reports the change, OnLeader finds both
  // equal and asks for nothing.
  isLeader_ = isOn;
  leaderToggle->set(isOn, false);
  leaderIcon->setActive(isOn);
}

void BackgroundPopup::StatusRefresh() {
  // The rows must stay in the order of BgStatus, which indexes them: Using is 2 and takes the
  // third row. A status text of 0 hides the label, while the button has a text in each row.
  struct Look {
    int32_t status, button;
  } constexpr looks[] = {
      // by BgStatus
      {0,         181413019},
      {181413013, 181413022},
      {181413012, 181413021},
      {181413014, 30124001 },
      {0,         30124001 },
      {0,         181413020},
  };
  constexpr int16_t ofLimited = 1, ofEvent = 2;
  auto& offer = *GetParam<Shown>()->bgStoreData;
  last_ = this->Look();
  isBgStatus_ = StatusOf({.isOwned = last_.isOwned,
                          .isInSlideshow = last_.isShown,
                          .isOver = offer.InvalidTime(TimeControl::CurrentTime()),
                          .isOfEvent = offer.SellType() == ofEvent,
                          .isLink = offer.IsLink()});
  auto& look = looks[size_t(isBgStatus_)];
  status->object()->setActive(look.status != 0);
  status->text = look.status ? T(look.status) : "";
  action.SetText(T(look.button));
  bool isOnlyShown = isBgStatus_ == BgStatus::NotHave && offer.IsNonPurchasable();
  // IsRefused looks at isBgStatus_, so the sprite can be chosen only after the status is set
  // above.
  action.gameObject->get<Image>()->sprite = IsRefused() || isOnlyShown ? dim : lit;
  limited->setActive(offer.SellType() == ofLimited);
  event->setActive(offer.SellType() == ofEvent);
  leader->setActive(last_.isOwned);
  ShowLeader(isLeader_);
}

// --- The button

bool BackgroundPopup::IsRefused() const {
  // Adding needs a free place and removing must leave one background. With one in the slideshow,
  // taking it out is refused; with two, it is allowed.
  auto shown = int32_t(UserControl::MyLobbySlide().size());
  return (isBgStatus_ == BgStatus::Have && shown >= MyLobbyControl::MaxEquipBGCount) ||
         (isBgStatus_ == BgStatus::Using && shown < 2);
}

void BackgroundPopup::OnAction() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  bool isAdded = isBgStatus_ == BgStatus::Have;
  // Refused cases end here with their reason, so the slideshow branch below is reached only when
  // the change fits the limits known on this device.
  if (IsRefused()) return Toast::Active(T(isAdded ? slideshowIsFull : oneMustStay));
  switch (isBgStatus_) {
    case BgStatus::NotHave:
      return Buy();
    case BgStatus::Have:
    case BgStatus::Using:
      CoroutineTaskManager::AddTask(ChangeSlideshow(this, Code(), isAdded));
      return;
    case BgStatus::LinkEvent:
      return GoToEvent();
    // An ended sale, or an event without a link, leaves nothing to do but close.
    default:
      return Close();
  }
}

// Hides this popup while the purchase is open. The first callback renews the status once the
// background is obtained; the second ends the flow, either showing this popup again or closing it.
void BackgroundPopup::Buy() {
  Hide();
  Ref<BackgroundPopup> self = this;
  auto& offer = *GetParam<Shown>()->bgStoreData;
  MyLobbyAssist::MyLobbyStoreBuyPopup(
      [self](bool isObtained) {
        if (self && isObtained) self->StatusRefresh();
      },
      [self](bool isShownAgain) {
        if (!self) return;
        self->StatusRefresh();
        isShownAgain ? self->Show() : self->Close();
      },
      this, offer.Code(), !offer.Sku().empty());
}

// Asks for the change and touches the local slideshow only after an OK. It is static and takes the
// code by value, so the rest of the work is done even if the popup is closed during the wait.
Task BackgroundPopup::ChangeSlideshow(Ref<BackgroundPopup> self, int32_t code, bool isAdded) {
  constexpr int32_t full = -5111;
  LoadingIndicator::Active();
  auto result = co_await answered<int32_t>([=](auto done) { MyLobbyControl::changeLobbyBgList(done, code, isAdded); });
  LoadingIndicator::Complete();
  // The answer can still be that the slideshow is full although IsRefused let the touch through,
  // so the same text is shown for it.
  if (isAdded && result == full) Toast::Active(T(slideshowIsFull));
  if (result != ResponseCode::OK) co_return;

  Toast::Active(T(isAdded ? 181413025 : 181413026));
  auto& slides = UserControl::MyLobbySlide();
  // Erasing first keeps a code from standing there twice: adding 5 to {5, 7} gives {7, 5}, and
  // removing it gives {7}. The list must be changed before StatusRefresh, because Look reads it.
  std::erase(slides, code);
  if (isAdded) slides.push_back(code);
  if (self) self->StatusRefresh();
  MyLobbyAssist::MyLobbyRefresh();
  MyLobbyControl::UpdateMyEquipBG = true;
  LoadingIndicator::Active();
  co_await MyLobbyControl::RefreshMyBG({});
  LoadingIndicator::Complete();
  // Only an added background is tracked.
  if (!isAdded) co_return;
  auto offer = MyLobbyControl::FindBgStoreDataFromBgCode(int16_t(code));
  TrackingControl::TrackEvent("08_connecting", "bgImageSetting", offer ? offer->AnalyticsData() : "", "", 0);
}

// --- Where it comes from. The player leaves all stores for that.

void BackgroundPopup::GoToEvent() {
  // The list is brought up to date before the search, so that the event is looked for among those
  // displayed now. If it isn't there, the popup simply stays open.
  EventManagementControl::UpdateDisplayList();
  auto& events = EventManagementControl::DisplayList();
  auto event = std::ranges::find(events, GetParam<Shown>()->bgStoreData->EventManagementID(),
                                 [](auto& each) { return each->Code(); });
  if (event == events.end()) return;
  Hide();
  bool isPass = (*event)->EventType() == EventManagementType::STARPASS;
  // The offer names the event by its management code, but both flows take the event's own code.
  CoroutineTaskManager::AddTask((isPass ? &GoToPass : &GoToMissions)(this, (*event)->EventCode()));
}

// Ends a trip that brought the player back. The lobby is refreshed even if the popup is gone; the
// popup itself renews its status before it shows again.
void BackgroundPopup::ReturnTo(const Ref<BackgroundPopup>& self) {
  MyLobbyAssist::MyLobbyRefresh();
  if (!self) return;
  self->StatusRefresh();
  self->Show();
}

Task BackgroundPopup::GoToPass(Ref<BackgroundPopup> self, int16_t pass) {
  using Assist = StarPassAssist;
  if (!co_await answered<bool>(&Assist::CheckOpen)) co_return ReturnTo(self);
  // The stores are closed only once the pass is really shown, so a pass that fails to open leaves
  // a popup to return to.
  auto leave = [](bool isShown) {
    if (auto root = PopupRoot::Instance(); root && isShown) root->ClosePopupForce();
  };
  co_await answered<Assist::POPUP_EVENT_TYPE>(
      [&](auto done) { Assist::Open(done, Assist::OPEN_TYPE::TIER_REWARD_VIEW, leave, pass); });
  ReturnTo(self);
}

Task BackgroundPopup::GoToMissions(Ref<BackgroundPopup> self, int16_t event) {
  // Shared with the callback, which may be called after this coroutine has ended.
  auto isOver = std::make_shared<bool>(false);
  EventMissionAssist::Open(event, [isOver](bool) { *isOver = true; }, {}, 0);
  while (!*isOver && Popup::Focused() == self) co_await nextFrame();  // its missions are asked for
  if (*isOver) co_return ReturnTo(self);                              // it has none
  // The focus has left this popup without the callback, so the popup now in front is taken for the
  // missions and is the one kept open.
  auto missions = Popup::Focused();
  auto root = PopupRoot::Instance();
  if (!missions || !root) co_return;
  auto& open = root->Popups();
  // Goes through a copy from the last popup to the first, since closing changes the list itself;
  // the test for null passes over those already gone.
  for (auto& popup : std::vector(open.rbegin(), open.rend()))  // closing one may close others
    if (popup && popup != missions) popup->Close();
}

// --- The player's card

void BackgroundPopup::OnLeader() {
  bool isOn = leaderToggle->isOn();
  // isLeader_ holds the state last confirmed. It changes only when the answer comes, so a refused
  // switch is set back by ShowLeader.
  if (isOn == isLeader_) return;
  GetParam<Shown>()->leaderToggleCallback(isOn, [self = Ref(this)](bool isNow) {
    if (self) self->ShowLeader(isNow);
  });
}

void BackgroundPopup::OnClose() {
  auto params = GetParam<Shown>();
  // Taking a background out and putting it back leaves both equal, and the stores are then not
  // refreshed.
  if (!params || first_ == last_) return;
  for (auto& store : {params->storePopup, params->mainStorePopup})
    if (store) store->Refresh();
}
