#pragma once
#include "login/title/screens/title_emblem_view.h"
#include "ui/sprites.h"
#include "ui/ui_cache.h"
#include "ui/widgets/tip_view.h"

// The layers of the title. One of them asks at a time; the name of the game stays above them.
class TitleView : public View {
 public:
  enum class EVENT : int32_t {
    LinkTerms,
    CheckTerms,
    UncheckTerms,
    AgreeTerms,  // bool: both boxes are ticked
    NewGame,
    DownloadConfirm,
    Login,
    LinkPolicy,
    CheckPolicy,
    UncheckPolicy
  };
  enum class LOADING_TYPE : int32_t { LoadingAsset, Download, Updating, Loading };

  void ShowIntro() { introBase->setActive(true); }
  void HideIntro() { introBase->setActive(false); }
  bool IsShowTitleIntro() const { return introBase->activeSelf(); }
  bool IsIntroAnimCompleted() const { return !introAnim || !introAnim->isPlaying(); }

  void ShowTerms();  // both boxes are empty
  void HideTerms() { termsBase->setActive(false); }

  void ShowLoading() { loadingBase->setActive(true); }
  void ShowLoading(LOADING_TYPE);
  void HideLoading() { loadingBase->setActive(false); }
  bool IsLoading() const { return loadingBase->activeSelf(); }
  void StartLoadingGauge();
  void UpdateLoadingGauge(double progress);  // 0..1; it never moves back
  void SetLoadingText(LOADING_TYPE, const std::string&);

  void ShowMain() { mainBase->setActive(true); }  // touch to start
  void HideMain() { mainBase->setActive(false); }
  void ShowWaiting() { waitingBase->setActive(true); }  // touch to go on with the download
  void HideWaiting() { waitingBase->setActive(false); }
  bool IsTouchToStart() const { return mainBase->activeSelf() || waitingBase->activeSelf(); }

  void ShowVersion(const std::string&);
  void HideVersion() { version->object()->setActive(false); }
  bool IsShowVersion() const { return version->object()->activeSelf(); }

  // What the player agrees to: its words are a picture, which tells whether the box is ticked.
  struct Agreement {
    Ref<Button> button;
    Ref<Object> check;  // the tick
    Ref<Image> words;
    Ref<SpritesComponent> sprites;
    GROUP_FIELDS(Agreement, button, check, words, sprites)

    std::string checked{}, unchecked{};  // names of the pictures
    bool isCheck = false;
    void Set(bool);
  };
  struct Caption {
    Ref<Object> base;
    Ref<Label> text, percent;
    GROUP_FIELDS(Caption, base, text, percent)
  };

  Ref<Object> introBase, termsBase, loadingBase, mainBase, waitingBase;
  Ref<Animation> introAnim;
  Ref<TitleEmblemView> introEmblem;
  Agreement terms, policy;
  ButtonCache btnAgree;
  Ref<TipView> tip;
  Ref<Slider> loadingGauge;
  std::array<Caption, 4> captions;  // by LOADING_TYPE
  Ref<Label> downloadWaitText;
  Ref<Label> touchToStart, touchToDownload, version;

  void OnLinkTerms() { DoEvent(EVENT::LinkTerms); }
  void OnLinkPolicy() { DoEvent(EVENT::LinkPolicy); }
  void OnTerms();
  void OnPolicy();
  void OnAgree() { DoEvent(EVENT::AgreeTerms, Value(terms.isCheck && policy.isCheck)); }
  void OnTouchToStart() { DoEvent(EVENT::NewGame); }
  void OnDownloadConfirm() { DoEvent(EVENT::DownloadConfirm); }
  void OnLogin() { DoEvent(EVENT::Login); }

  void whenCreated() override;
  FIELDS(TitleView, View, introBase, termsBase, loadingBase, mainBase, waitingBase, introAnim, introEmblem, terms,
         policy, btnAgree, tip, loadingGauge, captions, downloadWaitText, touchToStart, touchToDownload, version,
         OnLinkTerms, OnLinkPolicy, OnTerms, OnPolicy, OnAgree, OnTouchToStart, OnDownloadConfirm, OnLogin)

 private:
  double curProgress_ = -1;
  int shownPermille_ = -1;

  Caption& CaptionOf(LOADING_TYPE type) { return captions[size_t(type)]; }
  void Flip(Agreement&, EVENT checked, EVENT unchecked);
};
