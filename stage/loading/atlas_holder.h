#pragma once
#include "widgets/kit/ui_atlas.h"

// Holds the atlases of the play screen from the loading to the end of the play.
class IngameLoadingAsyncResources : public Component {
 public:
  std::vector<Shared<UIAtlas>> IngameAtlas;  // the fourth is that of the cards

  void whenCreated() override;
  FIELDS(IngameLoadingAsyncResources, Component, IngameAtlas)
};
