#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"
#include "ui/screen/rotation_lock.h"

// The cards of one theme, those with a prism apart.
class PointRewardDetailCellview : public View {
 public:
  struct Card {
    int32_t code = 0;
    CardSmallViewParams view;
  };
  struct Params {
    std::string artistName;  // of their group
    Shared<DownloadPath> themePath;
    std::vector<Card> cards;
    std::function<void(int32_t code)> clickAction;
  };
  using View::Refresh;
  void Refresh(const Params&);  // once: it has no cards before

  Ref<Label> artistName;
  Ref<RawImage> themeName;
  Ref<Object> cards, prismCards;
  Ref<CardSmallView> cardTemplate;
  FIELDS(PointRewardDetailCellview, View, artistName, themeName, cards, prismCards, cardTemplate)
};

// "Custom/Popup_PointReward": the player chooses one card of some themes. The themes are those that PointRewardControl
// holds at its opening. What isn't chosen now comes by mail, or stays there.
class PointRewardCardSelectPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string laterButton, portraitOkText;
    bool isOpenFromStore = false;
  };

  void OnBuild() override;
  void OnBack() override;
  void OnClose() override;

  void OnUse();
  void OnDetail();  // the card fills the screen, for a device that is held upright
  void OnDetailOk() { Show(Stage::Choice); }
  void OnChooseAgain();
  void OnLater() { OnX(); }

  Ref<Object> list, choice, portrait;
  Ref<Object> rows;
  Ref<PointRewardDetailCellview> rowTemplate;
  Ref<CardLargeView> card, portraitCard;
  ButtonCache btnUse, btnDetail, btnLater, btnPortraitOk;
  FIELDS(PointRewardCardSelectPopup, Popup, list, choice, portrait, rows, rowTemplate, card, portraitCard, btnUse,
         btnDetail, btnLater, btnPortraitOk, OnUse, OnDetail, OnDetailOk, OnChooseAgain, OnLater)

 private:
  enum class Stage { List, Choice, Portrait };
  Stage stage_ = Stage::List;
  std::vector<Ref<Object>> made_;  // rows
  int32_t code_ = 0;               // of the chosen card
  CardGrade grade_{};
  std::optional<int16_t> reward_;  // that is claimed; none: the choice came with a message
  bool isClaimed_ = false;
  std::optional<RotationLock> rotation_;  // while the portrait shows

  using Popup::Show;
  void Show(Stage);
  void AddRow(int32_t theme);
  void Choose(int32_t code);
  static Task UseOfReward(Ref<PointRewardCardSelectPopup>, int16_t reward, int32_t card);
  static Task UseOfMessage(Ref<PointRewardCardSelectPopup>, int32_t card);
};
