#include "content/loading/custom_assets.h"

#include <fstream>

#include "content/loading/www_file.h"
#include "content/stored/safe_file.h"
#include "foundation/format.h"

namespace fs = std::filesystem;

namespace CustomAssetControl {

namespace {

struct Answer {
  bool isOk;
  std::string text{};
  bool isCanceled = false;  // nobody is told
};
const Answer canceled{.isOk = false, .isCanceled = true};
using Done = std::function<void(Answer)>;

Task OnDownload(Signal signal, std::string url, Done done) {
  if (CancellableSignal::IsCanceled(signal)) co_return done(canceled);
  auto request = WWWFile::Send({.url = url});
  co_await finished(request);
  if (CancellableSignal::IsCanceled(signal)) co_return done(canceled);
  if (request->failure() == WebRequest::None)
    done({true, request->body()});
  else
    done({false, Text::Format("URL:{0}, ERROR:{1}", url, request->error())});
}

void WriteWhole(const fs::path& path, const std::string& text) {
  std::ofstream file(path, std::ios::binary);
  file << text;
  file.close();
  if (!file) throw std::runtime_error("it can't be written");
}

// The text lies whole in the ".bak" file before the old one goes.
Task OnWrite(Signal signal, std::string filePath, std::string rawText, Done done) {
  fs::path file = filePath, back = filePath + ".bak";
  struct Step {
    std::string_view failure;
    std::function<void()> act;
  } steps[] = {
      {"CREATE_DIRECTORY_FAILED:FILE:{0}, DIRECTORY:{3}, EXCEPT:{2}",
       [&] { fs::create_directories(file.parent_path()); }                                              },
      {"REMOVE_BACK_FAILED:FILE:{0}, BACK:{1}, EXCEPT:{2}",           [&] { fs::remove(back); }         },
      {"WRITE_BACK_FAILED:FILE:{0}, BACK:{1}, EXCEPT:{2}",            [&] { WriteWhole(back, rawText); }},
      {"REMOVE_OLD_FILE_FAILED:FILE:{0}, BACK:{1}, EXCEPT:{2}",       [&] { fs::remove(file); }         },
      {"MOVE_BACK_TO_FILE_FAILED:FILE:{0}, BACK:{1}, EXCEPT:{2}",     [&] { fs::rename(back, file); }   },
  };
  for (auto& step : steps) {
    if (CancellableSignal::IsCanceled(signal)) co_return done(canceled);
    std::string error;
    try {
      step.act();
    } catch (const std::exception& e) {
      error = Text::Format(step.failure, filePath, back.string(), e.what(), file.parent_path().string());
    }
    if (!error.empty()) co_return done({false, error});
    co_await nextFrame();
  }
  done(CancellableSignal::IsCanceled(signal) ? canceled : Answer{true});
}

answered<Answer> Downloaded(const Signal& signal, const std::string& url) {
  return answered<Answer>([=](auto done) { CoroutineTaskManager::AddTask(OnDownload(signal, url, done)); });
}
answered<Answer> Written(const Signal& signal, const std::string& path, const std::string& text) {
  return answered<Answer>([=](auto done) { CoroutineTaskManager::AddTask(OnWrite(signal, path, text, done)); });
}

Task OnCheckVersion(Signal signal, std::string verUrl, std::string verFilePath, std::string dataFilePath,
                    Callback<CHECK_VERSION_RESULT> callback) {
  using enum CHECK_VERSION_RESULT;
  auto version = co_await Downloaded(signal, verUrl);
  if (version.isCanceled) co_return;
  if (!version.isOk) co_return callback(Except, version.text);
  std::string known;
  bool isSaved = TryReadFile(verFilePath, known) && known == version.text && fs::exists(dataFilePath);
  callback(isSaved ? Saved : New, version.text);
}

Task OnUpdate(Signal signal, std::string verUrl, std::string verFilePath, std::string dataUrl, std::string dataFilePath,
              std::optional<std::string> newVersion, Callback<UPDATE_RESULT> callback) {
  using enum UPDATE_RESULT;
  auto data = co_await Downloaded(signal, dataUrl);
  if (data.isCanceled) co_return;
  if (!data.isOk) co_return callback(Except, data.text);
  if (!newVersion) {
    auto version = co_await Downloaded(signal, verUrl);
    if (version.isCanceled) co_return;
    if (!version.isOk) co_return callback(Except, version.text);
    newVersion = version.text;
  }
  auto written = co_await Written(signal, dataFilePath, data.text);
  if (written.isOk) written = co_await Written(signal, verFilePath, *newVersion);
  if (written.isCanceled) co_return;
  written.isOk ? callback(Ok, data.text) : callback(Except, written.text);
}

template <class R>
Done Telling(Callback<R> callback) {
  return [callback = std::move(callback)](const Answer& answer) {
    if (!answer.isCanceled) callback(answer.isOk ? R::Ok : R::Except, answer.text);
  };
}

}  // namespace

void Download(Signal signal, const std::string& url, Callback<DOWNLOAD_RESULT> callback) {
  CoroutineTaskManager::AddTask(OnDownload(std::move(signal), url, Telling(std::move(callback))));
}

bool TryReadFile(const std::string& filePath, std::string& rawText) {
  rawText.clear();
  if (!fs::exists(filePath)) return false;
  try {
    rawText = FileControl::ReadAllText(filePath);
    return true;
  } catch (const std::exception& e) {
    rawText = e.what();
    return false;
  }
}

void Write(Signal signal, const std::string& filePath, const std::string& rawText, Callback<WRITE_RESULT> callback) {
  CoroutineTaskManager::AddTask(OnWrite(std::move(signal), filePath, rawText, Telling(std::move(callback))));
}

void CheckVersion(Signal signal, const std::string& verUrl, const std::string& verFilePath,
                  const std::string& dataFilePath, Callback<CHECK_VERSION_RESULT> callback) {
  CoroutineTaskManager::AddTask(
      OnCheckVersion(std::move(signal), verUrl, verFilePath, dataFilePath, std::move(callback)));
}

void Update(Signal signal, const std::string& verUrl, const std::string& verFilePath, const std::string& dataUrl,
            const std::string& dataFilePath, std::optional<std::string> newVersion, Callback<UPDATE_RESULT> callback) {
  CoroutineTaskManager::AddTask(OnUpdate(std::move(signal), verUrl, verFilePath, dataUrl, dataFilePath,
                                         std::move(newVersion), std::move(callback)));
}

}  // namespace CustomAssetControl
