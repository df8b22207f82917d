/*
 * Carries one load through to its callback: RunLoad runs a Loader, which tries the file on the
 * device and then the locations in order, until one serves or a write fails. What the network
 * gives is decoded unless only the file is wanted, and reaches its place on the device through the
 * ".bak". A failed source leaves its text for Finish, while a cancel travels as the exception
 * Canceled and skips Finish. All loads share filesInWork and the last error texts without a lock,
 * so only the lambdas handed to OnWorker leave the main thread, and they capture copies.
 */
#include "content/loading/www_load.h"

#include <fstream>

#include "foundation/log.h"
#include "foundation/storage.h"
#include "foundation/task_util.h"
#include "foundation/uri.h"

namespace WWWFile {
namespace {

// Also the largest block that ReverseFile holds, two at a time.
constexpr size_t smallFile = 256 << 10;  // bytes; what is larger would hold up the frame

std::set<std::string> filesInWork;
std::string lastException, lastError;

// Such files lie on the device with their bytes in reverse order but come from the network in
// plain order: Store turns them round, and Decode turns back only what it read from the device.
bool IsReversed(TYPE type) { return type == TYPE::ReverseVideo || type == TYPE::ReverseTexture; }

void Say(std::string_view pattern, const std::string& url, const std::string& path, const std::string& error) {
  auto orNull = [](const std::string& text) { return text.empty() ? "null" : text; };
  DebugX::LogWarning(pattern, orNull(url), orNull(path), orNull(error));
}

// The code of one storage operation.
template <class Operation>
int32_t CodeOf(Operation operation) {
  int32_t code = IO::Storage::OK;
  // The operation must report before it returns, since the callback writes to a local variable.
  operation([&code](int result) { code = result; });
  return code;
}

void ReverseFile(const std::string& path) {
  std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
  // Throws at once if the file didn't open; later errors throw too and end in the catch of Store.
  file.exceptions(std::ios::failbit | std::ios::badbit);
  int64_t begin = 0, end = int64_t(std::filesystem::file_size(path));
  std::string head, tail;
  // With 600 KiB, blocks of 256 KiB change places, then 44 KiB of the remaining 88. With 5 bytes,
  // 2 and 2 change and the middle one stays.
  while (end - begin > 1) {  // the outermost blocks change places
    auto size = std::min<int64_t>(smallFile, (end - begin) / 2);
    auto read = [&](std::string& block, int64_t at) {
      block.resize(size_t(size));
      file.seekg(at).read(block.data(), size);
      std::ranges::reverse(block);
    };
    // Both blocks are read before either is written, because each goes to the other's place. The
    // seeks are also what lets a stream change between reading and writing.
    read(head, begin);
    read(tail, end - size);
    file.seekp(begin).write(tail.data(), size);
    file.seekp(end - size).write(head.data(), size);
    begin += size;
    end -= size;
  }
  // Closed by hand because the destructor would swallow an error of the last flush.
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
  // When the old file can't be deleted, it stays and the move isn't tried.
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
  static bool IsFree(const std::string& path) { return !filesInWork.contains(path); }
  explicit FileInWork(std::string path) : path_(std::move(path)) { filesInWork.insert(path_); }
  // A copy would free the path as soon as the first of the two is destroyed.
  FileInWork(const FileInWork&) = delete;
  ~FileInWork() { filesInWork.erase(path_); }

 private:
  const std::string path_;
};

struct Canceled {};  // nobody wants the load any more

struct Pause : TaskWait {  // until the next frame
  const Data& data;
  explicit Pause(const Data& data) : TaskWait(nextFrame()), data(data) {}
  // The flag is looked at after the wait, so a cancel during the frame stops the load before its
  // next step.
  void await_resume() const {
    if (data.IsCanceled) throw Canceled();
  }
};

class Loader {
 public:
  explicit Loader(Shared<LoadInfo> info) : info_(std::move(info)) {}
  Task Run();

