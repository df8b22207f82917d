#include "lobby/news/news_control.h"

#include "app/link_parts.h"
#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "leagues/weekly/league_control.h"
#include "lobby/news/extra_news_control.h"
#include "lobby/news/rules/display_list.h"
#include "net/commands/promotion.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "ui/readable_color.h"

namespace {

using Bus = BroadcastTunnel<std::string, NoArgs>;

struct State {
  bool isOpened = false;
  NewsControl::List all;
  NewsControl::List displayed, lobby, banners;
} state;

const ContentControl control{"NewsControl", &NewsControl::Open, &NewsControl::Close};
const ConfiguredSetting turn{"NewsControl.RefreshTime", &NewsControl::RefreshTime},
    icon{"NewsControl.LobbyEventIcon", &NewsControl::LobbyEventIcon};

// Who links an account gets a gift, and its news until he has taken it.
const Action askAnew = [] { NewsControl::LastTime = DateNone; };

// Two links don't lead anywhere by themselves: they stand for what fits the player or the season.
bool Resolve(NewsControl::Data& news) {
  auto link = LinkParts::Of(news.Uri());
  if (link.scheme.empty()) throw std::invalid_argument(fmt::format("\"{}\" is no link", news.Uri()));
  if (link.scheme != "zv") return true;
  auto show = [&](const std::string& url, const auto& folder, auto code) {
    if (!url.empty())
      news.ShowPicture(
          AssetPathControl::ToImagePath(url, folder, std::to_string(news.ObjectID()), fmt::format("_{}", code)));
  };
  if (link.host == "leaguetip")
    show(LeagueControl::TipImageUrl(), AssetPathControl::PATH_FOLDER_IMAGE_LEAGUE_TIP,
         int32_t(LeagueControl::LeagueClass()));
  if (link.host == "extranews") {
    auto extra = ExtraNewsControl::GetExtraNews();
    if (!extra) return false;
    show(extra->ImageUrl(), AssetPathControl::PATH_FOLDER_IMAGE_EXTRA_NEWS, extra->Code());
    news.ExtraUri = extra->Uri();
  }
  return true;
}

}  // namespace

NewsControl::Data::Data(News news)
    : model(std::move(news)),
      displayTerm_(TypeUtility::ToTerm(model, 0, 0)),
      imagePath_(AssetPathControl::ToImagePath(model.image, AssetPathControl::PATH_FOLDER_IMAGE_NEWS,
                                               std::to_string(ObjectID()))) {
  AssetControl::AddDownloadPath(imagePath_);
}

bool NewsControl::Data::IsOpenPopupBannerURI() const {
  auto link = LinkParts::Of(Uri());
  return link.scheme == "zv" && link.host == "popupbanner" && link.query.empty();
}
Language NewsControl::Data::TargetLanguage() const {
  return model.targetLanguage == Language::koKR ? Language::koKR : Language::enUS;
}
Color NewsControl::Data::TextColor() const {
  if (!UseTextColor()) return {0, 0, 0, 0};
  return ReadableColor(model.textColor, {255, 255, 255, 255}, "news", ObjectID());
}

void NewsControl::Open() { Close(); }
void NewsControl::Close() {
  Bus::Remove(EventKeys::QuarvIDReward, askAnew);
  state = {};
  LastTime = DateNone;
}
bool NewsControl::IsOpened() { return state.isOpened; }

bool NewsControl::IsUpdate() { return TimeControl::CurrentTime() - LastTime > std::chrono::seconds(60); }

void NewsControl::GetNewsData(std::function<void(int32_t)> callback) {
  if (!IsUpdate()) return callback(ResponseCode::OK);
  LoadingIndicator::Active();
  Promotion::getNewsData([callback](const Handle& reply, const std::vector<News>& list) {
    LoadingIndicator::Complete();
    if (!reply->isSucceed()) return callback(reply->code());
    state.isOpened = true;
    state.all.clear();
    LastTime = TimeControl::CurrentTime();
    Bus::Remove(EventKeys::QuarvIDReward, askAnew), Bus::Add(EventKeys::QuarvIDReward, askAnew);
    for (auto& news : list) {
      if (Find(news.ObjectID))
        DebugX::LogWarning("News {0} came twice", news.ObjectID);
      else
        state.all.push_back(std::make_shared<Data>(news));
    }
    callback(ResponseCode::OK);
  });
}

void NewsControl::UpdateDisplayList() {
  if (!state.isOpened) return;
  Clear();
  auto now = TimeControl::CurrentTime();
  for (auto& news : NewsFor(state.all, LocaleControl::LanguageBuiltInType())) {
    try {
      if (!news->IsDisplayed(now) || !Resolve(*news)) continue;
    } catch (const std::exception& wrong) {
      DebugX::LogWarning("News {0} is left out: {1}", news->ObjectID(), wrong.what());
      continue;
    }
    state.displayed.push_back(news);
    (news->BannerLocate() == NEWS_TYPE::LOBBY ? state.lobby : state.banners).push_back(news);
  }
}

void NewsControl::Clear() {
  state.displayed.clear();
  state.lobby.clear();
  state.banners.clear();
}
const NewsControl::List& NewsControl::DisplayList() { return state.displayed; }
const NewsControl::List& NewsControl::LobbyDisplayList() { return state.lobby; }
const NewsControl::List& NewsControl::BannerDisplayList() { return state.banners; }

Shared<NewsControl::Data> NewsControl::Find(int64_t objectID) {
  auto found = std::ranges::find(state.all, objectID, [](auto& news) { return news->ObjectID(); });
  return found == state.all.end() ? nullptr : *found;
}
