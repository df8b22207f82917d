/*
 * Sets up the choice of a group for different occasions, each Open with its own texts, entries and
 * rules. The entries come from the displayed groups, where one entry can be a whole family, and
 * membersOf supplies the family's members when it is opened up. When the choice closes, the caller
 * learns whether the code has changed and what it is now. The caller's callback waits in one place
 * for the whole program, so there is one choice at a time.
 */
#include "cards/change_group_assist.h"

#include "app/texts/locale.h"
#include "cards/group_choice.h"
#include "events/hub/event_select_card_control.h"
#include "lobby/profile/change_profile_new_assist.h"
#include "wallet/player_choices.h"
#include "wallet/profile_control.h"
#include "wallet/user_control.h"

namespace {

using Groups = GroupChoice::Groups;
using Grid = GroupChoice::Grid;

// Opening another choice replaces the callback that is still waiting here.
ChangeGroupAssist::CompleteCallback waiting;  // for the end of the present choice

void Complete(int32_t before, int32_t now) {
  // The place is emptied before the call, so the callback may open another choice without losing
  // the new callback, and a second closing reports nothing. With 12 before and 12 now it gets
  // false and 12.
  if (auto completed = std::exchange(waiting, {})) completed(before != now, now);
}

// --- What is offered

// The entries that hold those groups, in the order of the codes, each once.
Groups EntriesOf(const Groups& list, const std::vector<int32_t>& groupCodes) {
  // With codes 5, 9 and 6, where one family holds 5 and 6, the result is that family and then the
  // entry of 9. A code that no entry holds is dropped.
  Groups entries;
  for (int32_t code : groupCodes) {
    auto found = std::ranges::find_if(list, [=](auto& entry) { return GroupChoice::Holds(*entry, code); });
    if (found != list.end() && std::ranges::find(entries, *found) == entries.end()) entries.push_back(*found);
  }
  return entries;
}

Groups WithPictures(const Groups& list) {
  std::vector<int32_t> codes;
  for (auto& profile : ProfileControl::Map()) codes.push_back(profile->GroupCode());
  return GroupChoice::AsThePlayerSorts(EntriesOf(list, codes));
}

// Unlike the pictures, these keep the order of the live themes.
Groups WithLiveThemes(const Groups& list) {
  std::vector<int32_t> codes;
  for (auto& theme : LiveThemeControl::AllLiveThemeList()) codes.push_back(theme->LiveTheme->GroupID());
  return EntriesOf(list, codes);
}

Groups OfTicket(const Groups& list, const std::vector<int32_t>& groupCodes) {
  auto isOffered = [&](int32_t code) {
    auto& groups = EventSelectCardControl::DisplayGroupData();
    auto group = groups.find(code);
    // The code's own row goes first. Only when it has none does the row of the entry that holds it
    // count, and a code with neither is not offered.
    if (int32_t place = GroupChoice::PlaceOf(list, code); group == groups.end() && place >= 0)
      group = groups.find(list[size_t(place)]->Code());  // what holds for a family's first group holds for the others
    return group != groups.end() && IsOffered(EventSelectCardControl::InitType(), group->second);
  };
  std::vector<int32_t> codes;
  std::ranges::copy_if(groupCodes, std::back_inserter(codes), isOffered);
  auto entries = EntriesOf(list, codes);
  // Replaces the order of the codes by that of the debuts; entries with equal dates keep their
  // order.
  std::ranges::stable_sort(entries, {}, [](auto& entry) { return entry->Group->OrderIndexDebutDate(); });
  return entries;
}

// A family counts as soon as one of its groups is a favourite.
bool IsFavorite(const GroupItem& entry) {
  return entry.Group->IsFavorite ||
         std::ranges::any_of(entry.SubGroupList, [](auto& group) { return group->Group->IsFavorite; });
}

// --- Ready-made parts

void OpenFor(const Shared<GroupChoice>& choice, ChangeGroupAssist::CompleteCallback completed) {
  waiting = std::move(completed);
  // The code at the start is copied now, since selectGroupCode changes during the choice. The
  // choice owns this callback, so a shared pointer in it would keep the choice alive forever;
  // whoever calls it must still hold the choice.
  choice->closed = [before = choice->selectGroupCode, now = std::weak_ptr(choice)](bool) {
    Complete(before, now.lock()->selectGroupCode);
  };
  GroupChoice::Open(choice);
}

Shared<GroupChoice> ChoiceFrom(int32_t selectGroupCode, bool isAll) {
  auto choice = std::make_shared<GroupChoice>();
  choice->selectGroupCode = selectGroupCode;
  choice->isAll = isAll;
  // Without a record for these texts the icon and title stay as GroupChoice has them.
  if (auto texts = LocalePopupControl::Find(90)) choice->icon = texts->Icon(), choice->title = texts->Title();
  return choice;
}

// The groups that have something new among their pictures.
std::function<bool(const GroupItem&)> MarksOfPictures() {
  std::map<int32_t, int16_t> types;  // a ProfileType by the group's code
  for (auto& profile : ProfileControl::Map()) {
    auto [type, isFirst] = types.try_emplace(profile->GroupCode(), profile->ProfileType());
    // The first picture of a group sets its type, and later ones replace it only with 1 or more: 2
    // then 0 stays 2, while 0 then 2 becomes 2.
    if (!isFirst && profile->ProfileType() >= 1) type->second = profile->ProfileType();
  }
  // The map moves into the function, so the marks stay as they were when the choice was opened.
  return [types = std::move(types)](const GroupItem& entry) {
    auto typeOf = [&](int32_t group) {
      auto type = types.find(group);
      return type == types.end() ? 0 : type->second;
    };
    // The entry's own code needs exactly type 1, while for a group in a family anything above 0
    // will do. A group without pictures counts as 0.
    return typeOf(entry.Code()) == 1 ||
           std::ranges::any_of(entry.SubGroupList, [&](auto& group) { return typeOf(group->Code()) > 0; });
  };
}

void OpenPictures(const Shared<GroupChoice>& choice, int32_t groupCode, Grid grid, Grid main) {
  // Out of sight while the pictures are open; the callback below closes it or shows it again.
  grid->Hide();
  ChangeProfileNewAssist::Open(groupCode, choice->isCancellable, [=](bool exit, int32_t taken) {
    // The value -1 means that nothing was taken, and the selection stays. Otherwise the main grid
    // marks the entry that holds the group, which for a member of a family is the family.
    if (taken != -1) {
      choice->selectGroupCode = taken;
      if (main) main->SetSelectedIndex(GroupChoice::PlaceOf(choice->entries, taken));
      if (grid) grid->SetBtnXVisible(true);
    }
    if (grid) exit ? grid->Close() : grid->Show();
  });
}

}  // namespace

