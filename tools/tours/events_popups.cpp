/*
 * Opens the popups of missions, events and the season pass with made-up contents, and registers
 * them with the gallery next to the texts they must then show. A Show function fills a params
 * object and hands it to Open along with the Heard that records the answer. Missions and Events
 * make sample rows that several of them share. The object at the end only stores a function at
 * start-up; the gallery runs it later, once texts can be read in the language then set. A title in
 * that table has to agree with the one its Show function sets, or the walk reports a fault.
 */
#include "app/texts/locale.h"
#include "events/hub/screens/event_list_popup.h"
#include "events/missions/screens/event_detail_popup.h"
#include "events/missions/screens/mission_popup.h"
#include "events/pass/screens/banner_popup.h"
#include "events/pass/screens/buy_popups.h"
#include "events/pass/screens/star_pass_popup.h"
#include "foundation/format.h"
#include "net/time_control.h"
#include "tools/tours/gallery_popups.h"

// Missions, events and the season pass, with all looks of their rows.
namespace {

using Heard = PopupGallery::Heard;

// The callback keeps a copy of heard, but copies share one list behind a shared pointer, so the
// walk still sees what is told here after this function has returned.
void Open(const std::string& popup, const Shared<PopupParams>& params, const Heard& heard) {
  ViewControl::OpenPopup("Custom/" + popup, params, [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

std::vector<MissionItem::Params> Missions() {
  std::vector<MissionItem::Params> rows;
  for (int32_t status = 0; status < 4; status++) {
    auto& row = rows.emplace_back();
    row.title = "A duet with everybody who ever stood on this stage";
    row.detail = "Clear any three songs of the group that sings tonight";
    // Progress follows the status, so the four rows read 0, 1, 2 and 3 of 3. Only the last one,
    // which is full, is also locked.
    row.progress = status;
    row.max = 3;
    row.itemName = T(181450001);
    row.itemValue = 12'500;
    row.status = status;
    row.lockActive = status == 3;
    row.lockText = Text::Format(T(70003012), 4);
    row.inCompleteLocale = T(40103089);
    row.receiptLocale = T(40103090);
    row.clickedCallback = [](auto) {};
  }
  return rows;
}

std::vector<MissionEventItem::Param> Events() {
  std::vector<MissionEventItem::Param> rows(3);
  for (size_t i = 0; i < rows.size(); i++) {
    // Codes start at 1, so the three events are 1, 2 and 3, and only the first is marked as new.
    rows[i].code = int16_t(i + 1);
    rows[i].isNew = i == 0;
    rows[i].isEndTimeOff = true;
    rows[i].unlimitedTimeTxt = T(40405009);
    rows[i].eventType = EventManagementType::MISSION;
    rows[i].callback = [](auto, auto) {};
  }
  return rows;
}

void ShowMissions(const Heard& heard) {
  auto p = std::make_shared<MissionPopup::Params>();
  p->title = T(900000330);
  p->menuTitle = {T(70003001), T(70003002), T(70003007), T(70003010)};
  p->isSpecialEvent = p->isHelpActive = true;
  p->missions = Missions();
  p->events = Events();
  // Counted from the present, so the end lies ahead whenever the tour runs: a day and three hours.
  p->endTime = TimeControl::CurrentTime() + std::chrono::hours(27);
  // Takes a copy of the params as they are now, so whatever the refilled popup shows has to be set
  // above this line. Capturing p itself would make the object own itself through its own callback,
  // and it would never be freed. Each call gives out a fresh object, so changes to one don't reach
  // the next.
  p->fill = [now = *p](auto) { return std::make_shared<MissionPopup::Params>(now); };
  p->resetCallback = [] {};
  Open("Popup_Mission", p, heard);
}

void ShowEvents(const Heard& heard) {
  auto p = std::make_shared<MissionEventPopup::Params>();
  p->title = T(900000630);
  // The popup gets the function and not its rows: each call builds a new list.
  p->callbackGetParams = &Events;
  Open("Popup_MissionEvent", p, heard);
}

void ShowEvent(const Heard& heard) {
  auto p = std::make_shared<MissionEventDetailPopup::Params>();
  // With backBtnIsOk the walk expects the back key to be told as agreement, as for the OK button;
  // without it, "ok" from that key would be a fault.
  p->isEndTimeOff = p->backBtnIsOk = true;
  p->unlimitedTimeTxt = T(40405009);
  // Three looks of a tab: the first sets only the first flag, the second sets neither, the third
  // sets only the second flag.
  p->getTabs = [] {
    return std::vector<MissionTab::Params>{
        {T(40405000),   true,  false},
        {"First steps", false, false},
        {"On stage",    false, true }
    };
  };
  // The tab's number is ignored, so all tabs lead to the same single group with its four missions.
  p->getGroups = [](int32_t) {
    return std::vector<MissionEventGroup::Params>{
        {"First steps", "Learn how a stage works", nullptr, Missions()}
    };
  };
  p->hasFooter = [](int32_t) { return false; };
  p->clickedDetailCallback = [] {};
  Open("Popup_MissionEvent_Detail", p, heard);
}

void ShowPass(const Heard& heard) {
  auto p = std::make_shared<StarPassPopup::Params>();
  p->title = T(181412004);
  p->remainString = T(40405001);
  p->endAt = TimeControl::CurrentTime() + std::chrono::hours(500);
  p->tierLevel = 12;
  // Agrees with the text below, 640 of 1000. Change both together, as nothing here derives one
  // from the other.
  p->tierGauge = 0.64f;
  p->pointTitle = T(181450001);
  p->pointText = Text::Format(T(181450002), 640, 1000);
  p->tierBuyBtnText = T(181450003);
  p->menuTitle = {T(181450004), T(181450005)};
  auto& tiers = p->tierRewardParams;
  tiers.maxTierCount = 30;
  // The same tier as tierLevel above; the two are set apart and have to be kept equal by hand.
  tiers.currentTier = 12;
  tiers.tierTitle = T(181450018);
  tiers.tierRewardAllText = T(181450006);
  tiers.premiumPassText = T(181450008);
  tiers.freePassText = T(181450009);
  tiers.buyPassText = T(181450011);
  tiers.highlightGoodsTitle = Text::Format(T(181450045), 20);
  tiers.getItem = [](int16_t tier, bool premium) {
    StarPassTierRewardItemView::Params item;
    item.rewardText = 4'000;
    // Adding the bool shifts the premium row by one, so the two items of a tier differ: tier 12
    // gives type 2 for free and 3 for premium. Any five tiers in a row go through the values 0 to
    // 4 in both rows.
    item.slotType = StarPassTierRewardItemView::SLOT_TYPE((tier + premium) % 5);
    return item;
  };
  tiers.take = [](auto, auto) {};
  p->missionParams.missions = Missions();
  p->missionParams.ClickWeeklyCallBack = [](auto) {};
  p->eventCallback = [](auto) {};
  Open("Popup_StarPass", p, heard);
}

void ShowPasses(const Heard& heard) {
  auto p = std::make_shared<StarPassBannerPopup::Params>();
  p->title = T(181412004);
  p->getItems = [] {
    std::vector<StarPassBannerItem::Param> items(2);
    for (auto& item : items) {
      item.remainString = T(40405001);
      item.endAt = TimeControl::CurrentTime() + std::chrono::hours(500);
    }
    return items;
  };
  p->tickCallback = [] {};
  Open("Popup_Starpass_banner", p, heard);
}

void ShowPremium(const Heard& heard) {
  auto p = std::make_shared<StarPassBuyPopup::Params>();
  p->title = T(181450043);
  // The table below repeats this text as message 0, and the comparison is exact to the letter.
  p->message = "Winter Stage Pass";
  p->buyText = T(61404001);
  p->priceSymbol = "₩";
  p->price = "9,900";
  p->clickBuy = p->clickDetail = [](auto) {};
  Open("Popup_StarPass_Buy", p, heard);
}

void ShowTiers(const Heard& heard) {
  auto p = std::make_shared<StarPassTierBuyPopup::Params>();
  p->title = T(181450017);
  p->message = T(181450019);
  p->btnBuyText = T(181450020);
  p->currentLevel = 12;
  // What is left of the 30 tiers in ShowPass from level 12: 30 - 12 = 18.
  p->maxBuyCount = 18;
  p->tierPrice = 30;
  p->getCell = [](int16_t tier) {
    return StarPassTierCellView::Param{nullptr, "120", std::to_string(tier), T(181450007)};
  };
  p->clickBuy = [](auto, auto, auto) {};
  Open("Popup_StarPassTier_Buy", p, heard);
}

// The lambda captures nothing, as the gallery takes a plain function pointer. In the expected
// looks, {""} demands that message 0 is empty, while {} compares no message at all. An empty text
// for OK means that the button is hidden or has no words on it.
PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"missions",               ShowMissions, {"Custom/Popup_Mission", 900000330, {""}, ""}                      },
      {"events",                 ShowEvents,   {"Custom/Popup_MissionEvent", 900000630, {}, ""}                   },
      {"an event's missions",    ShowEvent,    {"Custom/Popup_MissionEvent_Detail", "", {}, ""}                   },
      {"a season pass",          ShowPass,     {"Custom/Popup_StarPass", 181412004, {}, ""}                       },
      {"season passes",          ShowPasses,   {"Custom/Popup_Starpass_banner", 181412004, {}, ""}                },
      {"the premium pass",       ShowPremium,  {"Custom/Popup_StarPass_Buy", 181450043, {"Winter Stage Pass"}, ""}},
      {"tiers of a season pass", ShowTiers,    {"Custom/Popup_StarPassTier_Buy", 181450017, {181450019}, ""}      },
  };
}};

}  // namespace
