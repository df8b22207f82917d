#include "stage/loading/atlas_holder.h"

COMPONENT(IngameLoadingAsyncResources)

void IngameLoadingAsyncResources::whenCreated() {
  Super::whenCreated();
  object()->keepAcrossScenes();
}
