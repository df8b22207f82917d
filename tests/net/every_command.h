/*
 * Turns a long list of commands into closures that can be run one by one, and compares the command
 * names that were sent with those of the server's catalogue. The constructor of EveryCommand
 * stores the closures in calls; running one makes sample arguments from the command's parameter
 * types and passes a callback that reports to answered. AnyRecord takes the place of the record
 * type in commands that are templates. Set answered before the replies arrive, and keep the object
 * alive and in place until then, because the closures and callbacks hold its this pointer.
 */
#pragma once
#include "net/commands/account.h"
#include "net/commands/attendance.h"
#include "net/commands/card_book.h"
#include "net/commands/card_inventory.h"
#include "net/commands/game.h"
#include "net/commands/league.h"
#include "net/commands/live_theme.h"
#include "net/commands/mission.h"
#include "net/commands/platform.h"
#include "net/commands/post_box.h"
#include "net/commands/promotion.h"
#include "net/commands/star_pass.h"
#include "net/commands/store.h"
#include "server/catalogue.h"

// Stands for the records of later folders.
struct AnyRecord {
  using Ranking = AnyRecord;
  int32_t version = 0;
  std::vector<LeaderCard> cards;
  std::vector<AnyRecord> noticeInfo;

  // Only version is listed, so cards and noticeInfo have no entry in the table, which is built on
  // the first call and then shared.
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<AnyRecord>({
        {"version", &AnyRecord::version}
    });
    return list;
  }
};

// What only one of the two has, the sent commands and the server's catalogue: "Store.buyCardPack" is missing, say.
inline std::vector<std::string> UnlikeCatalogue(const std::set<std::string>& sent) {
  // A std::set on both sides gives the sorted ranges that set_symmetric_difference needs. Sent {a,
  // b} against known {b, c} gives {a, c}: sorted, without telling which side a name came from, and
  // empty when both agree.
  std::set<std::string> known;
  for (auto& [name, forms] : standin::readCatalogue()) known.insert(name);
  std::vector<std::string> unlike;
  std::ranges::set_symmetric_difference(sent, known, std::back_inserter(unlike));
  return unlike;
}

// Every command once, with arguments made from their types. `answered` is told of each callback: whether all its values
// were empty.
class EveryCommand {
 public:
  // Looked up when a reply arrives, so it can be set after construction. It can't stay unset, as
  // calling an empty std::function throws std::bad_function_call.
  std::function<void(const Handle&, bool isEmpty)> answered;
  std::vector<std::function<void()>> calls;

