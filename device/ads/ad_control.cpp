#include "device/ads/ad_control.h"

#include "app/ports/wallet.h"
#include "device/ads/basic_offerwall.h"
#include "device/ads/regional_offerwall.h"
#include "device/ports.h"
#include "device/tracking/tracking_control.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "net/client.h"
#include "net/commands/promotion.h"
#include "net/network_control.h"
#include "net/response_code.h"
#include "net/time_control.h"

namespace {

enum class Showing { Nothing, Offerwall, Video };

struct State {
  bool isOpened = false;
  std::map<ADType, ADInfo> adInfoMap;
  Showing showingAd = Showing::Nothing;
  OfferwallBasic basicOfferwall;
} state;

bool HasCoolTime(ADType type) {
  using enum ADType;
  return type == Lobby || type == Message || type == NormalCardPack || type == PremiumCardPack || type == GamePlay;
}

DateTime FreeAgain(const ADInfo& info) {
  return TimeControl::UnixMsToDateTime(info.dateTime) + std::chrono::hours(info.coolTimeHour);
}

void EndShowing() { state.showingAd = Showing::Nothing; }

// A wall that shows stays until the player closes it: till then the mark does, too.
std::function<void(bool)> MarkShowing(std::function<void(bool)> callback) {
  state.showingAd = Showing::Offerwall;
  return [callback = std::move(callback)](bool isShown) {
    if (!isShown) EndShowing();
    callback(isShown);
  };
}

}  // namespace

void ADControl::Open() {
  Close();
  state.isOpened = true;
}

void ADControl::Close() {
  if (std::exchange(state.isOpened, false)) state.basicOfferwall.Release();
}

void ADControl::GetAdminInfo(std::function<void(int32_t)> callback) {
  Promotion::getAdminInfo([callback = std::move(callback)](const Handle& reply, const std::vector<ADInfo>& list) {
    if (!reply->isSucceed()) return callback(reply->code());
    SetData(list);
    Ports::CardStoreControl_SortDisplayList();
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::StoreFree);
    callback(ResponseCode::OK);
  });
}

void ADControl::SetData(const std::vector<ADInfo>& list) {
  state.adInfoMap.clear();
  for (auto& info : list)
    if (!state.adInfoMap.insert_or_assign(info.code, info).second)
      DebugX::LogWarning("The place {0} for advertisements stands twice in the server's list", int32_t(info.code));
}

ADInfo* ADControl::GetData(ADType type) {
  auto found = state.adInfoMap.find(type);
  return found == state.adInfoMap.end() ? nullptr : &found->second;
}

bool ADControl::IsOn(ADType type) {
  auto info = GetData(type);
  return info && info->isEnable;
}

bool ADControl::IsEnabled(ADType type) {
  if (!IsOn(type) || (HasCoolTime(type) && TimeControl::CurrentTime() < FreeAgain(*GetData(type)))) return false;
  if (type == ADType::Message) Ports::MessageControl_SetIsNewMark(true);
  return true;
}

DateTime ADControl::RemainingTime(ADType type) {
  if (!IsOn(type)) return DateNone;
  auto again = FreeAgain(*GetData(type));
  return TimeControl::CurrentTime() < again ? again : DateNone;
}

int32_t ADControl::GetCoolTimeHour(ADType type) {
  if (auto info = GetData(type)) return info->coolTimeHour;
  DebugX::LogWarning("ADCoolTime is not matched. please check.");
  return 2;
}

bool ADControl::IsFreeNormalCardPack() {
  return Ports::CardStoreControl_IsExistsFreeNormalCardPack() && IsEnabled(ADType::NormalCardPack);
}
bool ADControl::IsFreePremiumCardPack() {
  return Ports::CardStoreControl_IsExistsFreePremiumCardPack() && IsEnabled(ADType::PremiumCardPack);
}

void ADControl::ShowRewardVideo(ADType type, RewardedAdsScript::OnOutcome callback) {
  auto ads = RewardedAdsScript::Instance();
  if (!ads) return callback({RewardedAdsScript::AdResult::Fail, "Nobody shows advertisements"});
  state.showingAd = Showing::Video;
  ads->ShowAD(type, [callback = std::move(callback)](const RewardedAdsScript::Outcome& outcome) {
    EndShowing();
    callback(outcome);
  });
}

bool ADControl::CheckShowingAd() { return std::exchange(state.showingAd, Showing::Nothing) != Showing::Nothing; }

void ADControl::ProvideAdminReward(ADType type, std::function<void(int32_t, std::vector<RecentProvide>)> callback) {
  Promotion::provideAdminReward(
      [callback = std::move(callback)](const Handle& reply, std::vector<RecentProvide> list) {
        reply->isSucceed() ? callback(ResponseCode::OK, std::move(list)) : callback(reply->code(), {});
      },
      type);
}

void ADControl::CreateOfferwallPlacement() {
  state.basicOfferwall.Init();
  SetPlacement();
}
void ADControl::SetPlacement() { state.basicOfferwall.SetPlacement(); }

void ADControl::RequestOfferwall(std::function<void(bool)> callback) {
  state.basicOfferwall.RequestOfferwall(std::move(callback));
}
void ADControl::ShowOfferwall(std::function<void(bool)> callback) {
  state.basicOfferwall.ShowOfferwall(MarkShowing(std::move(callback)), &EndShowing);
}
void ADControl::RequestOfferwallRegional(std::function<void(bool)> callback) {
  RegionalOfferwallControl::RequestOfferwallPage(std::move(callback));
}
void ADControl::ShowOfferwallRegional(std::function<void(bool)> callback) {
  RegionalOfferwallControl::ShowOfferwallPage(MarkShowing(std::move(callback)), &EndShowing);
}

void ADControl::InitOfferwallByRegion() {
  if (NetworkControl::Region() == "KR") RegionalOfferwallControl::Initialize();
}

void ADControl::SetUserId() {
  auto id = std::to_string(Client::userObjectID());
  TrackingControl::SetUserID(id);
  if (NetworkControl::Region() == "KR") RegionalOfferwallControl::SetUserID(id);
}
