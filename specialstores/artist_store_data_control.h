#pragma once
#include "content/types.h"
#include "data/records/store.h"

// Artist packs as the store sells them.
class ArtistStoreDataControl {
 public:
  struct Data {
    Shared<ArtistStoreData> model;

    int16_t Code() const { return model->code; }
    const std::string& Sku() const { return model->sku; }  // empty: not sold for real money
    double Price() const { return model->price; }
    std::string ProductName() const;
    Shared<DownloadPath> ProductImagePath() const;
    int16_t ArtistPackID() const { return model->artistPackID; }  // that it sells
    int32_t Description() const { return model->description; }    // code of its text
    Shared<DownloadPath> DescriptionImagePath() const;
  };

  static Shared<Data> FindData(int16_t code);                        // by the product's code; null: none
  static Shared<Data> ArtistCodeFindData(int16_t artistPackCode);    // the first product with that pack; null: none
  static bool IsBuyProduct();                                        // something is for sale
  static bool HasNewItem(std::string_view checktime, int16_t menu);  // of that page, since the time of its mark
};
