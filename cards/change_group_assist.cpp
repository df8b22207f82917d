#include "cards/change_group_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/profile.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "cards/screens/change_event_select_group_popup.h"
#include "content/preload.h"
#include "events/event_select_card_control.h"
#include "foundation/task_manager.h"
#include "lobby/profile/change_profile_new_assist.h"
#include "lobby/profile/profile_control.h"
#include "login/preferences.h"
#include "wallet/user_control.h"

// Groups of a family stand behind one entry, in a second grid.

namespace {

using Groups = InventoryControl::GroupItems;

ChangeGroupAssist::CompleteCallback waiting;  // for the end of the present choice

struct Choice {
  std::string icon, title;
  int32_t prevCode = -1;         // of the group, or of the picture
  int32_t selectGroupCode = -1;  // -1: none, or all
  Groups entries;                // of the first grid
  std::function<Groups(const GroupItem& family)> membersOf = [](auto& family) { return family.SubGroupList; };
  bool isAll = false;                      // before the entries stands one for all groups
  bool keepsTitle = false;                 // the second grid has the title of the first one, not the family's name
  bool onlyFavorites = false;              // others can't be chosen
  std::optional<std::string> description;  // of the ticket that the choice is for

  // --- Of pictures.
  bool isOfPictures = false;
  bool isCancellable = true;
  std::map<int32_t, int16_t> newGroups;  // by code, whether there is something new: a ProfileType
};
using SharedChoice = Shared<Choice>;

std::string T(int32_t code) { return LocaleControl::GetString(code); }

// --- What is offered

bool Holds(const GroupItem& entry, int32_t groupCode) {
  return entry.Code() == groupCode || (entry.IsSubGroup() && entry.FindSubGroupItem(groupCode));
}
int32_t PlaceOf(const Groups& entries, int32_t groupCode) {
  auto found = std::ranges::find_if(entries, [=](auto& entry) { return Holds(*entry, groupCode); });
  return found == entries.end() ? -1 : int32_t(found - entries.begin());
}

// The entries that hold those groups, in the order of the codes, each once.
Groups EntriesOf(const Groups& list, const std::vector<int32_t>& groupCodes) {
  Groups entries;
  for (int32_t code : groupCodes) {
    auto found = std::ranges::find_if(list, [=](auto& entry) { return Holds(*entry, code); });
    if (found != list.end() && std::ranges::find(entries, *found) == entries.end()) entries.push_back(*found);
  }
  return entries;
}

Groups AsThePlayerSorts(Groups entries) {
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry->Group->Index(); });
  return entries;
}

Groups WithPictures(const Groups& list) {
  std::vector<int32_t> codes;
  for (auto& profile : ProfileControl::Map()) codes.push_back(profile->GroupCode());
  return AsThePlayerSorts(EntriesOf(list, codes));
}

Groups WithLiveThemes(const Groups& list) {
  std::vector<int32_t> codes;
  for (auto& theme : LiveThemeControl::AllLiveThemeList()) codes.push_back(theme->LiveTheme->groupID);
  return EntriesOf(list, codes);
}

// Whether the ticket lists for that group all that it asks of a card.
bool IsListed(const EventSelectCardControl::GroupViewCode& group) {
  using enum EventSelectCardControl::ColumnType;
  auto isAnyOf = [](auto... types) { return ((EventSelectCardControl::InitType == types) || ...); };
  return (group.IsCardCode() || !isAnyOf(Card, CardTheme, CardArtist, CardThemeArtist)) &&
         (group.IsThemeCode() || !isAnyOf(Theme, CardTheme, ThemeArtist, CardThemeArtist)) &&
         (group.IsArtistCode() || !isAnyOf(Artist, CardArtist, ThemeArtist, CardThemeArtist));
}

Groups OfTicket(const Groups& list, const std::vector<int32_t>& groupCodes) {
  auto isOffered = [&](int32_t code) {
    auto& groups = EventSelectCardControl::DisplayGroupData;
    auto group = groups.find(code);
    if (int32_t place = PlaceOf(list, code); group == groups.end() && place >= 0)
      group = groups.find(list[size_t(place)]->Code());  // what holds for a family's first group holds for the others
    return group != groups.end() && IsListed(group->second);
  };
  std::vector<int32_t> codes;
  std::ranges::copy_if(groupCodes, std::back_inserter(codes), isOffered);
  auto entries = EntriesOf(list, codes);
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry->Group->OrderIndexDebutDate(); });
  return entries;
}

bool IsFavorite(const GroupItem& entry) {
  return entry.Group->IsFavorite ||
         std::ranges::any_of(entry.SubGroupList, [](auto& group) { return group->Group->IsFavorite; });
}

// --- The grids

