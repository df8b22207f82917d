#pragma once
#include "content/types.h"
#include "data/records/store.h"

// Kinds of card packs: the themes of their cards and their icons. Most are packs of single years.
class CardPackYearControl {
 public:
  class Data {
   public:
    explicit Data(Shared<CardPackYearData> row);
    Shared<CardPackYearData> model;
    std::vector<int32_t> ThemeList;

    int32_t Code() const { return model->code32; }
    const std::string& Name() const { return model->name; }  // code of its text
    PaymentCategory Category() const { return model->category; }
    Shared<DownloadPath> GetIconPath(int32_t packSize) const;  // null: there is none

   private:
    std::vector<Shared<DownloadPath>> icons_;
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int32_t code);                                               // null: there is none
  static Shared<DownloadPath> FindCategoryIconPath(PaymentCategory, int32_t packSize);  // null: there is none
};
