#include "settings/screens/setting_popup.h"

COMPONENT(SettingPopup)
static const Layouts::For<SettingPopup> popup{"Prefabs/Popup/Custom/Popup_Setting"};

void SettingPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  btnHelp->setActive(params->isHelpEnabled);
  liveThemeOption->setActive(params->isOpenLiveTheme);
  for (auto& option : artistOptions) option->setActive(params->isOpenArtistPack);
  for (auto& row : rows)
    row->Chosen = [this, option = row->option](int32_t chosen) { GetParam<Params>()->onChoice(this, option, chosen); };
}

void SettingPopup::OnRefresh() {
  Super::OnRefresh();
  auto params = GetParam<Params>();
  for (auto& row : rows) row->ShowChosen(params->stored(row->option));
  for (size_t i = 0; i < accounts.size(); ++i) accounts[i]->setActive(i == size_t(params->account()));
  quarvAccountName->text = params->accountName();
  quarvIDNewIcon->setActive(params->isQuarvIDReward());
}
