#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "battle/common_control.h"
#include "battle/matching_assist.h"
#include "battle/music_battle_control.h"
#include "battle/screens/matching_popups.h"
#include "foundation/format.h"
#include "net/response_code.h"

namespace {

constexpr int32_t waitingLine = -16002, denied = -16009;

void ShowLine(MusicBattleMatchingWaitPopup& popup) {
  constexpr int32_t fewest = 101;  // players whose number is told
  auto ahead = MusicBattleControl::MusicBattleWaitCount;
  popup.userWaitingText->text = ahead < fewest ? T(185000615) : Text::Format(T(185000614), ahead);
}

struct Found {
  int32_t result = 0;
  std::string token, matchServer;
};

// Ends with the popup. What the server still answers then runs out by itself.
Task AskAgainAndAgain(Ref<MusicBattleMatchingWaitPopup> popup, Shared<bool> isWaitingDone) {
  double interval = MusicBattleCommonControl::GetValue(MusicBattleCommonCodes::WAITLINE_REFRESH_TIME, 0);
  while (popup && popup->IsOpened()) {
    co_await seconds(interval);
    LoadingIndicator::Active();
    auto found = co_await answered<Found>([](auto done) {
      MusicBattleControl::StartSearch([done](int32_t result, const std::string& token, const std::string& matchServer) {
        LoadingIndicator::Complete();
        done({result, token, matchServer});
      });
    });
    if (!popup || !popup->IsOpened()) co_return;
    if (found.result == waitingLine) ShowLine(*popup);
    *isWaitingDone = found.result == ResponseCode::OK || found.result == denied;
    if (!*isWaitingDone) continue;
    // This task ends with the popup.
    App::runOnMain([found] {
      if (found.result == ResponseCode::OK)
        MusicBattleMatchingAssist::Open(found.token, found.matchServer, {}, {});
      else
        ViewControl::OpenMusicBattleJoinDenied();
    });
    popup->Close();
    co_return;
  }
}

}  // namespace

void MusicBattleMatchingWaitAssist::Open(std::function<void()> loaded, std::function<void(bool)> closed) {
  auto params = std::make_shared<MusicBattleMatchingWaitPopup::Params>();
  params->title = T(185000601);
  params->useBtnX = false;
  params->message = T(185000611);
  params->btnCancelText = T(185000612);
  params->tipText = T(185000613);
  auto isWaitingDone = std::make_shared<bool>(false);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_MatchingWait", params, ViewControl::Telling([=] {
                           if (closed) closed(*isWaitingDone);
                         }),
                         [=](Ref<Popup> opened) {
                           auto popup = opened.as<MusicBattleMatchingWaitPopup>();
                           if (!popup) return;
                           ShowLine(*popup);
                           popup->startTask(AskAgainAndAgain(popup, isWaitingDone));
                           if (loaded) loaded();
                         });
}
