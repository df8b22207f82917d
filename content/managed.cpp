/*
 * Lets only the newest load for a target report back. Load drops the target's earlier entry, lists
 * a new number and starts the load, whose callback gives up when its number is no longer listed.
 * SetCdnTexture goes through this path, and SetTexture and Hide use its first half to silence what
 * is on its way. LoadPicture and GetCdnTexture bypass the list, which has no lock.
 */
#include "content/managed.h"

namespace WWWManaged {

namespace {

struct Pending {
  Ref<Thing> target;
  int64_t number;  // of the load
  // Null until the start of the load has returned.
  Shared<WWWFile::Result> result;
};
std::vector<Pending> wwwResultHandling;

// Points into the vector: use it before anything is added or erased.
Pending* Find(int64_t number) {
  auto found = std::ranges::find(wwwResultHandling, number, &Pending::number);
  return found == wwwResultHandling.end() ? nullptr : &*found;
}
void Forget(int64_t number) {
  std::erase_if(wwwResultHandling, [number](auto& each) { return each.number == number; });
}

// Also sweeps out entries whose target has gone; those are forgotten without a cancel.
void Drop(const Ref<Thing>& target) {
  for (auto& before : wwwResultHandling)
    if (before.target == target && before.result) before.result->Cancel(false);
  std::erase_if(wwwResultHandling, [&](auto& each) { return !each.target || each.target == target; });
}

Shared<WWWFile::Result> LoadNearest(WWWFile::TYPE type, const TexturePath& path, WWWFile::OnResultCallback callback) {
  return WWWFile::LoadFrom_Ram_or_File_or_Location(type, path.Url(), path.FilePath(), path.Version(), path.Locations(),
                                                   WWWFile::OPTION_AUTO_DELETE, WWWFile::ORDER::Default,
                                                   std::move(callback));
}
// A null path counts as an ordinary texture.
WWWFile::TYPE PictureType(const Shared<DownloadPath>& path) {
  bool isReversed = path && path->Type() == WWWFile::TYPE::ReverseTexture;
  return isReversed ? WWWFile::TYPE::ReverseTexture : WWWFile::TYPE::Texture;
}

}  // namespace

Shared<WWWFile::Result> Load(const Ref<Thing>& target, WWWFile::TYPE type, const Shared<DownloadPath>& path,
                             WWWFile::OnResultCallback callback) {
  // Must come before the push, or it would erase the new entry, too.
  Drop(target);
  static int64_t loads = 0;
  int64_t number = ++loads;
  // Listed before the start, because a callback that runs before LoadNearest returns must find its
  // number.
  wwwResultHandling.push_back({target, number, nullptr});
  auto result = LoadNearest(type, path, [number, callback = std::move(callback)](auto& loaded) {
    if (!Find(number)) return;  // a newer one has taken its place
    if (callback) callback(loaded);
    // By number, not target: if the callback of load 1 began load 2 for the same target, 2 stays
    // listed.
    Forget(number);
    if (!loaded->Value()->IsSucceed) loaded->Cancel(false);  // a failure isn't kept: who asks next tries again
  });
  // Finds nothing when the callback has already run.
  if (auto pending = Find(number)) pending->result = result;
  return result;
}

Shared<WWWFile::Result> SetCdnTexture(Ref<RawImage> target, const Shared<DownloadPath>& path,
                                      Shared<Texture> emptyTexture, OnTexture handleResult, bool autoSize,
                                      bool autoEnabled, OnPostProcess processing) {
  if (!target) return nullptr;
  if (autoEnabled) target->setEnabled(false);
  auto show = [=](const Shared<WWWFile::Result>& result) {
    auto& data = *result->Value();
    if (data.IsCanceled || !target || !result->IsNotCanceled()) return;
    auto texture = data.IsSucceed ? data.Texture() : emptyTexture;
    // With autoEnabled the image stays disabled here.
    if (!texture) {
      if (handleResult) handleResult(false, nullptr);
      return;
    }
    // Runs on `emptyTexture` as well.
    if (processing) texture = processing(texture);
    target->texture = texture;
    if (texture && autoSize) target->setNativeSize();
    if (autoEnabled) target->setEnabled(true);
    if (handleResult) handleResult(true, texture);
  };
  return Load(target, PictureType(path), path, show);
}

void SetTexture(const Ref<RawImage>& target, Shared<Texture> texture) {
  Drop(target);
  target->texture = std::move(texture);
  target->setEnabled(true);
}

void Hide(const Ref<RawImage>& target) {
  if (!target) return;
  Drop(target);
  // Switches off the whole object, which SetTexture's setEnabled doesn't undo.
  target->object()->setActive(false);
}

Shared<WWWFile::Result> LoadPicture(const Shared<DownloadPath>& path, WWWFile::OnResultCallback callback) {
  return LoadNearest(PictureType(path), path, std::move(callback));
}

void GetCdnTexture(const Shared<DownloadPath>& path, OnTexture handleResult) {
  LoadPicture(path, [handleResult = std::move(handleResult)](auto& result) {
    auto& data = *result->Value();
    // Cancelled loads report nothing; failed ones give false and null.
    if (!data.IsCanceled && handleResult) handleResult(data.IsSucceed, data.IsSucceed ? data.Texture() : nullptr);
  });
}

}  // namespace WWWManaged
