/*
 * Gives the folder's callers the least they need to go on. Functions with a callback call it right
 * away, with false where it takes a result; of the notices only the version is kept; and the
 * settings go straight to the preferences. The network and rhythm ports are filled here too. Some
 * functions are also defined in guide_assist.cpp, help_assist.cpp and local_notice_control.cpp, so
 * one program can't link this together with those.
 */
#include "engine/store.h"
#include "foundation/log.h"
#include "net/ports.h"
#include "rhythm/ports.h"
#include "settings/guide_assist.h"
#include "settings/help_assist.h"
#include "settings/local_notice_control.h"
#include "settings/server_notice_control.h"
#include "settings/setting.h"
#include "settings/update_notice_assist.h"

// What others ask of this folder before it is built: the notices' version is kept, and none of them is shown; what a
// play needs of the settings is stored.

namespace {

// Held in memory only, so it is 0 again at each start until it is set.
int32_t noticeVersion = 0;
// Getter and setter share these keys, so that what one writes the other reads.
constexpr const char *noteSync = "setting_sync", *calibration = "setting_cali";

const bool isFilled = [] {
  // Only addresses are stored while the statics are initialised; the preferences aren't touched
  // until somebody calls through a port.
  NetPorts::ServerNoticeVersion = &ServerNoticeControl::ServerNoticeVersion;
  RhythmPorts::NoteSync = &Setting::NoteSync;
  RhythmPorts::Calibration = &Setting::Calibration;
  RhythmPorts::SetCalibration = &Setting::SetCalibration;
  return true;
}();

}  // namespace

void LocalNoticeControl::Open() {}
void ServerNoticeControl::Open() {}
void ServerNoticeControl::StartServerNotice() {}
void GuideAssist::Open(GuideType type, std::function<void(bool)> closed) {
  DebugX::Log("the guide isn't built: topic {0}", int32_t(type));
  closed(false);
}
// The callback runs before Open returns, so a caller must have its own state ready before the
// call.
void HelpAssist::Open(HelpControl::STATE, std::function<void()> closed) { closed(); }
void HelpAssist::Close() {}
void UpdateNoticeAssist::Open(bool, bool, std::function<void(bool)> closed) { closed(false); }
void UpdateNoticeAssist::Close() {}
void ServerNoticeControl::SetData(const std::vector<SimpleNotice>&) {}
void ServerNoticeControl::SetServerNoticeVersion(int32_t version) { noticeVersion = version; }
int32_t ServerNoticeControl::ServerNoticeVersion() { return noticeVersion; }

// The key must stay the same as in SetArtistLettering, or the stored choice is no longer found.
int32_t Setting::ArtistLettering() { return engine::preferences().getInt("ARTIST_LETTERING"); }
int32_t Setting::NoteSync() { return engine::preferences().getInt(noteSync); }
void Setting::SetNoteSync(int32_t index) { engine::preferences().setInt(noteSync, index); }
float Setting::Calibration() { return engine::preferences().getFloat(calibration); }
void Setting::SetCalibration(float seconds) { engine::preferences().setFloat(calibration, seconds); }

void Setting::SetArtistVoice(int32_t choice) { engine::preferences().setInt("ARTIST_VOICE", choice); }
void Setting::SetArtistLettering(int32_t choice) { engine::preferences().setInt("ARTIST_LETTERING", choice); }
bool Setting::InventorySort() { return false; }
