#pragma once
#include "app/popups/popup.h"
#include "settings/rules/note_passage.h"

// Notes glide past a marker, and each clicks when it meets it. The player moves the marker until ear and eye agree.
class BluetoothPopup : public Popup {
 public:
  struct Params : Popup::Params {
    float bluetoothTime = 0;  // seconds
    std::string contentsText;
  };

  float BluetoothTime() const { return bluetoothTime_; }

  void OnBuild() override;
  void OnBack() override { OnExit(); }
  void OnMinus() { Move(-1); }
  void OnPlus() { Move(1); }
  void OnExit();  // asks before it forgets the delay
  void eachFrame() override;

  Ref<Label> timeLabel, contentsLabel;
  Ref<Object> syncNoteView;  // the marker, as it stands without a delay
  Ref<Object> notes, note;   // the row, and what is copied into it
  FIELDS(BluetoothPopup, Popup, timeLabel, contentsLabel, syncNoteView, notes, note, OnMinus, OnPlus, OnExit)

 private:
  float bluetoothTime_ = 0;
  NoteRow row_;
  bool isMoving_ = false;

  void Move(int steps);
  void ShowTime();
};
