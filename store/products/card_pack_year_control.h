#pragma once
#include "content/types.h"
#include "net/enums.h"

// Card packs of single years.
class CardPackYearControl {
 public:
  static Shared<DownloadPath> FindCategoryIconPath(PaymentCategory, int32_t packSize);  // null: there is none
};
