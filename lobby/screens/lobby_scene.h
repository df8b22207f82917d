#pragma once
#include "app/scenes/scene.h"
#include "lobby/screens/lobby_view.h"

// The hub between all screens. Each time the player comes in, it first tells what is due, from the league's gifts to
// the news, and then shows its buttons.
//   lobby_scene.cpp    opening, closing, and what it hears meanwhile
//   lobby_entry.cpp    the way from the opening to the hub
//   lobby_buttons.cpp  where the buttons lead
//   lobby_marks.cpp    which of them are marked, and what gets old while the player stands here
class LobbyScene : public Scene {
 public:
  enum class STATE : int32_t {  // not in the order in which they come
    Ad,
    TakeHeadphone,
    Tutorial,
    Message,
    LeagueReward,
    StarReward,
    NewAndComebackAttendance,
    EventAttendance,
    Attendance,
    MembershipReward,
    PopupStore,
    UpdateNotice,
    ComebackUser,
    MusicBattleResult,
    MusicBattleInfo,
    News,
    CollectEvent,
    EventMission,
    Help,
    LoadingData,
    CheckDeepLinkData,
    Wait,
    WaitDone,  // the hub is shown
  };

  void OnOpen() override;
  void OnClose() override;
  void OnUpdate() override;
  void OnBack() override;
  void OnAppResume() override;

 private:
  Ref<LobbyView> sceneView;
  TaskHandle qrcodeTask_;

  void Run(Task task) { sceneView->startTask(std::move(task)); }  // ends with the scene
  void WithViewHidden(const std::function<void(std::function<void()> closed)>& open);

  // --- Opening and closing.
  void SetLabels();
  void BindButtons(bool isBinding);
  void Listen(bool isListening);
  void GetGMEvent();

  // --- The way to the hub.
  Task Enter();
  Task TellWhatIsDue();
  Task MembershipReward(bool isNewDay);
  Task JoinQuarvAccount();
  Task PopupStore();
  Task PreloadNews();
  void ShowHub();

  // --- Buttons.
  void OnReady();
  void OnInventory();
  void OnMission();
  void OnStore();
  void OnMessage();
  static void MarkMailRead();
  void OnMissionEvent();
  void OnStarLeagueInfo();
  void OnStarRewardInfo();
  void OnWeeklyRewardInfo();
  void MyLobbyBgStore();
  void OnLeftMenu();
  void OnRightMenu();
  void OnMyCollection();
  void OnNewsItem(const Value& cell);
  void OnMember();
  void OnAR();

  // --- The overlay.
  void OnMyLobbyView(std::function<void()> opened);
  void MyLobbyAnimationStart();
  Task ToggleMyLobby();
  Task OpenBgStore();
  void MyLobbyCloseSetting();  // remembers whether it was open
  void ShowMyLobby();

  // --- What the hub shows.
  void OnUpdateNews();
  void OnRefreshEventButton();
  void OnRefreshEvent();
  void SetReadyBtn();
  void OnRefreshStoreFree();
  void OnRefreshStoreNewMark();
  void RefreshMissionNewMark();
  void OnRefreshEventAttendanceNewMark();
  void OnRefreshMembership();
  void OnRefreshLiveThemeCard();
  void OnRefreshLeagueRankText(int rank);
  bool SetStoreNewMark() const;    // a menu of the store has something new
  bool SetMissionNewMark() const;  // a mission or an event has
  void RefreshOldData();
};
