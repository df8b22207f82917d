/*
 * Lets the player take a group from a grid, with a second grid for the members of a family. Each
 * grid is one run of the coroutine Choose: it loads the emblems, opens the popup and waits until
 * that has closed. A tap on a family starts another run, which hides the first grid and later
 * shows it again or closes it with its own result. So a result travels from the second grid
 * through the first one to `closed`. Both runs share one GroupChoice, in which End leaves the
 * selected code.
 */
#include "cards/group_choice.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/profile.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "foundation/task_manager.h"
#include "settings/popup_help_assist.h"
#include "settings/popup_help_control.h"

namespace {

using Groups = GroupChoice::Groups;
using Grid = GroupChoice::Grid;
using Choice = Shared<GroupChoice>;

Ref<Profile> FaceOf(const Ref<Object>& item) {
  return EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
}

// Runs when a cell is filled and again whenever its mark changes, so the sign for new things is
// asked for afresh each time.
void Mark(const GroupChoice& choice, const GroupItem& entry, const Ref<Object>& item, bool isSelected) {
  auto face = FaceOf(item);
  if (!face) return;
  face->UpdateTier(isSelected);
  face->UpdateNew(choice.isNew && choice.isNew(entry));
}

void Show(const GroupChoice& choice, const GroupItem& entry, const Ref<Object>& item) {
  auto face = FaceOf(item);
  if (!face) return;
  face->UpdateFace(entry.GroupEmblemPath(), false);
  face->UpdateProfileName(entry.ProfileGroupName());
  face->UpdateMajor(entry.IsSubGroup());
  // Goes by Holds, so a family is marked too when the selected group is one of its members.
  Mark(choice, entry, item, GroupChoice::Holds(entry, choice.selectGroupCode));
  if (choice.isAllowed) item->get<Button>()->setInteractable(choice.isAllowed(entry));
}

void ShowAll(const GroupChoice& choice, const Ref<Object>& item) {
  auto face = FaceOf(item);
  if (!face) return;
  face->UpdateFace(nullptr, true);
  face->UpdateProfileName(LocaleControl::GetString(181417016));
  face->UpdateTier(choice.selectGroupCode == -1);
  face->UpdateMajor(false);
}

// The code and the result have to be set before Close, because the waiting coroutine reads the
// result that the popup closes with.
void End(const Choice& choice, int32_t groupCode, const Grid& grid) {
  choice->selectGroupCode = groupCode;
  grid->GetResult().isOk = true;
  grid->Close();
}

Task Choose(Choice, Groups entries, std::string title, Grid main);

void Take(const Choice& choice, const GroupItem& entry, const Grid& grid, const Grid& main) {
  if (entry.IsSubGroup()) {
    auto title = choice->keepsTitle ? choice->title : entry.ProfileGroupName();
    CoroutineTaskManager::AddTask(Choose(choice, choice->membersOf(entry), title, grid));
  } else if (choice->taken) {
    // In the first grid `main` is empty, so the callback gets the same grid twice and needs no
    // check for null.
    choice->taken(entry, grid, main ? main : grid);
  } else {
    End(choice, entry.Code(), grid);
  }
}

Shared<ChangeGroupPopup::Params> ParamsFor(const Choice& choice, const Groups& entries, const std::string& title,
                                           const Grid& main) {
  auto params = std::make_shared<ChangeEventSelectGroupPopup::Params>();
  // With `isAll` and 3 groups the first grid has 4 cells: place 0 means all, and place 2 is
  // entries[1]. Every callback below has to take off the same `first`.
  int32_t first = choice->isAll && !main ? 1 : 0;  // the place of the first group
  params->title = title;
  params->itemCount = int32_t(entries.size()) + first;
  // With a cell for all groups the popup gets no selected place; the marks then come from Show and
  // ShowAll while the cells are filled.
  params->selectedIndex = first ? -1 : GroupChoice::PlaceOf(entries, choice->selectGroupCode);
  if (!main) {
    params->icon = choice->icon;
    params->useBtnX = choice->isCancellable;
    params->backBtnLock = !choice->isCancellable;
    params->eventSelectDesc = choice->description.value_or("");
    params->helpBtn = choice->help != 0 && PopupHelpControl::Find(choice->help);
    params->helpClickedCallback = [help = choice->help](Ref<Popup> grid) {
      // Hidden and not closed: closing would end the wait in Choose and with it the whole choice.
      grid->Hide();
      PopupHelpAssist::Open(help, [grid] {
        if (grid) grid->Show();
      });
    };
  }
  params->createItemCallback = [=](auto&&, int32_t index, const Ref<Object>& item) {
    if (index < first)
      ShowAll(*choice, item);
    else
      Show(*choice, *entries[size_t(index - first)], item);
  };
  auto marking = [=](bool isSelected) {
    return [=](auto&&, int32_t index, const Ref<Object>& item) {
      // The popup also tells of place -1, which has no item, and the cell for all groups has no
      // entry to mark.
      if (item && index >= first) Mark(*choice, *entries[size_t(index - first)], item, isSelected);
    };
  };
  params->selectItemCallback = marking(true);
  params->deselectItemCallback = marking(false);
  params->groupClickedCallback = [=](const Ref<Popup>& popup, int32_t index, PaymentCategory) {
    auto grid = popup.as<ChangeGroupPopup>();
    if (index >= first)
      Take(choice, *entries[size_t(index - first)], grid, main);
    else
      End(choice, -1, grid);  // all of them, or later
  };
  return params;
}

std::string LayoutOf(const GroupChoice& choice, bool isMain) {
  if (!isMain) return "Custom/Popup_SelectSubGroup";
  return choice.description ? "Custom/Popup_Event_SelectGroup" : "Custom/Popup_ChangeGroup";
}

// `main`: the first grid, when this is the second one.
Task Choose(Choice choice, Groups entries, std::string title, Grid main) {
  // The parameters are taken by value, since the coroutine outlives the call that started it and
  // needs them after each wait.
  AssetControl::DownloadPaths emblems;
  for (auto& entry : entries) AssetControl::AddPathSafe(&emblems, entry->GroupEmblemPath());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(emblems, done); });
  LoadingIndicator::Complete();

  bool isMain = !main;
  if (!isMain) main->Hide();
  PopupResult closing;
  co_await answered<>([&](auto done) {
    ViewControl::OpenPopup(LayoutOf(*choice, isMain), ParamsFor(choice, entries, title, main),
                           [&closing, done](auto&&, const PopupResult& result) {
                             // The result must be stored before done(), which lets the coroutine
                             // go on and read it.
                             closing = result;
                             done();
                           });
  });
  if (isMain) co_return choice->closed(closing.isOk);
  // The first grid may have gone while the second one was open, so it is looked at again before
  // use.
  if (!main) co_return;
  // Leaving the second grid by X only leads back to the first one. Any other closing hands its
  // result on and closes the first grid, whose own run then calls `closed`.
  if (closing.isX) co_return main->Show();
  main->GetResult().isOk = closing.isOk;
  main->Close();
}

}  // namespace

void GroupChoice::Open(Shared<GroupChoice> choice) {
  CoroutineTaskManager::AddTask(Choose(choice, choice->entries, choice->title, {}));
}

bool GroupChoice::Holds(const GroupItem& entry, int32_t groupCode) {
  return entry.Code() == groupCode || (entry.IsSubGroup() && entry.FindSubGroupItem(groupCode));
}
int32_t GroupChoice::PlaceOf(const Groups& entries, int32_t groupCode) {
  auto found = std::ranges::find_if(entries, [=](auto& entry) { return Holds(*entry, groupCode); });
  return found == entries.end() ? -1 : int32_t(found - entries.begin());
}
Groups GroupChoice::AsThePlayerSorts(Groups entries) {
  // Stable, so groups with the same index keep the order in which they came.
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry->Group->Index(); });
  return entries;
}
