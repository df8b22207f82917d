#include "app/texts/locale.h"
#include "cards/change_group_popup.h"
#include "lobby/info/screens/info_capture_share_popup.h"
#include "lobby/info/screens/info_popup.h"
#include "lobby/info/screens/info_user_search_popup.h"
#include "lobby/profile/screens/change_info_popup_color_popup.h"
#include "lobby/profile/screens/change_profile_new_popup.h"
#include "lobby/profile/screens/change_profile_popup.h"
#include "lobby/profile/screens/edit_popup.h"
#include "lobby/profile/screens/profile_equipment_popup.h"
#include "lobby/profile/screens/profile_purchase_popups.h"
#include "tools/tours/gallery_popups.h"

// The player's card and all that changes it, with a player who has everything.
namespace {

using Heard = PopupGallery::Heard;

constexpr auto Picture = &PopupGallery::Picture;

CardSmallViewParams Card(int artist) {
  CardSmallViewParams card;
  card.photoPath = Picture(fmt::format("artist/{}_empty_small.jpg", artist));
  return card;
}

Shared<InfoBasicView::Params> BasicCard() {
  auto p = std::make_shared<InfoBasicView::Params>();
  p->profilePath = Picture("artist/1_profile.jpg");
  p->nickname = "twelveletter";
  p->isEditVisible = p->isLeagueVisible = true;
  p->className = "Gold League 2";
  p->statusTitle = T(40103702);
  p->statusDesc = "One more song, and then to bed. Honestly";
  p->mainCardTitle = T(40103705);
  p->mainCardArtistName = "Ruon";
  p->mainCardThemeName = "Winter Stage";
  p->mainCardParams = Card(1);
  p->mainBgImg = Picture("lobby/1.jpg");
  p->mainThemeTitle = T(40103711);
  for (int artist = 1; artist <= 9; ++artist) p->mainThemeCardList.push_back(Card(artist));
  p->topInfoColor = Color32{0x7a, 0x4f, 0xe0, 255};
  p->bottomInfoColor = Color32{0x12, 0x40, 0x6e, 255};
  return p;
}

Shared<InfoStatisticsView::Params> Statistics() {
  auto p = std::make_shared<InfoStatisticsView::Params>();
  p->cardbookTitle = T(40103716);
  p->cardbookGroupName = "Rakarin";
  p->cardbookParam = {.grade = 2, .gauge = 0.7f};
  p->cardbookBtnText = T(181101003);
  p->bestCardTitle = T(40103717);
  p->bestCardArtistName = "Ruon";
  p->bestCardThemeName = "Winter Stage";
  p->bestCardViewParams = Card(1);
  p->highScoreTitle = T(40103718);
  p->highScore = "998,400";
  p->mostPlayTitle = T(40103719);
  p->mostPlayCount = "1,234";
  p->highScoreGroupName = p->mostPlayGroupName = "Rakarin";
  p->highScoreMusicName = p->mostPlayMusicName = "Paper Moon";
  p->highScoreAlbumPath = p->mostPlayAlbumPath = Picture("song/6_album.jpg");
  p->monthAllSPerpectTitle = T(40103720);
  p->monthPlayCountTitle = T(40103721);
  p->monthMyRecordCountTitle = T(40103722);
  p->monthAttendCountTitle = T(40103723);
  p->monthAllSPerpectCount = "4";
  p->monthPlayCount = "1,057";
  p->monthMyRecordCount = "9";
  p->monthAttendCount = "12";
  return p;
}

void Open(const std::string& popup, const Shared<PopupParams>& params, const Heard& heard) {
  ViewControl::OpenPopup("Custom/" + popup, params, [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

void ShowInfo(const Heard& heard) {
  auto params = std::make_shared<InfoPopup::Params>();
  params->title = T(40102001);
  params->searchText = T(40103700);
  params->shareText = T(40103701);
  params->infoTipText = T(40103715);
  params->getInfoBasicParams = [](auto&&) { return BasicCard(); };
  params->getInfoStatisticsParams = [](auto&&) { return Statistics(); };
  Open("Popup_Info", params, heard);
}

void ShowShare(const Heard& heard) {
  auto params = std::make_shared<InfoCaptureSharePopup::Params>();
  params->title = T(40103729);
  params->capStateToggleName = T(40103730);
  params->rotation = {0, 0, 90};
  params->infoBasicViewParams = BasicCard();
  params->InfoStatisticsViewParams = Statistics();
  Open("Popup_Info_Share", params, heard);
}

void ShowSearch(const Heard& heard) {
  auto params = std::make_shared<InfoUserSearchPopup::Params>();
  params->title = T(40103724);
  params->btnOkText = T(40103725);
  params->searchViewDefaultText = T(40103727);
  params->defaultInputValues = {{.placeHolder = T(40103726)}};
  Open("Popup_Info_UserSearch", params, heard);
}

void ShowMenu(const Heard& heard) {
  auto params = std::make_shared<EditPopup::Params>();
  params->title = T(40202001);
  params->message = T(40203001);
  params->nickname = "twelveletter";
  params->nicknameTitle = T(40204001);
  params->profileTitle = T(40204002);
  params->statusEditTitle = T(40103732);
  params->colorEditTitle = T(40103734);
  params->bgEditTitle = T(40103737);
  params->cardAndThemeEditTitle = T(40103738);
  params->profilePath = Picture("artist/1_profile.jpg");
  Open("Popup_Info_Edit", params, heard);
}

void ShowStatus(const Heard& heard) {
  auto params = std::make_shared<InputPopupParams>();
  params->title = T(40103732);
  params->btnOkText = T(41204003);
  params->btnCancelText = T(41204002);
  params->defaultInputValues = {{.text = "One more song, and then to bed. Honestly"}};
  Open("Popup_Info_ChangeStatusMsg", params, heard);
}

void ShowColors(const Heard& heard) {
  auto params = std::make_shared<ChangeInfoPopupColorPopup::Params>();
  params->title = T(40103734);
  params->btnOkText = T(41204003);
  params->btnCancelText = T(41204002);
  params->topColorToggleText = T(40103735);
  params->bottomColorToggleText = T(40103736);
  params->initTopColorCode = "7a4fe0";
  params->infoBasicParams = BasicCard();
  auto closeWithOk = [](const Ref<Popup>& popup) {
    popup->BindEvent(ChangeInfoPopupColorPopup::EVENT::Confirm, [popup](auto&&...) { popup->OnOk(); });
  };
  ViewControl::OpenPopup("Custom/Popup_Info_ChangeColor", params, heard, closeWithOk);
}

void ShowArtists(const Heard& heard) {
  auto params = std::make_shared<ChangeProfilePopup::Params>();
  params->title = T(40504004);
  params->message = T(40503001);
  params->btnOkText = T(40504001);
  params->btnCancelText = T(40504002);
  params->isCancellable = params->useRestore = true;
  params->itemCount = 6;
  auto show = [](const Ref<Object>& item, int artist) {
    EngineExtension::FindComponent<Profile>(item, "Profile/Profile")
        ->UpdateFace(Picture(fmt::format("artist/{}_profile.jpg", artist)), false);
  };
  params->createItemCallback = [show](auto&&, int32_t index, auto item) { show(item, index + 1); };
  params->createRestoreCallback = [show](auto&&, auto restore) { show(restore, 1); };
  Open("Popup_Info_ChangeProfile", params, heard);
}

// Three artists with their pictures.
void ShowPictures(const Heard& heard) {
  constexpr int each = 9;
  constexpr const char* kinds[] = {"profile.jpg", "golden.png", "sea.png"};
  auto params = std::make_shared<ChangeProfileNewPopup::Params>();
  params->title = params->profileTitle = T(40504004);
  params->profileItemCount = 3 * each;
  params->selectedIndex = 1;
  params->artistChangeCheck = [](int32_t index) { return index % each != 0; };
  params->createBGItemCallback = [](auto&&...) {};
  params->createProfileItemCallback = [=](auto&&, int32_t index, const Ref<Object>& item) {
    auto face = EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
    face->UpdateFace(Picture(fmt::format("artist/{}_{}", index / each + 1, kinds[index % 3])), false);
    face->UpdateLocking(index % 3 == 2);
    face->UpdateNew(index % 4 == 1);
  };
  params->selectItemCallback = [](auto&&, int32_t, const Ref<Object>& item) {
    EngineExtension::FindComponent<Profile>(item, "Profile/Profile")->UpdateTier(1);
  };
  params->createArtistCallback = [](auto&&, int32_t, const Ref<EachArtist>& header) {
    header->UpdateArtistName("Ruon");
    header->UpdateGroupDate("1997.03.04.");
  };
  Open("Popup_Info_ChangeProfileNew", params, heard);
}

void ShowGroups(const std::string& popup, const Heard& heard) {
  auto params = std::make_shared<ChangeGroupPopup::Params>();
  params->title = T(40504004);
  params->itemCount = 14;
  params->selectedIndex = 2;
  auto faceOf = [](const Ref<Object>& item) {
    return EngineExtension::FindComponent<Profile>(item, "Profile/Profile");
  };
  params->createItemCallback = [=](auto&&, int32_t index, const Ref<Object>& item) {
    auto face = faceOf(item);
    face->UpdateFace(Picture(fmt::format("emblem/{}.png", index % 8 + 1)), false);
    face->UpdateProfileName("Rakarin");
    face->UpdateMajor(index % 3 == 0);
    face->UpdateNew(index % 4 == 1);
  };
  params->selectItemCallback = [=](auto&&, int32_t, const Ref<Object>& item) { faceOf(item)->UpdateTier(1); };
  Open(popup, params, heard);
}

template <class P>
Shared<P> WithPicture(int32_t title, int32_t message, int32_t ok) {
  auto params = std::make_shared<P>();
  params->title = T(title);
  params->message = T(message);
  params->btnOkText = T(ok);
  params->profilePath = Picture("artist/1_profile.jpg");
  return params;
}

void ShowQuestion(bool isTutorial, const Heard& heard) {
  auto params = WithPicture<ProfileEquipmentPopup::Params>(40504004, 40504003, 50304001);
  params->artistName = "Ruon";
  params->isTutorial = isTutorial;
  params->bgTitle = T(40103068);
  params->bgSelectText = T(20703003);
  params->bgName = "Northern Lights";
  params->bgPath = Picture("lobby/3.jpg");
  Open("Popup_Profile_Equipment", params, heard);
}

void ShowPrice(const Heard& heard) {
  auto params = WithPicture<ProfilePurchasePopup::Params>(60202001, 62703001, 61404001);
  params->artistName = "Ruon";
  params->paymentType = 3;
  params->price = 1500;
  Open("Popup_Profile_Purchase", params, heard);
}

void ShowEvent(const Heard& heard) {
  auto params = std::make_shared<ProfilePurchaseNonePopup::Params>();
  if (auto texts = LocalePopupControl::Find(9021)) {
    params->title = texts->Title();
    params->message = texts->GetMessage(0);
    params->btnOkText = texts->GetButton(0);
  }
  params->artistName = "Ruon";
  params->profilePath = Picture("artist/1_profile.jpg");
  Open("Popup_Profile_Purchase_None", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"the player's cards",              ShowInfo,                    {"Custom/Popup_Info", 40102001, {}, ""}                                      },
      {"the player's cards to be shared", ShowShare,                   {"Custom/Popup_Info_Share", 40103729, {}, ""}                                },
      {"find players",                    ShowSearch,                  {"Custom/Popup_Info_UserSearch", 40103724, {}, 40103725}                     },
      {"edit the profile",                ShowMenu,                    {"Custom/Popup_Info_Edit", 40202001, {40203001}, ""}                         },
      {"edit the status",                 ShowStatus,                  {"Custom/Popup_Info_ChangeStatusMsg", 40103732, {}, 41204003, 41204002}      },
      {"edit the colours",                ShowColors,                  {"Custom/Popup_Info_ChangeColor", 40103734, {}, 41204003, 41204002}          },
      {"pictures of a group",             ShowPictures,                {"Custom/Popup_Info_ChangeProfileNew", 40504004, {}, ""}                     },
      {"groups",
       [](Heard heard) { ShowGroups("Popup_ChangeGroup", heard); },
       {"Custom/Popup_ChangeGroup", 40504004, {}, ""}                                                                                               },
      {"groups of a family",
       [](Heard heard) { ShowGroups("Popup_SelectSubGroup", heard); },
       {"Custom/Popup_SelectSubGroup", 40504004, {}, ""}                                                                                            },
      {"pictures of artists",
       ShowArtists,                                                    {"Custom/Popup_Info_ChangeProfile", 40504004, {40503001}, 40504001, 40504002}},
      {"this picture?",
       [](Heard heard) { ShowQuestion(false, heard); },
       {"Custom/Popup_Profile_Equipment", 40504004, {40504003}, 50304001}                                                                           },
      {"this picture and background?",
       [](Heard heard) { ShowQuestion(true, heard); },
       {"Custom/Popup_Profile_Equipment", 40103068, {40504003}, 50304001}                                                                           },
      {"a picture's price",               ShowPrice,                   {"Custom/Popup_Profile_Purchase", 60202001, {62703001}, 61404001}            },
      {"a picture was bought",
       [](Heard heard) {
         auto params = WithPicture<ProfilePurchaseCompletePopup::Params>(60202001, 0, 60304001);
         Open("Popup_Profile_Purchase_Complete", params, heard);
       },                                                              {"Custom/Popup_Profile_Purchase_Complete", 60202001, {}, 60304001}           },
      {"a picture of an event",
       ShowEvent,                                                      {"Custom/Popup_Profile_Purchase_None",
        PopupTexts::TitleOf(9021),
        {PopupTexts::MessageOf(9021)},
        PopupTexts::ButtonOf(9021)}                                                                                                },
  };
}};

}  // namespace
