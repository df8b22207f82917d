/*
 * Shows one text for a set time, then fades it out and calls back. The static functions hand
 * everything to the view that put itself into `instance` when it was created, and have no effect
 * before that. Start fills in the state, and eachFrame runs one clock twice: first for the time of
 * showing, then for the fade, for which FadeOut sets it anew. Complete ends either phase at once
 * and runs the callback.
 */
#include "app/overlays/toast.h"

#include "data/ports.h"
#include "ui/view.h"

namespace {

constexpr double fadeTime = 0.2;

class ToastView : public View {
 public:
  static inline Ref<ToastView> instance;
  Ref<Graphic> background;
  Ref<Label> label;

  void whenCreated() override {
    Super::whenCreated();
    instance = this;
  }
  void eachFrame() override;
  bool pointer(const PointerEvent& event) override {
    if (event.kind == PointerEvent::Up && isTouchable_) FadeOut();
    return true;
  }

  void Start(const std::string& text, bool isTouchable, double timeLength, std::function<void()> callback,
             bool isPortrait);
  void Complete();
  bool IsShowing() const { return isShowing_; }
  FIELDS(ToastView, View, background, label)

 private:
  bool isShowing_ = false, isFading_ = false, isTouchable_ = false;
  double timeStart_ = 0, timeLength_ = 0;
  std::function<void()> callback_;

  void FadeOut();
  void SetAlpha(double);
};
COMPONENT(ToastView)

void ToastView::Start(const std::string& text, bool isTouchable, double timeLength, std::function<void()> callback,
                      bool isPortrait) {
  Active();
  isShowing_ = true;
  isFading_ = false;
  isTouchable_ = isTouchable;
  timeStart_ = Time::unscaledNow();
  timeLength_ = timeLength;
  callback_ = std::move(callback);
  SetAlpha(1);
  if (label) label->text = text;
  double turn = !isPortrait ? 0 : Screen::orientation() == Orientation::LandscapeRight ? -90 : 90;
  object()->setLocalRotation(Quat::degrees({0, 0, turn}));
}

void ToastView::eachFrame() {
  if (!isShowing_) return;
  // Without a positive length the time counts as over, so the fade begins in the next frame.
  double progress = 1;
  if (timeLength_ > 0) progress = std::clamp((Time::unscaledNow() - timeStart_) / timeLength_, 0.0, 1.0);
  // 0.05 s into the fade of 0.2 s, progress is 0.25 and alpha 0.75.
  if (isFading_) SetAlpha(1 - progress);
  if (progress < 1) return;
  if (isFading_)
    Complete();
  else
    FadeOut();
}

void ToastView::FadeOut() {
  // Another touch during the fade would otherwise restart its clock and keep the text longer.
  if (isFading_) return;
  isFading_ = true;
  timeStart_ = Time::unscaledNow();
  timeLength_ = fadeTime;
}

void ToastView::Complete() {
  Inactive();
  isShowing_ = false;
  // Taken out first and called last: the callback may start the next toast, and nothing here
  // overwrites that one's state afterwards.
  if (auto callback = std::exchange(callback_, nullptr)) callback();
}

void ToastView::SetAlpha(double alpha) {
  if (background) background->color.a = float(alpha);
  if (label) label->color.a = float(alpha);
}

ConfiguredSetting showTime{"Toast.ShowTime", &Toast::ShowTime}, touchable{"Toast.Touchable", &Toast::Touchable};

}  // namespace

void Toast::Active(const std::string& text, bool isTouchable, double timeLength, std::function<void()> callback,
                   bool isPortrait) {
  if (ToastView::instance) ToastView::instance->Start(text, isTouchable, timeLength, std::move(callback), isPortrait);
}
void Toast::Complete() {
  if (ToastView::instance) ToastView::instance->Complete();
}
bool Toast::IsActive() { return ToastView::instance && ToastView::instance->IsShowing(); }
