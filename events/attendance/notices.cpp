#include "events/attendance/notices.h"

#include "app/system_control.h"
#include "app/texts/locale.h"
#include "wallet/rewards/provide_control.h"

namespace {

using ViewControl::Notice;

answered<> Told(const Notice& notice) {
  return answered<>([&notice](auto done) { notice(done); });
}

}  // namespace

void AttendanceNotices::FillTexts(PopupParams& params) {
  ViewControl::Texts{31011001, 31012001, 0, 31014001}.Fill(params);
}

Task AttendanceNotices::ShowRewards(std::string tag) {
  co_await answered<bool>([&](auto done) {
    ProvideControl::Open({.icon = T(31011001), .title = T(31012001), .message = T(15), .btnOkText = T(31014001)}, done,
                         tag);
  });
  static constexpr Notice received{
      {31011001, 31012001, 31023001, 31014001}
  };
  co_await Told(received);
}

answered<> AttendanceNotices::AlreadyTaken() {
  static constexpr Notice notice{
      {31011001, 31012001, 31033012, 31034002}
  };
  return Told(notice);
}

answered<> AttendanceNotices::NotThere() {
  return answered<>([](auto done) { ViewControl::OpenLocalePopup(2063, [done](bool) { done(); }); });
}

void AttendanceNotices::TellFailure() {
  Notice{
      {31051001, 31052001, 31053001, 31054001}
  }([] { SystemControl::Reset(); });
}
