#pragma once
#include "store/products/product_table.h"

// Offerwalls that the store lists. Only the region "KR" has them: elsewhere it stays closed.
class FreeDiamondStoreControl {
 public:
  class Data {
   public:
    explicit Data(Shared<FreeDiamondStoreData> row);
    Shared<FreeDiamondStoreData> model;

    int16_t Code() const { return model->code; }
    int16_t Index() const { return model->index; }
    const std::string& OfferwallType() const { return model->offerwallType; }
    int32_t ProductName() const { return model->productName.value_or(0); }
    int32_t ProductSubtitle() const { return model->productSubtitle.value_or(0); }
    std::optional<int32_t> ProductDescription() const { return model->productDescription; }
    int16_t SizeType() const { return 1; }
    bool IsDisplayed(DateTime) const { return true; }
    const Shared<DownloadPath>& ProductImagePath() const { return image_.Path(); }
    const Shared<DownloadPath>& ProductIconImagePath() const { return icon_.Path(); }
    const Shared<DownloadPath>& ProductBGImagePath() const { return background_.Path(); }

   private:
    LocalizedPicture image_, icon_, background_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();
  static const List& DisplayList();
};
