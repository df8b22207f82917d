#include "content/www_file.h"

#include <fstream>

#include "foundation/log.h"
#include "foundation/storage.h"
#include "foundation/task_util.h"
#include "foundation/uri.h"

namespace WWWFile {

struct LoadInfo {  // one load that waits or runs
  Shared<Result> ret;
  Shared<Data> data;
  std::string ramKey, filePath;  // may be empty
  Version version;
  OnResultCallback callback;
};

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
  std::set<std::string> filesInWork;
  std::string lastException, lastError;
} state;

constexpr size_t smallFile = 256 << 10;  // bytes; what is larger would hold up the frame

// The cache's entry of that load; null when there is none, or another load has taken its key.
Cache::Entry EntryOf(const std::string& key, const Shared<Data>& data) {
  Cache::Entry entry;
  if (state.ramCacheMap) state.ramCacheMap->TryGetValue(key, entry);
  return entry && entry->Value == data ? entry : nullptr;
}

bool IsReversed(TYPE type) { return type == TYPE::ReverseVideo || type == TYPE::ReverseTexture; }
bool IsPicture(TYPE type) { return type == TYPE::Texture || type == TYPE::ReverseTexture; }

}  // namespace

std::shared_ptr<WebRequest> Send(WebRequest::Ask ask) {
  ask.connectTimeout = 30;
  ask.silence = 60;
  return WebRequest::send(std::move(ask));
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

// --- One load.

namespace {

void Say(std::string_view pattern, const std::string& url, const std::string& path, const std::string& error) {
  auto orNull = [](const std::string& text) { return text.empty() ? "null" : text; };
  DebugX::LogWarning(pattern, orNull(url), orNull(path), orNull(error));
}

// The code of one storage operation.
template <class Operation>
int32_t CodeOf(Operation operation) {
  int32_t code = IO::Storage::OK;
  operation([&code](int result) { code = result; });
  return code;
}

void ReverseFile(const std::string& path) {
  std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
  file.exceptions(std::ios::failbit | std::ios::badbit);
  int64_t begin = 0, end = int64_t(std::filesystem::file_size(path));
  std::string head, tail;
  while (end - begin > 1) {  // the outermost blocks change places
    auto size = std::min<int64_t>(smallFile, (end - begin) / 2);
    auto read = [&](std::string& block, int64_t at) {
      block.resize(size_t(size));
      file.seekg(at).read(block.data(), size);
      std::ranges::reverse(block);
    };
    read(head, begin);
    read(tail, end - size);
    file.seekp(begin).write(tail.data(), size);
    file.seekp(end - size).write(head.data(), size);
    begin += size;
    end -= size;
  }
  file.close();
}

// --- A file comes to its place by a ".bak" beside it. Any thread; the results are codes of the storage.

int32_t WriteBak(const std::string& filePath, std::string bytes) {
  auto bakPath = filePath + ".bak";
  auto failed = [&](std::string_view pattern, int32_t code) {
    if (code < 0) DebugX::LogWarning(pattern, code, bakPath, filePath);
    return code < 0;
  };
  int32_t code = 0;
  if (IO::Storage::Exists(bakPath)) code = CodeOf([&](auto done) { IO::Storage::Delete(bakPath, done, true); });
  if (failed("WWWFILE_FAILED_WRITE(DELETE):{0}, BACKPATH:{1}, DEST:{2}", code)) return code;
  code = CodeOf([&](auto done) { IO::Storage::WriteAllBytes(bakPath, std::move(bytes), done, true); });
  failed("WWWFILE_FAILED_WRITE(WRITE):{0}, BACKPATH:{1}, DEST:{2}", code);
  return code;
}

int32_t MoveForce(const std::string& bakPath, const std::string& filePath) {
  int32_t code = 0;
  if (IO::Storage::Exists(filePath)) code = CodeOf([&](auto done) { IO::Storage::Delete(filePath, done, true); });
  if (code < 0) {
    DebugX::LogWarning("WWWFILE_SWAP_FAILED(DELETE):{0}, SRC:{1}, DEST:{2}", code, bakPath, filePath);
    return code;
  }
  code = CodeOf([&](auto done) { IO::Storage::Move(bakPath, filePath, done, true); });
  if (code < 0) DebugX::LogWarning("WWWFILE_SWAP_FAILED(MOVE):{0}, SRC:{1}, DEST:{2}", code, bakPath, filePath);
  return code;
}

// Two loads must not fill one file at the same time: the second waits, and finds it there.
class FileInWork {
 public:
  static bool IsFree(const std::string& path) { return !state.filesInWork.contains(path); }
  explicit FileInWork(std::string path) : path_(std::move(path)) { state.filesInWork.insert(path_); }
  FileInWork(const FileInWork&) = delete;
  ~FileInWork() { state.filesInWork.erase(path_); }

 private:
  const std::string path_;
};

struct Canceled {};  // nobody wants the load any more

struct Pause : TaskWait {  // until the next frame
  const Data& data;
  explicit Pause(const Data& data) : TaskWait(nextFrame()), data(data) {}
  void await_resume() const {
    if (data.IsCanceled) throw Canceled();
  }
};

class Loader {
 public:
  explicit Loader(Shared<LoadInfo> info) : info_(std::move(info)) {}
  Task Run();

 private:
  const Shared<LoadInfo> info_;
  const std::string& filePath_ = info_->filePath;
  Data& data_ = *info_->data;
  const bool isSaveOnly_ = data_.HasOption(OPTION_SAVE_ONLY);

  std::shared_ptr<WebRequest> request_;  // the latest one
  Data::Object object_;
  int32_t location_ = -1;  // that is tried, and then the one that served the file
  bool isSucceed_ = false, isWriteFailed_ = false;
  std::string except_, error_;

  Task FromFile();
  Task FromLocations();
  Task FromLocation(const Location&);
  Task Fetch(WebRequest::Ask);
  Task Decode(bool isFromDevice);
  Task Store();
  void Finish();

  void RemoveBak() const {
    std::error_code none;
    std::filesystem::remove(filePath_ + ".bak", none);
  }
  bool IsStored(const Location& location) const { return !filePath_.empty() && !location.noSave; }
  bool IsFetched(const std::string& url);
  void Except(const std::string& except, const std::string& url);
  void Error(const std::string& error, const std::string& url);
  void WriteFailed(int32_t code, const std::string& url);
};

Task Loader::Run() {
  if (data_.IsCanceled) co_return;
  std::optional<FileInWork> inWork;
  bool isCanceled = false;
  try {
    if (!filePath_.empty()) {
      while (!FileInWork::IsFree(filePath_)) co_await Pause(data_);
      inWork.emplace(filePath_);
      co_await FromFile();
    }
    if (!isSucceed_) co_await FromLocations();
  } catch (Canceled) {
    isCanceled = true;
  } catch (const std::exception& e) {
    Except(e.what(), "");
    isSucceed_ = false;
  }
  if (!isCanceled) {
    inWork.reset();
    Finish();
  } else if (request_) {  // it may still be writing
    request_->abort();
    co_await finished(request_);
    if (inWork) RemoveBak();
  }
}

Task Loader::FromFile() {
  if (!FileExists(filePath_, info_->version)) {
    RemoveFile(filePath_);
    co_return;
  }
  if (isSaveOnly_) {
    isSucceed_ = true;
    co_return;
  }
  auto url = MakeFileUri::Rebuild(filePath_, true);
  co_await Fetch({.url = url});
  if (!IsFetched(url)) co_return;
  co_await Decode(true);
  isSucceed_ = object_.index() != 0;
  if (!isSucceed_) DebugX::LogWarning("WWWFILE_FAILED_FROM_FILE:{0}", url);
}

Task Loader::FromLocations() {
  for (auto& location : data_.Locations) {
    ++location_;
    co_await FromLocation(location);
    if (isSucceed_ && IsStored(location)) co_await Store();
    if (isSucceed_ || isWriteFailed_) co_return;
  }
}

Task Loader::FromLocation(const Location& location) {
  if (info_->version && !location.isLastVersion) {
    co_await Fetch({.url = location.url + ".ver"});
    if (request_->failure() != WebRequest::None || request_->body() != *info_->version) co_return;
  }

  // What is only to be stored goes to the device as it arrives.
  WebRequest::Ask ask{.url = location.url};
  if (isSaveOnly_ && IsStored(location)) {
    if (int32_t code = WriteBak(filePath_, ""); code < 0) {
      WriteFailed(code, location.url);
      co_return;
    }
    ask.file = filePath_ + ".bak";
  }
  co_await Fetch(ask);
  if (!IsFetched(location.url)) {
    if (!ask.file.empty()) RemoveBak();
    co_return;
  }
  if (!isSaveOnly_) co_await Decode(false);
  isSucceed_ = isSaveOnly_ || object_.index() != 0;
  if (!isSucceed_) Error("not of the wanted type", location.url);
}

Task Loader::Fetch(WebRequest::Ask ask) {
  request_ = Send(std::move(ask));
  while (!request_->done()) {
    if (data_.HasOption(OPTION_PROGRESS)) data_.Progress = float(request_->progress() * 0.99);
    co_await Pause(data_);
  }
}

bool Loader::IsFetched(const std::string& url) {
  bool isAnswer = request_->status() == 0 || request_->status() / 100 == 2;  // 0: a file
  if (request_->failure() == WebRequest::None && isAnswer) return true;
  Error(request_->failure() == WebRequest::None ? fmt::format("status {}", request_->status()) : request_->error(),
        url);
  return false;
}

Task Loader::Decode(bool isFromDevice) {
  auto decode = [request = request_, type = data_.Type, isFromDevice]() -> Data::Object {
    if (type == TYPE::Video || type == TYPE::Ignore) return {};
    std::string bytes = request->body();
    if (isFromDevice && IsReversed(type)) std::ranges::reverse(bytes);
    if (!IsPicture(type)) return std::make_shared<const std::string>(std::move(bytes));
    auto texture = Texture::decode(std::as_bytes(std::span(bytes)));
    return texture ? Data::Object(texture) : Data::Object();
  };
  if (!IsPicture(data_.Type) && request_->body().size() <= smallFile) {
    object_ = decode();
    co_return;
  }
  object_ = co_await OnWorker(decode);
  if (data_.IsCanceled) throw Canceled();
}

Task Loader::Store() {
  auto store = [request = request_, filePath = filePath_, isInBak = isSaveOnly_, isReversed = IsReversed(data_.Type)] {
    auto bakPath = filePath + ".bak";
    if (!isInBak) {
      std::string bytes = request->body();
      if (isReversed) std::ranges::reverse(bytes);
      if (int32_t code = WriteBak(filePath, std::move(bytes)); code < 0) return code;
    } else if (isReversed) {
      ReverseFile(bakPath);
    }
    return MoveForce(bakPath, filePath);
  };
  int32_t code = IO::Storage::ERROR_UNKNOWN;
  try {
    if (request_->received() <= int64_t(smallFile))
      code = store();
    else
      code = co_await OnWorker(store);
  } catch (const std::exception& e) {
    DebugX::LogWarning("WWWFILE_FAILED_WRITE(REVERSE):{0}, DEST:{1}", e, filePath_);
  }
  if (code < 0)
    WriteFailed(code, data_.Locations[size_t(location_)].url);
  else if (info_->version)
    UpdateVersionInfo(MakeVersionPath(filePath_), info_->version);
  co_await Pause(data_);
}

// Whoever wanted the content has it all the same.
void Loader::WriteFailed(int32_t code, const std::string& url) {
  Except(std::to_string(code), url);
  isWriteFailed_ = true;
  if (isSaveOnly_) isSucceed_ = false;
}

void Loader::Except(const std::string& except, const std::string& url) {
  Say("WWWFILE_EXCEPT_LOCATION:{0}, PATH:{1}, ERROR:{2}", url, filePath_, except);
  state.lastException = except_ = except;
  state.lastError = error_ = except;
}
void Loader::Error(const std::string& error, const std::string& url) {
  Say("WWWFILE_ERROR_LOCATION:{0}, PATH:{1}, ERROR:{2}", url, filePath_, error);
  state.lastError = error_ = error;
}

void Loader::Finish() {
  if (isSucceed_) {
    std::error_code none;
    bool isSizeWanted = data_.HasOption(OPTION_GET_FILE_SIZE) && std::filesystem::exists(filePath_, none);
    auto size = isSizeWanted ? std::filesystem::file_size(filePath_, none) : 0;
    data_.Complete(std::move(object_), location_, int32_t(size));
  } else {
    data_.Fail(except_, error_);
  }
  if (EntryOf(info_->ramKey, info_->data)) state.ramCacheMap->ModifyWeight(info_->ramKey, data_.MemorySize());
  if (info_->callback && info_->ret->IsNotCanceled()) info_->callback(info_->ret);
}

Task RunLoad(Shared<LoadInfo> info) {
  Loader loader(std::move(info));
  co_await loader.Run();
}

// --- The queue.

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
  for (auto& path : {filePath, fileVersionPath.empty() ? MakeVersionPath(filePath) : fileVersionPath})
    if (IO::Storage::Exists(path)) IO::Storage::Delete(path, {}, true);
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
const std::string& LastException() { return state.lastException; }
const std::string& LastError() { return state.lastError; }

}  // namespace WWWFile
