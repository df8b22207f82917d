/*
 * Fills one mission row: texts, progress, reward, an icon chosen by mission type, and the status
 * object that fits how far the mission is. Refresh sets these parts anew each time, so one row can
 * serve one mission after another. It also keeps the callback that Tell runs when a button is
 * touched.
 */
#include "events/missions/mission_item.h"

#include "content/managed.h"
#include "foundation/string.h"
#include "ui/ui_cache.h"

COMPONENT(MissionItem)

namespace {

const char* IconOf(std::optional<MissionType> type) {
  using enum MissionType;
  // No type counts as NONE, which has no case here and so gets the note, like other types not
  // listed.
  switch (type.value_or(NONE)) {
    case CARD_INTENSIFY:
    case CARD_INTENSIFY_FOR_WEEKLY:
    case EVENT_CARD_INTENSIFY_TRY:
    case EVENT_GATHER_CARD:
    case STARPASS_CARD_GET:
      return "icons/icon_cards";
    case CARDPACK_BUY:
    case CARDPACK_BUY_FOR_WEEKLY:
      return "icons/icon_store";
    case VIMBREL_LEAGUE_PLAY:
    case VIMBREL_LEAGUE_PLAY_FOR_WEEKLY:
    case EVENT_STAR_LEAGUE:
      return "icons/icon_cup";
    case ARTIST_CLEAR:
    case ARTIST_CLEAR_NONE_DIFFICULT:
      return "icons/icon_voice";
    case DAILY_MISSION_CLEAR:
    case DAILY_MISSION_CLEAR_FOR_WEEKLY:
    case WEEKLY_MISSION_CLEAR:
    case EVENT_MISSION_CLEAR:
      return "icons/icon_flag";
    default:
      return "icons/icon_note";
  }
}

}  // namespace

void MissionItem::Refresh(const Params& p) {
  clicked_ = p.clickedCallback;
  title->SetText(p.title);
  detail->SetText(p.detail);
  // A max of 0 gives a full bar and avoids the division. Progress beyond max is capped for the bar
  // only: 12 of 10 fills it, while the text reads 12/10.
  sliderProgress->set(p.max > 0 ? std::min(float(p.progress) / float(p.max), 1.f) : 1, false);
  txtProgress->text = fmt::format("{}/{}", p.progress, p.max);
  WWWManaged::SetCdnTexture(itemIcon, p.iconPath, nullptr, {}, false);
  itemName->text = p.itemName;
  itemValue->text = StringExtension::ToCommaSeparatedStringI(p.itemValue, 3);
  typeIcon->sprite = Resources::load<Sprite>(IconOf(p.missionIcon));

  // The status is the index, so 1 shows the Receipt object alone. A status past the end of the
  // list, as Lock (3) with three objects, shows none.
  for (size_t i = 0; i < statusObject.size(); i++) statusObject[i]->setActive(int32_t(i) == p.status);
  ButtonCache(statusObject[size_t(STATUS::Go)]).SetText(p.inCompleteLocale);
  ButtonCache(statusObject[size_t(STATUS::Receipt)]).SetText(p.receiptLocale);
  bool isTaken = p.status == int32_t(MISSION_RESULT_TPYE::Complete);
  innerGroup->alpha = isTaken ? 0.3f : 1;
  box->sprite = Resources::load<Sprite>(isTaken ? "kit/row_locked" : "kit/row");
  lockObj->setActive(p.lockActive);
  lockText->text = p.lockText;
}

void MissionItem::Tell(STATUS status) {
  // A copy runs, since a Refresh from within the callback replaces clicked_ while the function is
  // still at work.
  if (auto clicked = clicked_) clicked(status);  // it may fill the row anew
}