void Mark(const Choice& choice, const GroupItem& entry, const Ref<Object>& item, bool isSelected) {
  auto typeOf = [&](int32_t group) {
    auto type = choice.newGroups.find(group);
    return type == choice.newGroups.end() ? 0 : type->second;
  };
  auto view = EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
  if (!view) return;
  view->UpdateTier(isSelected);
  view->UpdateNew(typeOf(entry.Code()) == 1 ||
                  std::ranges::any_of(entry.SubGroupList, [&](auto& group) { return typeOf(group->Code()) > 0; }));
}

void Show(const Choice& choice, const GroupItem& entry, const Ref<Object>& item) {
  auto view = EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
  if (!view) return;
  view->UpdateFace(entry.GroupEmblemPath(), false);
  view->UpdateProfileName(entry.ProfileGroupName());
  view->UpdateMajor(entry.IsSubGroup());
  Mark(choice, entry, item, Holds(entry, choice.selectGroupCode));
  if (choice.onlyFavorites) item->get<Button>()->setInteractable(IsFavorite(entry));
}

void ShowAll(const Choice& choice, const Ref<Object>& item) {
  auto view = EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
  if (!view) return;
  view->UpdateFace(nullptr, true);
  view->UpdateProfileName(T(181417016));
  view->UpdateTier(choice.selectGroupCode == -1);
  view->UpdateMajor(false);
}

Task Choose(SharedChoice, Groups entries, std::string title, Ref<ChangeGroupPopup> main);

void OpenPictures(const SharedChoice& choice, int32_t groupCode, Ref<ChangeGroupPopup> grid,
                  Ref<ChangeGroupPopup> main) {
  grid->Hide();
  ChangeProfileNewAssist::Open(groupCode, choice->isCancellable, [=](bool exit, int32_t taken) {
    if (taken != -1) {
      choice->selectGroupCode = taken;
      if (main) main->SetSelectedIndex(PlaceOf(choice->entries, taken));
      if (grid) grid->SetBtnXVisible(true);
    }
    if (grid) exit ? grid->Close() : grid->Show();
  });
}

// `main`: the first grid, when the player is in the second one.
void Take(const SharedChoice& choice, const GroupItem& entry, const Ref<ChangeGroupPopup>& grid,
          const Ref<ChangeGroupPopup>& main) {
  if (entry.IsSubGroup()) {
    auto title = choice->keepsTitle ? choice->title : entry.ProfileGroupName();
    CoroutineTaskManager::AddTask(Choose(choice, choice->membersOf(entry), title, grid));
  } else if (choice->isOfPictures) {
    OpenPictures(choice, entry.Code(), grid, main ? main : grid);
  } else {
    choice->selectGroupCode = entry.Code();
    grid->Close();
  }
}

Shared<ChangeGroupPopup::Params> ParamsFor(const SharedChoice& choice, const Groups& entries, const std::string& title,
                                           const Ref<ChangeGroupPopup>& main) {
  auto params = std::make_shared<ChangeEventSelectGroupPopup::Params>();
  int32_t first = choice->isAll && !main ? 1 : 0;  // the place of the first group
  params->title = title;
  params->itemCount = int32_t(entries.size()) + first;
  params->selectedIndex = first ? -1 : PlaceOf(entries, choice->selectGroupCode);
  if (!main) {
    params->icon = choice->icon;
    params->useBtnX = choice->isCancellable;
    params->backBtnLock = !choice->isCancellable;
    params->eventSelectDesc = choice->description.value_or("");
  }
  auto on = [=](auto show) {
    return [=](auto&&, int32_t index, const Ref<Object>& item) {
      if (item && index >= first) show(*entries[size_t(index - first)], item);
    };
  };
  params->createItemCallback = [=](auto&&, int32_t index, const Ref<Object>& item) {
    if (index < first)
      ShowAll(*choice, item);
    else
      Show(*choice, *entries[size_t(index - first)], item);
  };
  params->selectItemCallback = on([=](auto& entry, auto& item) { Mark(*choice, entry, item, true); });
  params->deselectItemCallback = on([=](auto& entry, auto& item) { Mark(*choice, entry, item, false); });
  params->groupClickedCallback = [=](const Ref<Popup>& popup, int32_t index, PaymentCategory) {
    auto grid = popup.as<ChangeGroupPopup>();
    if (index >= first) return Take(choice, *entries[size_t(index - first)], grid, main);
    choice->selectGroupCode = -1;  // all of them, or later
    grid->Close();
  };
  return params;
}

std::string LayoutOf(const Choice& choice, bool isMain) {
  if (!isMain) return "Custom/Popup_SelectSubGroup";
  return choice.description ? "Custom/Popup_Event_SelectGroup" : "Custom/Popup_ChangeGroup";
}

