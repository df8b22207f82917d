/*
 * Builds the explanations from their table and keeps them in a map by code from Open until Close.
 * Each has two lists of pictures, left and right, with the page as the index. The number of
 * descriptions decides how many pages there are, so the lists may be shorter or have gaps.
 */
#include "settings/popup_help_control.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "data/ports.h"
#include "foundation/log.h"

namespace {

using Data = PopupHelpControl::Data;

struct State {
  std::map<int16_t, Shared<Data>> map;
} state;

const ContentControl control{"PopupHelpControl", &PopupHelpControl::Open, &PopupHelpControl::Close};

std::vector<Shared<DownloadPath>> PathsOf(int16_t help, std::string_view field, const std::vector<int16_t>& codes) {
  std::vector<Shared<DownloadPath>> paths;
  for (auto code : codes) {
    // A null is stored rather than skipped, which keeps later pictures on their pages: for the
    // codes 7, 0, 9 the last one stays at page 2. A code without a resource leaves a null as well,
    // but is logged.
    paths.push_back(code == 0 ? nullptr : ExtraResourceControl::FindPath(code));
    if (code != 0 && !paths.back())
      DebugX::LogWarning("PopupHelpData {0}: {1} names the resource {2}, which isn't there", help, field, code);
  }
  return paths;
}

}  // namespace

Data::Data(Shared<PopupHelpData> model)
    : model_(std::move(model)),
      left_(PathsOf(model_->code, "Image1", model_->Image1)),
      right_(PathsOf(model_->code, "Image2", model_->Image2)) {}

std::string Data::Title() const { return LocaleControl::GetString(model_->titleLocale); }

std::string Data::GetDescription(size_t page) const {
  return page < model_->description.size() ? LocaleControl::GetString(model_->description[page]) : "";
}

std::vector<Shared<DownloadPath>> Data::GetImages(size_t page) const {
  std::vector<Shared<DownloadPath>> images;
  // The left picture comes before the right one. A null, or a page beyond the end of a list, adds
  // nothing.
  for (auto* side : {&left_, &right_})
    if (page < side->size() && (*side)[page]) images.push_back((*side)[page]);
  return images;
}

std::vector<Shared<DownloadPath>> Data::AllImages() const {
  std::vector<Shared<DownloadPath>> images;
  // Goes by pages, so pictures beyond the last description are left out.
  for (size_t page = 0; page < MaxCount(); ++page) std::ranges::copy(GetImages(page), std::back_inserter(images));
  return images;
}

void PopupHelpControl::Open() {
  Close();
  // Of two rows with the same code the later one replaces the earlier.
  for (auto row : Storage<int16_t, PopupHelpData>::Values()) state.map[row->code] = std::make_shared<Data>(row);
}
void PopupHelpControl::Close() { state = {}; }

// The result is shared, so a popup that holds it can go on using it after Close.
Shared<Data> PopupHelpControl::Find(int16_t code) {
  auto found = state.map.find(code);
  return found == state.map.end() ? nullptr : found->second;
}
