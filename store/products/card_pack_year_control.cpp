#include "store/products/card_pack_year_control.h"

#include "app/ports/store.h"
#include "carddata/master/table_rows.h"
#include "content/extra_resources.h"
#include "foundation/string.h"
#include "net/payment_category.h"
#include "store/rules/code_list.h"

namespace {

TableRows<int32_t, CardPackYearData, CardPackYearControl::Data> packKinds;
ContentControl control{"CardPackYearControl", &CardPackYearControl::Open, &CardPackYearControl::Close};

int16_t ResourceCode(const std::string& text) {
  auto code = StringExtension::TryParse<int16_t>(text);
  if (!code) throw std::runtime_error(fmt::format("the icon \"{}\" is no number", text));
  return *code;
}

const bool isFilled = [] {
  Ports::CardPackYearControl_Find = [](int32_t product) -> std::optional<Ports::CardPackYear> {
    auto kind = CardPackYearControl::Find(product);
    if (!kind) return std::nullopt;
    return Ports::CardPackYear{kind->Name(), kind->GetIconPath(0)};
  };
  return true;
}();

}  // namespace

CardPackYearControl::Data::Data(Shared<CardPackYearData> row)
    : model(std::move(row)), ThemeList(CodeList<int32_t>(model->themeList).value_or(std::vector<int32_t>())) {
  for (auto& text : model->iconExtra) {
    auto code = ResourceCode(text);
    icons_.push_back(code ? ExtraResourceControl::FindPath(code) : nullptr);
  }
}
Shared<DownloadPath> CardPackYearControl::Data::GetIconPath(int32_t packSize) const {
  if (icons_.empty()) return nullptr;
  size_t place = !IsCardPackYear(Category()) ? 0 : packSize == 30 ? 2 : packSize == 10 ? 1 : 0;
  return icons_[place < icons_.size() ? place : 0];
}

void CardPackYearControl::Open() { packKinds.Open(); }
void CardPackYearControl::Close() { packKinds.Close(); }
bool CardPackYearControl::IsOpened() { return packKinds.IsOpened(); }
Shared<CardPackYearControl::Data> CardPackYearControl::Find(int32_t code) { return packKinds.Find(code); }
Shared<DownloadPath> CardPackYearControl::FindCategoryIconPath(PaymentCategory category, int32_t packSize) {
  for (auto& [code, kind] : packKinds.All())
    if (kind->Category() == category) return kind->GetIconPath(packSize);
  return nullptr;
}
