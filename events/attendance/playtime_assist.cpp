#include "events/attendance/playtime_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "device/tracking/tracking_control.h"
#include "events/attendance/attendance_management_control.h"
#include "events/attendance/attendance_system_control.h"
#include "events/attendance/playtime_control.h"
#include "events/attendance/screens/playtime_popup.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "wallet/rewards/rewards_shown.h"

namespace {

using System = AttendanceSystemControl;
using Control = PlaytimeAttendanceControl;
using Window = Ref<PlaytimePopup>;
using STATUS = playtimeAttendanceItemView::STATUS;

answered<> Told(int32_t code) {
  return answered<>([code](auto done) { ViewControl::OpenLocalePopup(code, [done](bool) { done(); }); });
}

struct State {  // as the server has it
  int32_t result = 0;
  PlaytimeAttendance record;
  bool isToday = false;
};
answered<State> Asked() {
  return answered<State>([](auto done) {
    LoadingIndicator::Active();
    System::GetPlaytimeAttendanceInfo(Control::Code(),
                                      [done](int32_t result, const PlaytimeAttendance& record, bool isToday) {
                                        LoadingIndicator::Complete();
                                        done(State{result, record, isToday});
                                      });
  });
}

PlaytimePopup::Items ItemsOf(const PlaytimeAttendance& record) {
  PlaytimePopup::Items items;
  int32_t played = Control::TodaySeconds() / 60;
  Control::SetTaken(record);
  for (auto& step : Control::Steps()) {
    size_t i = items.size();
    auto& item = items.emplace_back();
    if (record.isTakeReward[i]) {
      item.status = STATUS::COMPLETE;
      Control::Playtime_Refill(int32_t(i) + 1, 2);  // whoever has taken it has played that long
    } else if (step.RunningTime < played) {
      item.status = STATUS::AVAILIABLE;
    }
    item.stepText = Text::Format(T(40103214), i + 1);
    item.minText = Text::Format(T(40103215), step.RunningTime);
    if (step.ItemShow) item.productQuantity = Text::Format("{0:N0}", step.Quantity);
    item.completeText = T(40103213);
    item.productImage = step.Icon;
  }
  return items;
}

constexpr int32_t unready = 2064;  // the server still has yesterday's record

Task Renew(Window popup) {
  auto now = co_await Asked();
  if (!popup || now.result != ResponseCode::OK) co_return;
  if (now.isToday) co_return popup->RenewItemViewParam(ItemsOf(now.record));
  popup->Hide();
  co_await Told(unready);
  if (popup) popup->Close();
}

Task Receive(Window popup, int32_t step) {
  constexpr int32_t inventoryFull = -7010;
  SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->Hide();
  if (!Control::IsOffered()) {
    co_await Told(2063);
    if (popup) popup->Show();
    co_return;
  }
  auto day = TimeControl::CurrentTime().Date();
  int32_t result = 0;
  LoadingIndicator::Active();
  auto rewards = co_await answered<ProvideList>([&](auto done) {
    System::TakePlaytimeAttendance(Control::Code(), int16_t(step), [&result, done](int32_t code, ProvideList list) {
      result = code;
      done(std::move(list));
    });
  });
  LoadingIndicator::Complete();
  if (result == inventoryFull) co_await answered<>([](auto done) { ViewControl::OpenInventoryFullPopup(done); });
  if (result == ResponseCode::OK) {
    ProvideControl::Clear();
    ProvideControl::AddRewards(rewards, "");
    co_await RewardsShown();
    bool isNewDay = TimeControl::CurrentTime().Date() != day;
    if (!isNewDay) Control::SetTaken(step);
    if (popup) popup->RefreshItem(step - 1, STATUS::COMPLETE);
    if (popup && isNewDay) Run(Renew(popup));
    TrackingControl::TrackEvent({"02_information", "SessionReward", fmt::format("{}_step", step)});
  }
  if (popup) popup->Show();
}

Task ShowGuide(Window popup, std::string text) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->Hide();
  auto params = std::make_shared<PopupParams>();
  params->title = popup->TitleString();
  params->message = text;
  params->btnOkText = T(31014001);
  params->backBtnIsOk = true;
  co_await answered<>([&](auto done) { ViewControl::OpenNoticePopup(params, [done](bool) { done(); }); });
  if (popup) popup->Show();
}

Task Start(std::function<void()> closed) {
  if (!Control::IsOffered()) co_return;
  auto now = co_await Asked();
  auto sheet = AttendanceManagementControl::FindPlaytimeTodayData();
  if (now.result == ResponseCode::OK && !now.isToday) co_await Told(unready);
  if (now.result != ResponseCode::OK || !now.isToday || !sheet) {
    if (closed) closed();
    co_return;
  }
  auto params = std::make_shared<PlaytimePopup::Params>();
  params->title = T(int32_t(sheet->attendanceTitleLocale));
  params->message = T(int32_t(sheet->attendanceDescripLocale));
  params->bottomText = T(40103209);
  params->todayCumulTimeTitleText = T(40103208);
  params->items = ItemsOf(now.record);
  params->onReceive = [](Window popup, int32_t step) { Run(Receive(popup, step)); };
  params->onGuide = [text = T(int32_t(sheet->description))](Window popup) { Run(ShowGuide(popup, text)); };
  params->renew = [](Window popup) { Run(Renew(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Playtime", params, [closed](auto&&, const PopupResult& result) {
    if (result.isX) Control::SetupPlayTimePrefabs(Control::TodaySeconds());
    if (closed) closed();
  });
}

}  // namespace

void PlaytimeAttendanceAssist::Open(std::function<void()> closed) { Run(Start(std::move(closed))); }
