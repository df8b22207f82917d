#pragma once
#include "engine/delegate.h"

// Resumable tasks: a routine waits in the middle and goes on in a later frame.
namespace engine {

struct TaskState;  // one started task: what it waits for, its innermost coroutine, its owner

// Any function that returns Task and uses co_await. `co_await anotherTask()` runs that one to its end first.
class [[nodiscard]] Task {
 public:
  struct promise_type {
    TaskState* state = nullptr;
    std::coroutine_handle<> outer;
    std::exception_ptr error;

    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) noexcept {
        auto outer = h.promise().outer;
        return outer ? outer : std::noop_coroutine();
      }
      void await_resume() noexcept {}
    };

    Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  Task(Task&& o) noexcept : h_(std::exchange(o.h_, nullptr)) {}
  ~Task() {
    if (h_) h_.destroy();
  }

  bool await_ready() const { return !h_ || h_.done(); }
  Handle await_suspend(Handle outer) {
    h_.promise().state = outer.promise().state;
    h_.promise().outer = outer;
    return h_;
  }
  void await_resume() {
    if (h_ && h_.promise().error) std::rethrow_exception(h_.promise().error);
  }
  Handle release() { return std::exchange(h_, nullptr); }

 private:
  explicit Task(Handle h) : h_(h) {}
  Handle h_;
};

// What a task can wait for.
struct TaskWait {
  enum Kind { NextFrame, EndOfFrame, Seconds, RealSeconds, Until } kind = NextFrame;
  double seconds = 0;
  std::function<bool()> condition;
  std::exception_ptr error{};  // of the condition: thrown in the task that waits for it

  bool await_ready() const { return false; }
  void await_suspend(Task::Handle);  // parks the task until the runner's matching step
  void await_resume() const {
    if (error) std::rethrow_exception(error);
  }
};
inline TaskWait nextFrame() { return {}; }
inline TaskWait endOfFrame() { return {TaskWait::EndOfFrame, 0, {}}; }
inline TaskWait seconds(double s) { return {TaskWait::Seconds, s, {}}; }          // game time
inline TaskWait realSeconds(double s) { return {TaskWait::RealSeconds, s, {}}; }  // unscaled time
inline TaskWait until(std::function<bool()> condition) {                          // tested once a frame
  return {TaskWait::Until, 0, std::move(condition)};
}

// Something that runs by itself and ends some day: a request, the load of a scene.
struct Operation {
  virtual ~Operation() = default;
  virtual bool done() const = 0;
  virtual double progress() const = 0;  // 0..1
};
inline TaskWait finished(std::shared_ptr<const Operation> o) {
  return until([o] { return o->done(); });
}

void goOn(Task::Handle);  // resumes a parked task now, as the runner would

// Waits for a callback and goes on inside it. Only the first call counts; one after the task's end does nothing.
//   int result = co_await answered<int>([&](auto done) { InventoryControl::Sell(card, done); });
// Without a type it waits for a callback that gets nothing.
template <class R = std::monostate>
class [[nodiscard]] answered {
 public:
  using Done = std::conditional_t<std::same_as<R, std::monostate>, std::function<void()>, std::function<void(R)>>;
  explicit answered(std::function<void(Done)> ask) : ask_(std::move(ask)) {}
  ~answered() { got_->gone = true; }

  bool await_ready() const { return false; }
  bool await_suspend(Task::Handle h) {
    auto got = got_;
    ask_([got, h](auto... r) {
      if (got->value) return;
      got->value = R(std::move(r)...);
      if (got->waits && !got->gone) goOn(h);
    });
    return got->waits = !got->value;
  }
  R await_resume() { return std::move(*got_->value); }

 private:
  struct Got {
    std::optional<R> value;
    bool waits = false, gone = false;
  };
  std::function<void(Done)> ask_;
  std::shared_ptr<Got> got_ = std::make_shared<Got>();
};

using TaskHandle = std::weak_ptr<TaskState>;  // expired when the task has ended
bool running(const TaskHandle&);
void stop(const TaskHandle&);  // the coroutine's locals are destroyed; nothing after its wait runs

}  // namespace engine