void Complete(const Choice& choice) {
  int32_t present = choice.isOfPictures ? UserControl::ProfileCode() : choice.selectGroupCode;
  if (auto completed = std::exchange(waiting, {})) completed(choice.prevCode != present, present);
}

// `main`: the first grid, when this is the second one.
Task Choose(SharedChoice choice, Groups entries, std::string title, Ref<ChangeGroupPopup> main) {
  AssetControl::DownloadPaths emblems;
  for (auto& entry : entries) AssetControl::AddPathSafe(&emblems, entry->GroupEmblemPath());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(emblems, done); });
  LoadingIndicator::Complete();

  bool isMain = !main;
  if (!isMain) main->Hide();
  bool isX = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup(LayoutOf(*choice, isMain), ParamsFor(choice, entries, title, main),
                           [done](auto&&, const PopupResult& result) { done(result.isX); });
  });
  if (isMain) co_return Complete(*choice);
  if (!main) co_return;
  if (isX)
    main->Show();
  else
    main->OnOk();
}

void Begin(const SharedChoice& choice, ChangeGroupAssist::CompleteCallback completed) {
  waiting = std::move(completed);
  CoroutineTaskManager::AddTask(Choose(choice, choice->entries, choice->title, {}));
}

SharedChoice ChoiceFrom(int32_t selectGroupCode, bool isAll) {  // with the texts of the stores
  auto choice = std::make_shared<Choice>();
  choice->prevCode = choice->selectGroupCode = selectGroupCode;
  choice->isAll = isAll;
  if (auto texts = LocalePopupControl::Find(90)) choice->icon = texts->Icon(), choice->title = texts->Title();
  return choice;
}

}  // namespace

void ChangeGroupAssist::Open(int32_t selectGroupCode, CompleteCallback completed, bool isInteractable) {
  auto choice = std::make_shared<Choice>();
  choice->icon = T(31015016);
  choice->title = T(181414006);
  choice->keepsTitle = true;
  choice->prevCode = choice->selectGroupCode = selectGroupCode;
  choice->onlyFavorites = isInteractable && LoginControl::IsFavoriteSort();
  choice->membersOf = [](auto& family) { return AsThePlayerSorts(family.SubGroupList); };
  InventoryControl::OpenGroup();
  choice->entries = AsThePlayerSorts(InventoryControl::DisplayGroupList());
  Begin(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isAll, int32_t selectGroupCode, const std::vector<int32_t>& groupCodes,
                             CompleteCallback completed) {
  auto choice = ChoiceFrom(selectGroupCode, isAll);
  choice->entries = EntriesOf(InventoryControl::DisplayGroupList(), groupCodes);
  Begin(choice, std::move(completed));
}

void ChangeGroupAssist::Open(const std::vector<int32_t>& groupCodes, int32_t itemcode, CompleteCallback completed) {
  auto choice = ChoiceFrom(0, false);
  auto ticket = EventSelectCardControl::Find(itemcode);
  choice->title = ticket ? ticket->Name() : "";
  choice->description = ticket ? ticket->Description() : "";
  choice->membersOf = [=](auto& family) { return AsThePlayerSorts(EntriesOf(family.SubGroupList, groupCodes)); };
  InventoryControl::OpenGroup();
  choice->entries = OfTicket(InventoryControl::DisplayGroupList(), groupCodes);
  Begin(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isAll, int32_t selectGroupCode, CompleteCallback completed) {
  auto choice = ChoiceFrom(selectGroupCode, isAll);
  choice->membersOf = [](auto& family) { return WithLiveThemes(family.SubGroupList); };
  choice->entries = WithLiveThemes(InventoryControl::DisplayGroupList());
  Begin(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isCancellable, CompleteCallback completed) {
  if (!isCancellable) UserControl::SetProfileCode(-1);
  auto choice = std::make_shared<Choice>();
  choice->icon = T(40501001);
  choice->title = T(40504004);
  choice->isOfPictures = true;
  choice->isCancellable = isCancellable;
  choice->prevCode = UserControl::ProfileCode();
  for (auto& profile : ProfileControl::Map()) {
    auto [type, isFirst] = choice->newGroups.try_emplace(profile->GroupCode(), profile->ProfileType());
    if (!isFirst && profile->ProfileType() >= 1) type->second = profile->ProfileType();
  }
  if (auto profile = ProfileControl::Find(choice->prevCode))
    choice->selectGroupCode = profile->GroupCode();
  else
    UserControl::SetProfileCode(-1);
  choice->membersOf = [](auto& family) { return WithPictures(family.SubGroupList); };
  choice->entries = WithPictures(InventoryControl::DisplayGroupList());
  Begin(choice, std::move(completed));
}
