#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "carddata/widgets/card_view.h"

// The small panels below the list of songs.

// The cards of the song's group, and what they add.
class SelectMusicInfoView : public View {
 public:
  struct Params {
    std::vector<CardSmallViewParams> cardParams;  // one for each member who is shown
    bool isGrade = false;                         // the cards bring a bonus
    int32_t gradeBonusValue = 0;                  // points
    std::string themeText;
  };

  Ref<Button> button;  // leads to the cards
  Ref<Object> cardListBase, barBase;
  std::vector<Ref<CardSmallView>> cardList;
  Ref<Label> grade, theme;
  float cardInterval = 80, cardArea = 384;  // from one card to the next, and room for more than six of them

  using View::Refresh;
  void Refresh(const std::optional<Params>&);  // none: no song is selected
  FIELDS(SelectMusicInfoView, View, button, cardListBase, barBase, cardList, grade, theme, cardInterval, cardArea)
};

// The player's best score of the song this month.
class SelectMusicRecordView : public View {
 public:
  struct Params {
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname;
    int32_t score = 0;
    std::string noRecord;  // in place of no score
  };

  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Label> score, noRecord;

  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(SelectMusicRecordView, View, profile, nickname, score, noRecord)
};

// The score that counts for the month.
class SelectMusicScoreView : public View {
 public:
  struct Params {
    bool isShow = false;
    std::string qualifyingScore;
    bool isClear = false;  // it is reached
  };

  Ref<Label> score;
  Ref<Object> normal, clear;

  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(SelectMusicScoreView, View, score, normal, clear)
};
