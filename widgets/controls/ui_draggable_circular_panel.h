#pragma once
#include "widgets/kit/ignore_time_scale.h"
#include "widgets/kit/widget_scroll_bar.h"
#include "widgets/ui_panel.h"

// A list of any length in a row, shown by a few controls. The controls are the children of one object, named "0", "1"
// and so on; whichever leaves the view is used again at the other end, and its owner is told what to show in it.
//
// An index counts the places of the list. `ItemOffsetCount` places come before the data, so that data index 0 has the
// index `ItemOffsetCount`.
class UIDraggableCircularPanel : public IgnoreTimeScale {
 public:
  static constexpr int lateOrder = -100;  // before the widgets

  enum LIST_ALGORITHM : int { Limit, LimitSpring, Circular };  // stops at its ends; springs back; has none
  enum DRAG_ALGORITHM : int { Momentum, Page };                // glides on when it is let go; glides to a whole item
  enum ShowCondition : int { Always, OnlyIfNeeded, WhenDragging };

  // --- Its layout. Lengths are units of the controls' parent.
  Ref<Object> BasePositionTransfrom;  // the controls' parent; they stand along its x axis
  LIST_ALGORITHM ListAlgorithm = Limit;
  int32_t ViewSize = 1, ItemSize = 1;
  int32_t ItemOffsetCount = 0;
  Ref<UIPanel> ExternalPanel;  // the clip area; unset: the panel beside it
  int32_t testItemCount = -1;  // begins with so many items; -1: waits for SetItemCount

  // --- How it moves.
  DRAG_ALGORITHM DragAlgorithm = Momentum;
  float SpringSpeed = 15;                        // share of the way back that it makes in a second
  float DragHoldDistance = 1;                    // pixels that a finger moves before the list does
  float DragFixedScale = 1;                      // way of the list for that of the finger
  float DragMomentumAmount = 35;                 // glide for the finger's way,
  float DragMomentumTimeScale = 0.67f;           // each time less, so that only a flick leaves much of it
  float DragMomentumUpdateStrength = 9;          // share of the glide made in a second
  float DragMomentumAccumulateScale = 0;         // glide for the whole way since the press,
  float DragMomentumAccumulateAcceleration = 1;  // to this power
  float DragMomentumUpdateSpeedMinimum = 0.55f;  // most of the rest that is made in a frame when it runs out
  float DragMomentumStopDistance = 0.5f;
  bool UseDragBounds = false;  // drags count only inside the clip area
  float PageMoveLimit = 1;     // items that a flick moves at most

  Ref<WidgetScrollBar> ScrollBar;
  ShowCondition ShowScrollBars = OnlyIfNeeded;

  // --- What its owner is told.
  struct OnEventUpdateDataParam {
    Ref<UIDraggableCircularPanel> cp;
    Ref<Object> dpo;  // the control
    int32_t index, offsetIndex;
    int32_t controlIndex;               // 0: the first one in view
    int32_t controlOriginalArrayIndex;  // which control it is, wherever it stands
  };
  struct OnEventUpdateCurrentIndexParam {
    Ref<UIDraggableCircularPanel> cp;
    int32_t currentFirstIndex;
  };
  struct OnEventUpdateNextIndexParam {
    Ref<UIDraggableCircularPanel> cp;
    int32_t nextIndex;
  };
  struct OnEventUpdatePageParam {
    Ref<UIDraggableCircularPanel> cp;
    int32_t pageIndex;
  };
  struct OnEventUpdateScrollParam {
    Ref<UIDraggableCircularPanel> cp;
    double oldPosition;
  };
  Event<const OnEventUpdateDataParam&> OnEventUpdateData;                  // show this in the control
  Event<const OnEventUpdateDataParam&> OnEventReleaseData;                 // the control is out of use
  Event<const OnEventUpdateCurrentIndexParam&> OnEventUpdateCurrentIndex;  // another one is the first in view
  Event<const OnEventUpdateNextIndexParam&> OnEventUpdateNextIndex;        // and will be when the list stands still
  Event<const OnEventUpdatePageParam&> OnEventUpdatePage;
  Event<const OnEventUpdateScrollParam&> OnEventUpdateScroll;
  Event<Ref<UIDraggableCircularPanel>> OnEventDragStart, OnEventDragging, OnEventDragEnd;
  Event<Ref<UIDraggableCircularPanel>> OnEventDragSucceed;  // let go after it was moved
  Event<bool> OnScrollStartAndStop;                         // of the scroll bar; true: it stops

