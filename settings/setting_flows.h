#pragma once
#include "settings/screens/setting_popup.h"

// What the buttons of the settings page lead to. Each flow ends with the page in sight again, closed, or in a game that
// begins anew.
namespace SettingFlows {

using Page = Ref<SettingPopup>;

void Complete(bool isOk);  // tells who opened the page

// --- The account: linking it (account_linking.cpp),
Task Link(Page);         // a guest chooses to what
Task JoinMaker(Page);    // the maker's account
void ShowMyGames(Page);  // its web page
Task UpdateMaker(Page);  // what is known there of the player
// ... and leaving it (account_leaving.cpp).
Task Disconnect(Page);  // what it is linked to
Task Logout(Page);
Task Leave(Page);  // deletes it

// --- The device (device_flows.cpp).
Task SetLanguage(Page);
Task SwitchBluetoothOn(Page);
Task SetBluetoothDelay(Page);
Task ClearData(Page);
void MeasureTouches(Page);
void WriteToSupport();
void ShowTerms(Page);
void ShowGuide(Page);

}  // namespace SettingFlows
