#pragma once
#include "app/scenes/scene.h"
#include "app/scenes/scene_view.h"
#include "settings/screens/choice_row.h"
#include "ui/list/carousel.h"

// A picture that explains something. Below it stands a button, when it has a text.
class HelpItemView : public ListCell {
 public:
  void SetItem(Shared<Texture>, const std::string& buttonText, std::function<void()> callback);
  void OnClickButton() { callbackButton_(); }

  Ref<RawImage> rawImage;
  Ref<Object> buttonBase;
  Ref<Label> textButton;
  FIELDS(HelpItemView, ListCell, rawImage, buttonBase, textButton, OnClickButton)

 private:
  std::function<void()> callbackButton_;
};

// The pictures of a tab. The player alone turns them.
class HelpPages : public Carousel {
 public:
  std::vector<Shared<Texture>> textures;  // filled before SetPages, as is the button
  std::string buttonText;
  std::function<void()> callbackButton;

  bool IsHeld() const override { return true; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<HelpItemView> cellViewPrefab;
  FIELDS(HelpPages, Carousel, cellViewPrefab)
};

// Tabs at the left, and the pictures of the chosen one.
class HelpView : public SceneView {
 public:
  enum class EVENT : int32_t { Select };  // a tab, which comes along
  enum class TabButtonTypes : int32_t { Main, SelectMusic, Card, CardBook, LiveBook, FAQ, Probability };

  void SetButtonState(int32_t tab) { tabButtons->ShowChosen(tab); }
  void ShowTab(TabButtonTypes, bool isShown);
  // From the first page on, or from `page`. Without pictures all stays as it was.
  void SetData(std::vector<Shared<Texture>>, const std::string& buttonText, std::function<void()> callbackButton,
               int32_t page);
  std::function<void(int32_t page)> PageJumpComplete;  // the player has turned to another one

  void OnArrow(int32_t direction) { pages->TurnBy(direction); }
  void OnBack() { DoEvent(SYSTEM_EVENT::Back); }
  void whenCreated() override;

  Ref<ChoiceRow> tabButtons;
  Ref<HelpPages> pages;
  Ref<Object> arrow;  // both of them
  FIELDS(HelpView, SceneView, tabButtons, pages, arrow, OnArrow, OnBack)
};
