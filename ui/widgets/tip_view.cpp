#include "ui/widgets/tip_view.h"

#include "foundation/task_manager.h"

COMPONENT(TipView)

void TipView::Setup(float delayTime, float displayTerm, OnMessageCallback callback) {
  if (!callback) return;
  isSetup = true;
  SetText(callback());
  Inactive();
  // Not a task of the view itself: that would end with the line above.
  CoroutineTaskManager::AddTask(ShowTips(this, ++run_, delayTime, displayTerm, std::move(callback)));
}

Task TipView::ShowTips(Ref<TipView> self, int run, float delayTime, float displayTerm, OnMessageCallback callback) {
  auto isOver = [self, run] { return !self || !self->isSetup || self->run_ != run; };
  if (delayTime > 0) co_await seconds(delayTime);
  if (isOver()) co_return;
  self->Active();
  if (displayTerm <= 0) co_return;
  while (!isOver()) {
    self->SetText(callback());
    co_await seconds(displayTerm);
  }
}

std::optional<std::string> TipView::SetText(const std::string& text) {
  if (text.empty()) return {};
  if (message) message->text = text;
  return text;
}

void TipView::Stop() {
  isSetup = false;
  Inactive();
}