 private:
  // Must stay the first member: the references and isSaveOnly_ below are initialized from it, and
  // it keeps alive what they refer to.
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
      // No co_await stands between the last check and this line, so no other load can take the
      // path in between.
      inWork.emplace(filePath_);
      co_await FromFile();
    }
    if (!isSucceed_) co_await FromLocations();
  } catch (Canceled) {
    // A handler can't contain co_await, so the flag carries the cancel down to where the request
    // is awaited.
    isCanceled = true;
  } catch (const std::exception& e) {
    // An exception ends the whole load; the locations that are left aren't tried, but the caller
    // still hears of it.
    Except(e.what(), "");
    isSucceed_ = false;
  }
  if (!isCanceled) {
    // Freed before Finish, so that a load which the callback starts for the same path finds it
    // free.
    inWork.reset();
    Finish();
  } else if (request_) {  // it may still be writing
    request_->abort();
    // inWork is still held here, so the next load of this path can't begin its ".bak" while the
    // old request writes. Without inWork there is no path, and nothing to remove.
    co_await finished(request_);
    if (inWork) RemoveBak();
  }
}

Task Loader::FromFile() {
  if (!FileExists(filePath_, info_->version)) {
    RemoveFile(filePath_);
    co_return;
  }
  // It is enough that the file is there; object_ stays empty.
  if (isSaveOnly_) {
    isSucceed_ = true;
    co_return;
  }
  auto url = MakeFileUri::Rebuild(filePath_, true);
  // The device is read by the same kind of request as the network, so Decode serves both. If this
  // fails, Run goes on to the locations.
  co_await Fetch({.url = url});
  if (!IsFetched(url)) co_return;
  co_await Decode(true);
  isSucceed_ = object_.index() != 0;
  if (!isSucceed_) DebugX::LogWarning("WWWFILE_FAILED_FROM_FILE:{0}", url);
}

Task Loader::FromLocations() {
  for (auto& location : data_.Locations) {
    // Starts from -1, so the first location is 0; a file from the device leaves -1, which Finish
    // passes on.
    ++location_;
    co_await FromLocation(location);
    if (isSucceed_ && IsStored(location)) co_await Store();
    if (isSucceed_ || isWriteFailed_) co_return;
  }
}

Task Loader::FromLocation(const Location& location) {
  if (info_->version && !location.isLastVersion) {
    co_await Fetch({.url = location.url + ".ver"});
    // The body must equal the version exactly. A location with another version is passed over
    // without an error text.
    if (request_->failure() != WebRequest::None || request_->body() != *info_->version) co_return;
  }

  // What is only to be stored goes to the device as it arrives.
  WebRequest::Ask ask{.url = location.url};
  if (isSaveOnly_ && IsStored(location)) {
    // An empty ".bak" is written first, so a device that refuses it ends the load before the
    // download begins.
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
    // Stays below 1 while the request runs: half of it gives 0.495. Each request starts anew, the
    // one for ".ver" too.
    if (data_.HasOption(OPTION_PROGRESS)) data_.Progress = float(request_->progress() * 0.99);
    co_await Pause(data_);
  }
}

bool Loader::IsFetched(const std::string& url) {
  // 204 / 100 is 2 and passes; 404 / 100 is 4 and fails with "status 404", though the request
  // itself had no failure.
  bool isAnswer = request_->status() == 0 || request_->status() / 100 == 2;  // 0: a file
  if (request_->failure() == WebRequest::None && isAnswer) return true;
  Error(request_->failure() == WebRequest::None ? fmt::format("status {}", request_->status()) : request_->error(),
        url);
  return false;
}