  // Sends nothing; commands go out when the entries of calls are run. Taking the address of a
  // template command instantiates it, so this constructor also makes those commands compile with
  // AnyRecord.
  EveryCommand() {
    using A = AnyRecord;
    // add can't deduce a type from an overloaded name, so the casts pick each of the two forms of
    // getUserData.
    add(&Account::createAuthentication, &Account::createAccount, &Account::createSNSAccount, &Account::login,
        &Account::loginSNS, &Account::checkSNS, &Account::checkAppleID, &Account::refreshAccessToken, &Account::leave,
        &Account::changeAuthentication, &Account::conversion, &Account::connectSNS, &Account::disconnectSNSBegin,
        &Account::disconnectSNSConfirm, &Account::disconnectQuarvSSO, &Account::checkQuarvSSOReward,
        &Account::requestReward, &Account::changeADID,
        static_cast<Handle (*)(Reply<std::optional<Player>>)>(&Account::getUserData),
        static_cast<Handle (*)(Reply<>, int64_t)>(&Account::getUserData), &Account::getUserDataWithNickname,
        &Account::isValidNickname, &Account::changeNickname, &Account::changeLanguage, &Account::changeMyMember,
        &Account::changeProfileImage, &Account::buyProfileImage, &Account::getBuyProfileImage, &Account::getMyInfo,
        &Account::changeMyInfo, &Account::getStatistics, &Account::setStatistics, &Account::searchUser,
        &Account::getMyLobbyBgList, &Account::changeMyLobbyBg, &Account::changeLobbyBgList,
        &Account::getUserMusicContentsStatus, &Account::unlockUserMusicContents, &Account::getUserARContentsStatus,
        &Account::getARContentsReward, &Account::revokeARContentsStatus, &Account::checkQRCodeCouponUseAndProvide);
    // Written by hand because addOne expects the callback as the first parameter and here it comes
    // last. The user id and the token are read when the entry runs, not when it is stored.
    calls.push_back(
        [this] { Account::DeleteAppleTokenData(Client::userObjectID(), Client::accessToken, "code", callback<>()); });

    add(&Game::stageStart, &Game::rehearsalStageStart, &Game::arenaLeagueStart, &Game::vimbrelLeagueStart,
        &Game::stageComplete<A>, &Game::rehearsalStageComplete<A>, &Game::arenaStageComplete<A>,
        &Game::vimbrelLeagueComplete<A>, &Game::tutorialStepComplete, &Game::provideRewardAgain,
        &Game::getStageStatus<A>, &Game::giveUpChallenge, &Game::getFavorites<A>, &Game::setFavorites,
        &Game::getMyRecords<A>, &Game::getMyWorldRecords<A>, &Game::getUserInfo<A, A>);
    calls.push_back([this] { Game::RefreshFirstClearCard(1, callback<>()); });
    calls.push_back([this] { Game::GetGotchaCard(1, [this](const Handle& reply) { answered(reply, true); }); });

    add(&LeagueWeekly::getRank<A>, &LeagueWeekly::getWeeklyReward<A>, &LeagueWeekly::takeLeagueGiftAll<A>,
        &LeagueWeekly::jumpUp, &VimbrelLeague::GetRank<A>, &VimbrelLeague::GetMusic<A>, &VimbrelLeague::ChangeMusic<A>,
        &VimbrelLeague::GetReward<A>, &Arena::enterArena, &Arena::getRank<A>, &Arena::getArenaReward<A>,
        &Arena::getDailyMic<A>, &Arena::getArenaData<A>, &MusicBattle::getList<A>, &MusicBattle::startSearch,
        &MusicBattle::getMyRankAndReward<A>);

    add(&Attendance::getAttendanceInfo<A>, &Attendance::checkAttendance,
        &Attendance::getNewAndComebackAttendanceInfo<A>, &Attendance::checkEventAttendanceInfo,
        &Attendance::getEventAttendanceInfo<A>, &Attendance::newAndComebackAttendance,
        &Attendance::comebackAttendanceGetAndTake<A>, &Attendance::getPlayTimeAttendanceInfo<A>,
        &Attendance::playtimeAttendance, &Mission::getMissionList, &Mission::getEventMissionList,
        &Mission::getContentMissionList, &Mission::getMissionReward, &StarPass::getPassStatus<A>, &StarPass::buyTier<A>,
        &StarPass::getMissionList, &StarPass::getMissionReward, &StarPass::getTierReward, &StarPass::getTierRewardAll,
        &StarPass::buyPremiumPassBegin, &StarPass::buyPremiumPassCheck, &Promotion::getNewsData<A>,
        &Promotion::getAdminInfo<A>, &Promotion::provideAdminReward, &Promotion::getCollectEventInfo<A>,
        &Promotion::playGotcha<A>, &Promotion::getGMEvent<A>, &Promotion::getUpdateNoticeData<A, A>);

    using Gift = Handle (*)(Reply<>, int16_t, int64_t, std::string);
    using Purchase = Handle (*)(Store::Rewards, int16_t);
    // buyCardPack, buyHeadphone and buyRhythmPoint are listed twice, as Purchase and as Gift. A
    // Gift form is called with the callback, 1, 1 and "[1,2]".
    add(&Store::buyRecommendItem, static_cast<Purchase>(&Store::buyCardPack),
        static_cast<Purchase>(&Store::buyHeadphone), static_cast<Purchase>(&Store::buyRhythmPoint),
        &Store::buySpecialItem, &Store::buyArtistPack, &Store::buyMyStore, &Store::buyLobbyBgItem,
        &Store::buyInvenExpand, static_cast<Gift>(&Store::buyCardPack), static_cast<Gift>(&Store::buyHeadphone),
        static_cast<Gift>(&Store::buyRhythmPoint), &Store::buyDiamondBegin, &Store::buyRecommendItemBegin,
        &Store::buyLobbyBgItemBegin, &Store::buyArtistPackBegin, &Store::buyPopupStoreBegin, &Store::buyDiamondCheck,
        &Store::buyRecommendItemCheck, &Store::buyLobbyBgItemCheck, &Store::buyArtistPackCheck,
        &Store::buyPopupStoreCheck, &Store::getBuyCount, &Store::getLimitedBuyCount, &Store::getConsumableItemCount,
        &Store::getMembership, &Store::getPurchaseEvent, &Store::isAvailablePopupStore, &Store::checkDuplicateItem,
        &Store::getStoreCardPackPoint, &Store::getPointReward, &Store::getSelectCardItem,
        &Store::getSelectArtistCardItem, &Store::getMyStoreInfo, &Store::resetMyStoreList, &Store::getMyArtistPack,
        &Store::equipArtistPack);

    add(&CardInventory::getCardList, &CardInventory::equip, &CardInventory::multiEquip, &CardInventory::unequip,
        &CardInventory::multiUnequip, &CardInventory::lockCard, &CardInventory::multiLock, &CardInventory::sell,
        &CardInventory::sellBundle, &CardInventory::changeTheme, &CardInventory::intensify, &CardInventory::upgrade,
        &CardBook::getList, &CardBook::regist, &CardBook::getReward, &CardBook::setFavoriteGroup,
        &CardBook::getFavoriteGroup, &PostBox::getMessageList, &PostBox::takeAttachment, &PostBox::takeAttachmentAll,
        &PostBox::takeAttachmentSelectItem, &PostBox::delete_, &PostBox::pullNoticeMessage, &LiveTheme::getList,
        &LiveTheme::setLeader, &LiveTheme::equip, &LiveTheme::applyBackground, &Platform::getTimestamp,
        &Platform::getClientIP, &Platform::getRegion);
    // The lambda from callback() returns nothing, while this callback has to give back a bool, so
    // it is written out. A reply without an offer is reported as empty.
    calls.push_back([this] {
      Platform::checkAssetBundle<A>(
          [this](const Handle& reply, const std::optional<A>& offered) {
            answered(reply, !offered);
            return false;
          },
          -1);
    });
    // There is no callback to pass, so answered doesn't hear of this call.
    calls.push_back([] { Account::savePlayTime(1, 2); });
  }

