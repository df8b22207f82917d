#include "tools/demo/open_texts.h"

#include "app/texts/locale.h"
#include "data/storage.h"
#include "tools/demo/texts.h"

namespace demo {

template <class T>
static void openTable(const std::vector<T>& rows) {
  std::vector<Shared<T>> records;
  for (auto& row : rows) records.push_back(std::make_shared<T>(row));
  Storage<int32_t, T>::Open(records, [](auto& record) { return record.code32; });
}

void openTexts() {
  auto written = readTexts(Resources::folder / "texts");
  openTable(written.texts);
  openTable(written.popups);
  LocalePopupControl::Open();
}

}  // namespace demo