void ChangeGroupAssist::Open(int32_t selectGroupCode, CompleteCallback completed, bool isInteractable) {
  auto choice = std::make_shared<GroupChoice>();
  choice->icon = T(31015016);
  choice->title = T(181414006);
  choice->keepsTitle = true;
  choice->selectGroupCode = selectGroupCode;
  // The limit to favourites applies only when the caller allows it and the player sorts by
  // favourites.
  if (isInteractable && LoginControl::IsFavoriteSort()) choice->isAllowed = &IsFavorite;
  choice->membersOf = [](auto& family) { return GroupChoice::AsThePlayerSorts(family.SubGroupList); };
  InventoryControl::OpenGroup();
  choice->entries = GroupChoice::AsThePlayerSorts(InventoryControl::DisplayGroupList());
  OpenFor(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isAll, int32_t selectGroupCode, const std::vector<int32_t>& groupCodes,
                             CompleteCallback completed) {
  auto choice = ChoiceFrom(selectGroupCode, isAll);
  // Offered in the order of the caller's codes, without the player's sorting.
  choice->entries = EntriesOf(InventoryControl::DisplayGroupList(), groupCodes);
  OpenFor(choice, std::move(completed));
}

void ChangeGroupAssist::Open(const std::vector<int32_t>& groupCodes, int32_t itemcode, CompleteCallback completed) {
  // Nothing is selected at first, so any group with a code other than 0 is reported as a change.
  auto choice = ChoiceFrom(0, false);
  auto ticket = EventSelectCardControl::Find(itemcode);
  choice->title = ticket ? ticket->Name() : "";
  choice->description = ticket ? ticket->Description() : "";
  // Holds its own copy of the codes, because it is called after this function has returned.
  choice->membersOf = [=](auto& family) {
    return GroupChoice::AsThePlayerSorts(EntriesOf(family.SubGroupList, groupCodes));
  };
  InventoryControl::OpenGroup();
  choice->entries = OfTicket(InventoryControl::DisplayGroupList(), groupCodes);
  OpenFor(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isAll, int32_t selectGroupCode, CompleteCallback completed) {
  auto choice = ChoiceFrom(selectGroupCode, isAll);
  choice->membersOf = [](auto& family) { return WithLiveThemes(family.SubGroupList); };
  choice->entries = WithLiveThemes(InventoryControl::DisplayGroupList());
  OpenFor(choice, std::move(completed));
}

void ChangeGroupAssist::Open(bool isCancellable, CompleteCallback completed) {
  // A choice that can't be cancelled starts from -1, and it is cleared before `before` is read.
  // Taking the former picture again therefore still counts as a change.
  if (!isCancellable) UserControl::SetProfileCode(-1);
  int32_t before = UserControl::ProfileCode();
  auto choice = std::make_shared<GroupChoice>();
  choice->icon = T(40501001);
  choice->title = T(40504004);
  choice->help = 1;
  choice->isCancellable = isCancellable;
  if (auto profile = ProfileControl::Find(before))
    choice->selectGroupCode = profile->GroupCode();
  else
    UserControl::SetProfileCode(-1);
  choice->isNew = MarksOfPictures();
  choice->membersOf = [](auto& family) { return WithPictures(family.SubGroupList); };
  choice->entries = WithPictures(InventoryControl::DisplayGroupList());
  // Held weakly for the same reason as in OpenFor: the choice owns this function.
  choice->taken = [now = std::weak_ptr(choice)](auto& entry, Grid grid, Grid main) {
    OpenPictures(now.lock(), entry.Code(), grid, main);
  };
  // OpenFor would compare group codes. Here the picture's code decides, as another picture of the
  // same group is a change too.
  waiting = std::move(completed);
  choice->closed = [=](bool) { Complete(before, UserControl::ProfileCode()); };
  GroupChoice::Open(choice);
}
