#include "net/ports.h"
#include "settings/server_notice_control.h"

// What others ask of this folder before it is built: the notices' version is kept, and none of them is shown.

namespace {

int32_t noticeVersion = 0;
const bool isFilled = [] { return NetPorts::ServerNoticeVersion = &ServerNoticeControl::ServerNoticeVersion, true; }();

}  // namespace

void ServerNoticeControl::SetData(const std::vector<SimpleNotice>&) {}
void ServerNoticeControl::SetServerNoticeVersion(int32_t version) { noticeVersion = version; }
int32_t ServerNoticeControl::ServerNoticeVersion() { return noticeVersion; }
