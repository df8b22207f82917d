#pragma once
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/types.h"

// All ready-made popups, as the tour "popups" opens, checks and answers them. Each folder lists its own, at file scope:
//   static PopupGallery mine{[]() -> PopupGallery::Entries {
//     return {{"OpenBuySucceedPopup", OpenBuySucceedPopup, {Notice1, 60302001, {60303001}, 60304001}}};
//   }};
struct PopupGallery {
  // What an opener is told. Stands in for every kind of callback.
  struct Heard {
    std::shared_ptr<std::vector<std::string>> told = std::make_shared<std::vector<std::string>>();

    template <class... A>
    void operator()(const A&... values) const {
      std::string text;
      ((text += Describe(values)), ...);
      told->push_back(text);
    }

   private:
    static std::string Describe(const PopupResult& result) { return result.isOk ? "ok" : result.isX ? "x" : "none"; }
    static std::string Describe(bool yes) { return yes ? "yes" : "no"; }
    static std::string Describe(const Ref<Popup>&) { return ""; }
  };

  struct Line : std::string {  // in the present language, by its code; or as it stands
    Line(int32_t code = 0) : std::string(LocaleControl::GetString(code)) {}
    Line(const char* text) : std::string(text) {}
    Line(std::string text) : std::string(std::move(text)) {}
  };
  struct Looks {
    std::string_view popup;
    Line title;
    std::vector<Line> messages;
    Line ok, cancel{};
  };
  struct Entry {
    std::string name;
    std::function<void(Heard)> open;
    Looks looks;
    std::string_view then = "";  // "quit", "reset" or "cards": what an answer leads to, and nobody is told
  };
  using Entries = std::vector<Entry>;

  explicit PopupGallery(Entries (*entries)());  // called once for each language
  static Entries All();
  static inline std::string wanted;                              // the walk opens only popups whose name holds this
  static void OpenStage();                                       // what popups stand on, and all texts
  static Shared<DownloadPath> Picture(const std::string& name);  // a file of the demo: "card/801_10_large.jpg"
};

// What a popup's code says, in the present language.
namespace PopupTexts {

PopupGallery::Line TitleOf(int32_t code);
PopupGallery::Line MessageOf(int32_t code, int32_t index = 0);
PopupGallery::Line ButtonOf(int32_t code, int32_t index = 0);

}  // namespace PopupTexts
