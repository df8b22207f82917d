/*
 * Keeps a queue of the game's own notices until a banner has room for them. They come in by a
 * direct call or through the network layer's port, and TakeNotices hands them out with their
 * titles. Nothing is queued before Open, and Close or another Open drops what still waits.
 */
#include "settings/local_notice_control.h"

#include "app/texts/locale.h"
#include "net/ports.h"
#include "settings/setting.h"

namespace {

using TitleType = LocalNoticeControl::TitleType;

struct Waiting {
  TitleType type;
  std::string content;
};

struct State {
  bool isOpened = false;
  std::deque<Waiting> notices;
} state;

const bool isFilled = [] {
  NetPorts::AddLocalNotice = [](int32_t type, std::string content) {
    // A number that TitleType doesn't name is queued all the same and gets the title code 0 from
    // TitleOf.
    LocalNoticeControl::AddLocalNotice(TitleType(type), std::move(content));
  };
  return true;
}();

int32_t TitleOf(TitleType type) {
  switch (type) {
    case TitleType::DayMission:
      return 70005107;
    case TitleType::WeeklyMission:
      return 70005108;
    case TitleType::EventMission:
      return 70005109;
    case TitleType::DayStarPassMission:
      return 181450038;
    case TitleType::WeeklyStarPassMission:
      return 181450039;
    case TitleType::NewbiEventMission:
      return 70005110;
    case TitleType::CombackEventMission:
      return 70005111;
    case TitleType::MusicContentMission:
      return 70005114;
    case TitleType::NewbiEventMissionOpen:
      return 70005112;
    case TitleType::CombackEventMissionOpen:
      return 70005113;
    case TitleType::NONE:
      break;
  }
  return 0;  // no text
}

}  // namespace

void LocalNoticeControl::Open() {
  Close();
  state.isOpened = true;
}
void LocalNoticeControl::Close() { state = {}; }

void LocalNoticeControl::AddLocalNotice(TitleType type, std::string content) {
  // The setting is asked when a notice arrives, not when it is taken: what was queued before the
  // player switched banners off is still handed out.
  if (state.isOpened && Setting::LocalNotice()) state.notices.push_back({type, std::move(content)});
}

bool LocalNoticeControl::IsLocalNotice() { return !state.notices.empty(); }

std::vector<LocalNoticeControl::Notcie> LocalNoticeControl::TakeNotices(size_t most) {
  std::vector<Notcie> taken;
  // The front is popped as the loop's step, after the body has moved its content out, so the
  // reference in the body stays valid. With five waiting and most at 3, three are returned and two
  // stay.
  for (; taken.size() < most && !state.notices.empty(); state.notices.pop_front()) {
    auto& next = state.notices.front();
    taken.push_back({LocaleControl::GetString(TitleOf(next.type)), std::move(next.content)});
  }
  return taken;
}
