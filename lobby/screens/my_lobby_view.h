#pragma once
#include "events/missions/mission_navigator.h"
#include "lobby/screens/lobby_card_area_view.h"

// The overlay of the lobby: the player's own backgrounds, the menus at both sides, and what is due today. It shows what
// the controls say; MyLobbyAssist and LobbyScene answer its buttons.
//   my_lobby_view.cpp         the buttons and their marks
//   my_lobby_slides_view.cpp  the backgrounds, one after the other
class LobbyMyLobbyView : public View {
 public:
  enum class EVENT : int32_t {
    Edit,
    Store,
    LiveTheme,
    LiveThemeCard,  // with the number of its place
    StarPass,
    Membership,
    League,
    Event,
    EventBanner,
    MissionNavi,  // it wants to be told the mission
    EventAttendance,
    PlaytimeAttendance,
    MusicBattle,
    AR
  };

  void Show() override;
  void Hide() override;
  void Refresh() override;
  void SetRankText(int32_t rank);  // in the weekly league, from 0; -1: none
  void SetEventAttendanceNewMark();
  void MemebershipRefresh(bool isEnabled) { membershipButtonObj->setActive(isEnabled); }
  void RefreshMusicBattleButton();
  void RefreshPlaytimeButton();
  void SetSeasonNewMark(bool isNew) { seasonNewMark->setActive(isNew); }
  void SetMissionNavi(bool isActive, const MissionNavigator::Params&);
  void RefreshEventAttendanceButton();  // it goes when its time is over

  void whenDestroyed() override;

  // --- Its buttons.
  void OnEdit(Ref<Object> button) { DoEvent(EVENT::Edit, button); }
  void OnBgStore(Ref<Object> button);
  void OnBannersBgStore() { DoEvent(EVENT::Store); }  // by a link
  void onLiveThemeBook(Ref<Object> button) { DoEvent(EVENT::LiveTheme, button); }
  void OnLiveThemeCard(Ref<Object> button);
  void OnStarPass(Ref<Object> button) { DoEvent(EVENT::StarPass, button); }
  void OnMembership(Ref<Object> button) { DoEvent(EVENT::Membership, button); }
  void OnLeague(Ref<Object> button) { DoEvent(EVENT::League, button); }
  void OnEvent(Ref<Object> button) { DoEvent(EVENT::Event, button); }
  void OnEventBanner(Ref<Object> button) { DoEvent(EVENT::EventBanner, button); }
  void OnEventAttendance() { DoEvent(EVENT::EventAttendance); }
  void OnPlaytimeAttendance() { DoEvent(EVENT::PlaytimeAttendance); }
  void OnMusicBattle() { DoEvent(EVENT::MusicBattle); }
  void OnAR() { DoEvent(EVENT::AR); }

  // --- Its parts.
  Ref<Object> myBG;    // all pictures
  Ref<Object> myNoBg;  // in their place, in the layout alone
  Ref<RawImage> myBgImage;
  Ref<Animation> myBgSlider;  // moves the second picture over the first
  Ref<RawImage> myBgSlide1, myBgSlide2;
  Ref<Object> starPassButtonObj, membershipButtonObj, arButtonObj, leagueButtonObj;
  Ref<Label> starPassButtonText, membershipButtonText, leagueBubbleText, leagueRankText;
  Ref<Object> eventAttendanceObj, eventBannerObj, playtimeAttendanceObj, musicBattleObj, musicBattleEffect;
  Ref<Label> musicBattleText;
  Ref<Object> seasonNewMark, eventAttendanceNewMark, playtimeAttendanceNewMark;
  Ref<MissionNavigator> missionNavi;
  Ref<LobbyCardAreaView> cardArea;
  FIELDS(LobbyMyLobbyView, View, myBG, myNoBg, myBgImage, myBgSlider, myBgSlide1, myBgSlide2, starPassButtonObj,
         membershipButtonObj, arButtonObj, leagueButtonObj, starPassButtonText, membershipButtonText, leagueBubbleText,
         leagueRankText, eventAttendanceObj, eventBannerObj, playtimeAttendanceObj, musicBattleObj, musicBattleEffect,
         musicBattleText, seasonNewMark, eventAttendanceNewMark, playtimeAttendanceNewMark, missionNavi, cardArea,
         OnEdit, OnBgStore, onLiveThemeBook, OnLiveThemeCard, OnStarPass, OnMembership, OnLeague, OnEvent,
         OnEventBanner, OnEventAttendance, OnPlaytimeAttendance, OnMusicBattle, OnAR)

 private:
  std::optional<TaskHandle> myBgSlideTask_, playtimeTask_;

  void ShowBackgrounds();
  Task PlayLobbyBGSlideTask();
  Task PlaytimeAttendance_IconTask();
};
