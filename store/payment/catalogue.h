#pragma once
#include "store/store_control.h"

// One product that costs real money, and how the server sells it.
struct PaidProduct {
  std::string sku;
  int16_t code;
  double price;
  int32_t name;   // code of its text
  bool isOnSale;  // now
  StoreControl::Begin begin;
  StoreControl::Check check;
};

// Those of all stores, for this device. Also what isn't sold any more: somebody may have paid just before its end.
std::vector<PaidProduct> PaidProducts(DateTime now);
