/*
 * Keeps small values in the engine's preferences under keys that begin with the player's ObjectID,
 * so the Prefs functions ask IsOpened before they build a key. The helpers below go through them;
 * dates, ticks and lists are stored as text and parsed again on reading. The favourite groups also
 * have a copy in userState: it is filled from the stored text on first need, and a changed list
 * goes to both places.
 */
#include "wallet/user_prefs.h"

#include "app/ports/wallet.h"
#include "engine/store.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "wallet/user_state.h"

namespace {

using StringExtension::TryParse;

constexpr const char* favoriteGroups = "zkemqnrFList";
constexpr const char* favoriteGroupsSaved = "IszkemqnrFList";
constexpr const char* membershipNotice = "aapjqltfqtkxmx";  // then the product
constexpr const char* myStoreCode = "akdltmxhdjwlsgodwndzhem";
constexpr const char* myStoreTime = "skaksdmltkdwjarodtlstlrks";

const bool isFilled = [] {
  Ports::UserControl_SetLastTimeMembership = &UserControl::SetLastTimeMembership;
  return true;
}();

// "1234_card_count". Valid until the next call: the buffer is used again.
std::string_view KeyOf(std::string_view key) {
  // The buffer is static because the result is a view into it. Two keys in one expression would
  // share it, so use one up before asking for the next.
  static std::string buffer(256, '\0');
  buffer.clear();
  fmt::format_to(std::back_inserter(buffer), "{}_{}", UserControl::ObjectID(), key);
  return buffer;
}

void SaveIf(bool forceSave) {
  if (forceSave) engine::preferences().save();
}

// "2024-02-29 23:59:59"; DateNone for anything else.
DateTime ToDate(std::string_view text) {
  constexpr std::string_view form = "0000-00-00 00:00:00";
  if (text.size() != form.size()) return DateNone;
  for (size_t i = 0; i < form.size(); ++i)
    if (form[i] == '0' ? !std::isdigit(uint8_t(text[i])) : text[i] != form[i]) return DateNone;
  // The loop above has let only digits through, at most four in a row, so each part parses and the
  // dereference holds. Numbers that DateTime refuses with out_of_range end as DateNone too.
  auto part = [&](size_t start, size_t length) { return *TryParse<int32_t>(text.substr(start, length)); };
  try {
    return {part(0, 4), part(5, 2), part(8, 2), part(11, 2), part(14, 2), part(17, 2)};
  } catch (const std::out_of_range&) {
    return DateNone;
  }
}

// Nothing when a part of the text is no number.
std::optional<std::vector<int32_t>> ToCodes(std::string_view text) {
  std::vector<int32_t> codes;
  while (!text.empty()) {
    // Without a further comma, find gives npos and min cuts it to the end. "12,7" gives 12 and
    // leaves "7", which gives 7 and leaves nothing. An empty text gives an empty list, not a
    // missing one.
    auto end = std::min(text.find(','), text.size());
    auto code = TryParse<int32_t>(text.substr(0, end));
    if (!code) return {};
    codes.push_back(*code);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return codes;
}

}  // namespace

namespace UserControl {

int32_t Prefs::GetInt(std::string_view key, int32_t defaultValue) {
  return IsOpened() ? engine::preferences().getInt(KeyOf(key), defaultValue) : defaultValue;
}
float Prefs::GetFloat(std::string_view key, float defaultValue) {
  return IsOpened() ? engine::preferences().getFloat(KeyOf(key), defaultValue) : defaultValue;
}
std::string Prefs::GetString(std::string_view key, std::string_view defaultValue) {
  return IsOpened() ? engine::preferences().getText(KeyOf(key), defaultValue) : std::string(defaultValue);
}
bool Prefs::HasKey(std::string_view key) { return IsOpened() && engine::preferences().has(KeyOf(key)); }

void Prefs::SetInt(std::string_view key, int32_t value, bool forceSave) {
  if (!IsOpened()) return;
  engine::preferences().setInt(KeyOf(key), value);
  SaveIf(forceSave);
}
void Prefs::SetFloat(std::string_view key, float value, bool forceSave) {
  if (!IsOpened()) return;
  engine::preferences().setFloat(KeyOf(key), value);
  SaveIf(forceSave);
}
void Prefs::SetString(std::string_view key, std::string_view value, bool forceSave) {
  if (!IsOpened()) return;
  engine::preferences().setText(KeyOf(key), value);
  SaveIf(forceSave);
}
void Prefs::DeleteKey(std::string_view key) {
  if (IsOpened()) engine::preferences().remove(KeyOf(key));
}

// --- Closed for today

void SaveDayCheck(std::string_view key) { Prefs::SetString(key, std::to_string(TimeControl::CurrentDay())); }

bool SameDayCheck(std::string_view key) {
  auto text = Prefs::GetString(key);
  if (text.empty()) return false;
  // Text that is no number becomes -1. A saved 0 is refused before the comparison, even if the
  // current day were 0. A mark of another day is blanked, so the next call stops at the empty
  // text.
  auto day = TryParse<int64_t>(text).value_or(-1);
  if (day == 0) return false;
  if (day == TimeControl::CurrentDay()) return true;
  Prefs::SetString(key, "");
  return false;
}

// --- Shared values

int64_t GetLastTimeMembership(const std::string& product) {
  return TryParse<int64_t>(Prefs::GetString(membershipNotice + product)).value_or(0);
}
void SetLastTimeMembership(const std::string& product, int64_t ticks) {
  Prefs::SetString(membershipNotice + product, std::to_string(ticks));
}

int32_t ProgressMyStoreCode() { return Prefs::GetInt(myStoreCode, -1); }
void SetProgressMyStoreCode(int32_t code) { Prefs::SetInt(myStoreCode, code); }
// ToDate knows a single form, so the text that SetMyStoreRefreshTime writes must keep to it.
// Anything else reads as DateNone.
DateTime MyStoreRefreshTime() { return ToDate(Prefs::GetString(myStoreTime)); }
void SetMyStoreRefreshTime(DateTime time) { Prefs::SetString(myStoreTime, time.ToString()); }

// --- Favourite groups

std::optional<std::vector<int32_t>> CardFavoriteGroupList() {
  // HasKey keeps "never stored" apart from "no favourites": without it the default "" would parse
  // as an empty list. Text that doesn't parse leaves the list unknown.
  if (!userState.favoriteGroups && Prefs::HasKey(favoriteGroups))
    userState.favoriteGroups = ToCodes(Prefs::GetString(favoriteGroups));
  return userState.favoriteGroups;
}

void SetCardFavoriteGroupList(const std::vector<int32_t>& list) {
  if (!IsOpened()) return;
  auto text = GetSerializedString(list);
  // An unchanged list returns here and keeps its server mark. The comparison is by text, so "7,12"
  // and "12,7" count as different.
  if (userState.favoriteGroups && text == Prefs::GetString(favoriteGroups)) return;
  userState.favoriteGroups = list;
  Prefs::SetString(favoriteGroups, text, true);
  SetIsCardBookGroupFavoriteServerSave(false);
}

void CardFavoriteGroupList_ChangeCode(int32_t code) {
  auto list = CardFavoriteGroupList().value_or(std::vector<int32_t>());
  // std::erase returns how many it removed, and 0 means the code has to be added. With 12,7 the
  // code 7 leaves 12, and the code 30 gives 12,7,30.
  if (!std::erase(list, code)) list.push_back(code);
  SetCardFavoriteGroupList(list);
}

bool IsCardBookGroupFavoriteServerSave() { return Prefs::GetString(favoriteGroupsSaved, "False") == "True"; }
void SetIsCardBookGroupFavoriteServerSave(bool isSaved) {
  Prefs::SetString(favoriteGroupsSaved, isSaved ? "True" : "False");
}

std::string GetSerializedString(const std::vector<int32_t>& datas) { return fmt::format("{}", fmt::join(datas, ",")); }

}  // namespace UserControl
