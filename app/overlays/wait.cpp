/*
 * Runs any number of timed waits side by side under one overlay. Start appends a record to the
 * list and returns it as the handle; eachFrame updates its Progress and passes it to Complete when
 * the time is up. Complete takes the record out before it calls back, while Remove and StopAll
 * drop waits silently. After a change of the list UpdateLock works out anew whether the screen is
 * locked, and when the list is empty a delayed hide is asked for.
 */
#include "app/overlays/wait.h"

#include "app/overlays/delayed_hide.h"
#include "foundation/event_bus.h"
#include "ui/view.h"

namespace {

// The record behind a handle. Callers see the Data part, and Complete casts back to this type, so
// a handle must come from Start.
struct Running : Wait::Data {
  // Waits are appended with rising numbers, which keeps the list sorted; the binary search in Next
  // relies on that.
  uint64_t number = 0;  // rises from wait to wait
  bool isUsingProgress = false;
  std::function<void(const Wait::Data&)> callback;
};

class WaitView : public View {
 public:
  static inline Ref<WaitView> instance;
  Ref<Object> lockObject;  // covers the screen

  void whenCreated() override {
    Super::whenCreated();
    instance = this;
  }
  void whenDestroyed() override {
    // If a wait with lock still runs, this also broadcasts that the lock is over.
    StopAll();
    Super::whenDestroyed();
  }
  void eachFrame() override;
  void eachFrameLate() override {
    if (hide_.IsDue()) Inactive();
  }

  Wait::Handle Start(double timeLength, bool isUsingLock, bool isUsingProgress,
                     std::function<void(const Wait::Data&)> callback);
  bool Remove(const Wait::Handle&);
  bool Complete(const Wait::Handle&);
  void StopAll();
  void CompleteAll();
  bool HasAny() const { return !waits_.empty(); }
  FIELDS(WaitView, View, lockObject)

 private:
  std::vector<Shared<Running>> waits_;  // in the order of their start
  uint64_t lastNumber_ = 0;
  bool isLocked_ = false;
  DelayedHide hide_;

  Shared<Running> Next(uint64_t after) const;
  void UpdateLock();
};
COMPONENT(WaitView)

Wait::Handle WaitView::Start(double timeLength, bool isUsingLock, bool isUsingProgress,
                             std::function<void(const Wait::Data&)> callback) {
  // A hide asked for when the last wait ended may still be pending and would put the view away
  // under the new wait.
  hide_.Cancel();
  Active();
  auto wait = std::make_shared<Running>();
  wait->TimeStart = Time::unscaledNow();
  wait->TimeLength = timeLength;
  wait->IsUsingLock = isUsingLock;
  wait->number = ++lastNumber_;
  wait->isUsingProgress = isUsingProgress;
  wait->callback = std::move(callback);
  waits_.push_back(wait);
  UpdateLock();
  return wait;
}

bool WaitView::Remove(const Wait::Handle& wait) {
  // Compares pointers: a null handle, or one that has ended, matches nothing and gives false.
  if (std::erase(waits_, wait) == 0) return false;
  UpdateLock();
  if (waits_.empty()) hide_.Ask();
  return true;
}

bool WaitView::Complete(const Wait::Handle& handle) {
  auto wait = std::static_pointer_cast<Running>(handle);  // the callback may drop the last handle
  // Removed before the callback runs, so completing the same wait again from inside it gives false
  // and calls nobody twice.
  if (!Remove(wait)) return false;
  wait->Progress = 1;
  if (wait->callback) wait->callback(*wait);
  return true;
}

void WaitView::StopAll() {
  waits_.clear();
  UpdateLock();
  hide_.Ask();
}

void WaitView::CompleteAll() {
  auto last = lastNumber_;  // what the callbacks start runs on
  // Complete removes the first wait, so asking from 0 again moves on. If 4 and 5 run and the
  // callback of 4 starts 6, the loop ends at 6.
  for (auto wait = Next(0); wait && wait->number <= last; wait = Next(0)) Complete(wait);
}

// The first wait with a number above `after`, or null. With 3, 5 and 8 in the list, 5 gives 8, and
// so it does when 5 has been removed meanwhile. Numbers begin at 1, so 0 gives the first.
Shared<Running> WaitView::Next(uint64_t after) const {
  auto next = std::ranges::upper_bound(waits_, after, {}, [](auto& wait) { return wait->number; });
  return next == waits_.end() ? nullptr : *next;
}

void WaitView::UpdateLock() {
  bool isLocked = std::ranges::any_of(waits_, [](auto& wait) { return wait->IsUsingLock; });
  // Only a change is passed on: when one of two waits with lock ends, listeners hear nothing.
  if (isLocked == isLocked_) return;
  isLocked_ = isLocked;
  if (lockObject) lockObject->setActive(isLocked);
  BroadcastTunnel<int, bool>::Notify(ScreenLockKeys::Wait, isLocked);
}

void WaitView::eachFrame() {
  // By number, because a callback may end any wait and start others, which have their turn in the same frame.
  for (auto wait = Next(0); wait; wait = Next(wait->number)) {
    double elapsed = Time::unscaledNow() - wait->TimeStart;
    wait->Progress = wait->TimeLength > 0 ? std::clamp(elapsed / wait->TimeLength, 0.0, 1.0) : 1;
    // The clamp gives exactly 1 once the time is up, so comparing for equality works. After 0.5 s
    // of 2 s, Progress is 0.25.
    if (wait->Progress == 1)
      Complete(wait);
    else if (wait->isUsingProgress && wait->callback)
      wait->callback(*wait);
  }
}

}  // namespace

Wait::Handle Wait::Active(double timeLength, bool isUsingLock, std::function<void()> callback) {
  if (!WaitView::instance) return nullptr;
  return WaitView::instance->Start(timeLength, isUsingLock, false, [callback = std::move(callback)](const Data&) {
    // The wrapper itself is not empty, so Complete's test cannot notice a missing callback, and
    // calling an empty std::function throws.
    if (callback) callback();
  });
}
Wait::Handle Wait::ActiveWithProgress(double timeLength, bool isUsingLock, std::function<void(const Data&)> callback) {
  if (!WaitView::instance) return nullptr;
  return WaitView::instance->Start(timeLength, isUsingLock, true, std::move(callback));
}
bool Wait::Stop(const Handle& wait) { return WaitView::instance && WaitView::instance->Remove(wait); }
bool Wait::Complete(const Handle& wait) { return WaitView::instance && WaitView::instance->Complete(wait); }
void Wait::StopAll() {
  if (WaitView::instance) WaitView::instance->StopAll();
}
void Wait::CompleteAll() {
  if (WaitView::instance) WaitView::instance->CompleteAll();
}
bool Wait::IsActive() { return WaitView::instance && WaitView::instance->HasAny(); }