  // --- The data, and the place in them.
  void SetItemCount(int32_t count, double scrollPosition = 0, bool forceUpdate = true);
  int32_t ItemCount() const { return itemCount_; }
  void Refresh() { SetScroll(scroll_, true); }          // tells the data of every control anew
  bool SendEventUpdateData(int32_t idx, bool isValid);  // of one; false: it isn't in view

  double CurrentScrollPosition() const { return scroll_; }
  double MaximumScrollBounds() const { return maximumScroll_; }
  bool IsScrollEnabled() const { return maximumScroll_ >= ViewSize; }
  void SetScroll(double pos, bool force);  // force: tells all data anew, and ends a glide
  void SetScrollWithoutUpdate(double pos);
  void SetFirstIndex(int32_t idx, bool animation);
  void SetCenterIndex(int32_t cenIdx, bool animation);
  void SetAnimateScroll(double pos);
  double CalcScrollBounds(double pos);  // where the list stands then; notes where it has to spring back to
  double CalcScrollBoundsDefault(double pos) const { return std::clamp(pos, 0.0, maximumScroll_); }
  double CalcMaximumScrollBounds(int32_t count) const { return double(ItemSize) * (count - viewItemCount_); }
  double NormalizedPos() const { return maximumScroll_ == 0 ? 0 : scroll_ / maximumScroll_; }
  void SetNormalizedPos(double);

  // --- Indexes.
  struct Item {
    Ref<Object> go;
    int32_t index = 0, offsetIndex = 0;
    int32_t originalControlArrayIndex = 0;
  };
  const std::vector<Item>& Items() const { return items_; }  // the controls, from the first one in view
  int32_t CurrentFirstIndex() const { return firstIndex_; }
  int32_t CurrentEndIndex() const { return CalcIndex(firstIndex_ + viewItemCount_); }
  int32_t CurrentViewItemCount() const { return viewItemCount_; }
  int32_t NextFirstIndex() const { return nextFirstIndex_; }
  int32_t PageIndex() const { return pageIndex_; }
  int32_t CalcIndex(int32_t idx) const;  // as the list has it beyond its ends
  int32_t Value2Offset(int32_t idx) const { return idx - ItemOffsetCount; }
  int32_t Offset2Value(int32_t offsetIdx) const { return offsetIdx + ItemOffsetCount; }
  bool Contains(int32_t idx) const { return idx >= 0 && idx < itemCount_; }
  bool ContainsCurrentView(int32_t idx) const { return idx >= firstIndex_ && idx < CurrentEndIndex(); }
  int32_t ToControlIndex(int32_t idx) const;  // -1: none shows it
  double CalcCenterScrollPos(int32_t cenIdx) const {
    return ItemSize / 2.0 + cenIdx * double(ItemSize) - ViewSize / 2.0;
  }
  int32_t CalcCenterIdxToFirstIdx(int32_t cenIdx) const { return cenIdx - viewItemCount_ / 2; }

  // --- Touches.
  bool IsLock = false;  // takes no new ones
  bool IsPressed() const { return isPressed_; }
  bool IsDragHold() const { return isDragHold_; }
  bool IsMoving() const { return momentum_ != 0; }
  bool IsScrollBarPress() const { return isScrollBarPress_; }
  void StopDragAnimation();
  void PlayDragAnimation();     // with the glide that is left
  void UpdateDragAccumulate();  // turns the finger's way into a glide
  void Press(bool isPressed);
  void Drag();
  void OnPress(bool isPressed);  // told by the input camera, as is the next
  void OnDrag(Vec2 delta);

