#pragma once
#include "app/scenes/scene.h"
#include "music/music_preview_assist.h"
#include "music/screens/select_music_view.h"

// The Vimbrel league's songs: one for each day of the week. Today's and those of past days can be played, for
// headphones at first and then for a fee, and changed for diamonds.
class SelectMusicStarScene : public Scene {
 public:
  void OnOpen() override;
  void OnClose() override;
  void OnUpdate() override;
  void OnBack() override;

  void PlayPreview() { preview_.PlayPreview(); }
  void StopPreview() { preview_.StopPreview(); }

 private:
  Ref<SelectMusicView> view_;
  std::weak_ptr<Scene> alive_;  // this scene: what may answer later than it lives looks at it first
  MusicPreviewAssist preview_;
  TaskHandle playing_;

  void BindView();
  void OnStoreOpen(bool isOpen);
  void OnUpdateStartBtn() { view_->SetStartBtn(); }
  Task Enter();
  Task LoadWeek();
  Task CountDown();     // to the end of the week, which closes the screen
  void ShowStanding();  // the player's
  void ShowWeek();
  bool GetDayViewData(int32_t index, SelectMusicSlotCellView::Param&);
  void SelectDay(int32_t day, bool isTween);
  void UpdateStartButton();
  void OnDifficult(int32_t index);
  void OnChangeMusic(int32_t index);

  void OnStart();
  Task ShowNextDay();  // instead of a play on yesterday's songs
  Task Play();
  Task Pay(bool& isPaid);
};
