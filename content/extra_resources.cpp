#include "content/extra_resources.h"

#include "content/paths.h"
#include "content/pending.h"
#include "content/ports.h"
#include "content/stored/version_index.h"
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/uri.h"

namespace {

using namespace ExtraResourceCodes;

struct State {
  bool isOpened = false;
  std::map<int16_t, Shared<ExtraResourceControl::Data>> map;
} state;

const ContentControl control{"ExtraResourceControl", &ExtraResourceControl::Open, &ExtraResourceControl::Close};

bool IsPicture(std::string_view url) { return url.find(".png?v=") != std::string_view::npos; }

}  // namespace

ExtraResourceControl::Data::Data(Shared<ExtraResourceData> model) : model_(std::move(model)) {
  using namespace AssetPathControl;
  if (Code() >= ExtraResourceCodes::VIDEO_MAIN && Code() <= VIDEO_ARENALEAGUE_LOBBY) {
    filePath_ = VIDEO_PATHS[size_t(Code())];
    ContentPorts::ReplaceUri(Code(), DownloadPath::GetFileInstalledUri(VideoDownloadPath(), false));
    AssetControl::AddDownloadPath(VideoDownloadPath());
  } else if (Code() == AUTO_SYNC) {
    filePath_ = PATH_FOLDER_AUTO_SYNC;
  } else if (IsKORRIMOContent()) {
    filePath_ = PATH_FOLDER_VIDEO + fmt::format("{}.a.mp4", Code());
  } else if (IsIcon()) {
    filePath_ = PATH_FOLDER_IMAGE_ICON;
    RegisterPicture(Url(), filePath_);
  } else {
    filePath_ = PATH_FOLDER_IMAGE_EXTRA_RESOURCE;
    if (!IsPicture(Url())) return;
    bool isKorean = NetPorts::LanguageBuiltInType() == 0;
    if (Code() == QUARV_ACCOUNT_EVENT_POPUP)
      RegisterPicture(ConvertImageURL(Url(), isKorean ? "koKR" : "enUS"), filePath_, isKorean ? "_ko" : "_en");
    else
      RegisterPicture(Url(), filePath_);
  }
}

void ExtraResourceControl::Data::RegisterPicture(const std::string& url, const std::string& folder,
                                                 std::string_view suffix) {
  downloadPath_ = AssetPathControl::ToImagePath(url, folder, std::to_string(Code()), suffix);
  AssetControl::AddDownloadPath(downloadPath_);
}

bool ExtraResourceControl::Data::IsIcon() const { return Code() >= ICON_START && Code() < ICON_END; }

bool ExtraResourceControl::Data::IsKORRIMOContent() const {
  return Code() >= VIDEO_AR_VIDEO_DATA_START && Code() <= VIDEO_AR_VIDEO_DATA_END;
}

const Shared<DownloadPath>& ExtraResourceControl::Data::DownloadPath() {
  if (!downloadPath_ && IsValid())
    downloadPath_ = std::make_shared<::DownloadPath>(WWWFile::TYPE::Texture, Url(), filePath_,
                                                     UriQuery::ExtractQueryText(Url()), true);
  return downloadPath_;
}

const Shared<DownloadPath>& ExtraResourceControl::Data::VideoDownloadPath() {
  if (!videoDownloadPath_)
    videoDownloadPath_ = std::make_shared<::DownloadPath>(
        WWWFile::TYPE::Video, Url(), AssetPathControl::PATH_FOLDER_VIDEO + fmt::format("{}.a.webm", Code()),
        UriQuery::ExtractQueryText(Url()), true);
  return videoDownloadPath_;
}

void ExtraResourceControl::Open() {
  Close();
  state.isOpened = true;
  for (auto record : Storage<int16_t, ExtraResourceData>::Values())
    state.map[record->code] = std::make_shared<Data>(record);
}

void ExtraResourceControl::Close() { state = {}; }
bool ExtraResourceControl::IsOpened() { return state.isOpened; }

Shared<ExtraResourceControl::Data> ExtraResourceControl::Find(int16_t code) {
  auto found = state.map.find(code);
  return found == state.map.end() ? nullptr : found->second;
}

Shared<DownloadPath> ExtraResourceControl::FindPath(int16_t code) {
  auto data = Find(code);
  return data ? data->DownloadPath() : nullptr;
}

std::vector<Shared<DownloadPath>> ExtraResourceControl::GetKORRIMOAllFiles() {
  std::vector<Shared<DownloadPath>> files;
  for (auto& [code, data] : state.map)
    if (data->IsKORRIMOContent()) files.push_back(data->DownloadPath());
  return files;
}

bool ExtraResourceControl::IsExistKORRIMOAllFiles() {
  return std::ranges::all_of(GetKORRIMOAllFiles(), [](auto& file) { return WWWFile::DownloadPathExists(file); });
}