  void whenFirstFrame() override;
  void eachFrameLate() override;
  void whenDestroyed() override;
  FIELDS(UIDraggableCircularPanel, IgnoreTimeScale, BasePositionTransfrom, ListAlgorithm, ViewSize, ItemSize,
         ItemOffsetCount, ExternalPanel, testItemCount, DragAlgorithm, SpringSpeed, DragHoldDistance, DragFixedScale,
         DragMomentumAmount, DragMomentumTimeScale, DragMomentumUpdateStrength, DragMomentumAccumulateScale,
         DragMomentumAccumulateAcceleration, DragMomentumUpdateSpeedMinimum, DragMomentumStopDistance, UseDragBounds,
         PageMoveLimit, ScrollBar, ShowScrollBars, IsLock, OnPress, OnDrag)

  static int32_t FloatToInt(double);  // down, but a twentieth below the next number counts as that

 private:
  // --- The list.
  bool isBuilt_ = false;
  std::vector<Item> items_;
  struct ChangeBuffer {
    bool isFilled = false;
    int32_t oldIndex = 0;  // that the control showed before
    Item target;
  };
  std::vector<ChangeBuffer> changes_;  // one a control when they have been given out anew, else none
  int32_t itemCount_ = 0, viewItemCount_ = 0;
  int32_t firstIndex_ = -1, nextFirstIndex_ = -1, pageIndex_ = -1;
  double scroll_ = 0, maximumScroll_ = 0;
  std::optional<double> springTarget_;
  struct {  // as its owner knows it
    int32_t firstIndex = -1, nextFirstIndex = -1, pageIndex = -1;
    double scroll = 0;
  } told_;

  void Build();
  void BuildItems();
  int32_t DataIndex(int32_t idx) const;
  void UpdateItemIndexes(bool force);
  void UpdateItemTransforms();
  void UpdateItemFinally(bool force);
  void SendData(int32_t control, bool isValid);
  void UpdateListAlgorithm(double delta);

  // --- The glide.
  double momentum_ = 0;        // way that is left
  double momentumStart_ = 0;   // when it began
  double momentumShare_ = 0;   // most of it that is made in a frame
  double momentumWeight_ = 0;  // of the next drag
  double dragged_ = 0;         // since the press
  bool isReleased_ = true;     // the finger's way was turned into a glide

  double CalcDragMomentumAll(double momentum);
  double CalcNextPagePos(double moveCount);
  void UpdateDragAlgorithm(double delta);

  // --- The touch.
  static constexpr int32_t noTouch = -10;
  int32_t dragId_ = noTouch;
  bool isPressed_ = false, isDragHold_ = false;
  struct {
    Vec3 point, normal;
  } dragPlane_;
  Vec3 dragHitPos_;
  std::optional<Vec3> TouchOnPlane() const;

  // --- The scroll bar.
  Ref<UIPanel> panel_;
  bool isScrollBarPress_ = false, ignoreScrollBar_ = false;
  void UpdateScrollbars();
  void UpdateScrollBarAlgorithm(double delta);
  void OnScrollBar();
  void OnScrollBarPressEnd();
};

// On a control of the list, or below it: whoever drags it drags the list.
class UIDraggableCircularPanelContents : public Component {
 public:
  Ref<UIDraggableCircularPanel> draggableCircularPanel;  // unset: that of `panel`, or the nearest one above
  Ref<UIPanel> panel;                                    // gets one when it has none

  void OnPress(bool isPressed);
  void OnDrag(Vec2 delta);

  void whenCreated() override;
  void whenFirstFrame() override;
  FIELDS(UIDraggableCircularPanelContents, Component, draggableCircularPanel, panel, OnPress, OnDrag)

 private:
  bool block_ = false;  // it lets go of its own buttons
};
