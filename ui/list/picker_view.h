#pragma once
#include "ui/view.h"

// A scroll view that comes to rest with one of its content's children in the middle.
class PickerScroll : public ScrollView {
 public:
  Delegate<void(Ref<Object>)> picked;  // told when a finger lets go: that child comes to the middle

  void ScrollTo(Ref<Object> item);

  void beginDrag(const PointerEvent&) override;
  void endDrag(const PointerEvent&) override;
  void eachFrameLate() override;
  FIELDS(PickerScroll, ScrollView)

 private:
  TaskHandle way_;
  bool isReleased_ = false;
  double WayTo(Ref<Object> item) const;
};

// A wheel of texts from which the player picks one.
class PickerView : public View {
 public:
  using CloseCallback = Delegate<void(const std::string&)>;
  Ref<Label> pickerItem;  // template of an entry
  Ref<PickerScroll> scrollRect;
  Ref<LayoutGroup> layoutGroup;  // the scroll view's content
  std::vector<Ref<Label>> items;
  Ref<Label> holderText;  // the entry that counts as picked
  Ref<Label> BtnOkText;

  // The first one brings the entries, and builds the picker without showing it. One without entries opens it.
  using View::Refresh;
  void Refresh(const std::optional<std::vector<std::string>>& args, CloseCallback closeCallback,
               const std::optional<std::string>& initText, const std::string& okText);
  void AddItem(const std::string& name);
  void SetHolderText(const std::vector<std::string>& list, const std::string& text);  // the first one, when it isn't
                                                                                      // in the list
  void OnClose(int index);  // bound to the buttons; 1: with a sound

  void whenCreated() override;
  FIELDS(PickerView, View, pickerItem, scrollRect, layoutGroup, holderText, BtnOkText, OnClose)

 private:
  Ref<Label> initPickerItem_;  // comes to the middle when the picker opens
  CloseCallback closeCallback_;
  void Build(const std::vector<std::string>& entries, const std::optional<std::string>& initText);
};
