#include "ar/screens/studio_pictures.h"

#include "ar/korrimo/ar_prefab_control.h"

COMPONENT(StudioPictures)

using korrimo::ARPrefabControl, korrimo::VXARControl;

void StudioPictures::whenEnabled() {
  Super::whenEnabled();
  tracker->changed.add({this, &StudioPictures::OnChanged});
}
void StudioPictures::whenDisabled() {
  if (tracker) tracker->changed.remove({this, &StudioPictures::OnChanged});
  Super::whenDisabled();
}

void StudioPictures::eachFrame() {
  Super::eachFrame();
  if (tracker->library && std::exchange(filled_, tracker->library) != tracker->library) startTask(AddTo(filled_));
}

Task StudioPictures::AddTo(std::shared_ptr<PictureLibrary> library) {
  auto table = VXARControl::Instance();
  if (!table) co_return;
  auto pictures = table->GetTextures();
  for (auto& picture : pictures) {
    auto job = library->Add(picture.texture, picture.name, 1);
    co_await until([job] { return job->IsDone(); });
  }
}

void StudioPictures::OnChanged(const Changes& changes) {
  auto table = VXARControl::Instance();
  auto contents = ARPrefabControl::Instance();
  for (auto& tracked : changes.updated) {
    if (!table || !contents || !table->GetDataForImage(tracked.reference.name)) continue;
    if (tracked.state == TrackState::Tracking) contents->UpdateContentObject(tracked);
    if (tracked.state == TrackState::Limited) contents->OffContentObject(tracked);
  }
}
