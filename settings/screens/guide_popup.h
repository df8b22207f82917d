#pragma once
#include "settings/guide_control.h"
#include "settings/screens/page_popup.h"
#include "ui/guide_menu/guide_menu_item_views.h"
#include "ui/list/recycling_list.h"
#include "ui/sprites.h"

// A picture with its text below.
class GuideListItemView : public ListCell {
 public:
  void SetItem(const GuideControl::Item&);

  Ref<RawImage> image;
  Ref<Label> description;
  FIELDS(GuideListItemView, ListCell, image, description)
};

// At the left a menu of all groups, of which one is open; at the right the pictures of the chosen topic.
class GuidePopup : public PagePopup, public ListSource {
 public:
  struct Params : Popup::Params {
    Shared<GuideControl::Data> topic;  // shown first
  };

  void OnBuild() override;
  void OnBack() override;

  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int dataIndex) override;
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<ToggleGroup> menu;
  Ref<GuideParentMenuItemView> guideParentItem;  // the template of the headers
  Ref<SpritesComponent> icons;                   // of the headers, by group
  Ref<ScrollView> column;                        // that the menu scrolls in
  Ref<RecyclingList> contentsScroll;
  Ref<GuideListItemView> cellViewPrefab;
  Ref<Label> contentsTitle;
  Ref<Label> tempText;  // out of sight: measures texts
  FIELDS(GuidePopup, PagePopup, menu, guideParentItem, icons, column, contentsScroll, cellViewPrefab, contentsTitle,
         tempText)

 private:
  Shared<GuideControl::Data> topic_;
  std::map<int16_t, Ref<GuideParentMenuItemView>> parentItems_;  // by group
  bool isSilent_ = false;                                        // toggles are turned by code now

  void AddHeader(int16_t group);
  void OnHeader(int16_t group, bool isOpen);
  void OnTopic(int16_t code);
  void ShowTopic(Shared<GuideControl::Data>);
  Task ShowPlace();
};
