/*
 * Offers two independent ways to make an object disappear: its active flag, and the hiding done by
 * EngineExtension.
 */
#include "ui/managed_component.h"

void ManagedComponent::Active() { object()->setActive(true); }
void ManagedComponent::Inactive() { object()->setActive(false); }
void ManagedComponent::Show() { EngineExtension::ShowTransform(this); }
void ManagedComponent::Hide() { EngineExtension::HideTransform(this); }
// False without an object.
bool ManagedComponent::IsActivate() const { return object() && object()->activeSelf(); }
bool ManagedComponent::IsShown() const { return !EngineExtension::IsHideTransform(object()); }

COMPONENT(ManagedComponent)
