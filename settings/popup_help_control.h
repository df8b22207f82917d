#pragma once
#include "content/types.h"
#include "data/records/help.h"

// Short explanations that a screen opens by their code, page by page.
class PopupHelpControl {
 public:
  class Data {
   public:
    explicit Data(Shared<PopupHelpData>);

    std::string Title() const;
    size_t MaxCount() const { return model_->description.size(); }  // of pages
    std::string GetDescription(size_t page) const;
    std::vector<Shared<DownloadPath>> GetImages(size_t page) const;  // none, one or two
    std::vector<Shared<DownloadPath>> AllImages() const;

   private:
    Shared<PopupHelpData> model_;
    std::vector<Shared<DownloadPath>> left_, right_;  // null: none on that page
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is none
};
