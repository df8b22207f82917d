#pragma once
#include "ui/view.h"

// Puts copies of templates into a screen. Both are named in its layout.
class SetupPrefab : public View {
 public:
  struct Info {
    Ref<Object> parent, prefab;

    // In place of the child of that name. Without a name it gets the template's.
    Ref<Object> Setup(double pos_x, double pos_y, std::string name = "") const;
    GROUP_FIELDS(Info, parent, prefab)
  };
  std::vector<Info> infos;

  const std::vector<Info>& InfoItems() const { return infos; }
  const Info* Item() const { return infos.empty() ? nullptr : &infos[0]; }
  FIELDS(SetupPrefab, View, infos)
};
