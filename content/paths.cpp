/*
 * Turns a server address into a DownloadPath and, for one language, rewrites the address first:
 * ToLocaleImagePath passes through ConvertImageURL and ToImagePath to ToPath. None of these looks
 * at the opened flag.
 */
#include "content/paths.h"

#include "foundation/uri.h"

namespace AssetPathControl {

namespace {

bool isOpened = false;

// For records without an address. It is none of the network, so nobody tries to download it.
constexpr std::string_view nowhere = "none://unknown.invalid/unknwon/data";

}  // namespace

void Open() {
  Close();
  isOpened = true;
}
void Close() { isOpened = false; }
bool IsOpened() { return isOpened; }

Shared<DownloadPath> ToPath(WWWFile::TYPE type, const std::string& url, const std::string& folder,
                            std::string_view filename, std::string_view suffix, std::string_view ext) {
  auto address = url.empty() ? fmt::format("{}{}", nowhere, ext) : url;
  // Neither place nor version is handed over here.
  if (filename.empty()) return std::make_shared<DownloadPath>(type, address);
  // Folder, "12", no suffix and ".i.bytes" give 12.i.bytes in that folder.
  return std::make_shared<DownloadPath>(type, address, fmt::format("{}{}{}{}", folder, filename, suffix, ext),
                                        UriQuery::ExtractQueryText(address), true);
}

Shared<DownloadPath> ToLocaleImagePath(const std::string& url, std::string_view localeCode, const std::string& folder,
                                       std::string_view filename, std::string_view suffix) {
  return ToImagePath(ConvertImageURL(url, localeCode), folder, filename, suffix);
}

std::string ConvertImageURL(std::string_view imageURL, std::string_view suffix) {
  constexpr std::string_view mark =
      "png?v=";  // whatever character stands before it is replaced, in any case of letters
  auto isMark = [&](size_t at) {
    return std::ranges::equal(imageURL.substr(at, mark.size()), mark,
                              [](unsigned char a, unsigned char b) { return std::tolower(a) == b; });
  };
  std::string converted;
  for (size_t i = 0; i < imageURL.size(); ++i)
    if (imageURL[i] != '\n' && isMark(i + 1)) {
      converted += fmt::format("_{}.{}", suffix, imageURL.substr(i + 1, mark.size()));
      // Skips the six characters of the mark. For ".png?v=3" and "enUS", "_enUS.png?v=" is written
      // at the dot and the loop goes on at "3".
      i += mark.size();
    } else {
      converted += imageURL[i];
    }
  return converted;
}

}  // namespace AssetPathControl
