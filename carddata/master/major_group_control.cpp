/*
 * Loads the families of groups and finds them by code, each with its localized name and emblem
 * path.
 */
#include "carddata/master/major_group_control.h"

#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"

using namespace AssetPathControl;

namespace {

// Closing the contents leaves it open: the next opening replaces it.
TableRows<int16_t, MajorGroupData, MajorGroupControl::Data> families;
ContentControl control{"MajorGroupControl", &MajorGroupControl::Open, &MajorGroupControl::Close};

}  // namespace

MajorGroupControl::Data::Data(Shared<MajorGroupData> row) : model(std::move(row)) {
  // Signs up the emblem while the row is being built, so loading the table is enough to register
  // the emblems of its families.
  AssetControl::AddDownloadPath(EmblemImagePath());
}
std::string MajorGroupControl::Data::Name() const { return LocaleControl::GetString(model->localeName); }
const Shared<DownloadPath>& MajorGroupControl::Data::EmblemImagePath() const {
  return Kept(emblem_, [&] {
    // Family 3 uses the name 2100000003; the emblem list in GroupControl uses the same sum as its
    // code.
    return ToImagePath(model->emblemImage, PATH_FOLDER_IMAGE_EMBLEM, std::to_string(MAJOR_EMBLEM_CODE + Code()));
  });
}

void MajorGroupControl::Open() { families.Open(); }
void MajorGroupControl::Close() { families.Close(); }
Shared<MajorGroupControl::Data> MajorGroupControl::Find(int16_t code) { return families.Find(code); }
