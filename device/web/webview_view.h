#pragma once
#include "foundation/uri.h"
#include "ui/view.h"

// The frame around a web page: a bar with a way back and one out, a title, and how far the page has loaded.
class WebviewView : public View {
 public:
  enum class LOAD : int32_t { Start, Loading, LoadEnd, Filling, FillEnd, Idle, Fail };

  void Init();  // for a new page
  void SetActiveRoot(bool);
  void SetViewByQuery(const UriQuery::KeyValues&);  // title and colours
  static bool IsStyle(std::string_view key);        // of such a query
  bool CheckStateMessage(std::string_view msg);     // false: it isn't about loading
  void CheckStateLoadingFail() { loadState_ = LOAD::Fail; }
  bool CanGoBack() const;

  std::function<void()> btnBackAction, btnCloseAction;
  void OnClickButtonBack();
  void OnClickButtonClose();

  void whenCreated() override;
  void eachFrame() override;

  Ref<Object> root, title;
  Ref<Image> backgroundImage, barImage, progressImage;
  Ref<Label> titleText;
  Ref<Button> backBtn;
  Ref<Image> backImage;
  Shared<Sprite> backOn, backOff;
  FIELDS(WebviewView, View, root, title, backgroundImage, barImage, progressImage, titleText, backBtn, backImage,
         backOn, backOff, OnClickButtonBack, OnClickButtonClose)

 private:
  std::map<std::string, Color, std::less<>> defaultColors_;
  LOAD loadState_ = LOAD::FillEnd;
  float filled_ = 0, step_ = 0;  // of the progress, 0..1
  double sinceStep_ = 0;

  Ref<Graphic> Colored(std::string_view key) const;
  void Step();
  void Fill(float);
  void SetCanGoBack(bool);
};

Color HexToColor(std::string_view text);  // RRGGBBAA; one that can't be read is transparent, with a warning
