#pragma once
#include "app/scenes/scene_view.h"
#include "stage/screens/result_card_score_view.h"
#include "stage/screens/result_music_view.h"
#include "stage/screens/result_score_view.h"
#include "ui/widgets/number_box.h"

// The screen after a play: the song, the judgements or the cards, and the score. It shows what it is told; ResultScene
// has its parts appear one after the other.
class ResultView : public SceneView {
 public:
  enum class EVENT : int32_t { Card, Note, Lobby, SelectMusic, Retry, Skip, StarSound };

  void Show() override;
  void Hide() override;
  void ShowNoteCount();  // either how the notes were judged,
  void ShowCardList();   // or what the cards have brought
  void ShowTouchLock();  // also over the top bar; Skip stays free
  void HideTouchLock();
  bool IsTouchLockActive() const { return touchLock->activeSelf(); }
  void HideSkipBtn() { btnSkip->setActive(false); }
  void SetButtonsInteractable(bool);                              // those that lead on
  void SetSelectMusicBtn(const Shared<DownloadPath>& autograph);  // null: its caption

  // --- For pictures of the screen.
  void RefreshProjectLogo(bool isShow) { projectLogo->setActive(isShow); }
  Rect GetCaptureRect() const;                  // pixels: the whole screen,
  Rect GetCaptureRectWithoutTopBottom() const;  // or only what lies between top bar and buttons

  // --- What its buttons and clips call.
  void OnCard(Ref<Object>), OnNote(Ref<Object>), OnLobby(Ref<Object>), OnSelectMusic(Ref<Object>);
  void OnRetry(), OnSkip(), OnClickBack();
  void OnEventAnimation(const std::string& star) override;

  // --- Its parts.
  Ref<ResultMusicView> musicView;
  UICache contentsBase;  // its clip leads from the judgements to the score
  Ref<ResultScoreView> scoreView;
  Ref<Object> noteBase;
  std::vector<Ref<NoteCount>> noteCounts;  // by ResultControl::NOTE_TYPE
  Ref<ResultCardScoreView> cardScoreView;
  Ref<Object> btnCard, btnNote;  // switch between the two
  Ref<Object> Empty;             // in place of Retry
  ButtonCache btnRetry, btnLobby, btnSelectMusic;
  Ref<Object> btnSkip, touchLock, arenaMark;
  Ref<Object> selectMusicLight;  // shines when it can be pressed
  Ref<Label> selectMusicText;
  Ref<RawImage> selectMusicAutograph;
  Ref<Object> projectLogo, captureArea, captureAreaWithoutTopBottom;

  // --- Seconds.
  float noteCountAnimTime = 2;  // at most 5
  float scoreAnimWaitTime = 1, scoreAnimTime = 2;
  float basicAnimTime = 3, bonusAnimTime = 3, totalAnimTime = 3;

  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(ResultView, SceneView, musicView, contentsBase, scoreView, noteBase, noteCounts, cardScoreView, btnCard,
         btnNote, Empty, btnRetry, btnLobby, btnSelectMusic, btnSkip, touchLock, arenaMark, selectMusicLight,
         selectMusicText, selectMusicAutograph, projectLogo, captureArea, captureAreaWithoutTopBottom,
         noteCountAnimTime, scoreAnimWaitTime, scoreAnimTime, basicAnimTime, bonusAnimTime, totalAnimTime, OnCard,
         OnNote, OnLobby, OnSelectMusic, OnRetry, OnSkip, OnClickBack)
};

// Lies beside an animation: hands what its clip calls out to a view.
class ResultAnimationEvent : public Component {
 public:
  Ref<View> listener;
  void OnEvent(std::string text) {
    if (listener) listener->OnEventAnimation(text);
  }
  FIELDS(ResultAnimationEvent, Component, listener, OnEvent)
};