Task Loader::Decode(bool isFromDevice) {
  auto decode = [request = request_, type = data_.Type, isFromDevice]() -> Data::Object {
    // These types give no object, so such a load succeeds only with OPTION_SAVE_ONLY.
    if (type == TYPE::Video || type == TYPE::Ignore) return {};
    // A copy, because Store still needs the body in its first order.
    std::string bytes = request->body();
    if (isFromDevice && IsReversed(type)) std::ranges::reverse(bytes);
    if (!IsPicture(type)) return std::make_shared<const std::string>(std::move(bytes));
    auto texture = Texture::decode(std::as_bytes(std::span(bytes)));
    return texture ? Data::Object(texture) : Data::Object();
  };
  // Pictures go to a worker whatever their size.
  if (!IsPicture(data_.Type) && request_->body().size() <= smallFile) {
    object_ = decode();
    co_return;
  }
  object_ = co_await OnWorker(decode);
  // OnWorker isn't a Pause, so a cancel during the decoding has to be noticed here.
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
  // Remains when store throws.
  int32_t code = IO::Storage::ERROR_UNKNOWN;
  try {
    // Counts what was received, which also holds for a download that went straight to the ".bak".
    if (request_->received() <= int64_t(smallFile))
      code = store();
    else
      code = co_await OnWorker(store);
  } catch (const std::exception& e) {
    DebugX::LogWarning("WWWFILE_FAILED_WRITE(REVERSE):{0}, DEST:{1}", e, filePath_);
  }
  // The version is noted only after the move has succeeded, so it doesn't describe a file that
  // never reached its place.
  if (code < 0)
    WriteFailed(code, data_.Locations[size_t(location_)].url);
  else if (info_->version)
    UpdateVersionInfo(MakeVersionPath(filePath_), info_->version);
  // Lets a cancel that came during the storing take effect before the callback.
  co_await Pause(data_);
}

// Whoever wanted the content has it all the same.
void Loader::WriteFailed(int32_t code, const std::string& url) {
  Except(std::to_string(code), url);
  isWriteFailed_ = true;
  // Otherwise isSucceed_ stays true and Finish completes the load, although isWriteFailed_ ends
  // the search.
  if (isSaveOnly_) isSucceed_ = false;
}

void Loader::Except(const std::string& except, const std::string& url) {
  Say("WWWFILE_EXCEPT_LOCATION:{0}, PATH:{1}, ERROR:{2}", url, filePath_, except);
  lastException = except_ = except;
  lastError = error_ = except;
}
void Loader::Error(const std::string& error, const std::string& url) {
  Say("WWWFILE_ERROR_LOCATION:{0}, PATH:{1}, ERROR:{2}", url, filePath_, error);
  // except_ keeps the text of an earlier exception; error_ holds the latest trouble.
  lastError = error_ = error;
}

void Loader::Finish() {
  if (isSucceed_) {
    // Finish runs outside the try of Run, so the file system is asked by the calls that don't
    // throw.
    std::error_code none;
    bool isSizeWanted = data_.HasOption(OPTION_GET_FILE_SIZE) && std::filesystem::exists(filePath_, none);
    auto size = isSizeWanted ? std::filesystem::file_size(filePath_, none) : 0;
    data_.Complete(std::move(object_), location_, int32_t(size));
  } else {
    data_.Fail(except_, error_);
  }
  // The weight is known only once Complete or Fail has settled the content.
  if (EntryOf(info_->ramKey, info_->data)) RamCacheMap()->ModifyWeight(info_->ramKey, data_.MemorySize());
  if (info_->callback && info_->ret->IsNotCanceled()) info_->callback(info_->ret);
}

}  // namespace

std::shared_ptr<WebRequest> Send(WebRequest::Ask ask) {
  // These two replace whatever the caller set.
  ask.connectTimeout = 30;
  ask.silence = 60;
  return WebRequest::send(std::move(ask));
}

Task RunLoad(Shared<LoadInfo> info) {
  // The Loader lives in this coroutine's frame and so outlasts the tasks that use it.
  Loader loader(std::move(info));
  co_await loader.Run();
}

const std::string& LastException() { return lastException; }
const std::string& LastError() { return lastError; }

}  // namespace WWWFile
