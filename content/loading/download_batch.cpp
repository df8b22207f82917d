#include "content/loading/download_batch.h"

#include "foundation/log.h"

void DownloadBatch::Add(WWWFile::TYPE type, const DownloadPath& path, WWWFile::Location::List locations) {
  auto tell = [failure = failure_, url = path.Url()](const Shared<WWWFile::Result>& result) {
    auto& data = *result->Value();
    if (data.IsSucceed) return;
    DebugX::LogWarning("DOWNLOAD_FAILED:{0}, ERR:{1}, URL:{2}, FILE:{3}", data.Except, data.Error, url, data.FilePath);
    *failure = data.Error.empty() ? "unknown" : data.Error;
  };
  constexpr auto options = WWWFile::OPTION_SAVE_ONLY | WWWFile::OPTION_AUTO_DELETE | WWWFile::OPTION_PROGRESS;
  waiting_->Add(WWWFile::LoadFrom_File_or_Location(type, path.FilePath(), path.Version(), std::move(locations), options,
                                                   WWWFile::ORDER::Default, tell));
}
