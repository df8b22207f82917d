#include "app/offline_data.h"

#include "engine/engine.h"

namespace {

std::string Timestamp() { return std::to_string(Time::unixMs()); }

std::string NoAttendance() {
  std::string days;
  for (int day = 1; day <= 31; ++day) days += fmt::format(R"("day{}":false,)", day);
  return fmt::format(R"({{{}"consecutiveCount":0}})", days);
}

constexpr std::string_view inFile = "(file)";  // the reply is a resource, named after its key

struct Reply {
  std::string_view key, text;
  std::string (*made)() = nullptr;
};

constexpr Reply replies[] = {
    {"Platform_getTimestamp", "", Timestamp},
    {"Platform_getRegion", R"({"region":"KR","isStreaming":false})"},
    {"Platform_checkAssetBundle", inFile},
    {"Attendance_getAttendanceInfo", "", NoAttendance},
    {"Attendance_getPlayTimeAttendanceInfo",
     R"({"isTakeReward1":false,"isTakeReward2":false,"isTakeReward3":false,"isTakeReward4":false,)"
     R"("isTakeReward5":false,"isTakeReward6":false,"createdAt":1657072838412})"},
    {"Promotion_getNoticePopupData", "[]"},
    {"Promotion_getAdminInfo", "[]"},
    {"Promotion_getGMEvent", R"({"gmEventList":[],"version":0})"},
    {"Promotion_getNewsData", "[]"},
    {"Account_changeAuthentication", "[]"},
    {"Account_getBuyProfileImage", "[]"},
    {"Account_getMyInfo",
     R"({"uiColorTop":null,"uiColorBottom":null,"repLobbyBgCode":null,"stateMsg":null,"repThemeCode":null,)"
     R"("repCardInfo":null})"},
    {"Account_getStatistics", "[]"},
    {"Account_getUserMusicContentsStatus", "[]"},
    {"Account_login", inFile},
    {"Account_searchUser", "[]"},
    {"Account_getARContentsReward", "[]"},
    {"CardInventory_getCardList", inFile},
    {"CardBook_getFavoriteGroup", "[]"},
    {"CardBook_getList", inFile},
    {"CardBook_regist", "[]"},
    {"Mission_getEventMissionList", "[]"},
    {"Mission_getMissionList", "[]"},
    {"PostBox_getMessageList", "[]"},
    {"Store_getBuyCount", "[]"},
    {"Store_getConsumableItemCount", "[]"},
    {"Store_getMembership", "[]"},
    {"Store_getMyStoreInfo", ""},
    {"Store_getPurchaseEvent", "[]"},
    {"Store_getStoreCardPackPoint", "[]"},
    {"LiveThemeBook_getList",
     R"({"liveThemeLeader":null,"liveThemeGifs":[],"liveThemeSounds":[],"liveThemeCards":[]})"},
    {"LeagueWeekly_takeLeagueGiftAll", "[]"},
    {"LeagueWeekly_getRank", inFile},
    {"StarLeague_getRank", R"({"isReceived":false,"rank":-1,"totalScore":0,"rate":0.0,"rankList":[],"top":[]})"},
    {"Game_getStageStatus", R"({"musicList":[],"yearMonth":"202207"})"},
    {"Game_getFavorites",
     R"({"code":0,"linkeds":[],"groups":[],"plays":[],"prevPlayGroups":[],"prevPlays":[],"prevPlayAlls":[],)"
     R"("prevLinkedAlls":[]})"},
    {"Game_stageStart", R"({"musicID":-1355169864})"},
    {"Game_stageComplete", R"({"transactionID":1077,"reward":[],"ticketCount":0})"},
};

}  // namespace

std::string OfflineModeData::GetDictKey(std::string_view className, std::string_view methodName) {
  return fmt::format("{}_{}", className, methodName);
}

std::string OfflineModeData::LoadJson(std::string_view name) {
  auto file = fmt::format("Data/offline/{}.json", name);
  if (auto text = Resources::text(file)) return *text;
  Log::write(LogLevel::Error, fmt::format("Haven't Json file : {}", (Resources::folder / file).string()));
  return {};
}

std::string OfflineModeData::GetManifest() { return LoadJson("Manifest"); }

Json OfflineModeData::GetResponseResult(std::string_view className, std::string_view methodName) {
  auto key = GetDictKey(className, methodName);
  auto reply = std::ranges::find(replies, key, &Reply::key);
  if (reply == std::end(replies)) return {};
  auto text = reply->text == inFile ? LoadJson(key) : reply->made ? reply->made() : std::string(reply->text);
  return text.empty() ? Json() : Json::parse(text);
}
