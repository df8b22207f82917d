#include "leagues/weekly/screens/league_jump_up_popups.h"

#include "foundation/format.h"
#include "foundation/string.h"

COMPONENT(LeagueJumpUpPopup)
COMPONENT(LeagueJumpUpUsePopup)

static const Layouts::For<LeagueJumpUpPopup> offer{"Prefabs/Popup/Custom/Popup_League_JumpUp"};
static const Layouts::For<LeagueJumpUpUsePopup> question{"Prefabs/Popup/Custom/Popup_League_JumpUp_Use"};

void LeagueJumpUpPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  price->text = std::to_string(params->ticketCount);
  lastClass->ShowClass(params->lastClassIndex, false, params->lastClassName);
  lastClass->className->color = params->lastColor;
  jumpUpClass->ShowClass(params->jumpUpClassIndex, params->jumpUpUseLight, params->jumpUpClassName);
  jumpUpClass->className->color = params->jumpUpColor;
}

void LeagueJumpUpUsePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  ticketText->text = Text::Format(params->ticketText, StringExtension::ToCommaSeparatedStringI(params->ticketCount, 3));
  jumpUpClass->ShowClass(params->jumpUpClassIndex, params->jumpUpUseLight, params->jumpUpClassName);
  jumpUpClass->className->color = params->jumpUpColor;
}
