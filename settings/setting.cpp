#include "settings/setting.h"

#include "app/ports/settings.h"
#include "engine/store.h"
#include "rhythm/ports.h"

namespace {

using engine::preferences;

constexpr const char *noteSync = "setting_sync", *calibration = "setting_cali", *quality = "setting_quality",
                     *localNotice = "LOCALNOTICE_SWITCH", *musicInfo = "MUSCINFO_SWITCH",
                     *inventorySort = "INVENTORY_SORT", *artistVoice = "ARTIST_VOICE",
                     *artistLettering = "ARTIST_LETTERING";

const bool isFilled = [] {
  Ports::Setting_IsLowQuality = &Setting::IsLowQuality;
  RhythmPorts::NoteSync = &Setting::NoteSync;
  RhythmPorts::Calibration = &Setting::Calibration;
  RhythmPorts::SetCalibration = &Setting::SetCalibration;
  return true;
}();

// These are on until somebody switches them off, and a number that isn't stored is 0.
bool IsOn(const char* key) { return preferences().getInt(key) == 0; }
void Switch(const char* key, bool isOn) { preferences().setInt(key, isOn ? 0 : 1); }

bool IsFalse(std::string_view text) {
  return std::ranges::equal(text, std::string_view("false"), {}, [](unsigned char c) { return std::tolower(c); });
}

}  // namespace

int32_t Setting::NoteSync() { return preferences().getInt(noteSync); }
void Setting::SetNoteSync(int32_t step) { preferences().setInt(noteSync, step); }
float Setting::Calibration() { return preferences().getFloat(calibration); }
void Setting::SetCalibration(float seconds) { preferences().setFloat(calibration, seconds); }
int32_t Setting::Quality() { return preferences().getInt(quality, -1); }
void Setting::SetQuality(int32_t value) { preferences().setInt(quality, value); }

bool Setting::LocalNotice() { return !IsFalse(preferences().getText(localNotice)); }
void Setting::SetLocalNotice(bool isOn) { preferences().setText(localNotice, isOn ? "True" : "False"); }
bool Setting::MusicInfo() { return IsOn(musicInfo); }
void Setting::SetMusicInfo(bool isOn) { Switch(musicInfo, isOn); }
bool Setting::InventorySort() { return IsOn(inventorySort); }
void Setting::SetInventorySort(bool byName) { Switch(inventorySort, byName); }

int32_t Setting::ArtistVoice() { return preferences().getInt(artistVoice); }
void Setting::SetArtistVoice(int32_t choice) { preferences().setInt(artistVoice, choice); }
int32_t Setting::ArtistLettering() { return preferences().getInt(artistLettering); }
void Setting::SetArtistLettering(int32_t choice) { preferences().setInt(artistLettering, choice); }
