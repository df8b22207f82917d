#pragma once
#include "foundation/signal.h"
#include "foundation/task_manager.h"

// Text files outside the list of assets, with a version beside them. A cancelled signal ends each quietly.
namespace CustomAssetControl {

using Signal = std::shared_ptr<CancellableSignal>;
template <class R>
using Callback = std::function<void(R, std::string text)>;  // the text, or why it failed

enum class DOWNLOAD_RESULT : int32_t { Ok, Except };
void Download(Signal, const std::string& url, Callback<DOWNLOAD_RESULT>);

bool TryReadFile(const std::string& filePath, std::string& rawText);  // false: why, unless the file is missing

enum class WRITE_RESULT : int32_t { Ok, Except };
void Write(Signal, const std::string& filePath, const std::string& rawText, Callback<WRITE_RESULT>);

enum class CHECK_VERSION_RESULT : int32_t { Saved, New, Except };
void CheckVersion(Signal, const std::string& verUrl, const std::string& verFilePath, const std::string& dataFilePath,
                  Callback<CHECK_VERSION_RESULT>);

enum class UPDATE_RESULT : int32_t { Ok, Except };
void Update(Signal, const std::string& verUrl, const std::string& verFilePath, const std::string& dataUrl,
            const std::string& dataFilePath, std::optional<std::string> newVersion, Callback<UPDATE_RESULT>);

}  // namespace CustomAssetControl
