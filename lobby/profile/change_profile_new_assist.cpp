/*
 * Collects the pictures a group offers, loads their textures, shows them in a picker, and sends
 * the player's choice to the server once the picker has closed. One shared Choice links the
 * picker's callbacks with the coroutines they start. A tap goes to OnProfile, which leads to an
 * explanation, a purchase or a confirmation; what is agreed to ends in Take, which marks the
 * picture and closes the picker. OnClosed then reads that mark and starts Equip. While another
 * popup asks something, the picker is hidden, not closed.
 */
#include "lobby/profile/change_profile_new_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "lobby/profile/profile_purchase_assist.h"
#include "lobby/profile/screens/change_profile_new_popup.h"
#include "lobby/profile/screens/profile_equipment_popup.h"
#include "lobby/profile/screens/profile_purchase_popups.h"
#include "net/response_code.h"
#include "stage/tutorial_control.h"
#include "store/products/card_pack_year_control.h"
#include "ui/ports.h"
#include "wallet/user_profile.h"

namespace {

using Data = ProfileControl::Data;
using Picker = Ref<ChangeProfileNewPopup>;

constexpr int32_t usualFrame = 0, chosenFrame = 1;

// Every index the picker hands out is a position in `profiles`, so the list must keep its order
// and length once Open has sorted it.
struct Choice {
  ChangeProfileNewAssist::CompleteCallback completed;
  std::vector<Shared<Data>> profiles;  // as the picker shows them
  int32_t prevProfileCode = -1;
  bool isCancelable = false;
  // Positions, not codes: `profile` in `profiles`, `background` in the default backgrounds. Both
  // stay -1 until the player taps one.
  int32_t profile = -1, background = -1;  // of a new player
};
using SharedChoice = Shared<Choice>;

bool IsNewPlayer() { return TutorialControl::Step() < TutorialStep::PROFILE_SETTING; }
std::string ArtistOf(const Data& profile) { return profile.artistData ? profile.artistData->Name() : ""; }

// A picture whose period is over is still offered to a player who owns it. One of a hidden artist
// is left out even then, while a picture without artist data never counts as hidden.
bool IsOffered(const Data& profile, int32_t groupCode) {
  bool isHidden = profile.artistData && profile.artistData->Type()->ViewType() == ArtistViewType::UNEXPOSE;
  return profile.GroupCode() == groupCode && !isHidden &&
         (UserControl::IsOwnProfile(profile.Code()) || profile.WithinPeriod());
}
// Only pictures of an event or on sale need to be owned; the others can be taken without that.
bool IsLocked(const Data& profile) {
  return (profile.EventType() > 0 || profile.SaleItem() == 1) && !UserControl::IsOwnProfile(profile.Code());
}

// --- The items

Ref<Profile> FaceOf(const Ref<Object>& item) {
  return EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
}

void ShowFrame(const Data& profile, const Ref<Object>& item, int32_t frame) {
  auto face = FaceOf(item);
  face->UpdateTier(frame);
  face->UpdateNew(profile.ProfileType() == 1);
}

// The lock set here is more than decoration: OnProfile asks the face, not the data, whether a tap
// is on a locked picture.
void ShowProfile(const Data& profile, const Ref<Object>& item) {
  auto face = FaceOf(item);
  face->UpdateFace(profile.ProfileImagePath(), false);
  face->UpdateLocking(IsLocked(profile));
  face->UpdateNew(profile.ProfileType() == 1);
}

// "1995-03-04" is written "1995.03.04."
void ShowArtist(const Data& profile, const Ref<EachArtist>& header) {
  header->UpdateArtistName(ArtistOf(profile));
  auto birthday = profile.artistData ? T(profile.artistData->model->birthday) : "";
  std::ranges::replace(birthday, '-', '.');
  // Without a birthday the text stays empty, instead of being a lone dot.
  header->UpdateGroupDate(birthday.empty() ? "" : birthday + ".");
}

// --- Taking a picture

answered<int32_t> Asked(std::function<void(UserControl::Answer)> request) {
  return answered<int32_t>(std::move(request));
}

// The parameters are taken by value because the coroutine goes on after OnClosed has returned. The
// background is requested only when the picture has been accepted. If either request fails, the
// app is reset and `completed` is not called.
Task Equip(SharedChoice choice, bool exit, Shared<Data> profile, Shared<LobbyBgDataControl::Data> background) {
  LoadingIndicator::Active();
  int32_t result = co_await Asked([&](auto done) { UserControl::ChangeProfileImage(*profile, done); });
  if (result == ResponseCode::OK && background) {
    result = co_await Asked([&](auto done) { MyLobbyControl::changeMyLobbyBg(done, background->Code()); });
    // The slide held here is replaced only after the server has agreed, so it doesn't run ahead of
    // the server.
    if (result == ResponseCode::OK) UserControl::MyLobbySlide() = {background->Code()};
  }
  LoadingIndicator::Complete();
  if (result != ResponseCode::OK) co_return SystemControl::Reset();
  choice->completed(exit, profile->GroupCode());
}

// Without a picker, without a selection, or with the picture of before, nothing is sent and the
// caller gets -1. If the player had code 12 and the selected place holds code 12 again, that is no
// change.
void OnClosed(const SharedChoice& choice, const Picker& picker, const PopupResult& result) {
  int32_t selected = picker ? picker->SelectedProfileIndex() : -1;
  auto profile = selected >= 0 ? choice->profiles[size_t(selected)] : nullptr;
  if (!profile || profile->Code() == choice->prevProfileCode) return choice->completed(result.isX, -1);
  auto& backgrounds = LobbyBgDataControl::DefaultBGData();
  // A background that was not chosen is -1, which as size_t is the largest number there is and so
  // fails the comparison. Equip then gets null and leaves the lobby alone.
  bool hasBackground = IsNewPlayer() && size_t(choice->background) < backgrounds.size();
  CoroutineTaskManager::AddTask(
      Equip(choice, result.isX, profile, hasBackground ? backgrounds[size_t(choice->background)] : nullptr));
}

// The selection has to be set before Close, since OnClosed reads it from the picker. isX reaches
// the caller as `exit`, so whoever opened the picker closes along with it.
void Take(const Picker& picker, int32_t index) {  // what is selected when it closes
  picker->SetSelectedIndex(index, false);
  picker->GetResult().isX = true;
  picker->Close();
}

// --- A tap on a picture

// The picker waits out of sight, and is back when the answer has come.
answered<PopupResult> Beside(Picker picker, std::function<void(Popup::OnResultCallback)> open) {
  picker->Hide();
  return answered<PopupResult>([=](auto done) {
    open([=](auto&&, const PopupResult& result) {
      // The picker may be gone by now. The answer is passed on regardless, or the waiting
      // coroutine would never continue.
      if (picker) picker->Show();
      done(result);
    });
  });
}

Task Buy(Picker picker, int32_t index, Shared<Data> profile) {
  picker->Hide();
  using Bought = std::pair<bool, bool>;
  auto [isBought, isLeaving] = co_await answered<Bought>([&](auto done) {
    ProfilePurchaseAssist::Open(profile->Code(), [done](bool success, bool exit) { done({success, exit}); });
  });
  if (!picker) co_return;
  picker->Show();
  if (isBought) {
    picker->SetSelectedIndex(index, false);
    // The item on screen still carries its lock from ShowProfile. If it stayed, the next tap would
    // lead to OnLocked again, although the picture has been bought.
    FaceOf(picker->ProfileItem(index))->UpdateLocking(false);
  }
  // ProfilePurchaseAssist reports an exit only together with a success, so the picture taken here
  // is an owned one.
  if (isLeaving) Take(picker, index);
}

// A positive number in the event code selects the texts directly: "35" finds text 35. Anything
// that is no number counts as 0, and then the card pack texts are used, with the pack's name put
// into the message.
void ExplainEvent(const Picker& picker, const Data& profile) {
  constexpr int32_t fromCardPack = 21;
  auto event = StringExtension::TryParse<int32_t>(profile.EventCode()).value_or(0);
  auto texts = LocalePopupControl::Find(event > 0 ? event : fromCardPack);
  auto params = std::make_shared<ProfilePurchaseNonePopup::Params>();
  // Without texts the popup opens all the same, with these fields left at their defaults.
  if (texts) {
    params->icon = texts->Icon();
    params->title = texts->Title();
    params->message = texts->GetMessage(0);
    params->btnOkText = texts->GetButton(0);
  }
  if (event <= 0) {
    auto pack = CardPackYearControl::Find(profile.EventType());
    // A missing pack is logged, and its name in the message becomes empty.
    if (!pack) DebugX::LogError("CardPackYear 데이터가 없습니다. profileData code > {0}", profile.Code());
    params->message = Text::Format(params->message, pack ? LocaleControl::TryParseString(pack->Name()) : "");
  }
  params->artistName = ArtistOf(profile);
  params->profilePath = profile.ProfileImagePath();
  picker->Hide();
  ViewControl::OpenPopup("Custom/Popup_Profile_Purchase_None", params, ViewControl::Telling([picker] {
                           if (picker) picker->Show();
                         }));
}

// Where the picker can't be cancelled, nothing can be bought and the player is only told so.
// Otherwise an event's picture is explained, and one on sale can be purchased.
void OnLocked(const SharedChoice& choice, const Picker& picker, int32_t index) {
  auto& profile = choice->profiles[size_t(index)];
  if (!choice->isCancelable) {
    picker->Hide();
    ViewControl::OpenCannotBuyProfilePopup([picker] {
      if (picker) picker->Show();
    });
  } else if (profile->EventType() > 0) {
    ExplainEvent(picker, *profile);
  } else if (profile->WithinPeriod()) {
    // IsOffered let this picture in while its period ran. If the period has ended since, with the
    // picker open, the tap does nothing.
    CoroutineTaskManager::AddTask(Buy(picker, index, profile));
  }
}

Shared<ProfileEquipmentPopup::Params> Confirmation(const Data& profile) {
  auto params = std::make_shared<ProfileEquipmentPopup::Params>();
  params->title = T(40504004);
  params->message = T(40504003);
  params->btnOkText = T(50304001);
  params->artistName = ArtistOf(profile);
  params->profilePath = profile.ProfileImagePath();
  return params;
}

// Declining changes nothing: Beside has already brought the picker back, and the player can tap
// another picture.
Task Confirm(SharedChoice choice, Picker picker, int32_t index) {
  auto params = Confirmation(*choice->profiles[size_t(index)]);
  auto answer = co_await Beside(
      picker, [=](auto done) { ViewControl::OpenPopup("Custom/Popup_Profile_Equipment", params, done); });
  if (picker && answer.isOk) Take(picker, index);
}

// A new player's tap is only noted, and the picker turns to the backgrounds; picture and
// background are confirmed together in ConfirmBackground. Other players confirm the picture at
// once.
void OnProfile(const SharedChoice& choice, const Picker& picker, int32_t index, const Ref<Object>& item) {
  if (IsNewPlayer()) choice->profile = index;
  if (FaceOf(item)->IsLocking()) return OnLocked(choice, picker, index);
  if (IsNewPlayer()) return picker->SetState(ChangeProfileNewPopup::TYPE::BGSelect);
  CoroutineTaskManager::AddTask(Confirm(choice, picker, index));
}

// Needs a picture noted by OnProfile before, as `choice->profile` is used as an index unchecked. A
// declined background stays noted until the next tap overwrites it.
Task ConfirmBackground(SharedChoice choice, Picker picker, int32_t index) {
  choice->background = index;
  auto& background = LobbyBgDataControl::DefaultBGData()[size_t(index)];
  auto params = Confirmation(*choice->profiles[size_t(choice->profile)]);
  params->isTutorial = true;
  params->bgName = background->BgName();
  params->bgPath = background->BgImageSmall();
  params->bgSelectText = T(20703003);
  params->bgTitle = T(40103068);
  auto answer = co_await Beside(
      picker, [=](auto done) { ViewControl::OpenPopup("Custom/Popup_Profile_Equipment", params, done); });
  if (!answer.isOk)
    UIPorts::PlaySound(AssetControl::SOUND_CANCEL);
  else if (picker)
    Take(picker, choice->profile);
}

// --- The picker

Shared<ChangeProfileNewPopup::Params> ParamsFor(const SharedChoice& choice) {
  auto params = std::make_shared<ChangeProfileNewPopup::Params>();
  params->title = params->profileTitle = T(40504004);
  params->bgTitle = T(40103067);
  params->bgSelectText = T(20703002);
  // The two flags are opposites: a picker that can't be cancelled has no X and locks the back
  // button, too.
  params->useBtnX = choice->isCancelable;
  params->backBtnLock = !choice->isCancelable;

  auto& profiles = choice->profiles;
  auto selected = std::ranges::find(profiles, choice->prevProfileCode, &Data::Code);
  // With codes 7, 9 and 12, a present picture of 9 gives place 1. A picture of another group is
  // not found and gives -1, so nothing is selected.
  params->selectedIndex = selected == profiles.end() ? -1 : int32_t(selected - profiles.begin());
  params->profileItemCount = int32_t(profiles.size());
  params->bgItemCount = int32_t(LobbyBgDataControl::DefaultBGData().size());

  // The copy of `choice` in each callback keeps the list alive for as long as the picker holds
  // them.
  auto profileAt = [choice](int32_t index) -> const Data& { return *choice->profiles[size_t(index)]; };
  // Compares the names of neighbours, so `index` must be at least 1; place 0 has none before it.
  params->artistChangeCheck = [=](int32_t index) {
    return ArtistOf(profileAt(index)) == ArtistOf(profileAt(index - 1));
  };
  params->createProfileItemCallback = [=](auto&&, int32_t index, auto item) { ShowProfile(profileAt(index), item); };
  params->createArtistCallback = [=](auto&&, int32_t index, auto header) { ShowArtist(profileAt(index), header); };
  params->selectItemCallback = [=](auto&&, int32_t index, auto item) {
    ShowFrame(profileAt(index), item, chosenFrame);
  };
  params->deselectItemCallback = [=](auto&&, int32_t index, auto item) {
    ShowFrame(profileAt(index), item, usualFrame);
  };
  params->createBGItemCallback = [](auto&&, int32_t index, auto item) {
    item->template get<ChangeBgItem>()->UpdateBG(LobbyBgDataControl::DefaultBGData()[size_t(index)]->BgImageSmall());
  };
  params->profileClickedCallback = [=](auto picker, int32_t index, auto item) {
    OnProfile(choice, picker, index, item);
  };
  params->bgClickedCallback = [=](auto picker, int32_t index, auto&&) {
    CoroutineTaskManager::AddTask(ConfirmBackground(choice, picker, index));
  };
  return params;
}

// The textures are loaded before the picker opens, behind the loading indicator. Backgrounds are
// added for new players only, as no one else gets to choose them.
Task Run(SharedChoice choice) {
  AssetControl::DownloadPaths pictures;
  for (auto& profile : choice->profiles) AssetControl::AddPathSafe(&pictures, profile->ProfileImagePath());
  if (IsNewPlayer())
    for (auto& background : LobbyBgDataControl::DefaultBGData())
      AssetControl::AddPathSafe(&pictures, background->BgImageSmall());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
  ViewControl::OpenPopup("Custom/Popup_Info_ChangeProfileNew", ParamsFor(choice),
                         [choice](const Ref<Popup>& popup, const PopupResult& result) {
                           OnClosed(choice, popup.as<ChangeProfileNewPopup>(), result);
                         });
}

}  // namespace

void ChangeProfileNewAssist::Open(int32_t groupCode, bool isCancelable, CompleteCallback completed) {
  auto choice = std::make_shared<Choice>();
  choice->completed = std::move(completed);
  choice->isCancelable = isCancelable;
  // Remembered from before the picker opens; OnClosed compares with it to see whether anything has
  // changed.
  choice->prevProfileCode = UserControl::ProfileCode();
  std::ranges::copy_if(ProfileControl::Map(), std::back_inserter(choice->profiles),
                       [=](auto& profile) { return IsOffered(*profile, groupCode); });
  // Pictures with the same Index keep the order they had in the map.
  std::ranges::stable_sort(choice->profiles, {}, &Data::Index);
  CoroutineTaskManager::AddTask(Run(choice));
}
