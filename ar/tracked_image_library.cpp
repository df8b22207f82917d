#include "ar/tracked_image_library.h"

#include "ar/ar_control.h"
#include "content/managed.h"
#include "foundation/signal.h"
#include "foundation/task_manager.h"

namespace {

using Library = std::shared_ptr<PictureLibrary>;
using Job = PictureLibrary::Job;

Shared<CancellableSignal> opening;  // of the present one; null while closed

struct Picture {
  Shared<Texture> texture;
  int16_t code;
};

// In the order in which they arrive; those that can't be had are left out.
Task Collect(std::shared_ptr<std::vector<Picture>> pictures) {
  auto rows = ARControl::GetAllImageData();
  auto answers = std::make_shared<size_t>(0);
  for (auto& row : rows)
    WWWManaged::GetCdnTexture(row.downloadPath, [=, code = row.code](bool, const Shared<Texture>& texture) {
      if (texture) pictures->push_back({texture, code});
      ++*answers;
    });
  co_await until([=, count = rows.size()] { return *answers == count; });
}

Task Add(Library library, Picture picture, std::shared_ptr<const Job>* result) {
  auto job = library->Add(picture.texture, std::to_string(picture.code), 1);
  co_await until([job] { return job->IsDone(); });
  if (result) *result = job;
}

Task AddImageJob(Library library, std::vector<Picture> pictures, Shared<CancellableSignal> signal) {
  co_await nextFrame();
  std::shared_ptr<const Job> first;
  if (!pictures.empty()) co_await Add(library, pictures.front(), &first);
  for (size_t i = 0; i < pictures.size(); ++i) {
    if (CancellableSignal::IsCanceled(signal)) co_return;
    ARControl::AddTrackedImage(pictures[i].texture, pictures[i].code);
    bool isAdded = i == 0 && first->status == Job::Success;  // else it is tried once more
    if (!isAdded) co_await Add(library, pictures[i], nullptr);
  }
}

Task AddImages(Library library, Shared<CancellableSignal> signal,
               ARTrackedImageInfoRuntimeControl::InitResult callback) {
  auto pictures = std::make_shared<std::vector<Picture>>();
  co_await Collect(pictures);
  if (CancellableSignal::IsCanceled(signal)) co_return;
  if (!pictures->empty()) co_await AddImageJob(library, *pictures, signal);
  if (!CancellableSignal::IsCanceled(signal)) callback(true, library);
}

Task ARImageInitialize(Ref<PictureTracker> manager, Shared<CancellableSignal> signal,
                       ARTrackedImageInfoRuntimeControl::InitResult callback) {
  auto run = manager->run;
  if (run->State() == RunState::None || run->State() == RunState::CheckingAvailability) {
    co_await finished(run->CheckAvailability());
    if (CancellableSignal::IsCanceled(signal) || !run) co_return;
  }
  if (run->State() == RunState::Unsupported) co_return callback(false, nullptr);
  if (run->State() == RunState::Initializing) co_await AddImages(manager->CreateLibrary(), signal, std::move(callback));
}

}  // namespace

void ARTrackedImageInfoRuntimeControl::Open() {
  Close();
  opening = std::make_shared<CancellableSignal>();
}

void ARTrackedImageInfoRuntimeControl::Close() {
  if (opening) CancellableSignal::Cancel(opening);
  opening = nullptr;
}

void ARTrackedImageInfoRuntimeControl::ARImageInit(Ref<PictureTracker> trackedImageManager, InitResult callback) {
  if (opening) CoroutineTaskManager::AddTask(ARImageInitialize(trackedImageManager, opening, std::move(callback)));
}
