/*
 * Adds two advertisement popups to the popup gallery, each as a function that opens it together
 * with the layout, title, message and buttons that belong to it. Both functions first store a
 * record of a video watched at this moment, because the popup depends on it, and hand the
 * gallery's callback on to the assist.
 */
#include "app/popups/view_control.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/kits/stand_ins.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "net/version.h"
#include "tools/tours/gallery_popups.h"

namespace {

using Heard = PopupGallery::Heard;
using namespace PopupTexts;

void WatchedJustNow(ADType type) {  // by a clock that no server may have set
  // Subtracting the converted zero leaves the time since the epoch, whatever base CurrentTime
  // counts from.
  auto now = TimeControl::CurrentTime() - TimeControl::UnixMsToDateTime(0);
  ADControl::SetData({
      {type, true, std::chrono::duration_cast<std::chrono::milliseconds>(now).count(), 4}
  });
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"AdTimeAssist",
       [](Heard heard) {
         WatchedJustNow(ADType::Lobby);
         AdTimeAssist::Open(ADType::Lobby, heard);
       }, {"Custom/Popup_AdTime", TitleOf(150), {MessageOf(150)}, ButtonOf(150)}},
      {"ADAssist for a card pack",
       [](Heard heard) {
         WatchedJustNow(ADType::PremiumCardPack);
         VersionControl::SetIsDateOfBirth(true);
         StandIns::Set("platform", "desktop");  // where OK is all, without a video
         ADAssist::Open(ADType::PremiumCardPack, 0, heard);
       }, {"Custom/Popup_Video_1Btn",
        TitleOf(2054),
        {Text::Format(MessageOf(2054, 1), 4)},
        ButtonOf(2054, 1),
        ButtonOf(2054)}                                                },
  };
}};

}  // namespace
