#include "app/ports/carddata.h"
#include "carddata/book/card_book_control.h"
#include "carddata/card_refresh_control.h"
#include "carddata/select_group_assist.h"

// What others ask of this folder before it is built: a card book that takes everything. Nobody chooses cards.

namespace {

constexpr int32_t succeeded = 1000;
CardBookControl::Visit visit;
const Shared<BookInfo> noBook;

const bool isFilled = [] {
  Ports::CardBookControl_RegistWithProvideList = [](const ProvideList& list, const auto& done) {
    CardBookControl::RegistWithProvideList(list, done);
  };
  return true;
}();

}  // namespace

void CardBookControl::GetList(bool, int64_t, std::function<void(int32_t, Shared<Info>)> done) {
  done(succeeded, nullptr);
}
void CardBookControl::Open(Shared<Info>) {}
void CardBookControl::Close() {}
bool CardBookControl::IsOpened() { return false; }
const Shared<BookInfo>& CardBookControl::MyInfo() { return noBook; }
CardBookControl::Visit& CardBookControl::LastVisit() { return visit; }

void CardBookControl::RegistWithProvideList(const ProvideList&, Answer done, const std::string&, bool) {
  done(succeeded);
}
void CardBookControl::RegistWithCardItemMap(const std::vector<Shared<::CardItem>>&, Answer done, bool) {
  done(succeeded);
}

bool CardBookControl::IsGroupNewMark() { return false; }
bool CardBookControl::IsFavoriteNewMark() { return false; }
bool CardBookControl::IsCollectionNewMark() { return false; }
void CardBookControl::CheckCardGroupNewMark() {}
void CardBookControl::CheckFavoriteNewMark() {}
void CardBookControl::CheckCollectionNewMark() {}
void CardBookControl::Clear() {}

int32_t CardBookControl::GetThemePoint() { return 0; }
int32_t CardBookControl::GetTotalThemePoint() { return 0; }
void CardBookControl::GetReward(CollectionAchievementDataControl::TYPE) {}
bool CardBookControl::SetFavorite(int32_t) { return false; }
void CardBookControl::SaveFavoriteList() {}
void CardBookControl::DisplayCheckFavoriteList() {}
bool CardBookControl::IsGoBadge(int16_t) { return false; }

CardRefreshControl::CardRefreshControl(int32_t) {}
void CardRefreshControl::Reset() { firstClearReward_ = {}; }
void CardRefreshControl::SetFirstClearReward(const FirstClearReward& reward, int64_t) { firstClearReward_ = reward; }
Task CardRefreshControl::ProcessCardRefresh(ProvideParam) { co_return; }
bool CardRefreshControl::HasFirstClearReward() const { return firstClearReward_.has_value(); }

void SelectGroupAssist::Open_Message(int64_t, bool, int32_t, PaymentCategory, CompleteCallback done) { done(false); }
