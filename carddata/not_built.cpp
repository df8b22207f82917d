#include "app/ports/carddata.h"
#include "app/texts/locale.h"
#include "carddata/book/card_book_control.h"
#include "carddata/card_refresh_control.h"
#include "carddata/master/artist_control.h"
#include "carddata/master/artist_type_control.h"
#include "carddata/master/card_control.h"
#include "carddata/master/group_control.h"
#include "carddata/master/select_card_control.h"
#include "carddata/select_group_assist.h"
#include "content/paths.h"
#include "foundation/time.h"
#include "music/rules/anniversary.h"
#include "net/commands/card_book.h"
#include "net/key_vault.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "stage/game_control.h"

// What others ask of this folder before it is built: the rows of the tables as they are, and a card book that takes
// everything. Nobody chooses cards.

namespace {

template <class Control, class Row>
Shared<typename Control::Data> FindRow(int32_t code) {
  auto row = Storage<int32_t, Row>::IsOpened() ? Storage<int32_t, Row>::Find(code) : nullptr;
  return row ? std::make_shared<typename Control::Data>(row) : nullptr;
}

}  // namespace

Shared<CardControl::Data> CardControl::Find(int32_t code) { return FindRow<CardControl, CardData>(code); }
bool CardControl::IsUnExposeGroup(int32_t) { return false; }
bool CardControl::Data::IsMaterial() const {
  return model->material == KeyVault::GameControlDataInfo().materialCardGroup;
}
Shared<DownloadPath> CardControl::Data::LargeImagePath() const {
  return AssetPathControl::ToImagePath(model->cardImageLarge, AssetPathControl::PATH_FOLDER_IMAGE_CARD,
                                       std::to_string(Code()), "_l");
}

Shared<GroupControl::Data> GroupControl::Find(int32_t code) { return FindRow<GroupControl, GroupData>(code); }

std::vector<Shared<ArtistControl::Data>> GroupControl::Data::ArtistList() const {
  std::vector<Shared<ArtistControl::Data>> list;
  for (auto row : Storage<int32_t, ArtistData>::Values())
    if (row->group == model->code32) list.push_back(std::make_shared<ArtistControl::Data>(row));
  std::ranges::stable_sort(list, {}, [](auto& artist) { return artist->Index(); });
  return list;
}

Shared<ArtistControl::Data> ArtistControl::Find(int32_t code) { return FindRow<ArtistControl, ArtistData>(code); }
bool GroupControl::Data::IsDisplayed(DateTime now) const { return TypeUtility::ToTerm(*model, 5, -5).Contains(now); }
Shared<ArtistTypeControl::Data> ArtistTypeControl::Find(int16_t type) {
  auto row = Storage<int16_t, ArtistTypeData>::IsOpened() ? Storage<int16_t, ArtistTypeData>::Find(type) : nullptr;
  return row ? std::make_shared<Data>(row) : nullptr;
}

DateTime ArtistControl::Data::BonusBirthday() const {
  return model->bonusBirthday ? TimeExtension::MsToDateTime(*model->bonusBirthday) : DateNone;
}
DateTime ArtistControl::Data::BirthdayAnniversaryDate(DateTime now, DateTime birthday) {
  return AnniversaryInForce(birthday, now, GameControl::BirthdayBonusDays);
}
std::string ArtistControl::Data::Name() const { return LocaleControl::GetString(model->localeName); }

Shared<SelectCardControl::Data> SelectCardControl::Find(PaymentCategory category, int32_t code) {
  auto kind = category == PaymentCategory::SELECT_CARD    ? "selectTicket"
              : category == PaymentCategory::SELECT_GROUP ? "groupTicket"
                                                          : "artistTicket";
  for (auto row : Storage<int32_t, SelectCardData>::Values())
    if (row->cardData == kind && row->grade == int32_t(CardGrade::R) - code) return std::make_shared<Data>(row);
  return nullptr;
}
bool SelectCardControl::Data::WithinPeriod() const {
  TimeSpan remaining;
  return !model->timeEndAt || TimeControl::WithinPeriod(model->timeStartAt.value_or(0), *model->timeEndAt, remaining);
}
Shared<DownloadPath> SelectCardControl::Data::ProductImagePath() const {
  return AssetPathControl::ToImagePath(model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_SELECT_CARD,
                                       std::to_string(model->code32));
}

void CardBookControl::GetList(bool, int64_t userObjectID, std::function<void(int32_t)> done) {
  CardBook::getList(
      [done](const Handle& reply, const auto&) { done(reply->isSucceed() ? ResponseCode::OK : reply->code()); },
      userObjectID);
}
void CardBookControl::RegistWithCardItemMap(const InventoryControl::CardItems&, std::function<void(int32_t)> done,
                                            bool) {
  done(ResponseCode::OK);
}
void CardBookControl::Clear() {}
void CardBookControl::RegistWithProvideList(const ProvideList&, std::function<void(int32_t)> done, const std::string&,
                                            bool) {
  done(1000);
}
static const bool isFilled = [] {
  Ports::CardBookControl_RegistWithProvideList = [](const ProvideList& list, const auto& done) {
    CardBookControl::RegistWithProvideList(list, done);
  };
  return true;
}();

CardRefreshControl::CardRefreshControl(int32_t) {}
void CardRefreshControl::Reset() { firstClearReward_ = {}; }
void CardRefreshControl::SetFirstClearReward(const FirstClearReward& reward, int64_t) { firstClearReward_ = reward; }
bool CardRefreshControl::HasFirstClearReward() const { return firstClearReward_.has_value(); }

void SelectGroupAssist::Open_Message(int64_t, bool, int32_t, PaymentCategory, CompleteCallback done) { done(false); }
