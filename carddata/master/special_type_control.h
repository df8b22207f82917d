#pragma once
#include "carddata/master/table_rows.h"
#include "content/types.h"
#include "data/records/cards.h"

// Themes whose cards open a space with a cut-out artist. Their files are fetched when such a card is shown.
class SpecialTypeDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<SpecialTypeData> row) : model(std::move(row)) {}
    Shared<SpecialTypeData> model;

    int16_t Code() const { return model->code; }
    Color32 BackgroundColor() const;
    const Shared<DownloadPath>& AssetBundle() const;            // the space
    const Shared<DownloadPath>& GetGradePath(CardGrade) const;  // its frame; that of C for what is no grade
    bool IsExistAssetBundleFile() const, IsExistGradeImageFile(CardGrade) const;  // on the device
    std::vector<Shared<DownloadPath>> GetNeedResourceList(CardGrade) const;       // what is missing there

   private:
    mutable Shared<DownloadPath> bundle_;
    mutable std::array<Shared<DownloadPath>, 5> grades_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such type
};
