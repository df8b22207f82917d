#include "app/overlays/fade.h"

#include "app/drawing_order.h"
#include "app/overlays/delayed_hide.h"
#include "foundation/event_bus.h"
#include "ui/view.h"

namespace {

int CanvasAt(double depth) {  // just above what it covers
  if (depth <= Fade::OverAll) return DrawingOrder::LoadingIndicator + 1;
  return depth <= Fade::OverPopups ? DrawingOrder::ForemostPopups + 1 : DrawingOrder::FadeOverScene;
}

class FadeView : public View {
 public:
  static inline Ref<FadeView> instance;
  Ref<Graphic> fill;

  void whenCreated() override {
    Super::whenCreated();
    instance = this;
  }
  void whenDestroyed() override {
    if (isUp_) SetUp(false);
    Super::whenDestroyed();
  }
  void eachFrame() override {
    if (isUp_ && state_ != Fade::STATE::None) Step();
  }
  void eachFrameLate() override {
    if (hide_.IsDue()) Inactive();
  }

  void Start(Fade::STATE, Color, double timeLength, std::function<void()> callback, double depth);
  void Close();
  void Complete();
  void Stop() { state_ = Fade::STATE::None; }
  bool IsUp() const { return isUp_; }
  Fade::STATE State() const { return state_; }
  FIELDS(FadeView, View, fill)

 private:
  Fade::STATE state_ = Fade::STATE::None;
  bool isUp_ = false;
  double timeStart_ = 0, timeLength_ = 0;
  std::function<void()> callback_;
  DelayedHide hide_;

  void Step();
  void SetUp(bool);
};
COMPONENT(FadeView)

void FadeView::Start(Fade::STATE state, Color color, double timeLength, std::function<void()> callback, double depth) {
  hide_.Cancel();
  Active();
  if (fill) {
    fill->color = {color.r, color.g, color.b, fill->color.a};
    auto place = fill->object()->localPosition();
    fill->object()->setLocalPosition({place.x, place.y, depth});
  }
  if (auto canvas = object()->get<Canvas>()) canvas->sortingOrder = CanvasAt(depth);
  timeStart_ = Time::unscaledNow();
  timeLength_ = timeLength;
  callback_ = std::move(callback);
  state_ = state;
  SetUp(true);
  Step();
}

void FadeView::Step() {
  double share = 1;
  if (timeLength_ > 0) share = std::clamp((Time::unscaledNow() - timeStart_) / timeLength_, 0.0, 1.0);
  bool isFadeIn = state_ == Fade::STATE::FadeIn;
  if (fill) fill->color.a = float(isFadeIn ? 1 - share : share);
  if (share < 1) return;
  struct Last {  // also when the callback throws: the screen is free again
    FadeView* closes;
    ~Last() {
      if (closes) closes->Close();
    }
  } last{isFadeIn ? this : nullptr};
  Complete();
}

void FadeView::Complete() {
  state_ = Fade::STATE::None;
  if (auto callback = std::exchange(callback_, nullptr)) callback();
}

void FadeView::Close() {
  hide_.Ask();
  state_ = Fade::STATE::None;
  callback_ = nullptr;
  SetUp(false);
}

void FadeView::SetUp(bool isUp) {
  isUp_ = isUp;
  BroadcastTunnel<int, bool>::Notify(ScreenLockKeys::Fade, isUp);
}

void Start(Fade::STATE state, Color color, double timeLength, std::function<void()> callback, double depth) {
  if (FadeView::instance) FadeView::instance->Start(state, color, timeLength, std::move(callback), depth);
}

}  // namespace

void Fade::In(Color color, double timeLength, std::function<void()> callback, double depth) {
  Start(STATE::FadeIn, color, timeLength, std::move(callback), depth);
}
void Fade::Out(Color color, double timeLength, std::function<void()> callback, double depth) {
  Start(STATE::FadeOut, color, timeLength, std::move(callback), depth);
}
void Fade::Close() {
  if (FadeView::instance) FadeView::instance->Close();
}
void Fade::Complete() {
  if (FadeView::instance) FadeView::instance->Complete();
}
void Fade::Stop() {
  if (FadeView::instance) FadeView::instance->Stop();
}
bool Fade::IsActive() { return FadeView::instance && FadeView::instance->IsUp(); }
Fade::STATE Fade::State() { return FadeView::instance ? FadeView::instance->State() : STATE::None; }
