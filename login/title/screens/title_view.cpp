#include "login/title/screens/title_view.h"

#include "app/texts/locale.h"

COMPONENT(TitleView)

void TitleView::whenCreated() {
  Super::whenCreated();
  for (auto& layer : {introBase, termsBase, loadingBase, mainBase, waitingBase, version->object()})
    layer->setActive(false);
}

// --- Terms

void TitleView::Agreement::Set(bool isOn) {
  isCheck = isOn;
  check->setActive(isOn);
  words->sprite = SpritesComponent::GetSprite(sprites, isOn ? checked : unchecked);
  words->setNativeSize();
}

void TitleView::ShowTerms() {
  termsBase->setActive(true);
  terms.checked = LocaleControl::GetString(200103006);
  terms.unchecked = LocaleControl::GetString(200103007);
  policy.checked = LocaleControl::GetString(200103010);
  policy.unchecked = LocaleControl::GetString(200103011);
  for (auto agreement : {&policy, &terms}) {
    agreement->Set(false);
    agreement->button->setInteractable(true);
  }
  btnAgree.SetInteractable(false);
  btnAgree.SetText(LocaleControl::GetString(200103004));
}

void TitleView::OnTerms() { Flip(terms, EVENT::CheckTerms, EVENT::UncheckTerms); }
void TitleView::OnPolicy() { Flip(policy, EVENT::CheckPolicy, EVENT::UncheckPolicy); }

void TitleView::Flip(Agreement& agreement, EVENT checked, EVENT unchecked) {
  agreement.Set(!agreement.isCheck);
  DoEvent(agreement.isCheck ? checked : unchecked);
  btnAgree.SetInteractable(terms.isCheck && policy.isCheck);
}

// --- Loading

void TitleView::SetLoadingText(LOADING_TYPE type, const std::string& text) {
  auto& caption = CaptionOf(type);
  caption.text->text = text;
  if (!caption.percent || type == LOADING_TYPE::LoadingAsset) return;
  // Both stand in the middle, and still while the number changes: there is room for the widest.
  auto place = [](Ref<Label> label, double x) {
    label->object()->setAnchoredPosition({x, label->object()->anchoredPosition().y});
  };
  constexpr double gap = 8, widestNumber = 58;
  double width = caption.text->preferredWidth() + gap, start = -(width + widestNumber) / 2;
  place(caption.text, start);
  place(caption.percent, start + width);
}

void TitleView::ShowLoading(LOADING_TYPE type) {
  ShowLoading();
  for (auto& caption : captions) caption.base->setActive(&caption == &CaptionOf(type));
  loadingGauge->object()->setActive(type != LOADING_TYPE::LoadingAsset);
  UpdateLoadingGauge(0);  // one that has just started would show the last one's number
}

void TitleView::StartLoadingGauge() {
  loadingGauge->set(0);
  curProgress_ = -1;
  shownPermille_ = -1;
}

void TitleView::UpdateLoadingGauge(double progress) {
  progress = std::clamp(progress, 0.0, 1.0);
  if (progress <= curProgress_) return;
  curProgress_ = progress;
  if (loadingGauge->object()->activeSelf()) loadingGauge->set(float(progress));

  int permille = int(std::lround(progress * 1000));
  if (std::exchange(shownPermille_, permille) == permille) return;
  std::string text =
      permille % 10 ? fmt::format("{}.{}%", permille / 10, permille % 10) : fmt::format("{}%", permille / 10);
  for (auto& caption : captions) {
    if (caption.percent && caption.base->activeSelf()) caption.percent->text = text;
  }
}

// ---

void TitleView::ShowVersion(const std::string& text) {
  version->text = text;
  version->object()->setActive(true);
}
