/*
 * Builds the manual from the help table: a row becomes a topic with one list of pictures for
 * Korean and one for English, and groups are gathered in the order in which they first appear.
 * Open and Close are handed to a ContentControl under this class's name. What Open builds stays in
 * one file-wide state that the lookups read, until Close empties it.
 */
#include "settings/guide_control.h"

#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "settings/guide_assist.h"
#include "themes/live_theme_control.h"

namespace {

using Data = GuideControl::Data;
using Items = GuideControl::Items;

struct State {
  GuideControl::List all;  // in the table's order
  std::vector<int16_t> groups;
} state;

const ContentControl control{"GuideControl", &GuideControl::Open, &GuideControl::Close};

struct Contents {  // as the table has them
  std::string image;
  int64_t description = 0;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Contents>({
        {"image",       &Contents::image      },
        {"description", &Contents::description}
    });
    return list;
  }
};

Items Read(const std::string& text, int16_t code, std::string_view language) {
  Items items;
  for (auto& each : fromText<std::vector<Contents>>(text)) {
    // The size is taken before the push, so a topic's first Korean picture ends in "_0_kr" and its
    // second in "_1_kr".
    auto ending = fmt::format("_{}_{}", items.size(), language);
    items.push_back({AssetPathControl::ToImagePath(each.image, AssetPathControl::PATH_FOLDER_IMAGE_GUIDE,
                                                   std::to_string(code), ending),
                     int32_t(each.description)});
  }
  return items;
}

}  // namespace

// Both lists are read through model_, which is declared before them and so is initialised first;
// the parameter has been moved from by then.
Data::Data(Shared<HelpData> model)
    : model_(std::move(model)),
      korean_(Read(model_->contentsKR, Code(), "kr")),
      english_(Read(model_->contentsUS, Code(), "us")) {
  // With three Korean and five English entries the last two English ones are dropped. A shorter
  // English list stays short.
  if (english_.size() > korean_.size()) english_.resize(korean_.size());
  // Only the pictures of the language in use while the topic is built are handed over for
  // download.
  for (auto& item : ContentsList()) AssetControl::AddDownloadPath(item.image);
}

std::string Data::GroupName() const { return T(model_->groupName); }
std::string Data::TabTitle() const { return T(model_->tabTitle); }
std::string Data::ContentTitle() const { return T(model_->contentTitle); }
const Items& Data::ContentsList() const {
  return LocaleControl::LanguageBuiltInType() == Language::koKR ? korean_ : english_;
}

void GuideControl::Open() {
  Close();
  // The try is the loop's whole body, so a row whose contents can't be read is logged and skipped
  // while the rest still load. It throws before either push, so it leaves no topic and no group
  // behind.
  for (auto row : Storage<int16_t, HelpData>::Values()) try {
      bool isLiveTheme = row->code == int16_t(GuideAssist::GuideType::LiveTheme);
      // Skipping comes before the group is noted, so a group with no other topic doesn't appear in
      // the menu.
      if (isLiveTheme && !LiveThemeControl::IsLiveThemeOpen()) continue;
      state.all.push_back(std::make_shared<Data>(row));
      if (!std::ranges::count(state.groups, row->group)) state.groups.push_back(row->group);
    } catch (const JsonError& error) {
      DebugX::LogWarning("HelpData {0} has no contents: {1}", row->code, error);
    }
}
void GuideControl::Close() { state = {}; }

Shared<Data> GuideControl::Find(int16_t code) {
  auto found = std::ranges::find(state.all, code, [](auto& topic) { return topic->Code(); });
  return found == state.all.end() ? nullptr : *found;
}
const GuideControl::List& GuideControl::All() { return state.all; }
const std::vector<int16_t>& GuideControl::MenuList() { return state.groups; }

GuideControl::List GuideControl::Topics(int16_t group) {
  List topics;
  std::ranges::copy_if(state.all, std::back_inserter(topics), [=](auto& topic) { return topic->Group() == group; });
  // Topics with the same Index keep the table's order. An unknown group gives an empty list.
  std::ranges::stable_sort(topics, {}, [](auto& topic) { return topic->Index(); });
  return topics;
}
