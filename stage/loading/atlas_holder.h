#pragma once
#include "engine/engine.h"

// Names the atlases of the play screen. The loading reads one in each frame, so that none of them stops the screen.
class IngameLoadingAsyncResources : public Component {
 public:
  std::vector<std::string> IngameAtlas;  // the fourth is that of the cards

  void whenCreated() override;
  FIELDS(IngameLoadingAsyncResources, Component, IngameAtlas)
};
