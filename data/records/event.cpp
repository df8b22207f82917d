/*
 * Ties the JSON keys of event tables and of server replies about events to the members of their
 * records. Each Fields() builds its list on the first call, keeps it for the rest of the program
 * and returns a reference to that same list. A third part in an entry marks what the value stands
 * for: a text code, an address or a row of another table. Records built on IAsset or IAsset64 pass
 * that base as the second template argument, so the code isn't listed again.
 */
#include "data/records/event.h"

#include "data/marks.h"

// ITiming isn't passed to jsonFields, so its two times are listed here by hand. groupCode always
// refers to GroupData and is marked so; eventCode has no mark, because the table it belongs to
// depends on eventType.
const JsonFields& EventManagementData::Fields() {
  static const JsonFields list = jsonFields<EventManagementData, IAsset>({
      {"eventType", &EventManagementData::eventType},
      {"eventNameLocale", &EventManagementData::eventNameLocale, TextCode()},
      {"helpDescLocale", &EventManagementData::helpDescLocale, TextCode()},
      {"eventCode", &EventManagementData::eventCode},
      {"groupCode", &EventManagementData::groupCode, CodeOf("GroupData")},
      {"eventImageMain", &EventManagementData::eventImageMain, Url(Media::ImageByLanguage)},
      {"eventImageHead", &EventManagementData::eventImageHead, Url(Media::ImageByLanguage)},
      {"eventImageTail", &EventManagementData::eventImageTail, Url(Media::ImageByLanguage)},
      {"eventImageTailbg", &EventManagementData::eventImageTailbg, Url(Media::ImageByLanguage)},
      {"timeStartAt", &EventManagementData::timeStartAt},
      {"timeEndAt", &EventManagementData::timeEndAt},
      {"eventItemEndAt", &EventManagementData::eventItemEndAt},
      {"index", &EventManagementData::index}
  });
  return list;
}

// The digits in the openItem keys tell prices apart: 1 is the general box, 2 the premium box, and
// openItemValue3 the premium box again, in diamonds. With openItemValue2 at 30 and openItemValue3
// at 50, a premium box takes 30 tickets or 50 diamonds.
const JsonFields& CollectEventData::Fields() {
  static const JsonFields list = jsonFields<CollectEventData, IAsset64>({
      {"itemLocale", &CollectEventData::itemLocale, TextCode()},
      {"eventDescLocale", &CollectEventData::eventDescLocale, TextCode()},
      {"titleLocale", &CollectEventData::titleLocale, TextCode()},
      {"descLocale1", &CollectEventData::descLocale1, TextCode()},
      {"descLocale2", &CollectEventData::descLocale2, TextCode()},
      {"openItemValue1", &CollectEventData::openItemValue1},
      {"openItemCooltime1", &CollectEventData::openItemCooltime1},
      {"openItemValue2", &CollectEventData::openItemValue2},
      {"openItemCooltime2", &CollectEventData::openItemCooltime2},
      {"openItemMaxcount", &CollectEventData::openItemMaxcount},
      {"eventItemImage", &CollectEventData::eventItemImage, Url(Media::Image)},
      {"eventBgImage", &CollectEventData::eventBgImage, Url(Media::Image)},
      {"openItemValue3", &CollectEventData::openItemValue3},
      {"paymentItem", &CollectEventData::paymentItem}
  });
  return list;
}

// This record has no base, so `code` needs its own entry. A missing description stays apart from
// text code 0, as the member is optional.
const JsonFields& EventSelectCardData::Fields() {
  static const JsonFields list = jsonFields<EventSelectCardData>({
      {"code", &EventSelectCardData::code},
      {"name", &EventSelectCardData::name, TextCode()},
      {"description", &EventSelectCardData::description, TextCode()},
      {"productImage", &EventSelectCardData::productImage, Url(Media::Image)},
      {"cardType", &EventSelectCardData::cardType}
  });
  return list;
}

// Both times are optional: check that there is one before working out a cooldown from it.
const JsonFields& CollectEventInfo::Fields() {
  static const JsonFields list = jsonFields<CollectEventInfo>({
      {"ticketCount",            &CollectEventInfo::ticketCount           },
      {"normalBoxLastOpenTime",  &CollectEventInfo::normalBoxLastOpenTime },
      {"premiumBoxLastOpenTime", &CollectEventInfo::premiumBoxLastOpenTime},
      {"premiumBoxOpenCount",    &CollectEventInfo::premiumBoxOpenCount   }
  });
  return list;
}

const JsonFields& PlayGotcha::Fields() {
  static const JsonFields list = jsonFields<PlayGotcha>({
      {"receiveItem", &PlayGotcha::receiveItem},
      {"ticketCount", &PlayGotcha::ticketCount}
  });
  return list;
}

// The four lists hold strings, unlike the numeric grade and itemCode, and none is marked with a
// table.
const JsonFields& EventCardSelectContext::Fields() {
  static const JsonFields list = jsonFields<EventCardSelectContext>({
      {"grade",        &EventCardSelectContext::grade       },
      {"groupList",    &EventCardSelectContext::groupList   },
      {"themeList",    &EventCardSelectContext::themeList   },
      {"cardList",     &EventCardSelectContext::cardList    },
      {"artist",       &EventCardSelectContext::artist      },
      {"groupLimited", &EventCardSelectContext::groupLimited},
      {"itemCode",     &EventCardSelectContext::itemCode    }
  });
  return list;
}

// The times of ITiming come under the keys starAt and endAt here, not timeStartAt and timeEndAt as
// in EventManagementData.
const JsonFields& GameEventInfo::Event::Fields() {
  static const JsonFields list = jsonFields<GameEventInfo::Event>({
      {"code",     &GameEventInfo::Event::code       },
      {"type",     &GameEventInfo::Event::type       },
      {"isEnable", &GameEventInfo::Event::isEnable   },
      {"value",    &GameEventInfo::Event::value      },
      {"starAt",   &GameEventInfo::Event::timeStartAt},
      {"endAt",    &GameEventInfo::Event::timeEndAt  }
  });
  return list;
}

const JsonFields& GameEventInfo::Fields() {
  static const JsonFields list = jsonFields<GameEventInfo>({
      {"gmEventList", &GameEventInfo::gmEventList},
      {"version",     &GameEventInfo::version    }
  });
  return list;
}
