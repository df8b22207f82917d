#include "carddata/master/select_card_control.h"

#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"
#include "net/time_control.h"

using namespace AssetPathControl;

namespace {

TableRows<int32_t, SelectCardData, SelectCardControl::Data> tickets;
ContentControl control{"SelectCardControl", &SelectCardControl::Open, &SelectCardControl::Close};

const char* KindOf(PaymentCategory category) {
  switch (category) {
    case PaymentCategory::SELECT_CARD:
      return "selectTicket";
    case PaymentCategory::SELECT_GROUP:
      return "groupTicket";
    default:
      return "artistTicket";
  }
}

CardGrade GradeOf(int32_t item) {
  constexpr int32_t anotherOfGradeB = 13;
  if (item == anotherOfGradeB) return CardGrade::B;
  return item >= 0 && item <= 4 ? CardGrade(int32_t(CardGrade::R) - item) : CardGrade::C;
}

}  // namespace

SelectCardControl::Data::Data(Shared<SelectCardData> row) : model(std::move(row)) {
  std::vector<int32_t> groups;  // none: all
  if (!model->groupData.empty()) groups = fromText<std::vector<int32_t>>(model->groupData);
  for (auto& [code, card] : CardControl::Map())
    if (card->IsGetCard && (groups.empty() || std::ranges::find(groups, card->GroupCode()) != groups.end()))
      CardList.push_back(card);
  AssetControl::AddDownloadPath(ProductImagePath());
}

bool SelectCardControl::Data::WithinPeriod() const {
  TimeSpan remaining;
  return TimeControl::WithinPeriod(StartAt(), EndAt(), remaining);
}
const Shared<DownloadPath>& SelectCardControl::Data::ProductImagePath() const {
  return Kept(image_,
              [&] { return ToImagePath(model->productImage, PATH_FOLDER_IMAGE_SELECT_CARD, std::to_string(Code())); });
}

void SelectCardControl::Open() { tickets.Open(); }
void SelectCardControl::Close() { tickets.Close(); }

Shared<SelectCardControl::Data> SelectCardControl::Find(PaymentCategory category, int32_t code) {
  auto grade = int16_t(GradeOf(code));
  for (auto& [_, ticket] : tickets.All())
    if (ticket->CardData() == KindOf(category) && ticket->Grade() == grade) return ticket;
  return nullptr;
}
