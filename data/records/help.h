#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"

// `code` is a GuideType.
struct HelpData : IAsset {
  int16_t group = 0;
  int64_t groupName = 0, tabTitle = 0, contentTitle = 0;
  std::string contentsKR, contentsUS;  // [{"image": address, "description": text code}, ...]
  int16_t index = 0;
  static const JsonFields& Fields();
};

struct PopupHelpData : IAsset {
  int32_t titleLocale = 0;
  std::vector<int16_t> Image1, Image2;  // of each page; 0: none
  std::vector<int32_t> description;     // of each page
  static const JsonFields& Fields();
};

// No table of these is loaded.
struct LocalPushData : IAsset {
  int16_t notiType = 0;
  int32_t titleLocale = 0, bodyLocale = 0;
  std::string attachmentsImage;
  int16_t triggerTime = 0, triggerDayInterval = 0;
  static const JsonFields& Fields();
};

// --- News of an update. The popup shows those of the server, never the table's.

struct UpdateNoticeData : IAsset, ITiming {
  Language targetLanguage{};
  std::optional<int16_t> showLimit;
  std::string subject, description;
  std::string image;
  int16_t index = 0;
  static const JsonFields& Fields();
};

struct UpdateNoticeInfo : ITiming {
  int16_t code = 0;
  Language targetLanguage{};
  int16_t index = 0;
  std::string image, clickUrl, btnImage, title, description;
  static const JsonFields& Fields();
};

struct UpdateNotice {
  std::vector<UpdateNoticeInfo> noticeInfo;
  int32_t version = 0;
  static const JsonFields& Fields();
};
