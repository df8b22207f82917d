#include "lobby/info/info_capture_share_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "lobby/info/info_assist.h"
#include "lobby/info/screens/info_capture_share_popup.h"
#include "wallet/sharing/quarv_share_control.h"
#include "wallet/sharing/screen_picture.h"
#include "wallet/sharing/share_picture.h"

namespace {

using EVENT = InfoCaptureSharePopup::EVENT;

constexpr EVENT events[] = {EVENT::ChangeCaptureState, EVENT::Share,          EVENT::ShareFacebook,
                            EVENT::ShareTwitter,       EVENT::ShareInstagram, EVENT::Save};

struct Pictures {
  Shared<Texture> capImgDefault, capImgStatistics;  // null until they are taken
};

bool IsLandscapeRight() { return Screen::orientation() == Orientation::LandscapeRight; }

// The clip of the opening has ended, and the pictures on the cards have come.
bool IsSettled(const Ref<InfoCaptureSharePopup>& popup) {
  auto opening = popup->contentsBase->get<Animation>();
  return (!opening || !opening->isPlaying()) &&
         std::ranges::all_of(popup->object()->allInChildren<RawImage>(), [](auto& image) { return image->enabled(); });
}

Task CaptureTask(Ref<InfoCaptureSharePopup> popup, Ref<Object> area, Shared<Pictures> pictures,
                 Shared<Texture> Pictures::* picture) {
  co_await endOfFrame();
  if (!popup) co_return;
  auto canvas = popup->object()->getInParents<Canvas>();
  auto screen = ScreenPicture::Take({canvas}, popup->ContentsScale());
  if (!screen) co_return;
  (*pictures).*picture =
      Turned(*screen->Cut(ScreenPicture::PixelsOf(area)), IsLandscapeRight() ? Turn::Anticlockwise : Turn::Clockwise);
}

Task Capture(Ref<InfoCaptureSharePopup> popup, Shared<Pictures> pictures) {
  if (!IsLandscapeRight())
    for (auto& area : {popup->CaptureAreaDefault(), popup->CaptureAreaStatistics()}) {
      Vec2 at = area->anchoredPosition();
      area->setAnchoredPosition({-at.x, at.y});
    }
  constexpr double patience = 2;  // seconds for what doesn't load
  double end = Time::now() + patience;
  co_await until([=] { return !popup || IsSettled(popup) || Time::now() > end; });
  if (!popup) co_return;
  // Both with the second card, also if the player has hidden it meanwhile.
  bool isShown = popup->infoStatisticsView->object()->activeSelf();
  popup->ChangeCaptureState(true);
  co_await CaptureTask(popup, popup->CaptureAreaDefault(), pictures, &Pictures::capImgDefault);
  if (popup) co_await CaptureTask(popup, popup->CaptureAreaStatistics(), pictures, &Pictures::capImgStatistics);
  if (popup && !isShown) popup->ChangeCaptureState(false);
}

void Bind(const Ref<Popup>& popup, const Shared<Pictures>& pictures) {
  for (auto event : events)
    popup->BindEvent(event, [=](int32_t, const Value& isDefault) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      if (event == EVENT::ChangeCaptureState) return;
      SharePicture(ShareWay(event), convert<bool>(isDefault) ? pictures->capImgDefault : pictures->capImgStatistics,
                   true);
    });
}

}  // namespace

void InfoCaptureShareAssist::Open(std::function<void()> closed) {
  auto pictures = std::make_shared<Pictures>();
  auto params = std::make_shared<InfoCaptureSharePopup::Params>();
  params->title = LocaleControl::GetString(40103729);
  params->capStateToggleName = LocaleControl::GetString(40103730);
  params->rotation = {0, 0, IsLandscapeRight() ? -90. : 90.};
  params->infoBasicViewParams = InfoAssist::InfoBasicParams();
  params->InfoStatisticsViewParams = InfoAssist::InfoStatisticsParams();
  params->recycle = false;  // the areas are turned over once
  auto onClosed = [=] {
    closed();
    for (auto& picture : {pictures->capImgDefault, pictures->capImgStatistics})
      if (picture) picture->unload();
    QuarvShareControl::Clear();
  };
  ViewControl::OpenPopup("Custom/Popup_Info_Share", params, ViewControl::Telling(onClosed),
                         [=](const Ref<Popup>& popup) {
                           Bind(popup, pictures);
                           popup->startTask(Capture(popup.as<InfoCaptureSharePopup>(), pictures));
                         });
}
