/*
 * Ties JSON keys to members for help pages, popup help, local notifications and update news. Texts
 * come in two ways: as a number marked TextCode(), to be looked up, or as plain strings already in
 * one language. Each list is made once, on the first call, and shared from then on.
 */
#include "data/records/help.h"

#include "data/marks.h"

// contentsKR and contentsUS are read as plain strings, although they hold JSON themselves. The
// image addresses and text codes inside them therefore have no mark here, and whoever uses them
// has to parse the string first.
const JsonFields& HelpData::Fields() {
  static const JsonFields list = jsonFields<HelpData, IAsset>({
      {"group", &HelpData::group},
      {"groupName", &HelpData::groupName, TextCode()},
      {"tabTitle", &HelpData::tabTitle, TextCode()},
      {"contentTitle", &HelpData::contentTitle, TextCode()},
      {"contentsKR", &HelpData::contentsKR},
      {"contentsUS", &HelpData::contentsUS},
      {"index", &HelpData::index}
  });
  return list;
}

// The three lists run in parallel, one element for each page: the second page takes Image1[1],
// Image2[1] and description[1]. A page without a picture needs a 0 in its place, or later pictures
// would move to the wrong page.
const JsonFields& PopupHelpData::Fields() {
  static const JsonFields list = jsonFields<PopupHelpData, IAsset>({
      {"titleLocale", &PopupHelpData::titleLocale, TextCode()},
      {"Image1",      &PopupHelpData::Image1,      IconCode()},
      {"Image2",      &PopupHelpData::Image2,      IconCode()},
      {"description", &PopupHelpData::description, TextCode()}
  });
  return list;
}

const JsonFields& LocalPushData::Fields() {
  static const JsonFields list = jsonFields<LocalPushData, IAsset>({
      {"notiType", &LocalPushData::notiType},
      {"titleLocale", &LocalPushData::titleLocale, TextCode()},
      {"bodyLocale", &LocalPushData::bodyLocale, TextCode()},
      {"attachmentsImage", &LocalPushData::attachmentsImage},
      {"triggerTime", &LocalPushData::triggerTime},
      {"triggerDayInterval", &LocalPushData::triggerDayInterval}
  });
  return list;
}

// subject and description are the text itself, not codes, since a row is meant for one
// targetLanguage.
const JsonFields& UpdateNoticeData::Fields() {
  static const JsonFields list = jsonFields<UpdateNoticeData, IAsset>({
      {"targetLanguage", &UpdateNoticeData::targetLanguage},
      {"showLimit", &UpdateNoticeData::showLimit},
      {"subject", &UpdateNoticeData::subject},
      {"description", &UpdateNoticeData::description},
      {"image", &UpdateNoticeData::image, Url(Media::Image)},
      {"index", &UpdateNoticeData::index},
      {"timeStartAt", &UpdateNoticeData::timeStartAt},
      {"timeEndAt", &UpdateNoticeData::timeEndAt}
  });
  return list;
}

// The headline is under `title` here but under `subject` in the table's record. The image
// addresses carry no Url mark, unlike the table's image.
const JsonFields& UpdateNoticeInfo::Fields() {
  static const JsonFields list = jsonFields<UpdateNoticeInfo>({
      {"code",           &UpdateNoticeInfo::code          },
      {"targetLanguage", &UpdateNoticeInfo::targetLanguage},
      {"index",          &UpdateNoticeInfo::index         },
      {"image",          &UpdateNoticeInfo::image         },
      {"clickUrl",       &UpdateNoticeInfo::clickUrl      },
      {"btnImage",       &UpdateNoticeInfo::btnImage      },
      {"title",          &UpdateNoticeInfo::title         },
      {"description",    &UpdateNoticeInfo::description   },
      {"timeStartAt",    &UpdateNoticeInfo::timeStartAt   },
      {"timeEndAt",      &UpdateNoticeInfo::timeEndAt     }
  });
  return list;
}

const JsonFields& UpdateNotice::Fields() {
  static const JsonFields list = jsonFields<UpdateNotice>({
      {"noticeInfo", &UpdateNotice::noticeInfo},
      {"version",    &UpdateNotice::version   }
  });
  return list;
}
