#include "cards/change_group_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/profile.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "cards/change_group_popup.h"
#include "cards/inventory_control.h"
#include "content/preload.h"
#include "foundation/task_manager.h"
#include "lobby/profile/change_profile_new_assist.h"
#include "lobby/profile/profile_control.h"
#include "login/preferences.h"
#include "wallet/user_control.h"

// Groups of a family stand behind one entry, in a second grid.

namespace {

using Groups = InventoryControl::GroupItems;

struct Choice {
  ChangeGroupAssist::CompleteCallback completed;
  bool isOfPictures = false;
  int32_t prevCode = -1;         // of the group, or of the picture
  int32_t selectGroupCode = -1;  // -1: none
  Groups entries;                // of the first grid
  bool onlyFavorites = false;

  // --- Of pictures.
  bool isCancellable = true;
  std::map<int32_t, int16_t> newGroups;  // by code, whether there is something new: a ProfileType
};
using SharedChoice = Shared<Choice>;

std::string T(int32_t code) { return LocaleControl::GetString(code); }

bool Holds(const GroupItem& entry, int32_t groupCode) {
  return entry.Code() == groupCode || (entry.IsSubGroup() && entry.FindSubGroupItem(groupCode));
}
int32_t PlaceOf(const Groups& entries, int32_t groupCode) {
  auto found = std::ranges::find_if(entries, [=](auto& entry) { return Holds(*entry, groupCode); });
  return found == entries.end() ? -1 : int32_t(found - entries.begin());
}

Groups WithPictures(const Groups& list) {
  Groups entries;
  for (auto& profile : ProfileControl::Map()) {
    auto found = std::ranges::find_if(list, [&](auto& entry) { return entry && Holds(*entry, profile->GroupCode()); });
    if (found != list.end() && std::ranges::find(entries, *found) == entries.end()) entries.push_back(*found);
  }
  return entries;
}

// As the player sorts groups.
Groups EntriesFor(const Choice& choice, const Groups& list) {
  Groups entries;
  if (choice.isOfPictures) {
    entries = WithPictures(list);
  } else {
    for (auto& entry : list)
      if (entry && std::ranges::find(entries, entry) == entries.end()) entries.push_back(entry);
  }
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry->Group->Index(); });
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

Shared<ChangeGroupPopup::Params> ParamsFor(const SharedChoice& choice, const Groups& entries, const std::string& title,
                                           const Ref<ChangeGroupPopup>& main) {
  auto params = std::make_shared<ChangeGroupPopup::Params>();
  params->title = title;
  params->itemCount = int32_t(entries.size());
  params->selectedIndex = PlaceOf(entries, choice->selectGroupCode);
  if (!main) {
    params->icon = T(choice->isOfPictures ? 40501001 : 31015016);
    params->useBtnX = choice->isCancellable;
    params->backBtnLock = !choice->isCancellable;
  }
  auto on = [=](auto show) {
    return [=](auto&&, int32_t index, const Ref<Object>& item) {
      if (item) show(*entries[size_t(index)], item);
    };
  };
  params->createItemCallback = on([=](auto& entry, auto& item) { Show(*choice, entry, item); });
  params->selectItemCallback = on([=](auto& entry, auto& item) { Mark(*choice, entry, item, true); });
  params->deselectItemCallback = on([=](auto& entry, auto& item) { Mark(*choice, entry, item, false); });
  params->groupClickedCallback = [=](const Ref<Popup>& popup, int32_t index, PaymentCategory) {
    auto grid = popup.as<ChangeGroupPopup>();
    auto& entry = entries[size_t(index)];
    if (entry->IsSubGroup()) {
      CoroutineTaskManager::AddTask(Choose(choice, entry->SubGroupList, entry->ProfileGroupName(), grid));
    } else if (choice->isOfPictures) {
      OpenPictures(choice, entry->Code(), grid, main ? main : grid);
    } else {
      choice->selectGroupCode = entry->Code();
      grid->Close();
    }
  };
  return params;
}

// `main`: the first grid, when this is the second one.
Task Choose(SharedChoice choice, Groups list, std::string title, Ref<ChangeGroupPopup> main) {
  auto entries = EntriesFor(*choice, list);
  if (!main) choice->entries = entries;
  AssetControl::DownloadPaths emblems;
  for (auto& entry : entries) AssetControl::AddPathSafe(&emblems, entry->GroupEmblemPath());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(emblems, done); });
  LoadingIndicator::Complete();

  if (main) main->Hide();
  bool isX = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup(main ? "Custom/Popup_SelectSubGroup" : "Custom/Popup_ChangeGroup",
                           ParamsFor(choice, entries, title, main),
                           [done](auto&&, const PopupResult& result) { done(result.isX); });
  });
  if (!main) {
    int32_t present = choice->isOfPictures ? UserControl::ProfileCode() : choice->selectGroupCode;
    co_return choice->completed(choice->prevCode != present, present);
  }
  if (isX)
    main->Show();
  else
    main->OnOk();
}

}  // namespace

void ChangeGroupAssist::Open(int32_t selectGroupCode, CompleteCallback completed, bool isInteractable) {
  auto choice = std::make_shared<Choice>();
  choice->completed = std::move(completed);
  choice->prevCode = choice->selectGroupCode = selectGroupCode;
  choice->onlyFavorites = isInteractable && LoginControl::IsFavoriteSort();
  InventoryControl::OpenGroup();
  CoroutineTaskManager::AddTask(Choose(choice, InventoryControl::DisplayGroupList(), T(181414006), {}));
}

void ChangeGroupAssist::Open(bool isCancellable, CompleteCallback completed) {
  if (!isCancellable) UserControl::SetProfileCode(-1);
  auto choice = std::make_shared<Choice>();
  choice->completed = std::move(completed);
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
  CoroutineTaskManager::AddTask(Choose(choice, InventoryControl::DisplayGroupList(), T(40504004), {}));
}
