#pragma once
#include "foundation/term.h"
#include "net/records.h"

// One of the operators' announcements. It runs again and again while its time lasts.
struct Announcement {
  SimpleNotice notice;
  Term shownIn;
  DateTime lastShown = DateNone;  // when it began to run
};
using Announcements = std::vector<Shared<Announcement>>;

// The first one that is due, which runs from now on. Null: none is.
const Announcement* NextNotice(const Announcements&, DateTime now);
