#pragma once
#include "data/records/star_pass.h"

// Season passes as the store sells them.
class StarPassStoreControl {
 public:
  struct Data {
    Shared<StarPassStoreData> model;
    int16_t Code() const { return model->code; }
    const std::string& Sku() const { return model->sku; }
  };
};
