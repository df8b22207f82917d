#pragma once
#include <cstdint>

// What players set on this device.
class Setting {
 public:
  static int32_t ArtistLettering();  // 0: artists sign the buttons of the screens
  static int32_t NoteSync();         // notes are drawn later, in steps
  static void SetNoteSync(int32_t);
  static float Calibration();  // touches are judged by so many seconds later
  static void SetCalibration(float);

  // --- The artist whose pack the player has equipped. 0: heard, and shown.
  static void SetArtistVoice(int32_t);
  static void SetArtistLettering(int32_t);  // the signature
  static bool InventorySort();              // groups stand in the order of their names, not of their debuts
};
