#pragma once
#include "foundation/types.h"

// What this device remembers for each player: what was seen, sorted, closed for today. Players who share a device don't
// meet: each key is stored behind the player's identifier. While nobody is signed in, reads give the default and writes
// do nothing. Main thread.
namespace UserControl {

namespace Prefs {

int32_t GetInt(std::string_view key, int32_t defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);
std::string GetString(std::string_view key, std::string_view defaultValue = "");
bool HasKey(std::string_view key);

// `forceSave`: onto the disk at once, for what mustn't get lost in a crash.
void SetInt(std::string_view key, int32_t value, bool forceSave = false);
void SetFloat(std::string_view key, float value, bool forceSave = false);
void SetString(std::string_view key, std::string_view value, bool forceSave = false);
void DeleteKey(std::string_view key);

}  // namespace Prefs

// --- Popups that the player closes for the rest of the day, by the server's clock.
void SaveDayCheck(std::string_view key);
bool SameDayCheck(std::string_view key);  // it was saved today

// --- Values that several screens share.
int64_t GetLastTimeMembership(const std::string& product);  // ticks: when its notice was last shown
void SetLastTimeMembership(const std::string& product, int64_t ticks);
int32_t ProgressMyStoreCode();  // the personal store on sale, -1 for none
void SetProgressMyStoreCode(int32_t);
DateTime MyStoreRefreshTime();
void SetMyStoreRefreshTime(DateTime);

// Favourite groups of the card book. None: this device doesn't know them yet, so ask the server.
std::optional<std::vector<int32_t>> CardFavoriteGroupList();
void SetCardFavoriteGroupList(const std::vector<int32_t>&);
void CardFavoriteGroupList_ChangeCode(int32_t code);  // adds the group, or takes it out
bool IsCardBookGroupFavoriteServerSave();             // the server has the same ones
void SetIsCardBookGroupFavoriteServerSave(bool);
std::string GetSerializedString(const std::vector<int32_t>& datas);  // "12,7,30"

}  // namespace UserControl
