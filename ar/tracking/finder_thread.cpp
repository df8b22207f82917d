#include "ar/tracking/finder_thread.h"

#include "engine/patience.h"

namespace {

void Search(TrackingRun::Finder::Look& look, const TrackingRun::Finder::Look& last) {
  look.frame.resize(size_t(PhoneCamera::width) * PhoneCamera::height);
  if (look.view == last.view && !last.frame.empty()) {
    look.frame = last.frame;
    if (look.wanted == last.wanted) return void(look.found = last.found);
  } else {
    PhoneCamera::Paint(look.view, look.frame);
  }
  look.found.clear();
  if (look.wanted.empty()) return;
  auto corners = Matching::CornersIn(Matching::ToGrey(PhoneCamera::width, PhoneCamera::height, look.frame));
  for (auto& entry : look.wanted)
    if (auto outline = Matching::Find(entry->known, corners)) look.found.push_back({entry, *outline});
}

}  // namespace

TrackingRun::Finder::Finder() : thread_([this] { Work(); }) {}

TrackingRun::Finder::~Finder() {
  {
    std::lock_guard lock(mutex_);
    isClosing_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

TrackingRun::Finder::Look& TrackingRun::Finder::Next() { return looks_[next_]; }

void TrackingRun::Finder::Begin() {
  isBegun_ = true;
  {
    std::lock_guard lock(mutex_);
    isAsked_ = true;
  }
  changed_.notify_all();
}

TrackingRun::Finder::Look* TrackingRun::Finder::Done() {
  if (!isBegun_) return nullptr;
  std::unique_lock lock(mutex_);
  auto isDone = [this] { return !isAsked_; };
  if (framePatience().count() > 0) changed_.wait(lock, isDone);  // stepped, the same comes in the same frame each time
  if (!isDone()) return nullptr;
  isBegun_ = false;
  return &looks_[std::exchange(next_, 1 - next_)];
}

void TrackingRun::Finder::Work() {
  std::unique_lock lock(mutex_);
  for (;;) {
    changed_.wait(lock, [this] { return isAsked_ || isClosing_; });
    if (isClosing_) return;
    lock.unlock();
    Search(looks_[next_], looks_[1 - next_]);
    lock.lock();
    isAsked_ = false;
    changed_.notify_all();
  }
}
