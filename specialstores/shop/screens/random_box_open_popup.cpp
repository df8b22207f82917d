/*
 * Loops through two stages: a waiting clip, then at the first touch the opening clip, after which
 * the popup closes itself.
 */
#include "specialstores/shop/screens/random_box_open_popup.h"

#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(RandomBoxOpenPopup)
static Layouts::For<RandomBoxOpenPopup> popup{"Prefabs/Popup/Custom/Popup_MyShop_Open"};

namespace {

void PlayClip(const Ref<Animation>& box, const Shared<Clip>& clip) {
  box->clip = clip;
  EngineExtension::ForcePlay(box, true);
}

}  // namespace

void RandomBoxOpenPopup::OnBuild() {
  Popup::OnBuild();
  isOpening_ = false;
  PlayClip(box, clips.at(0));
}

void RandomBoxOpenPopup::OnTouch() {
  // Sets the flag and reads its old value in one step, so further touches start neither the clip
  // nor a second closing task.
  if (std::exchange(isOpening_, true)) return;
  btnOk.SetText("");
  SoundFx::Play(AssetControl::SOUND_COLLECT_BOX_PREMIUM);
  PlayClip(box, clips.at(1));
  // Comes after PlayClip, since the task watches whether the box is playing.
  startTask(CloseAtItsEnd());
}
void RandomBoxOpenPopup::OnBack() { OnTouch(); }  // nobody goes without seeing what he has bought

Task RandomBoxOpenPopup::CloseAtItsEnd() {
  while (box->isPlaying()) co_await nextFrame();
  Close();
}
