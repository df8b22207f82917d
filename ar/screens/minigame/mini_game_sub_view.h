#pragma once
#include "foundation/signal.h"
#include "ui/managed_component.h"

class ARMiniGameView;

// Base of the mini-game's three panels. Each is a canvas before the AR camera.
class ARMiniGameSubView : public ManagedComponent {
 public:
  struct Param {
    Ref<ARMiniGameView> view;  // whose panel it is
    virtual ~Param() = default;
  };
  using OnClick = std::function<void(Ref<ARMiniGameView>)>;

  Ref<Canvas> uiCanvas;

  virtual void Init(Ref<Camera>);
  void SetActive(bool isActive) { object()->setActive(isActive); }

  FIELDS(ARMiniGameSubView, ManagedComponent, uiCanvas)

 protected:
  // A number that runs up within a second, as "12,345". Sets `isFinished` at its end; not when it was cancelled.
  static Task TextIncreaseAnim(float startAt, float endAt, float animTime, Ref<Label> targetText,
                               Shared<CancellableSignal>, std::function<void()> finished);
  static std::string WithCommas(int32_t number);
  static void Tell(const OnClick& click, const Ref<ARMiniGameView>& view) {
    if (click) click(view);
  }
};
