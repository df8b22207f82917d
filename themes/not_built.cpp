#include "app/texts/locale.h"
#include "content/managed.h"
#include "content/paths.h"
#include "net/commands/live_theme.h"
#include "net/response_code.h"
#include "themes/live_theme_assist.h"
#include "themes/live_theme_card_small_view.h"
#include "themes/live_theme_control.h"
#include "themes/live_theme_package_data_control.h"
#include "themes/live_theme_reward_view.h"

// What others ask of this folder before it is built: the rows of the tables as they are. Nobody collects them.

namespace {

Shared<LiveThemeCardDataControl::Data> FirstCard(const std::function<bool(const LiveThemeCardData&)>& fits) {
  for (auto row : Storage<int16_t, LiveThemeCardData>::Values())
    if (fits(*row)) return std::make_shared<LiveThemeCardDataControl::Data>(row);
  return nullptr;
}

}  // namespace

Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::Find(int16_t code) {
  return FirstCard([code](auto& row) { return row.code == code; });
}
Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::FindAsSoundID(int16_t sound) {
  return FirstCard([sound](auto& row) { return row.liveThemeSoundID == sound; });
}
Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::FindAsVideoID(int16_t video) {
  return FirstCard([video](auto& row) { return row.liveThemeGifID == video; });
}
static Shared<DownloadPath> PictureOf(const LiveThemeCardData& card, const std::string& url, const char* suffix) {
  return AssetPathControl::ToImageReversePath(url, AssetPathControl::PATH_FOLDER_IMAGE_LIVETHEME_CARD,
                                              std::to_string(card.code), suffix);
}
Shared<DownloadPath> LiveThemeCardDataControl::Data::LiveThemeImageSmall() const {
  return PictureOf(*model, model->liveThemeImageSmall, "_s");
}
Shared<DownloadPath> LiveThemeCardDataControl::Data::LiveThemeSignSmallImage() const {
  return PictureOf(*model, model->liveThemeSignSmall, "_sign_s");
}
Shared<DownloadPath> LiveThemeCardDataControl::Data::ArtistBgImage() const {
  return PictureOf(*model, model->artistBgImage, "_bg");
}
std::string LiveThemeCardDataControl::Data::LiveThemeName() const {
  if (!Storage<int16_t, LiveThemeData>::IsOpened()) return "";
  auto theme = Storage<int16_t, LiveThemeData>::Find(LiveThemeID());
  return theme ? LocaleControl::GetString(theme->localeName) : "";
}

LiveThemeFacts LiveThemeControl::ThemeCardItem::Facts() const {
  LiveThemeFacts facts;
  facts.isHave = isHave;
  return facts;
}
void LiveThemeControl::GetList(std::function<void(int32_t)> done) {
  LiveTheme::getList(
      [done](const Handle& reply, auto&&...) { done(reply->isSucceed() ? ResponseCode::OK : reply->code()); });
}
void LiveThemeControl::Open() {}
bool LiveThemeControl::IsOpened() { return false; }
const std::vector<Shared<LiveThemeControl::ThemeCardItem>>& LiveThemeControl::LiveThemeCards() {
  static const std::vector<Shared<ThemeCardItem>> none;
  return none;
}
const std::vector<Shared<LiveThemeControl::LiveThemeItem>>& LiveThemeControl::AllLiveThemeList() {
  static const std::vector<Shared<LiveThemeItem>> none;
  return none;
}
void LiveThemeControl::Close() {}
bool LiveThemeControl::IsLiveThemeOpen() { return false; }
bool LiveThemeControl::IsNew() { return false; }
int16_t LiveThemeControl::LeaderCode() { return -1; }
void LiveThemeControl::SetSelectedTheme(int16_t) {}
void LiveThemeAssist::Open(Shared<LiveThemeControl::ThemeCardItem>, std::function<void()> closed) { closed(); }
void LiveThemeCardSmallView::Refresh(const LiveThemeCardSmallViewParams& param) {
  if (photo) WWWManaged::SetCdnTexture(photo, param.photoPath, nullptr, {}, false);
}
COMPONENT(LiveThemeCardSmallView)
Shared<LiveThemeControl::LiveThemeItem> LiveThemeControl::FindToLiveThemeItem(int16_t) { return nullptr; }
Shared<LiveThemeControl::ThemeCardItem> LiveThemeControl::FindToThemeCardItem(int16_t) { return nullptr; }
bool LiveThemeControl::CheckLiveThemeSound(int16_t) { return false; }
bool LiveThemeControl::CheckLiveThemeLivePhoto(int16_t) { return false; }
Shared<LiveThemePackageDataControl::Data> LiveThemePackageDataControl::Find(int16_t) { return nullptr; }
void LiveThemeControl::AddLiveThemeCard(const Shared<ThemeCardItem>&, int64_t) {}
void LiveThemeControl::AddLiveThemeSound(int16_t) {}
void LiveThemeControl::AddLiveThemeVideo(int16_t) {}

void LiveThemeRewardView::SetData(int32_t, int32_t count, std::function<RewardLiveThemeItem(int32_t)> getParam) {
  std::string lines;
  for (int32_t i = 0; i < count; ++i) {
    auto item = getParam(i);
    lines += fmt::format("{}{}  {}", i ? "\n" : "", item.artistName, item.itemName);
  }
  if (names) names->text = lines;
}
COMPONENT(LiveThemeRewardView)
