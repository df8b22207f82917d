#include "events/hub/screens/collect_event_open_popup.h"

#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(CollectEventOpenPopup)
static Layouts::For<CollectEventOpenPopup> popup{"Prefabs/Popup/Custom/Popup_CollectEvent_Open"};

using enum CollectEventOpenPopup::BoxType;

void CollectEventOpenPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Param>();
  if (!params) return;
  isOpening_ = false;
  light->setActive(false);
  for (size_t i = 0; i < boxes.size(); i++) boxes[i]->object()->setActive(i == size_t(params->boxType));
  btnTouch.SetText(params->boxType == Premium ? params->touchText : "");
  Play("box_idle");
  if (params->boxType == Normal) OnTouch();
}

void CollectEventOpenPopup::Play(const char* clip) {
  auto& box = boxes[size_t(GetParam<Param>()->boxType)];
  box->stop();
  box->play(clip);
}

void CollectEventOpenPopup::OnTouch() {
  if (std::exchange(isOpening_, true)) return;
  btnTouch.SetText("");
  startTask(OpenBox());
}
void CollectEventOpenPopup::OnBack() { OnTouch(); }

Task CollectEventOpenPopup::OpenBox() {
  auto type = GetParam<Param>()->boxType;
  SoundFx::Play(type == Normal ? AssetControl::SOUND_COLLECT_BOX_NORMAL : AssetControl::SOUND_COLLECT_BOX_PREMIUM);
  light->setActive(true);
  Play("box_open");
  auto box = boxes[size_t(type)];
  co_await until([box] { return !box || !box->isPlaying(); });
  Close();
}
