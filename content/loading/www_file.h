#pragma once
#include "content/stored/version_index.h"
#include "foundation/collections/pool_dictionary.h"
#include "foundation/task_manager.h"

// Every file that the game downloads comes from here: from memory, else from the device when it has the wanted version,
// else from the network, and then it is stored.
//
//   WWWFile::LoadFrom_File_or_Location(path->Type(), path->FilePath(), path->Version(), path->Locations(), 0,
//                                      WWWFile::ORDER::Default, [](auto& result) { ... result->Value()->Texture() ...
//                                      });
//
// Whoever keeps the Result keeps the file in the memory cache. Main thread; a Result may be dropped on any thread.
namespace WWWFile {

enum class ORDER : int32_t {
  Default,
  Foremost,  // ahead of all that wait
  Solo,      // at once, whatever else is loading
};

inline constexpr uint32_t OPTION_RAM_ONLY = 1;        // what isn't in memory fails
inline constexpr uint32_t OPTION_SAVE_ONLY = 2;       // only the file on the device is wanted, nothing of it in memory
inline constexpr uint32_t OPTION_AUTO_DELETE = 16;    // callers pass it; it changes nothing
inline constexpr uint32_t OPTION_PROGRESS = 32;       // Progress is kept
inline constexpr uint32_t OPTION_GET_FILE_SIZE = 64;  // FileSize is filled in
bool HasOption(uint32_t options, uint32_t flag);

// One load, shared by all who asked for the same key.
class Data {
 public:
  using Object = std::variant<std::monostate, Shared<const std::string>, Shared<engine::Texture>>;

  TYPE Type = TYPE::Bytes;
  bool IsDone = false, IsSucceed = false;
  int32_t SucceedLocation = -1;              // which source it came from; -1: the device
  std::atomic<int32_t> ConnectionCount = 1;  // who wants it
  bool IsCanceled = false;                   // the load stops where it is
  std::string Except, Error;                 // why it failed
  float Progress = 0;                        // 0..1
  Object Raw;
  int32_t FileSize = 0;
  std::string FilePath;
  Location::List Locations;
  uint32_t Options = 0;

  bool IsLoaded() const { return Raw.index() != 0; }
  // Null when nothing was loaded. Throws std::bad_variant_access when it is something else.
  Shared<const std::string> Bytes() const;
  Shared<engine::Texture> Texture() const;
  std::string Utf8() const;        // the bytes as text
  const Location* Source() const;  // that served the file; null: none of them
  std::string Url() const;         // of that one
  int32_t MemorySize() const;      // its weight in the cache
  bool HasOption(uint32_t flag) const { return WWWFile::HasOption(Options, flag); }

  void Complete(Object raw, int32_t succeedLocation, int32_t fileSize);
  void Fail(std::string except, std::string error);
};

using Cache = PoolDictionary<std::string, Shared<Data>>;

// The caller's hold on a load: Value() is its Data.
class Result : public PoolDictionaryAutoObj<std::string, Shared<Data>> {
 public:
  ~Result() override;
  bool IsNotCanceled() const { return isNotCanceled_; }
  // The callback doesn't come any more. When nobody else wants the load, it counts as failed and leaves the cache; with
  // `isValueCancel` it also stops, else it goes on to store its file. Its Data can still be read here.
  void Cancel(bool isValueCancel);

 private:
  bool isNotCanceled_ = true;
};
using OnResultCallback = std::function<void(const Shared<Result>&)>;

// The callback comes once, also after a failure; before the call returns when the file is in memory.
Shared<Result> Load(TYPE, const std::string& ramKey, const std::string& filePath, const Version&, Location::List,
                    uint32_t options, ORDER, OnResultCallback);
Shared<Result> LoadFrom_Ram(const std::string& ramKey, OnResultCallback);
Shared<Result> LoadFrom_File(TYPE, const std::string& filePath, const Version&, uint32_t options, ORDER,
                             OnResultCallback);
Shared<Result> LoadFrom_Location(TYPE, Location::List, uint32_t options, ORDER, OnResultCallback);
Shared<Result> LoadFrom_File_or_Location(TYPE, const std::string& filePath, const Version&, Location::List,
                                         uint32_t options, ORDER, OnResultCallback);
Shared<Result> LoadFrom_Ram_or_File(TYPE, const std::string& ramKey, const std::string& filePath, const Version&,
                                    uint32_t options, ORDER, OnResultCallback);
Shared<Result> LoadFrom_Ram_or_Location(TYPE, const std::string& ramKey, Location::List, uint32_t options, ORDER,
                                        OnResultCallback);
Shared<Result> LoadFrom_Ram_or_File_or_Location(TYPE, const std::string& ramKey, const std::string& filePath,
                                                const Version&, Location::List, uint32_t options, ORDER,
                                                OnResultCallback);

// A plain request with the patience that all downloads have: a silent server fails like a broken connection.
[[nodiscard]] std::shared_ptr<WebRequest> Send(WebRequest::Ask);

void Update();  // once a frame, outside of plays
int32_t GetLoadWaitCount();
void RemoveFile(const std::string& filePath, const std::string& fileVersionPath = "");

void StopTasks();  // nobody hears of the present loads any more
void Clear();      // ... and what nobody holds leaves the memory cache
void Terminate();  // ... and so does all the rest

// --- The memory cache. A new limit counts for the next cache: after RemoveRamCacheAll.
inline int32_t Capacity = 256, MemoryCapacity = 32 << 20;  // files, bytes
int32_t GetRamCacheRefCount(const std::string& key);       // -1: not there
bool RemoveRamCache(const std::string& key);
void RemoveRamCacheAll();
void RemoveUnusedRamCacheAll();

// --- For developer tools: what goes on now.
struct LoadInfo;
struct LoadWorker {
  int32_t index = 0;
  CoroutineTaskManager::STATE state = CoroutineTaskManager::Sleep;
  Shared<LoadInfo> doWork;
};
inline constexpr int32_t LoadSlotCapacity = 50;
const Shared<Cache>& RamCacheMap();  // null before the first load with a key
const std::vector<Shared<LoadWorker>>& LoadWorkers();
const std::vector<Shared<LoadInfo>>& SoloList();
const std::string& LastException();  // of the load that failed last
const std::string& LastError();

// Whether something failed for that: each error passes on the system's words.
inline bool IsDiskFull(const std::string& trouble) { return trouble.find(std::strerror(ENOSPC)) != trouble.npos; }

}  // namespace WWWFile
