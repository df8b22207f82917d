#include "net/pushes.h"

#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/system.h"
#include "net/client.h"
#include "net/ports.h"
#include "net/time_control.h"

namespace {

using SystemExtension::ChangeType;

const Json& At(const Json::Array& paramz, size_t index) {
  static const Json absent;
  return index < paramz.size() ? paramz[index] : absent;
}

void OnRefreshAccessToken(const Json::Array& paramz) {
  auto token = ChangeType<std::string>(At(paramz, 0));
  Client::accessTokenNext = token;
  if (Client::accessToken.empty()) Client::accessToken = token;
  Client::isRefreshAccessToken = true;
}

void OnSendCardPackInPostBox(const Json::Array&) {
  Client::isNewMessage = true;
  NetPorts::SetOpenMessagePopup(false);
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::Message);
}

void OnExceedMaxCardInventory(const Json::Array&) { Client::exceedMaxCardInventory = true; }
void OnComebackAttendanceAvailable(const Json::Array&) { Client::isComebackAttendance = true; }

void OnDiamondStatus(const Json::Array& paramz) {
  auto paid = ChangeType<int32_t>(At(paramz, 0)), free = ChangeType<int32_t>(At(paramz, 1));
  Client::diamondPaid = paid;
  Client::diamondFree = free;
}

void OnSelectCardAvailable(const Json::Array& paramz) {
  Client::selectCardCode = ChangeType<int32_t>(At(paramz, 0)["code"]);
}

void OnLimitedSelectCard(const Json::Array& paramz) {
  const Json& context = At(paramz, 0);
  NetPorts::SetPointRewardInfo({}, {fromJson<std::vector<std::string>>(context["themeList"])},
                               {fromJson<int32_t>(context["grade"])});
  NetPorts::SetPointRewardState(true, 0, 0, PaymentCategory::LIMITED_CARD_SELECT, false);
  NetPorts::SetPointRewardMessage(true, -1, fromJson<bool>(context["isLimited"]));
}

void OnEventSelectCard(const Json::Array& paramz) {
  const Json& context = At(paramz, 0);
  auto texts = [&](std::string_view key) {  // a list that isn't named allows all, an empty one nothing
    if (context[key].isNull()) return NetPorts::TextLists();
    return NetPorts::TextLists{fromJson<std::vector<std::string>>(context[key])};
  };
  NetPorts::SetEventCardInfo({texts("themeList"),
                              {fromJson<int32_t>(context["grade"])},
                              texts("groupList"),
                              texts("cardList"),
                              texts("artist"),
                              fromJson<int32_t>(context["itemCode"]),
                              fromJson<bool>(context["groupLimited"])});
  NetPorts::SetEventCardMessage(true, -1, false);
}

void OnLimitedRecommendStore(const Json::Array& paramz) {
  auto* counts = NetPorts::LimitedCountMap();
  if (!counts) return;
  NetPorts::SetLimitedCountTime(TimeControl::CurrentTime());
  counts->clear();
  for (auto& json : paramz) {
    auto count = ChangeType<LimitedBuyCount>(json);
    if (!counts->emplace(count.code, count.remainCount).second)
      throw std::invalid_argument(fmt::format("product {} stands twice in the limited counts", count.code));
  }
}

// Which owner takes a mission's progress, by its category; its notices have the category's number.
const PlainPort<std::string(const MissionInfo&)>* OwnerOf(int32_t category) {
  static const PlainPort<std::string(const MissionInfo&)>* const owners[] = {
      &NetPorts::RefreshMission,
      &NetPorts::RefreshMission,       // daily, weekly
      &NetPorts::RefreshEventMission,  //
      &NetPorts::RefreshStarPassMission,
      &NetPorts::RefreshStarPassMission,  // daily, weekly
      &NetPorts::RefreshEventMission,
      &NetPorts::RefreshEventMission,  // new players, returning players
      &NetPorts::RefreshMusicContentsMission,
  };
  return category >= 0 && size_t(category) < std::size(owners) ? owners[category] : nullptr;
}

void OnUpdateMissionProgress(const Json::Array& paramz) {
  constexpr int32_t newPlayers = 5, returningPlayers = 6;
  constexpr int32_t opening = 100;  // added to the category: the notice that such an event has begun
  std::vector<std::pair<int32_t, std::string>> openings;
  for (auto& json : paramz) {
    if (json.isNull()) continue;
    auto info = fromJson<MissionInfo>(json);
    auto* refresh = OwnerOf(info.category);
    if (!refresh) {
      DebugX::LogWarning("The server tells of mission {0} of the unknown category {1}", info.code, info.category);
      continue;
    }
    std::string title = (*refresh)(info);
    if (info.status == 1) NetPorts::AddLocalNotice(info.category, title);
    bool isEvent = info.category == newPlayers || info.category == returningPlayers;
    if (isEvent && info.status == 0 && info.progress == 0) openings.emplace_back(opening + info.category, title);
  }
  for (auto& [type, title] : openings) NetPorts::AddLocalNotice(type, title);
}

void OnWaitingSearch(const Json::Array& paramz) {
  NetPorts::SetMusicBattleWaitCount(ChangeType<int32_t>(At(paramz, 0)));
}

void OnDuplicateBg(const Json::Array& paramz) { NetPorts::AddDuplicateBgCodes(fromJson<std::vector<int32_t>>(paramz)); }
void OnDuplicateProfile(const Json::Array& paramz) {
  NetPorts::AddDuplicateProfileCodes(fromJson<std::vector<int32_t>>(paramz));
}

}  // namespace

void ListenToPushes() {
  static bool listens = false;
  if (std::exchange(listens, true)) return;
  const std::pair<const char*, void (*)(const Json::Array&)> pushes[] = {
      {"refreshAccessToken",          OnRefreshAccessToken         },
      {"sendCardPackInPostBox",       OnSendCardPackInPostBox      },
      {"exceedMaxCardInventory",      OnExceedMaxCardInventory     },
      {"comebackAttendanceAvailable", OnComebackAttendanceAvailable},
      {"diamondStatus",               OnDiamondStatus              },
      {"selectCardAvailable",         OnSelectCardAvailable        },
      {"limitedSelectCard",           OnLimitedSelectCard          },
      {"eventSelectCard",             OnEventSelectCard            },
      {"limitedRecommendStore",       OnLimitedRecommendStore      },
      {"updateMissionProgress",       OnUpdateMissionProgress      },
      {"waitingSearch",               OnWaitingSearch              },
      {"duplidateBg",                 OnDuplicateBg                },
      {"duplidateProfile",            OnDuplicateProfile           },
  };
  for (auto& [name, listener] : pushes) Client::invokeListener.regist(name, listener);
}
