#include "carddata/master/prism_control.h"

#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"

using namespace AssetPathControl;

namespace {

TableRows<int16_t, PrismData, PrismControl::Data> prisms;
ContentControl control{"PrismControl", &PrismControl::Open, &PrismControl::Close};

}  // namespace

PrismControl::Data::Data(Shared<PrismData> row) : data(std::move(row)) {
  AssetControl::AddDownloadPath(PrismImageSmallPath());
  AssetControl::AddDownloadPath(PrismImageLargePath());
}
const Shared<DownloadPath>& PrismControl::Data::PrismImageSmallPath() const {
  return Kept(small_, [&] {
    return ToImagePath(data->prismImageSmall, PATH_FOLDER_IMAGE_PRISM, std::to_string(Code()), "_s");
  });
}
const Shared<DownloadPath>& PrismControl::Data::PrismImageLargePath() const {
  return Kept(large_, [&] {
    return ToImagePath(data->prismImageLarge, PATH_FOLDER_IMAGE_PRISM, std::to_string(Code()), "_l");
  });
}

void PrismControl::Open() { prisms.Open(); }
void PrismControl::Close() { prisms.Close(); }
Shared<PrismControl::Data> PrismControl::Find(int16_t code) { return prisms.Find(code); }
