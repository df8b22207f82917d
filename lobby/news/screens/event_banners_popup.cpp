#include "lobby/news/screens/event_banners_popup.h"

#include "app/popups/popup_root.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "lobby/news/news_control.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(EventBannersItem)
COMPONENT(EventBannersAreaView)
COMPONENT(EventBannersPopup)
static Layouts::For<EventBannersPopup> popup{"Prefabs/Popup/Custom/Popup_EventBanners"};

using namespace std::chrono_literals;

namespace {

std::string DateBy(int32_t pattern, DateTime date) { return DateText(date, LocaleControl::GetString(pattern)); }

std::string TermOf(const NewsControl::Data& news) {
  auto end = news.DisplayTerm().EndAt();
  if (!news.StartAtuse()) return TimeControl::EndTimeFormat(end, false, false);
  return DateBy(21705010, news.DisplayTerm().StartAt()) + " " + TimeControl::EndTimeFormat(end, false, true);
}

EventBannersItem::Param ItemOf(const NewsControl::Data& news, int place, const EventBannersPopup::Params& texts) {
  bool endsSoon = news.DeadlineIconUse() && news.DisplayTerm().EndAt() - TimeControl::CurrentTime() < 24h;
  EventBannersItem::Param item;
  item.productPath = news.ImagePath();
  item.name = place;
  item.deadLimitedBadge = endsSoon;
  item.newBadge = news.NewIconUse() && !endsSoon;
  item.popularBadge = news.PopularIconUse() && !endsSoon;
  item.newTitleTxt = texts.badgeNewText;
  item.popularTitleTxt = texts.badgePopularText;
  item.deadLimitedTitleTxt = texts.badgeDeadLimitedTitleText;
  if (news.EndAtuse()) {
    item.termDayColor = news.TextColor();
    item.termDayTxt = TermOf(news);
  }
  return item;
}

// Some links never report that they have ended. Then nobody holds this any more, and the board, which was hidden for
// the link, closes.
struct LinkEnd {
  Ref<EventBannersPopup> board;
  bool isReported = false;

  void Report() {
    isReported = true;
    if (!board) return;
    auto root = PopupRoot::Instance();
    bool isInFront = SceneControl::SceneId() == SceneControl::SCENE_TYPE::Lobby && root->IsShowEventBannerPopup();
    isInFront ? board->Show() : board->Close();
  }
  ~LinkEnd() {
    if (!isReported && board) board->Close();
  }
};

}  // namespace

// --- A banner.

void EventBannersItem::SetItem(const Param& p) {
  object()->name = std::to_string(p.name);
  WWWManaged::SetCdnTexture(image, p.productPath, nullptr, {}, false);
  auto badge = [](const Ref<Object>& part, const Ref<Label>& label, bool isShown, const std::string& text) {
    part->setActive(isShown);
    label->text = isShown ? text : "";
  };
  badge(newBadgeObj, newTitleLab, p.newBadge, p.newTitleTxt);
  badge(popularBadgeOjb, popularTitleLab, p.popularBadge, p.popularTitleTxt);
  badge(limitedBadgeOjb, limitedTitleLab, p.deadLimitedBadge, p.deadLimitedTitleTxt);
  endDayLab->text = p.termDayTxt;
  endDayLab->color = p.termDayColor;
}

// --- Events, or notices.

void EventBannersAreaView::whenCreated() {
  Super::whenCreated();
  baseAreaSize_ = float(object()->sizeDelta().y);
}

float EventBannersAreaView::GetAreaSizeY() const { return float(object()->sizeDelta().y); }

