#pragma once
#include "app/scenes/scene_view.h"
#include "lobby/news/screens/lobby_news_view.h"
#include "lobby/screens/lobby_member_view.h"
#include "lobby/screens/my_lobby_view.h"
#include "specialstores/packs/artist_pack_data_control.h"

// The hub: the buttons that lead to all other screens, with their marks, the news, and the overlay between them and the
// film. LobbyScene answers the buttons.
class LobbyView : public SceneView {
 public:
  enum class EVENT : int32_t {
    Ready,
    Inventory,
    Mission,
    Store,
    Message,
    MissionEvent,
    Ad,
    StarLeagueInfo,
    StarRewardInfo,
    WeeklyRewardInfo,
    MyLobbyBgStoreOpen,
    MyLobbyEffect,
    MyCollection,
    LeftMenu,
    RightMenu,
    WeeklyLeague
  };
  enum class BUTTON_TYPE : int32_t { Inventory, Mission, Store, Collection };

  // --- Out of sight while the lobby tells what is due, and while some popups are open.
  void Show() override;  // comes in from the edges
  void Hide() override;
  bool IsShown() const { return !EngineExtension::IsHideTransform(openAnim); }

  // --- Marks.
  void SetMissionNewMark(bool isNew) { missionNewMark->setActive(isNew); }
  bool GetMissionMarkState() const { return missionNewMark->activeSelf(); }
  void SetStoreNewMark(bool isNew) { storeNewMark->setActive(isNew); }
  void SetCardBookNewMark(bool isNew) { cardBookNewMark->setActive(isNew); }
  void OnRefreshStoreFreeButton(bool isFree) { freeMark->setActive(isFree); }
  void OnRefreshMissionEventButton(bool isEvent) { eventMark->setActive(isEvent); }

  // --- Buttons.
  void SetMenuButton(bool isShown) { buttonObjs->setActive(isShown); }
  void SetReadyBtn(const Shared<ArtistPackDataControl::Data>&);  // with the artist's autograph; null: its caption

  // --- The menus at the sides slide. `isOpen`: as it is now.
  void InitMenus(bool isLeftOpen, bool isRightOpen);  // without a move
  void OnLeftMenu(bool isOpen);
  void OnRightMenu(bool isOpen);

  // --- The overlay is switched off when the player wants to see the film.
  Ref<Object> MyLobbyObj() const { return myLobbyView->object(); }

  // --- What its buttons call.
  void OnReady(Ref<Object> button) { DoEvent(EVENT::Ready, button); }
  void OnInventory(Ref<Object> button) { DoEvent(EVENT::Inventory, button); }
  void OnMission(Ref<Object> button) { DoEvent(EVENT::Mission, button); }
  void OnStore(Ref<Object> button) { DoEvent(EVENT::Store, button); }
  void OnMessage(Ref<Object> button) { DoEvent(EVENT::Message, button); }
  void OnCollectEvent(Ref<Object> button) { DoEvent(EVENT::MissionEvent, button); }
  void OnClickAd(Ref<Object> button) { DoEvent(EVENT::Ad, button); }
  void OnClickStarLeagueInfo(Ref<Object> button) { DoEvent(EVENT::StarLeagueInfo, button); }
  void OnClickStarRewardInfo(Ref<Object> button) { DoEvent(EVENT::StarRewardInfo, button); }
  void OnClickWeeklyRewardInfo(Ref<Object> button) { DoEvent(EVENT::WeeklyRewardInfo, button); }
  void OnClickMyCollection(Ref<Object> button) { DoEvent(EVENT::MyCollection, button); }
  void OnClickMyLobby(Ref<Object> button) { DoEvent(EVENT::MyLobbyEffect, button); }
  void OnClickLeftMenu(Ref<Object> button) { DoEvent(EVENT::LeftMenu, button); }
  void OnClickRightMenu(Ref<Object> button) { DoEvent(EVENT::RightMenu, button); }
  void OnWeeklyLeague(Ref<Object> button) { DoEvent(EVENT::WeeklyLeague, button); }
  void EventBannerMyLobbyStore() { DoEvent(EVENT::MyLobbyBgStoreOpen); }  // by a link

  // --- Its parts.
  Ref<Object> blank;
  std::vector<Ref<Label>> buttonLabels;  // by BUTTON_TYPE
  Ref<LobbyNewsView> newsView;
  Ref<LobbyMemberView> memberView;
  Ref<Object> sideButtons, buttonObjs;
  ButtonCache btnReady;
  Ref<Label> readyText;
  Ref<RawImage> readyAutograph;
  Ref<Object> missionNewMark, storeNewMark, cardBookNewMark, eventMark, freeMark;

  struct SideMenu {
    Ref<Animation> slide;
    Ref<Object> arrowOn, arrowOff;  // while it is open, and closed
    GROUP_FIELDS(SideMenu, slide, arrowOn, arrowOff)
  } leftMenus, rightMenus;

  Ref<Animation> openAnim;  // on all of it but the popups
  Ref<LobbyMyLobbyView> myLobbyView;
  Ref<Animation> myLobbyAnim;  // hides the moment in which the overlay comes or goes
  FIELDS(LobbyView, SceneView, blank, buttonLabels, newsView, memberView, sideButtons, buttonObjs, btnReady, readyText,
         readyAutograph, missionNewMark, storeNewMark, cardBookNewMark, eventMark, freeMark, leftMenus, rightMenus,
         openAnim, myLobbyView, myLobbyAnim, OnReady, OnInventory, OnMission, OnStore, OnMessage, OnCollectEvent,
         OnClickAd, OnClickStarLeagueInfo, OnClickStarRewardInfo, OnClickWeeklyRewardInfo, OnClickMyCollection,
         OnClickMyLobby, OnClickLeftMenu, OnClickRightMenu, OnWeeklyLeague)

 private:
  Shared<DownloadPath> autograph_;  // on the ready button, or on its way there

  void SetPartsActive(bool);
  static void Slide(const SideMenu&, bool isOpen);
  static void Place(const SideMenu&, bool isOpen);
};
