#include "content/loading/www_load.h"
#include "foundation/log.h"
#include "foundation/storage.h"

namespace WWWFile {
namespace {

struct WaitInfo {  // for a load that another caller has started
  Shared<Result> ret;
  OnResultCallback callback;
};

struct State {
  Shared<Cache> ramCacheMap;
  std::vector<WaitInfo> waits;
  std::deque<Shared<LoadInfo>> loadList;
  std::vector<Shared<LoadWorker>> loadWorkers;
  std::deque<int32_t> idleWorkerIndexList;
  std::vector<Shared<LoadInfo>> soloList;
} state;

}  // namespace

Cache::Entry EntryOf(const std::string& key, const Shared<Data>& data) {
  Cache::Entry entry;
  if (state.ramCacheMap) state.ramCacheMap->TryGetValue(key, entry);
  return entry && entry->Value == data ? entry : nullptr;
}

bool HasOption(uint32_t options, uint32_t flag) { return (options & flag) == flag; }

// --- What was loaded.

Shared<const std::string> Data::Bytes() const {
  return IsLoaded() ? std::get<Shared<const std::string>>(Raw) : nullptr;
}
Shared<engine::Texture> Data::Texture() const { return IsLoaded() ? std::get<Shared<engine::Texture>>(Raw) : nullptr; }
std::string Data::Utf8() const {
  auto bytes = Bytes();
  return bytes ? ToValidUtf8(*bytes) : "";
}
const Location* Data::Source() const {
  bool isOne = SucceedLocation >= 0 && size_t(SucceedLocation) < Locations.size();
  return isOne ? &Locations[size_t(SucceedLocation)] : nullptr;
}
std::string Data::Url() const { return Source() ? Source()->url : ""; }
int32_t Data::MemorySize() const {
  if (!IsLoaded()) return 0;
  if (Type == TYPE::Bytes) return int32_t(Bytes()->size());
  return IsPicture(Type) ? Texture()->width * Texture()->height * 4 : 0;
}

void Data::Complete(Object raw, int32_t succeedLocation, int32_t fileSize) {
  Raw = std::move(raw);
  SucceedLocation = succeedLocation;
  FileSize = fileSize;
  IsDone = IsSucceed = true;
  if (HasOption(OPTION_PROGRESS)) Progress = 1;
  Except = Error = "";
}
void Data::Fail(std::string except, std::string error) {
  Raw = {};
  IsDone = true;
  IsSucceed = false;
  if (HasOption(OPTION_PROGRESS)) Progress = 1;
  Except = std::move(except);
  Error = std::move(error);
}

// --- The caller's hold.

Result::~Result() {
  if (auto data = Value(); data && isNotCanceled_) --data->ConnectionCount;
}

void Result::Cancel(bool isValueCancel) {
  auto data = Value();
  if (!isNotCanceled_ || !data) return;
  isNotCanceled_ = false;
  int32_t others = --data->ConnectionCount;
  if (others < 0) {
    DebugX::LogWarning("WWWFILE_INTERNAL_DISCONNECT_ERROR");
    others = data->ConnectionCount = 0;
  }
  if (others == 0) {
    if (!data->IsDone || !data->IsSucceed) data->Fail("", "Canceled");
    if (isValueCancel) data->IsCanceled = true;
    if (EntryOf(Key(), data)) state.ramCacheMap->Remove(Key());
  }
  ForceSet(Key(), data, 0);  // no longer the cache's
}

// --- The queue.

namespace {

// StopTasks lets all workers go; those that are busy then end by themselves.
bool IsHired(const Shared<LoadWorker>& worker) {
  auto place = size_t(worker->index);
  return place < state.loadWorkers.size() && state.loadWorkers[place] == worker;
}

Task RunWorker(Shared<LoadWorker> worker) {
  worker->state = CoroutineTaskManager::Run;
  while (IsHired(worker) && !state.loadList.empty()) {
    worker->doWork = state.loadList.front();
    state.loadList.pop_front();
    try {
      co_await RunLoad(worker->doWork);
    } catch (const std::exception& e) {  // of the callback
      DebugX::LogError(e);
    }
    worker->doWork = nullptr;
    if (!state.loadList.empty()) co_await nextFrame();
  }
  if (!IsHired(worker)) co_return;
  worker->state = CoroutineTaskManager::Sleep;
  state.idleWorkerIndexList.push_back(worker->index);
  if (state.idleWorkerIndexList.size() < state.loadWorkers.size()) co_return;
  state.loadWorkers.clear();
  state.idleWorkerIndexList.clear();
}

void WakeWorker() {
  auto& idle = state.idleWorkerIndexList;
  if (idle.empty() && state.loadWorkers.size() < LoadSlotCapacity) {
    auto worker = std::make_shared<LoadWorker>();
    worker->index = int32_t(state.loadWorkers.size());
    state.loadWorkers.push_back(worker);
    idle.push_back(worker->index);
  }
  if (idle.empty()) return;
  auto worker = state.loadWorkers[size_t(idle.front())];
  idle.pop_front();
  worker->state = CoroutineTaskManager::Wait;
  if (CoroutineTaskManager::AddTask(RunWorker(worker))) return;
  worker->state = CoroutineTaskManager::Sleep;  // nothing runs tasks now; the next load tries again
  idle.push_front(worker->index);
}

// Another caller's load of the same key.
void Join(const Shared<Result>& result, OnResultCallback callback) {
  ++result->Value()->ConnectionCount;
  if (!callback) return;
  if (result->Value()->IsDone)
    callback(result);
  else
    state.waits.push_back({result, std::move(callback)});
}

}  // namespace

Shared<Result> Load(TYPE type, const std::string& ramKey, const std::string& filePath, const Version& version,
                    Location::List locations, uint32_t options, ORDER order, OnResultCallback callback) {
  auto result = std::make_shared<Result>();
  if (!ramKey.empty()) {
    if (!state.ramCacheMap) state.ramCacheMap = std::make_shared<Cache>(Capacity, MemoryCapacity);
    if (result->Commit(ramKey, state.ramCacheMap)) {
      Join(result, std::move(callback));
      return result;
    }
  }

  auto data = std::make_shared<Data>();
  data->Type = type;
  data->FilePath = filePath;
  data->Locations = std::move(locations);
  data->Options = options;
  result->Open(ramKey, data, 0, ramKey.empty() ? nullptr : state.ramCacheMap);
  if (HasOption(options, OPTION_RAM_ONLY)) {
    data->Fail("WWWFILE_RAMCACHE_NOT_FOUND", "");
    if (callback) callback(result);
    return result;
  }

  auto info = std::make_shared<LoadInfo>(LoadInfo{result, data, ramKey, filePath, version, std::move(callback)});
  if (order == ORDER::Solo) {
    state.soloList.push_back(info);
    CoroutineTaskManager::AddTask(RunLoad(info));
    return result;
  }
  state.loadList.insert(order == ORDER::Foremost ? state.loadList.begin() : state.loadList.end(), info);
  WakeWorker();
  return result;
}

Shared<Result> LoadFrom_Ram(const std::string& ramKey, OnResultCallback callback) {
  return Load(TYPE::Ignore, ramKey, "", {}, {}, OPTION_RAM_ONLY, ORDER::Default, std::move(callback));
}
Shared<Result> LoadFrom_File(TYPE type, const std::string& filePath, const Version& version, uint32_t options,
                             ORDER order, OnResultCallback callback) {
  return Load(type, "", filePath, version, {}, options, order, std::move(callback));
}
Shared<Result> LoadFrom_Location(TYPE type, Location::List locations, uint32_t options, ORDER order,
                                 OnResultCallback callback) {
  return Load(type, "", "", {}, std::move(locations), options, order, std::move(callback));
}
Shared<Result> LoadFrom_File_or_Location(TYPE type, const std::string& filePath, const Version& version,
                                         Location::List locations, uint32_t options, ORDER order,
                                         OnResultCallback callback) {
  return Load(type, "", filePath, version, std::move(locations), options, order, std::move(callback));
}
Shared<Result> LoadFrom_Ram_or_File(TYPE type, const std::string& ramKey, const std::string& filePath,
                                    const Version& version, uint32_t options, ORDER order, OnResultCallback callback) {
  return Load(type, ramKey, filePath, version, {}, options, order, std::move(callback));
}
Shared<Result> LoadFrom_Ram_or_Location(TYPE type, const std::string& ramKey, Location::List locations,
                                        uint32_t options, ORDER order, OnResultCallback callback) {
  return Load(type, ramKey, "", {}, std::move(locations), options, order, std::move(callback));
}
Shared<Result> LoadFrom_Ram_or_File_or_Location(TYPE type, const std::string& ramKey, const std::string& filePath,
                                                const Version& version, Location::List locations, uint32_t options,
                                                ORDER order, OnResultCallback callback) {
  return Load(type, ramKey, filePath, version, std::move(locations), options, order, std::move(callback));
}

// --- Each frame.

void Update() {
  auto& waits = state.waits;  // a callback may add more, or stop all
  for (size_t i = 0; i < waits.size();) {
    if (!waits[i].ret->Value()->IsDone) {
      ++i;
      continue;
    }
    auto wait = std::move(waits[i]);
    waits.erase(waits.begin() + std::ptrdiff_t(i));
    wait.callback(wait.ret);
  }
  std::erase_if(state.soloList, [](auto& load) { return load->data->IsDone; });
  if (state.ramCacheMap) state.ramCacheMap->UpdateGarbages();
}

int32_t GetLoadWaitCount() {
  auto busy = std::ranges::count_if(state.loadWorkers, [](auto& worker) { return worker->doWork != nullptr; });
  return int32_t(state.loadList.size() + size_t(busy) + state.soloList.size());
}

void RemoveFile(const std::string& filePath, const std::string& fileVersionPath) {
  if (filePath.empty()) return;
  auto versionPath = fileVersionPath.empty() ? MakeVersionPath(filePath) : fileVersionPath;
  for (auto& path : {filePath, versionPath})
    if (IO::Storage::Exists(path)) IO::Storage::Delete(path, {}, true);
  ForgetVersion(versionPath);
}

// --- Endings.

void StopTasks() {
  for (auto& load : std::exchange(state.loadList, {})) {
    load->ret->Cancel(false);
    if (load->data->IsDone) continue;
    load->data->Fail("", "Canceled");  // others hold it, and it will never run
    if (EntryOf(load->ramKey, load->data)) state.ramCacheMap->Remove(load->ramKey);
  }
  state.idleWorkerIndexList.clear();
  for (auto& worker : std::exchange(state.loadWorkers, {}))
    if (worker->doWork) worker->doWork->ret->Cancel(false);
  for (auto& load : std::exchange(state.soloList, {})) load->ret->Cancel(false);
  for (auto& wait : std::exchange(state.waits, {})) wait.ret->Cancel(false);
}

void Clear() {
  StopTasks();
  RemoveUnusedRamCacheAll();
}

void Terminate() {
  StopTasks();
  RemoveRamCacheAll();
  StopOldVersionFileLoading();
}

// --- The memory cache.

int32_t GetRamCacheRefCount(const std::string& key) {
  return state.ramCacheMap ? state.ramCacheMap->GetReferenceCount(key) : -1;
}
bool RemoveRamCache(const std::string& key) { return state.ramCacheMap && state.ramCacheMap->Remove(key); }
void RemoveRamCacheAll() {
  if (auto cache = std::exchange(state.ramCacheMap, nullptr)) cache->Purge();
}
void RemoveUnusedRamCacheAll() {
  if (state.ramCacheMap) state.ramCacheMap->RemoveUnusedAll();
}

const Shared<Cache>& RamCacheMap() { return state.ramCacheMap; }
const std::vector<Shared<LoadWorker>>& LoadWorkers() { return state.loadWorkers; }
const std::vector<Shared<LoadInfo>>& SoloList() { return state.soloList; }

}  // namespace WWWFile
