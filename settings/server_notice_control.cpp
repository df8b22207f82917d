#include "settings/server_notice_control.h"

#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "foundation/log.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "settings/rules/next_notice.h"

namespace {

struct State {
  bool isOpened = false;
  int32_t version = 0;
  Announcements korean, english;  // one that has both texts stands in both
} state;

bool isStarted = false;  // by the present screen, whoever signs in there

const bool isFilled = [] {
  Ports::ServerNoticeControl_StopServerNotice = &ServerNoticeControl::StopServerNotice;
  NetPorts::ServerNoticeVersion = &ServerNoticeControl::ServerNoticeVersion;
  return true;
}();

}  // namespace

void ServerNoticeControl::Open() {
  Close();
  state.isOpened = true;
}
void ServerNoticeControl::Close() { state = {}; }
bool ServerNoticeControl::IsOpened() { return state.isOpened; }

void ServerNoticeControl::Take(const Handle& reply, const std::vector<SimpleNotice>& list, int32_t version) {
  bool hasList = reply->isSucceed() && !reply->result()["simpleNotice"].isNull();
  if (!hasList || version == state.version) return;
  SetData(list);
  SetServerNoticeVersion(version);
}

void ServerNoticeControl::SetData(const std::vector<SimpleNotice>& list) {
  if (!state.isOpened) return;
  state.korean.clear();
  state.english.clear();
  std::set<int16_t> codes;
  for (auto& notice : list) {
    if (!codes.insert(notice.code).second) {
      DebugX::LogWarning("The server announces {0} twice: the first one holds", notice.code);
      continue;
    }
    if (!notice.isEnable) continue;
    auto each = std::make_shared<Announcement>(notice, Term(notice.timeStartAt, notice.timeEndAt, 0, 0));
    if (!notice.commentKR.empty()) state.korean.push_back(each);
    if (!notice.commentEN.empty()) state.english.push_back(each);
  }
}

void ServerNoticeControl::SetServerNoticeVersion(int32_t version) {
  if (state.isOpened) state.version = version;
}
int32_t ServerNoticeControl::ServerNoticeVersion() { return state.version; }

std::string ServerNoticeControl::GetServerNotice() {
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  auto next = NextNotice(isKorean ? state.korean : state.english, TimeControl::CurrentTime());
  if (!next) return "";
  return isKorean ? next->notice.commentKR : next->notice.commentEN;
}

void ServerNoticeControl::StartServerNotice() { isStarted = true; }
void ServerNoticeControl::StopServerNotice() { isStarted = false; }
bool ServerNoticeControl::IsStarted() { return isStarted; }
