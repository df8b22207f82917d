/*
 * Gives views default reactions and wakes the views below an object, inactive ones included,
 * before its own OnAwake runs.
 */
#include "ui/view.h"

#include "foundation/log.h"

void View::Refresh() { DebugX::Log("{0} has nothing to refresh", typeOf().name); }
void View::OnEventAnimation(const std::string&) {}

void ForceAwakeView::whenCreated() {
  Super::whenCreated();
  for (auto& view : object()->allInChildren<View>(true)) EngineExtension::ForceAwake(view);
  OnAwake();
}

COMPONENT(View)
COMPONENT(ForceAwakeView)
