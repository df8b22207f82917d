#pragma once
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"

// The player's own information: two cards, and the ways from them to edit, share and find others.
class InfoAssist {
 public:
  // Called once, when it is closed. True: another screen, or the store, takes over.
  using CompleteCallback = std::function<void(bool isChangeScene)>;
  static void Open(CompleteCallback);
  static void Close();  // forgets the cards

  // What the cards showed last; null while they are closed.
  static const Shared<InfoBasicView::Params>& InfoBasicParams();
  static const Shared<InfoStatisticsView::Params>& InfoStatisticsParams();

  static inline bool SavedInfoPopup = false;  // the player left it for the card book, and comes back to it from there
};
