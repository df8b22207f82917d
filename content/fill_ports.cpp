// What earlier folders, and the widgets, ask of the downloads.
#include "content/local_paths.h"
#include "content/managed.h"
#include "content/stored/folder_names.h"
#include "net/ports.h"
#include "ui/ports.h"
#include "widgets/ports.h"

namespace {

struct PictureLoad : TextureLoad {
  Shared<WWWFile::Result> result;
  explicit PictureLoad(Shared<WWWFile::Result> result) : result(std::move(result)) {}
  void Cancel() override { result->Cancel(false); }
  bool IsFinished() const override { return result->Value()->IsDone; }
};

Shared<TextureLoad> LoadTexture(const TexturePath& path, WidgetPorts::TextureLoaded done) {
  auto result = WWWManaged::LoadPicture(path, [done = std::move(done)](auto& loaded) {
    auto& data = *loaded->Value();
    done(data.IsSucceed ? data.Texture() : nullptr);
  });
  return std::make_shared<PictureLoad>(std::move(result));
}

void LoadText(const std::string& url, std::function<void(NetPorts::LoadedText)> done) {
  auto tell = [done = std::move(done)](const Shared<WWWFile::Result>& loaded) {
    auto& data = *loaded->Value();
    done({data.IsSucceed, data.IsSucceed ? data.Utf8() : "", data.Error});
  };
  WWWFile::LoadFrom_Location(WWWFile::TYPE::Bytes, WWWFile::Location::CreateNet(url, true), 0, WWWFile::ORDER::Foremost,
                             tell);
}

const bool isFilled = [] {
  UIPorts::SetCdnTexture = [](const Ref<RawImage>& image, const DownloadPath& path, bool autoSize) {
    WWWManaged::SetCdnTexture(image, std::make_shared<DownloadPath>(path), nullptr, {}, autoSize);
  };
  UIPorts::ToShippedFolders = [](const std::string& path) { return ChangeFolderName::Conversion(path, false); };
  UIPorts::selectSound = AssetControl::SOUND_SELECT;

  WidgetPorts::IsDownload = [](const TexturePath& path) { return !path.Url().empty() && !path.FilePath().empty(); };
  WidgetPorts::BuiltInTexture = [](const TexturePath& path) { return path.DefaultTexture(); };
  WidgetPorts::LoadTexture = LoadTexture;

  NetPorts::LoadText = LoadText;
  return true;
}();

}  // namespace
