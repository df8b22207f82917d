#pragma once
#include "app/players/profile.h"
#include "app/scenes/scene_view.h"
#include "battle/music_battle_control.h"
#include "ui/ui_cache.h"
#include "ui/widgets/number_box.h"

// How one of the two players did.
class MusicBattleResultInfoView : public View {
 public:
  enum class ViewState : int32_t { HitScore, SkillScroe };
  struct Params {
    Shared<DownloadPath> profile;
    std::string nickname;
    std::array<int32_t, 4> skillScores{};  // by ResultControl::NOTE_TYPE
    MusicBattleResultState scoreResultState{};
  };
  Ref<Profile> profile;
  Ref<Label> nickname, topScore;
  Ref<Animation> topHighlightAnim;
  Ref<Object> hitScoreView, skillScoreView, winFrame;
  Ref<Label> hitText, hitScoreText, skillText, skillScoreText, totalText, totalSkillText, totalSkillScore;
  std::vector<Ref<NoteCount>> noteCounts;  // by ResultControl::NOTE_TYPE
  std::vector<Ref<Label>> skillScore;

  using View::Refresh;
  void Refresh(const Params&);
  void SetViewState(ViewState);
  void SetTopScore(int32_t);
  void SetTotalSkillScore(int32_t);
  FIELDS(MusicBattleResultInfoView, View, profile, nickname, topScore, topHighlightAnim, hitScoreView, skillScoreView,
         winFrame, hitText, hitScoreText, skillText, skillScoreText, totalText, totalSkillText, totalSkillScore,
         noteCounts, skillScore)
};

class MusicBattleResultView : public SceneView {
 public:
  enum class EVENT : int32_t { Note, MatchResult, Lobby, MusicBattle, HitScore, SkillScore, SkipA, SkipB };

  Ref<RawImage> album;
  Ref<Label> music, group, musicBattle;
  Ref<MusicBattleResultInfoView> leftInfoView, rightInfoView;
  ButtonCache lobbyButton, musicBattleButton, hitScoreButton, skillScoreButton, btnSkipSectionA, btnSkipSectionB;
  Ref<Object> contents, touchLock;
  float topAnimTime = 3, totalSkillAnimTime = 3, sumAnimTime = 3;  // seconds

  void Show() override { contents->setActive(true); }
  void Hide() override { contents->setActive(false); }
  void SetViewState(MusicBattleResultInfoView::ViewState);
  void OnLobby(), OnMusicBattle(), OnHitScore(), OnSkillScore(), OnSkipA(), OnSkipB();
  FIELDS(MusicBattleResultView, SceneView, album, music, group, musicBattle, leftInfoView, rightInfoView, lobbyButton,
         musicBattleButton, hitScoreButton, skillScoreButton, btnSkipSectionA, btnSkipSectionB, contents, touchLock,
         topAnimTime, totalSkillAnimTime, sumAnimTime, OnLobby, OnMusicBattle, OnHitScore, OnSkillScore, OnSkipA,
         OnSkipB)
};