 private:
  // With no V the fold over && is true, so a reply that carries no values counts as empty. With
  // several, a single filled value makes the whole false.
  template <class... V>
  Reply<V...> callback() {
    return [this](const Handle& reply, const V&... values) { answered(reply, (isEmpty(values) && ...)); };
  }
  template <class V>
  static bool isEmpty(const V& value) {
    // AnyRecord is tested first because it has no comparison and wouldn't compile in the last
    // branch. An optional holding 0 is not empty, yet a plain number is empty at 0 and at -1.
    if constexpr (std::same_as<V, AnyRecord>)
      return true;
    else if constexpr (requires { value.has_value(); })
      return !value;
    else if constexpr (requires { value.empty(); })
      return value.empty();
    else
      return value == V{} || value == V(-1);
  }

  template <class... Command>
  void add(Command... commands) {
    (addOne(commands), ...);
  }
  // Reply<V...> settles V and the parameters after it settle A. A function pointer carries no
  // default arguments, so each parameter gets a sample, made anew whenever the entry runs.
  template <class... V, class... A>
  void addOne(Handle (*command)(Reply<V...>, A...)) {
    calls.push_back([this, command] { command(callback<V...>(), sample<std::remove_cvref_t<A>>()...); });
  }
  template <class A>
  static A sample() {
    // Strings must be tested before push_back, which std::string has too: they would become two
    // control characters. A bool becomes true and a list of numbers {1, 2}; whatever fits no
    // branch, such as an optional or an enum, gets its empty or zero value.
    if constexpr (std::same_as<A, std::string>)
      return "[1,2]";  // some of them have to be lists
    else if constexpr (std::is_arithmetic_v<A>)
      return A(1);
    else if constexpr (requires(A list) { list.push_back(1); })
      return {1, 2};
    else
      return {};
  }
};