void EventBannersAreaView::RefreshAreaView(const std::vector<EventBannersItem::Param>& params,
                                           Ref<EventBannersItem> itemTemplate) {
  while (items_.size() < params.size())
    items_.push_back(itemTemplate->object()->clone(gridArea->object())->get<EventBannersItem>());
  for (size_t i = 0; i < items_.size(); i++) {
    items_[i]->object()->setActive(i < params.size());
    if (i < params.size()) items_[i]->SetItem(params[i]);
  }
  gridArea->object()->setActive(!params.empty());
  if (nottingMessage) {
    nottingMessage->text = LocaleControl::GetString(21705006);
    nottingMessage->object()->setActive(params.empty());
  }
  int columns = std::max(gridArea->columns, 1), rows = (int(params.size()) + columns - 1) / columns;
  auto height = float(rows * (gridArea->cell.y + gridArea->spacing.y));
  auto size = object()->sizeDelta();
  size.y = height < baseAreaSize_ ? baseAreaSize_ : baseAreaSize_ - gridArea->cell.y + height;
  object()->setSizeDelta(size);
}

// --- The board.

void EventBannersPopup::OnBuild() {
  Popup::OnBuild();
  timeInfoLabel->text = LocaleControl::GetString(21705004);
  lastTime_ = DateNone;
  RefreshItem();
}

void EventBannersPopup::eachFrame() {
  auto now = TimeControl::CurrentTime();
  if (!IsOpened() || now - lastTime_ < 1s) return;
  lastTime_ = DateTime(now.ticks - now.ticks % 10'000'000);
  timeLabel->text = DateBy(21705005, now);
}

void EventBannersPopup::UpdateBanner() {
  NewsControl::UpdateDisplayList();
  RefreshItem();
}

void EventBannersPopup::RefreshItem() {
  using enum NewsControl::BANNER_AREA_TYPE;
  auto texts = GetParam<Params>();
  if (!texts) return;
  std::vector<EventBannersItem::Param> events, notices;
  auto& list = NewsControl::BannerDisplayList();
  for (int place = 0; place < int(list.size()); place++) {
    auto area = list[size_t(place)]->BannerPosition();
    if (area == EVENT) events.push_back(ItemOf(*list[size_t(place)], place, *texts));
    if (area == NOTICE) notices.push_back(ItemOf(*list[size_t(place)], place, *texts));
  }
  eventAreaView->RefreshAreaView(events, bannerItem);
  noticeAreaView->RefreshAreaView(notices, bannerItem);

  auto below = noticeAreaView->object()->anchoredPosition();
  noticeAreaView->object()->setAnchoredPosition({below.x, -eventAreaView->GetAreaSizeY()});
  auto height = eventAreaView->GetAreaSizeY() + noticeAreaView->GetAreaSizeY() + contant_bottom_space;
  bannerContent->setSizeDelta({bannerContent->sizeDelta().x, height});
  bannerContent->setAnchoredPosition({bannerContent->anchoredPosition().x, 0});  // the top
}

void EventBannersPopup::OnBanner(Ref<Object> item) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto place = StringExtension::TryParse<size_t>(item->name);
  auto& list = NewsControl::BannerDisplayList();
  auto news = place && *place < list.size() ? list[*place] : nullptr;
  if (!news || news->DisplayTerm().EndAt() <= TimeControl::CurrentTime()) {
    CoroutineTaskManager::AddTask(TellThatItEnded(this));
    return;
  }
  if (news->IsOpenPopupBannerURI()) return;  // it is open
  Hide();
  auto end = std::make_shared<LinkEnd>(this);
  using enum UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
  UriExecuteControl::OpenUri(
      news->LinkToOpen(), news->External(), [end](auto) { end->Report(); },
      [end](auto notice) {
        end->isReported = true;
        if (end->board) notice == OPEN ? end->board->Hide() : end->board->Show();
      });
}

Task EventBannersPopup::TellThatItEnded(Ref<EventBannersPopup> self) {
  self->Hide();
  co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(70, done); });
  NewsControl::LastTime = NewsControl::LastTime - 24h;
  co_await answered<int32_t>([](auto done) { NewsControl::GetNewsData(done); });
  if (!self) co_return;
  self->UpdateBanner();
  self->Show();
}
