/*
 * Makes one row object for each AR record when the master tables open, then answers from those
 * rows which files are needed, which are missing and what a picture shows. Two maps link a texture
 * to a row code, and AddTrackedImage fills both. CheckDownLoad clears out old files and hands the
 * missing ones to InstallARContentAssist. Before Open has run there are no rows, so lookups give
 * null and the file lists are empty.
 */
#include "ar/ar_control.h"

#include "app/texts/locale.h"
#include "ar/install_ar_content_assist.h"
#include "content/paths.h"
#include "content/stored/housekeeping.h"
#include "content/stored/version_index.h"
#include "data/ports.h"
#include "wallet/rewards/provide_control.h"

using namespace AssetPathControl;

namespace {

// By the pictures themselves, not by their addresses: those are used again.
using Codes = std::map<std::weak_ptr<const Texture>, int16_t, std::owner_less<>>;

// A caller that holds a row across Open keeps a live object, but GetARData then returns a newly
// made one for the same code.
std::vector<Shared<ARControl::Data>> rows;
// The weak keys keep no texture alive. owner_less compares the shared ownership, which stays the
// same after a texture dies, so the order of the map holds even with expired keys in it.
Codes trackedImageHashMap, imageNameDic;  // since the start of the game, and since the last opening

const ContentControl control{"ARControl", &ARControl::Open, &ARControl::Reset};

// Empty weak pointers count as equal, so an entry added for a null picture would match here; the
// test of picture keeps null at -1.
int32_t CodeOf(const Codes& codes, const Shared<Texture>& picture) {
  auto found = codes.find(std::weak_ptr<const Texture>(picture));
  return picture && found != codes.end() ? found->second : -1;
}

std::vector<Shared<DownloadPath>> PathsOf(const std::vector<ARControl::ResponseData>& files) {
  std::vector<Shared<DownloadPath>> paths;
  for (auto& file : files) paths.push_back(file.downloadPath);
  return paths;
}

bool AreThere(const std::vector<ARControl::ResponseData>& files) {
  // An empty list counts as complete: with no rows, or no row with a video, the answer is true.
  return std::ranges::all_of(files, [](auto& file) { return WWWFile::DownloadPathExists(file.downloadPath); });
}

}  // namespace

// --- Rows

const Shared<DownloadPath>& ARControl::Data::ARImagePath() {
  if (!arImagePath_) arImagePath_ = ToImagePath(model->ARTrackedImage, PATH_FOLDER_AR_IMAGE, std::to_string(Code()));
  return arImagePath_;
}
const Shared<DownloadPath>& ARControl::Data::ARVideoPath() {
  if (!arVideoPath_) arVideoPath_ = ToVideoPath(model->ARVideo, PATH_FOLDER_AR_VIDEO, std::to_string(Code()));
  return arVideoPath_;
}

void ARControl::Open() {
  rows.clear();
  // trackedImageHashMap is not cleared, so GetTrackedImageCode still knows a picture from before
  // this opening, while GetDataForImage gives null until it is added again.
  imageNameDic.clear();
  for (auto row : Storage<int16_t, ARData>::Values()) rows.push_back(std::make_shared<Data>(row));
}

Shared<ARControl::Data> ARControl::GetARData(int16_t code) {
  auto found = std::ranges::find(rows, code, [](auto& row) { return row->Code(); });
  return found == rows.end() ? nullptr : *found;
}

// --- Files

std::vector<ARControl::ResponseData> ARControl::GetAllImageData() {
  std::vector<ResponseData> files;
  for (auto& row : rows) files.push_back({row->Code(), Type::IMAGE, row->ARImagePath()});
  return files;
}

std::vector<ARControl::ResponseData> ARControl::GetAllVideoData() {
  std::vector<ResponseData> files;
  // ARVideoPath builds a path even from an empty name, so rows without a video have to be left out
  // here.
  for (auto& row : rows)
    if (row->IsHaveVideoPath()) files.push_back({row->Code(), Type::VIDEO, row->ARVideoPath()});
  return files;
}

bool ARControl::ARTrackedImageDownloaded() { return AreThere(GetAllImageData()); }
bool ARControl::ARVideoFileDownloaded() { return AreThere(GetAllVideoData()); }

// Goes row by row, the picture before the video, whereas CheckDownLoad lists all videos before the
// pictures.
std::vector<Shared<DownloadPath>> ARControl::GetNeedDownPath() {
  std::vector<Shared<DownloadPath>> needed;
  auto need = [&](auto& path) {
    if (!WWWFile::DownloadPathExists(path)) needed.push_back(path);
  };
  for (auto& row : rows) {
    need(row->ARImagePath());
    if (row->IsHaveVideoPath()) need(row->ARVideoPath());
  }
  return needed;
}

void ARControl::RemoveUnusedDownloadFiles(const std::string& dirPath, const std::vector<Shared<DownloadPath>>& used,
                                          std::string_view extension) {
  std::vector<std::string> kept;
  // Only the bare name is kept, "12.mp4" of "some/folder/12.mp4", so dirPath must be the folder
  // that these paths lie in.
  for (auto& path : used) kept.push_back(std::filesystem::path(path->FilePath()).filename().string());
  AssetControl::DeleteFileExclusive(dirPath, kept, extension);
}

void ARControl::CheckDownLoad(std::function<void(bool)> callback) {
  auto videos = PathsOf(GetAllVideoData()), pictures = PathsOf(GetAllImageData());
  RemoveUnusedDownloadFiles(PATH_FOLDER_AR_VIDEO, videos, ".mp4");
  RemoveUnusedDownloadFiles(PATH_FOLDER_AR_IMAGE, pictures, ".bytes");
  // Even when nothing is missing the empty list goes on to Open, because that flow is what calls
  // the callback.
  std::vector<Shared<DownloadPath>> missing;
  for (auto* paths : {&videos, &pictures})
    std::ranges::copy_if(*paths, std::back_inserter(missing),
                         [](auto& path) { return !WWWFile::DownloadPathExists(path); });
  InstallARContentAssist::Open(false, missing, std::move(callback));
}

// --- Pictures

void ARControl::AddTrackedImage(const Shared<Texture>& picture, int16_t code) {
  for (auto* codes : {&trackedImageHashMap, &imageNameDic}) {
    std::erase_if(*codes, [](auto& entry) { return entry.first.expired(); });
    // try_emplace leaves an existing entry alone: a picture added with 5 and then with 8 stays at
    // 5. If Open ran in between, imageNameDic takes the 8 while trackedImageHashMap keeps the 5.
    codes->try_emplace(picture, code);
  }
}
int32_t ARControl::GetTrackedImageCode(const Shared<Texture>& picture) { return CodeOf(trackedImageHashMap, picture); }
Shared<ARControl::Data> ARControl::GetDataForImage(const Shared<Texture>& picture) {
  // Codes go in as int16_t, so the cast loses nothing, and the -1 for an unknown picture stays -1.
  return GetARData(int16_t(CodeOf(imageNameDic, picture)));
}

// --- Rewards

void ARControl::OpenRewardPopup(const std::vector<RecentProvide>& recentProvides, RewardClosed callback) {
  ProvideControl::Clear();
  auto rewards = ProvideControl::CreateList(recentProvides);
  ProvideControl::AddRewards(rewards, "");
  // Holds its own copies of the list and the callback, since it runs after this function may have
  // returned. An empty callback is allowed.
  auto closed = [rewards, callback](bool use) {
    if (callback) callback(use, rewards);
  };
  ProvideControl::Open({.icon = T(30121001), .title = T(30122001), .message = T(15), .btnOkText = T(30124001)}, closed,
                       "");
}
