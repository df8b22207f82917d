#pragma once

// What the game itself has to tell: missions that are done, gifts.
class LocalNoticeControl {
 public:
  static void Open();  // afresh, at each sign-in
};
