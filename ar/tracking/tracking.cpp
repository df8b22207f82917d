#include "ar/tracking/tracking.h"

#include "ar/tracking/finder_thread.h"
#include "ar/tracking/pose.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"

COMPONENT(TrackingRun)
COMPONENT(PictureTracker)
COMPONENT(TrackingOrigin)

std::string_view ToString(RunState state) {
  constexpr std::string_view names[] = {"None",       "Unsupported", "CheckingAvailability", "NeedsInstall",
                                        "Installing", "Ready",       "Initializing",         "Tracking"};
  return names[size_t(state)];
}

// --- The library

std::shared_ptr<const PictureLibrary::Job> PictureLibrary::Add(Shared<Texture> picture, std::string name,
                                                               double width) {
  auto job = std::make_shared<Job>();
  CoroutineTaskManager::AddTask(Prepare(shared_from_this(), {std::move(name), std::move(picture), width}, job));
  return job;
}

Task PictureLibrary::Prepare(std::shared_ptr<PictureLibrary> self, ReferencePicture reference,
                             std::shared_ptr<Job> job) {
  job->status = Job::ErrorInvalidImage;
  if (!reference.picture) co_return;
  auto& picture = *reference.picture;
  auto pixels = picture.pixels();
  if (pixels.empty()) co_return;
  job->status = Job::Pending;
  try {
    auto known = co_await OnWorker([width = picture.width, height = picture.height, pixels = std::move(pixels)] {
      return Matching::Learn(Matching::ToGrey(width, height, pixels));
    });
    if (!known.CanBeFound()) {
      job->status = Job::ErrorInvalidImage;
      co_return;
    }
    auto entry = std::make_shared<const Entry>(Entry{std::move(reference), std::move(known)});
    auto nameOf = [](auto& each) -> const std::string& { return each->reference.name; };
    self->entries_.insert(std::ranges::upper_bound(self->entries_, entry->reference.name, {}, nameOf), entry);
    job->status = Job::Success;
  } catch (const std::exception& error) {
    DebugX::LogWarning("the picture {0} can't be looked for: {1}", reference.name, error);
    job->status = Job::ErrorUnknown;
  }
}

// --- The run

namespace {

// The keys 1 to 9 lay a picture on the table, in the order of their names, and 0 takes it away; up and down leaf.
void LayByKeys(const PictureLibrary& library) {
  constexpr size_t page = 9;
  static size_t first = 0;
  auto& entries = library.Entries();
  for (auto& press : Input::keys()) {
    if (!press.down || press.repeat) continue;
    if (press.key == Key::Down && first + page < entries.size()) first += page;
    if (press.key == Key::Up) first -= std::min(first, page);
    int digit = int(press.key) - '0';
    if (digit == 0) PhoneCamera::TakeAway();
    if (digit < 1 || digit > int(page)) continue;
    if (first >= entries.size()) first = 0;  // of a library that was larger
    if (size_t at = first + size_t(digit) - 1; at < entries.size()) PhoneCamera::Hold(entries[at]->reference.picture);
  }
}

struct Checked : Operation {
  double until;
  explicit Checked(double seconds) : until(Time::now() + seconds) {}
  bool done() const override { return Time::now() >= until; }
  double progress() const override { return done(); }
};

}  // namespace

TrackingRun::TrackingRun() = default;
TrackingRun::~TrackingRun() = default;

void TrackingRun::SetState(RunState state) {
  if (std::exchange(state_, state) != state) changed(state);
}

std::string TrackingRun::ReasonNotTracking() const {
  if (state_ == RunState::Tracking) return "None";
  return state_ == RunState::Unsupported ? "Unsupported" : "Initializing";
}

std::shared_ptr<Operation> TrackingRun::CheckAvailability() {
  SetState(PhoneCamera::IsThere() ? RunState::Ready : RunState::Unsupported);
  return std::make_shared<Checked>(0);
}

void TrackingRun::Reset() {
  if (!PhoneCamera::IsThere()) return SetState(RunState::Unsupported);
  if (!finder_) finder_ = std::make_unique<Finder>();
  SetState(RunState::Initializing);
}

void TrackingRun::whenFirstFrame() {
  Super::whenFirstFrame();
  if (startsItself) startTask(Start());
}

Task TrackingRun::Start() {
  co_await nextFrame();  // who wants to hear of it listens by then
  co_await finished(CheckAvailability());
  if (state_ == RunState::Ready) Reset();
}

void TrackingRun::eachFrame() {
  if (!IsRunning()) return;
  bool isAsked = tracker_ && tracker_->library;
  if (isAsked) LayByKeys(*tracker_->library);
  if (auto look = finder_->Done()) {
    if (!picture_) picture_ = Texture::create(PhoneCamera::width, PhoneCamera::height);
    picture_->setPixels(look->frame);
    constexpr double longest = 0.1;  // the game may have stood still
    double looked = std::min(Time::now() - std::exchange(lookedAt_, Time::now()), longest);
    if (isAsked) {
      tracker_->TellLost(looked);
      for (auto& found : look->found)
        if (tracker_) tracker_->TellFound(*found.entry, found.outline);
      if (tracker_) tracker_->TellChanges();
    }
    if (!look->found.empty() && IsRunning()) SetState(RunState::Tracking);
  }
  if (!IsRunning() || !finder_->IsIdle() || Time::now() < nextFrame_) return;
  nextFrame_ = Time::now() + 0.9 / PhoneCamera::framesPerSecond;
  auto& next = finder_->Next();
  next.view = PhoneCamera::Now();
  next.wanted.clear();
  if (tracker_) tracker_->Wanted(next.wanted);
  finder_->Begin();
}

