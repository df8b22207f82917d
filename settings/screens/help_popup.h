#pragma once
#include "app/popups/popup.h"
#include "settings/popup_help_control.h"

// How a page looks with no, one or two pictures.
class HelpPageView : public View {
 public:
  void ShowPage(const std::string& text, const std::vector<Shared<DownloadPath>>& images);  // only when it fits them

  std::vector<Ref<RawImage>> image;
  Ref<Label> description;
  FIELDS(HelpPageView, View, image, description)
};

// A small frame that leads through its pages, never back, and closes after the last one.
class HelpPopup : public Popup {
 public:
  struct Params : Popup::Params {
    Shared<PopupHelpControl::Data> help;  // with at least one page
  };

  void OnBuild() override;
  void OnNextPage() { SetPage(); }

  Ref<Label> pageLabel;
  std::vector<Ref<HelpPageView>> item;
  FIELDS(HelpPopup, Popup, pageLabel, item, OnNextPage)

 private:
  size_t page_ = 0;  // the next one

  void SetPage();
};
