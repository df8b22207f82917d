#include "settings/screens/bluetooth_popup.h"

#include "app/popups/view_control.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(BluetoothPopup)
static const Layouts::For<BluetoothPopup> popup{"Prefabs/Popup/Custom/Popup_BluetoothTiming"};

namespace {

void MoveBy(const Ref<Object>& marker, int steps) {
  marker->setAnchoredPosition(marker->anchoredPosition() + Vec2{NoteRow::markerStep * steps, 0});
}

}  // namespace

void BluetoothPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  contentsLabel->text = params->contentsText;
  MoveBy(syncNoteView, NoteRow::StepsOf(params->bluetoothTime) - NoteRow::StepsOf(bluetoothTime_));
  bluetoothTime_ = params->bluetoothTime;
  ShowTime();
  for (int i = int(notes->children().size()); i < NoteRow::count; ++i) {
    auto copy = note->clone(notes);
    copy->setAnchoredPosition({NoteRow::firstPlace + NoteRow::distance * i, 0});
    copy->setActive(true);
  }
  row_ = {};
  isMoving_ = true;
}

void BluetoothPopup::ShowTime() { timeLabel->text = fmt::format("{:.2f}", bluetoothTime_); }

void BluetoothPopup::Move(int steps) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (steps < 0 ? bluetoothTime_ <= 0 : bluetoothTime_ >= 1) return;
  bluetoothTime_ = float(std::nearbyint((double(bluetoothTime_) + 0.05 * steps) * 100) / 100);
  ShowTime();
  MoveBy(syncNoteView, steps);
}

void BluetoothPopup::eachFrame() {
  Super::eachFrame();
  if (!isMoving_ || !IsOpened()) return;
  bool hasPassed = row_.Advance(Time::delta(), syncNoteView->anchoredPosition().x);
  notes->setAnchoredPosition({row_.Place(), notes->anchoredPosition().y});
  if (hasPassed) SoundFx::playBluetoothSync(AssetControl::SOUND_BLUETOOTH_SYNC, 0.7f);
}

void BluetoothPopup::OnExit() {
  constexpr int32_t leaveWithoutSaving = 62;
  SoundFx::Play(AssetControl::SOUND_CANCEL);
  Hide();
  isMoving_ = false;
  ViewControl::OpenLocalePopup(leaveWithoutSaving, [self = Ref<BluetoothPopup>(this)](bool leaves) {
    if (!self) return;
    if (leaves) return self->Close();
    self->Show();
    self->isMoving_ = true;
  });
}