void TrackingRun::whenDestroyed() {
  PhoneCamera::TakeAway();
  Super::whenDestroyed();
}

// --- The tracker

struct PictureTracker::Placed {
  TrackedPicture picture;
  std::optional<Pose> pose;  // none: it isn't followed
  double missed = 0;         // seconds of looking since it was seen
};

void PictureTracker::whenEnabled() {
  Super::whenEnabled();
  if (run) run->tracker_ = this;
  for (auto& each : placed_) each->missed = 0;
}

void PictureTracker::whenDisabled() {
  if (run && run->tracker_ == this) run->tracker_ = nullptr;
  for (auto& each : placed_) each->picture.state = TrackState::None, each->pose.reset();
  Super::whenDisabled();
}

void PictureTracker::Wanted(std::vector<std::shared_ptr<const PictureLibrary::Entry>>& wanted) const {
  if (!library) return;
  auto isFollowed = [this](auto& entry) {
    return std::ranges::any_of(placed_, [&](auto& placed) {
      return placed->pose && placed->picture.reference.picture == entry->reference.picture;
    });
  };
  bool isFull = std::ranges::count_if(placed_, [](auto& each) { return each->pose.has_value(); }) >= mostMoving;
  for (auto& entry : library->Entries())
    if (!isFull || isFollowed(entry)) wanted.push_back(entry);
}

void PictureTracker::TellLost(double looked) {
  constexpr double patience = 0.3;
  for (size_t i = 0; i < placed_.size(); ++i) {  // who hears of it may end the tracking
    auto each = placed_[i];
    if (each->picture.state != TrackState::Limited && (each->missed += looked) > patience) Lose(each);
  }
}

void PictureTracker::Lose(std::shared_ptr<Placed> placed) {
  placed->picture.state = TrackState::Limited;
  placed->pose.reset();
  Changes lost;
  lost.updated.push_back(placed->picture);
  changed(lost);
}

// One that was followed before a pause keeps its place until another picture needs it.
bool PictureTracker::MakeRoomFor(const PictureLibrary::Entry& entry) {
  auto isOther = [&](auto& each) {
    return each->picture.reference.picture != entry.reference.picture && each->picture.state != TrackState::Limited;
  };
  while (std::ranges::count_if(placed_, isOther) >= mostMoving) {
    auto paused = std::ranges::find_if(placed_, [&](auto& each) { return isOther(each) && !each->pose; });
    if (paused == placed_.end()) return false;
    Lose(*paused);
    if (!active()) return false;  // who heard of it has ended the tracking
  }
  return true;
}

void PictureTracker::TellFound(const PictureLibrary::Entry& entry, const Matching::Outline& outline) {
  auto pose = PoseOf(outline, entry.Size());
  if (!pose || !MakeRoomFor(entry)) return;
  auto isIt = [&](auto& each) { return each->picture.reference.picture == entry.reference.picture; };
  auto known = std::ranges::find_if(placed_, isIt);
  bool isNew = known == placed_.end();
  if (isNew) {
    placed_.push_back(std::make_shared<Placed>());
    known = placed_.end() - 1;
    (*known)->picture.reference = entry.reference;
    if (pattern) (*known)->picture.object = pattern->clone(object());
  }
  auto& placed = **known;
  placed.missed = 0;
  placed.picture.state = TrackState::Tracking;
  constexpr double jump = 0.1;  // metres; what is less is the matcher's inaccuracy as often as the hand
  bool isNear = placed.pose && length(placed.pose->position - pose->position) < jump;
  placed.pose = isNear ? Between(*placed.pose, *pose) : *pose;
  if (auto& on = placed.picture.object) {
    on->setLocalPosition(placed.pose->position);
    on->setLocalRotation(placed.pose->rotation);
  }
  (isNew ? changes_.added : changes_.updated).push_back(placed.picture);
}

void PictureTracker::TellChanges() {
  if (!changes_.added.empty() || !changes_.updated.empty()) changed(changes_);
  changes_.added.clear();
  changes_.updated.clear();
}

// --- The camera's picture

void TrackingOrigin::eachFrameLate() {
  Super::eachFrameLate();
  if (!run || !camera || !backdrop) return;
  backdrop->object()->setActive(run->Picture() != nullptr);
  if (!run->Picture()) return;
  constexpr double width = PhoneCamera::width, height = PhoneCamera::height, distance = 90;
  if (!sprite_) {
    sprite_ = std::make_shared<Sprite>();
    sprite_->rect = {0, 0, width, height};
    sprite_->pixelsPerUnit = PhoneCamera::focalLength / distance;
    backdrop->sprite = sprite_;
    backdrop->object()->setLocalPosition({0, 0, distance});
  }
  sprite_->texture = run->Picture();
  // It covers the screen: what is too wide or too high lies outside.
  double shown = std::min(height, width * Screen::height() / std::max(Screen::width(), 1));
  camera->fieldOfView = 2 * std::atan(shown / 2 / PhoneCamera::focalLength) * 180 / std::numbers::pi;
}
