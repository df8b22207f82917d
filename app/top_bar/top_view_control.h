#pragma once
#include "app/scenes/scene_type.h"
#include "app/top_bar/top_view.h"

// Keeps the top bar current, answers its buttons, and decides for every scene what stands around it: bar, movie and
// picture. Lies on the object "Game".
class TopViewControl : public Component {
 public:
  Ref<TopView> topView;
  bool isRewardMicrophone = false;  // a new day of the server has begun

  static Ref<TopViewControl> Instance();  // null without "Game"
  void Open();
  void Close();
  bool IsOpened() const { return isOpened_; }

  // --- By scene control.
  void UpdateScene(SCENE_TYPE);
  void ShowSceneLayout();  // the canvases of the scene, and the bar of those that have the capability "topView"
  void HideSceneLayout();

  // --- By screens.
  void TouchLockEnable(bool);
  void RefreshHelpButton(bool isShow);
  void RefreshShareButton(bool isShow);
  void OnRefreshMoreButton();  // its texts, in the present language
  void OnMoreAreaClose();
  void SetSwitchPay(int32_t leagueType);
  void GetPlayItemCount(int32_t& count) const;  // headphones
  void PlayConsumeTicket(int32_t count, int32_t minus, std::function<void()> callback);
  bool QuitResuleScene();  // true: this is the result scene, and it leaves for the lobby

  static Task DelayedTimer(double remainSeconds, std::function<void()> callback);
  void DayStartTimer();

  void whenDestroyed() override;
  FIELDS(TopViewControl, Component, topView)

 private:
  bool isOpened_ = false;

  void Listen(bool isListening);
  void BindButtons();
  void OnPopupShow(bool isShown);
  void ShowLayout(bool isShown);

  void RefreshAll(int32_t, const Value&);
  void RefreshProfile();
  void RefreshNickname();
  void RefreshLeague();
  void RefreshDiamond();
  void RefreshRhythmPoint();
  void RefreshHeadphone();
  void RefreshQuarvCoin();
  void RefreshRemainingTime();
  void RefreshRewardMark();
  void CheckMessages();       // asks the server when nothing is known to be new
  void RefreshMessageMark();  // by what is known
};
