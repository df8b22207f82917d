#pragma once
#include "content/types.h"
#include "data/enums.h"

// One reward of a day, as the tables of attendance name it.
struct PackageItem {
  std::optional<::IconType> IconType{};
  std::optional<int16_t> Icon{};  // code of the extra resource
  std::optional<int32_t> Quantity{};
  int32_t LocaleName = 0;  // code of its name; 0: it has none

  bool IsValid() const { return IconType && Icon && Quantity; }
  Shared<DownloadPath> IconPath() const;       // null unless the resource is one of the icons
  Shared<DownloadPath> EventIconPath() const;  // of any resource
};
