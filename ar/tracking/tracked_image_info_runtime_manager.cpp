#include "ar/tracking/tracking.h"
#include "foundation/log.h"

// Shows in the log what the tracking does with two pictures. For looking into trouble with a device: lies beside a
// tracker in a scene of its own.
class TrackedImageInfoRuntimeManager : public Component {
 public:
  Ref<Object> prefabOnTrack;
  Shared<Texture> firstTexture, secondTexture;

  void whenFirstFrame() override;
  void whenDisabled() override;
  FIELDS(TrackedImageInfoRuntimeManager, Component, prefabOnTrack, firstTexture, secondTexture)

 private:
  Ref<PictureTracker> trackImageManager_;
  void OnStateChanged(RunState);
  void OnTrackedImagesChanged(const Changes&);
  Task AddPictures();
};
COMPONENT(TrackedImageInfoRuntimeManager)

static std::string_view NameOf(PictureLibrary::Job::Status status) {
  constexpr std::string_view names[] = {"None", "Pending", "Success", "ErrorInvalidImage", "ErrorUnknown"};
  return names[size_t(status)];
}

void TrackedImageInfoRuntimeManager::whenFirstFrame() {
  Super::whenFirstFrame();
  DebugX::Log("Start 001");
  trackImageManager_ = object()->get<PictureTracker>();
  trackImageManager_->library = trackImageManager_->CreateLibrary();
  trackImageManager_->mostMoving = 3;
  trackImageManager_->pattern = prefabOnTrack;
  DebugX::Log("Start 002");
  trackImageManager_->run->changed.add({this, &TrackedImageInfoRuntimeManager::OnStateChanged});
  DebugX::Log("Start 003");
}

void TrackedImageInfoRuntimeManager::OnStateChanged(RunState state) {
  DebugX::Log("ARSession State Changed : {0}", ToString(state));
  if (state == RunState::Ready) startTask(AddPictures());
}

Task TrackedImageInfoRuntimeManager::AddPictures() {
  co_await nextFrame();
  DebugX::Log("Is Texture Readable : {0}", firstTexture && !firstTexture->pixels().empty());
  const std::pair<Shared<Texture>, const char*> pictures[] = {
      {firstTexture,  "Image001"},
      {secondTexture, "Image002"}
  };
  for (int number = 1; auto& [picture, name] : pictures) {
    auto job = trackImageManager_->library->Add(picture, name, 1);
    DebugX::Log("Begin Job 00{0}", number);
    co_await until([job] { return job->IsDone(); });
    DebugX::Log("End Job 00{0}, {1}", number++, NameOf(job->status));
  }
  trackImageManager_->setEnabled(true);
  trackImageManager_->changed.add({this, &TrackedImageInfoRuntimeManager::OnTrackedImagesChanged});
  auto& run = trackImageManager_->run;
  DebugX::Log("ARSession State : {0}", ToString(run->State()));
  DebugX::Log("ARSession.notTrackingReason : {0}", run->ReasonNotTracking());
}

void TrackedImageInfoRuntimeManager::OnTrackedImagesChanged(const Changes& changes) {
  for (auto& each : changes.added) DebugX::Log("OnTrackedImagesChanged (added) : {0}", each.reference.name);
  for (auto& each : changes.updated) DebugX::Log("OnTrackedImagesChanged (updated) : {0}", each.reference.name);
}

void TrackedImageInfoRuntimeManager::whenDisabled() {
  if (trackImageManager_)
    trackImageManager_->changed.remove({this, &TrackedImageInfoRuntimeManager::OnTrackedImagesChanged});
  Super::whenDisabled();
}
