#pragma once
#include "engine/engine.h"

// What a phone offers to games that look through its camera: it finds pictures that it was told of, and keeps an object
// on each. The scene has a TrackingRun, and a PictureTracker with a TrackingOrigin on the object that all places count
// from. One unit there is a metre.

enum class RunState : int32_t {
  None,
  Unsupported,
  CheckingAvailability,
  NeedsInstall,
  Installing,
  Ready,
  Initializing,
  Tracking
};
std::string_view ToString(RunState);

enum class TrackState : int32_t { None, Limited, Tracking };  // Limited: it was lost

struct ReferencePicture {
  std::string name;
  Shared<Texture> picture;
  double width = 1;  // metres
};

// The pictures that are looked for. Each is prepared on another thread.
class PictureLibrary : public std::enable_shared_from_this<PictureLibrary> {
 public:
  struct Job {
    enum Status : int32_t { None, Pending, Success, ErrorInvalidImage, ErrorUnknown } status = Pending;
    bool IsDone() const { return status > Pending; }
  };
  // Checks it, too: a plain picture is invalid, since it could not be found.
  std::shared_ptr<const Job> Add(Shared<Texture>, std::string name, double width);

  struct Entry;
  const std::vector<std::shared_ptr<const Entry>>& Entries() const { return entries_; }  // in the order of their names

 private:
  std::vector<std::shared_ptr<const Entry>> entries_;
  static Task Prepare(std::shared_ptr<PictureLibrary>, ReferencePicture, std::shared_ptr<Job>);
};

struct TrackedPicture {
  TrackState state = TrackState::None;
  ReferencePicture reference;
  Ref<Object> object;  // the tracker's pattern once more, on the picture
};
struct Changes {
  std::vector<TrackedPicture> added, updated, removed;
};

class PictureTracker;

// Runs the camera while it is enabled.
class TrackingRun : public Component {
 public:
  class Finder;
  Event<RunState> changed;
  bool startsItself = false;  // with its scene; else the first Reset starts it

  RunState State() const { return state_; }
  std::string ReasonNotTracking() const;
  std::shared_ptr<Operation> CheckAvailability();
  void Reset();  // begins anew: Initializing until a picture is found, or Unsupported

  const Shared<Texture>& Picture() const { return picture_; }  // what the camera sees; null before its first frame
  bool IsRunning() const { return active() && state_ >= RunState::Initializing; }

  TrackingRun();
  ~TrackingRun() override;
  void whenFirstFrame() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(TrackingRun, Component, startsItself)

 private:
  friend class PictureTracker;
  std::unique_ptr<Finder> finder_;
  Ref<PictureTracker> tracker_;  // that wants to know, at present
  Shared<Texture> picture_;
  RunState state_ = RunState::None;
  double nextFrame_ = 0, lookedAt_ = 0;

  void SetState(RunState);
  Task Start();
};

// Finds the library's pictures and tells of them, with every frame of the camera.
class PictureTracker : public Component {
 public:
  Ref<TrackingRun> run;
  std::shared_ptr<PictureLibrary> library;
  int32_t mostMoving = 1;  // so many at a time; one in view keeps its place until it is lost
  Ref<Object> pattern;
  // A picture comes as `added` once and as `updated` from then on. One that is lost comes once, in an event of its own
  // before the others. After a pause each is told anew.
  Event<const Changes&> changed;

  std::shared_ptr<PictureLibrary> CreateLibrary() const { return std::make_shared<PictureLibrary>(); }

  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(PictureTracker, Component, run, mostMoving, pattern)

 private:
  friend class TrackingRun;
  struct Placed;
  std::vector<std::shared_ptr<Placed>> placed_;
  Changes changes_;

  void Wanted(std::vector<std::shared_ptr<const PictureLibrary::Entry>>&) const;
  void TellLost(double looked);
  void Lose(std::shared_ptr<Placed>);
  bool MakeRoomFor(const PictureLibrary::Entry&);
  void TellFound(const PictureLibrary::Entry&, const std::array<Vec2, 4>& outline);
  void TellChanges();
};

// Shows what the camera sees, behind everything that stands on the pictures.
class TrackingOrigin : public Component {
 public:
  Ref<TrackingRun> run;
  Ref<Camera> camera;  // at the origin, looking along z
  Ref<SpriteRenderer> backdrop;

  void eachFrameLate() override;
  FIELDS(TrackingOrigin, Component, run, camera, backdrop)

 private:
  Shared<Sprite> sprite_;
};
