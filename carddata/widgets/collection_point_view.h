#pragma once
#include "carddata/master/collection_achievement_control.h"
#include "content/types.h"
#include "ui/ui_cache.h"
#include "ui/view.h"
#include "ui/widgets/symbol_label_item.h"

// The next step of a ladder in the card book, with its reward and the button that claims it.
class CardBookCollectionPointCellView : public View {
 public:
  enum class MISSION_TYPE : int32_t { progress, Reward, Completed, NONE };  // below it, reached, all are claimed

  struct Param {
    std::string pointText;
    Shared<DownloadPath> rewardPath;
    std::string quantity;
    std::string getText, completeText;  // of the button, and in its place
    MISSION_TYPE type{};
  };
  static Param ProgressCollectionParms(const CollectionAchievementDataControl::Data&, bool clear, int32_t progressPoint,
                                       int32_t rewardCount);  // without the last two texts

  void SetMission(const Param&);

  Ref<Label> pointText, completedText;
  Ref<SymbolLabelItem> rewardView;
  Ref<Object> completedObj, receiveEffect;
  ButtonCache btnReceive;
  FIELDS(CardBookCollectionPointCellView, View, pointText, rewardView, completedObj, completedText, btnReceive,
         receiveEffect)
};

// A whole ladder.
class CardBookCollectionPointView : public View {
 public:
  struct Params {
    std::string title, subNoticeMessage, noticeMessage;
    std::string pointFormat;     // "{0} of {1}"
    std::string buffScoreTitle;  // "+{0}"
    int32_t progressPoint = 0, totalPoint = 0, buffScore = 0;
    CardBookCollectionPointCellView::Param param;

    std::string GetPointText() const;
    std::string GetTotalBuffText() const;
  };
  void SetCollection(const Params&);

  Ref<Label> title, subMessage, message;
  Ref<SymbolLabelItem> totalPoint, totalBuffScore;
  Ref<CardBookCollectionPointCellView> achievement;
  FIELDS(CardBookCollectionPointView, View, title, subMessage, message, totalPoint, totalBuffScore, achievement)
};
