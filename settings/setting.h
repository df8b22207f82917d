#pragma once
#include <cstdint>

// What players set on this device, whoever plays on it. What is written is stored as it is.
class Setting {
 public:
  static constexpr float CALI_MIN = -0.2f, CALI_MAX = 0.2f;  // between these a Calibration makes sense

  static int32_t NoteSync();  // notes are drawn later, in steps
  static void SetNoteSync(int32_t);
  static float Calibration();  // touches are judged by so many seconds later
  static void SetCalibration(float);

  static int32_t Quality();  // of the graphics: -1 high, 0 low
  static void SetQuality(int32_t);
  static bool IsLowQuality() { return Quality() == 0; }  // plain graphics, for slow devices

  static bool LocalNotice();  // banners tell of missions
  static void SetLocalNotice(bool);
  static bool MusicInfo();  // as the settings page shows it; nothing else reads it
  static void SetMusicInfo(bool);
  static bool InventorySort();  // groups stand in the order of their names, not of their debuts
  static void SetInventorySort(bool);

  // --- The artist whose pack the player has equipped. 0: heard, and shown.
  static int32_t ArtistVoice();
  static void SetArtistVoice(int32_t);
  static int32_t ArtistLettering();  // the signature on the buttons of the screens
  static void SetArtistLettering(int32_t);
};
