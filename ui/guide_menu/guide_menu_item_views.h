#pragma once
#include "ui/view.h"

// A menu of sections: each has a header and, while it is open, its entries below. Whoever owns the menu says what they
// show; the header's object has an Accordion, which opens and closes the section.

struct GuideMenuMarks {
  bool newmark = false, freemark = false, eventmark = false;
  bool operator==(const GuideMenuMarks&) const = default;
};

class GuideChildMenuItemView : public View {
 public:
  struct Param {
    int16_t code = 0;
    std::string title;
  };
  using View::Refresh;
  void Refresh(const Param&);
  void RefreshMarks(GuideMenuMarks);  // a layout may leave some out
  void ChangeSelect(int16_t code);    // lit when it is this one
  int16_t Code() const { return code_; }

  Ref<Toggle> itemToggle;
  Ref<Object> normal, select, newMark, freeMark, eventMark;
  Ref<Label> normalTitle, selectTitle;
  FIELDS(GuideChildMenuItemView, View, itemToggle, normal, select, newMark, freeMark, eventMark, normalTitle,
         selectTitle)

 private:
  int16_t code_ = 0;
};

class GuideParentMenuItemView : public View {
 public:
  struct Param {
    std::string title;
    Shared<Sprite> icon;  // none: the layout's own
    std::vector<GuideChildMenuItemView::Param> entries;
    int16_t selectCode = 0;               // the entry that is chosen; else the first
    GuideMenuMarks marks;                 // of header and entries
    std::function<std::string()> remain;  // a text that changes with time; none: no clock
    bool objActive = true;                // the section is shown at all
  };
  using OnEntry = std::function<void(int16_t code)>;
  void SetItem(const Param&, OnEntry);           // OnEntry: the player has chosen one
  void RefreshChildList(const Param&, OnEntry);  // with other entries, closed or open as it was
  void RefreshParam(const Param&);               // all but the entries
  void RefreshMarks(GuideMenuMarks);
  void RefreshArrow(bool isOpen);
  void ChangeSelect(bool isSelected);
  Ref<GuideChildMenuItemView> Find(int16_t code) const;  // none: there is no such entry
  const std::vector<Ref<GuideChildMenuItemView>>& Entries() const { return entries_; }

  Ref<Accordion> accordion;
  Ref<Object> normal, select, arrow, newMark, freeMark, eventMark, remainedTimeObj;
  Ref<Label> normalTitle, selectTitle, remainedTimeTxt;
  Ref<Image> icon;
  Ref<ToggleGroup> childItemGroup;
  Ref<GuideChildMenuItemView> guideChildItem;  // the template of the entries
  Vec3 pressedRotation;                        // of the arrow while it is open; degrees

  void eachFrame() override;
  FIELDS(GuideParentMenuItemView, View, accordion, normal, select, arrow, newMark, freeMark, eventMark, remainedTimeObj,
         normalTitle, selectTitle, remainedTimeTxt, icon, childItemGroup, guideChildItem, pressedRotation)

 private:
  std::vector<Ref<GuideChildMenuItemView>> entries_;
  std::function<std::string()> remain_;
  double clock_ = 0;  // when it was last written
};
