#include "login/login_fetch.h"

#include "app/system_control.h"
#include "app/texts/locale.h"
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "content/paths.h"
#include "content/stored/housekeeping.h"
#include "device/tracking/tracking_control.h"
#include "events/hub/collect_event_control.h"
#include "events/missions/event_mission_control.h"
#include "events/missions/mission_control.h"
#include "events/pass/star_pass_control.h"
#include "foundation/task_manager.h"
#include "leagues/arena/arena_control.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "leagues/weekly/league_control.h"
#include "login/login_state.h"
#include "login/member_aside.h"
#include "music/music_contents_mission_control.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "stage/game_stage.h"
#include "store/payment/catalogue.h"
#include "store/store_control.h"
#include "themes/live_theme_control.h"
#include "wallet/user_profile.h"
#include "wallet/user_statistics.h"

namespace {

using LoginControl::Answer, LoginControl::LoginCallback;
using ResponseCode::EXCEPT, ResponseCode::OK;

void AddRewards(const ProvideList& list) {
  if (list.empty()) return;
  if (!loginState.rewards) loginState.rewards.emplace();
  loginState.rewards->insert(loginState.rewards->end(), list.begin(), list.end());
}

// --- What some steps do beside asking

void DeleteOldPictures() {
  for (auto folder :
       {AssetPathControl::PATH_FOLDER_IMAGE_NEWS, AssetPathControl::PATH_FOLDER_IMAGE_UPDATE_NOTICE,
        AssetPathControl::PATH_FOLDER_IMAGE_CASH_PURCHASE_EVENT, AssetPathControl::PATH_FOLDER_IMAGE_STORE_RECOMMNEND})
    if (std::filesystem::exists(std::string(folder)))
      AssetControl::DeleteFilePeriod(folder, SystemControl::SaveNewsFile);
}

// What the answer brought is in a table; the control opens from there.
template <class Control>
Answer Opening(Answer done) {
  return [done](int32_t result) {
    if (result == OK) Control::Open();
    done(result);
  };
}

Task StartStore(Answer done) {
  co_await answered<bool>([](auto ready) { StoreControl::InAppInitialize(StoreControl::ReadProductTimeout, ready); });
  co_await realSeconds(0.5);  // it tells of unfinished purchases a moment later
  done(OK);
}

void SettlePurchase(Answer done) {
  StoreControl::Open();
  for (auto& product : PaidProducts(TimeControl::CurrentTime()))
    StoreControl::PutApiInfo(product.sku, product.code, product.begin, product.check);
  // The device's store may start later. Then the next purchase settles what is left over.
  if (!StoreControl::IapEnabled() || !StoreControl::IsUncompletedProduct()) return done(OK);
  StoreControl::UpdateIncompleteTransaction(
      [done](const PurchaseResult& purchase) {
        constexpr IAP_RESULT settled[] = {IAP_RESULT::Ok, IAP_RESULT::AlreadyReceived,
                                          IAP_RESULT::InvalidPurchaseExcept, IAP_RESULT::IapUnavailableExcept,
                                          IAP_RESULT::ExceededNumberOfPurchases};
        bool isSettled = std::ranges::find(settled, purchase.result) != std::end(settled);
        if (isSettled) AddRewards(purchase.rewards);
        done(isSettled ? OK : EXCEPT);
      },
      false);
}

void UpdateEffects(Answer done) {
  UserControl::UpdateMyEffects([done](auto result, const ProvideList& delivered) {
    bool isOk = result == UserControl::UPDATE_MY_EFFECT_RESULT::Ok;
    if (isOk) AddRewards(delivered);
    done(isOk ? OK : EXCEPT);
  });
}

void GetCardBook(Answer done) {
  CardBookControl::GetList(true, UserControl::ObjectID(), [done](int32_t result, auto&&...) { done(result); });
}

void GetArenaRank(Answer done) {
  ArenaControl::GetRank([done](int32_t result) {
    if (result == ResponseCode::ARENA_IS_NOT_PROGRESS)
      DebugX::LogWarning("LoginStep19 > ResponseCode.ARENA_IS_NOT_PROGRESS");
    done(result);
  });
}

void GetArtistPacks(Answer done) {
  if (!ArtistPackDataControl::IsOnArtistPack) return done(OK);
  ArtistPackDataControl::GetMyArtistPack([done](int32_t result) {
    auto pack = result == OK ? ArtistPackDataControl::CurrentUsingArtistPack() : nullptr;
    if (!pack || pack->IsInstalledAll()) return done(result);
    ArtistPackDataControl::DownloadArtistPack(pack, [done] { done(OK); });
  });
}

// --- The steps, in the order in which they need each other

enum class Failure { Ends, EndsOnExcept, IsIgnored };

struct Step {
  std::string_view name;
  std::function<void(Answer)> ask;
  Failure failure = Failure::Ends;
  std::vector<int32_t> alsoGood{};  // beside 1000
  int32_t result = EXCEPT;          // of the sign-in that it ends
};

const std::vector<Step>& Steps() {
  using enum Failure;
  static const std::vector<Step> steps{
      {"cards", [](Answer done) { InventoryControl::GetCardList(Opening<InventoryControl>(done)); }},
      {"live themes", [](Answer done) { LiveThemeControl::GetList(Opening<LiveThemeControl>(done)); }},
      {"records", &GameControl::GetStageStatus},
      {"card book", &GetCardBook},
      {"products", [](Answer done) { CoroutineTaskManager::AddTask(StartStore(done)); }, IsIgnored},
      {"unfinished purchase", &SettlePurchase, Ends, {}, ResponseCode::IapExcept},
      {"effects", &UpdateEffects},
      {"weekly league", &LeagueControl::GetRank},
      {"Vimbrel league", &VimbrelLeagueControl::GetRank},
      {"purchase events", &StoreControl::GetPurchaseEvent, EndsOnExcept},
      {"new cards of the book",
       [](Answer done) { CardBookControl::RegistWithCardItemMap(InventoryControl::Cards(), done, true); }},
      {"bought products", &StoreControl::GetBuyCount, EndsOnExcept},
      {"tickets", &StoreControl::GetConsumableItemCount, EndsOnExcept},
      {"profile pictures", &UserControl::GetBuyProfileImage, EndsOnExcept},
      {"collect event", &CollectEventControl::GetCollectEventInfo, EndsOnExcept},
      {"event missions", &EventMissionControl::GetEventMissionList, EndsOnExcept},
      {"missions", &MissionControl::GetMissionList},
      {"season pass",
       &StarPassControl::GetStarPassState,
       Ends, {ResponseCode::NOT_STARPASS_PERIOD, ResponseCode::NOT_EXISTS_MISSION}},
      {"arena", &GetArenaRank, Ends, {ResponseCode::ARENA_IS_NOT_PROGRESS}},
      {"advertising id", [](Answer done) { UserControl::ChangeADID([done] { done(OK); }); }, IsIgnored},
      {"card-pack points", [](Answer done) { StoreControl::GetPointRewardInfo([done](auto&&) { done(OK); }, true); },
       IsIgnored},
      {"personal store", &MyStoreInfoControl::GetMyStoreInfo, Ends, {ResponseCode::NOT_AVAILABLE_MYSTORE}},
      {"artist packs", &GetArtistPacks},
      {"profile", &UserControl::GetMyInfo},
      {"contents of songs", &UserControl::GetUserMusicContentsStatus},
      {"missions of contents", &MusicContentsMissionControl::GetContentMissionList_AllTabCheck},
  };
  return steps;
}

bool Ends(const Step& step, int32_t result) {
  if (result == OK || std::ranges::find(step.alsoGood, result) != step.alsoGood.end()) return false;
  bool ends = step.failure == Failure::Ends || (step.failure == Failure::EndsOnExcept && result == EXCEPT);
  DebugX::LogWarning("sign-in: {0} answered {1}{2}", step.name, result, ends ? ", which ends it" : "");
  return ends;
}

// --- The end

void Report() {
  TrackingControl::SetTargetingData("Language", std::to_string(int32_t(LocaleControl::LanguageCode())));
  TrackingControl::SetTargetingData("LeagueClass", std::to_string(int32_t(LeagueControl::LeagueClass())));
  if (loginState.isCreatedNow) loginState.isAutoLogin = false;
  if (loginState.isAutoLogin) return;

  if (!LoginControl::strChangeLogin.empty()) return LoginControl::ReportChange();
  std::string how(LoginControl::IsMembership() ? "membership" : NameOf(LoginControl::SNSPlatform()));
  if (LoginControl::isTitleLogin && !how.empty())
    TrackingControl::TrackEvent({
        .category = "08_connecting",
        .name = "SelectLoginType",
        .parameter1 = how,
        .values = {{"total_quantity", 1}, {how, 1}}
    });
}

void Finish(int32_t result, const LoginCallback& done) {
  auto rewards = std::exchange(loginState.rewards, {});
  if (result == OK) Report();
  if (result != EXCEPT) MemberAside::Forget();  // also before the restart that settles a purchase: this player goes on
  if (done) done(result, std::move(rewards));
}

Task Fetch(LoginCallback done) {
  DeleteOldPictures();
  for (auto& step : Steps()) {
    auto result = co_await answered<int32_t>(step.ask);
    if (Ends(step, result)) co_return Finish(step.result, done);
  }
  Finish(OK, done);
}

}  // namespace

void FetchAfterLogin(LoginCallback done) { CoroutineTaskManager::AddTask(Fetch(std::move(done))); }
