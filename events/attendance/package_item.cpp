#include "events/attendance/package_item.h"

#include "content/extra_resources.h"

Shared<DownloadPath> PackageItem::IconPath() const {
  auto resource = Icon ? ExtraResourceControl::Find(*Icon) : nullptr;
  return resource && resource->IsIcon() ? resource->DownloadPath() : nullptr;
}

Shared<DownloadPath> PackageItem::EventIconPath() const {
  return Icon ? ExtraResourceControl::FindPath(*Icon) : nullptr;
}
