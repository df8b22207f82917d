/*
 * Reads clips from text and lets an Animation play them; the tweens at the end stand apart and
 * share no state with it. ClipReader keeps keys in order of time and sorts the calls, which
 * valueAt and Player::pass rely on. In each frame Player::frame moves the time of the playing clip
 * on and notes the calls on the way, then writes the pose, and sends the calls last, so that
 * handlers find the objects already posed. A State holds the time and speed of one clip, and begin
 * marks each start and stop.
 */
#include "engine/core.h"
#include "engine/written.h"

namespace engine {

// --- Files

namespace {

// length 0.5  wrap Once
// Base/Box  Image.color.a  0:0  0.2:1  0.5:1
// Icon      SpriteAnimation.currentIndex  step  0:0  0.25:1
// Rays      rotation.z  even  0:0  20:-360
// self      scale.x  0:0.8  0.3:1
// call 0.1  OnEvent 0
class ClipReader {
 public:
  explicit ClipReader(Clip& clip) : clip_(clip) {}

  // The words are views into text, so what outlives this call is copied into strings.
  void line(std::string_view text) {
    words_ = written::words(text);
    next_ = 0;
    if (words_.empty()) return;
    if (words_[0] == "length" || words_[0] == "wrap")
      settings();
    else if (words_[0] == "call")
      call();
    else
      curve();
    // Curves and settings read to the end of their line, so only a call can leave words over: in
    // "call 0.1 OnEvent 0 5" it is the 5.
    if (next_ < words_.size()) throw std::invalid_argument(fmt::format("{} is too much", words_[next_]));
  }

  // Must come after the last line: without a length line the last key or call of the whole text
  // sets the length. Keys up to 20 and a call at 0.1 give 20.
  void end() {
    // back() needs a key, and curve() reads at least one before it stores a curve.
    for (auto& curve : clip_.curves) longest_ = std::max(longest_, curve.keys.back().time);
    if (!hasLength_) clip_.length = longest_;
    // Stable, so calls at the same time keep the order they have in the text.
    std::stable_sort(clip_.calls.begin(), clip_.calls.end(), [](auto& a, auto& b) { return a.time < b.time; });
  }

 private:
  Clip& clip_;
  std::vector<std::string_view> words_;
  size_t next_ = 0;
  // Tells a written length of 0 from a missing one.
  bool hasLength_ = false;
  double longest_ = 0;  // the time of the last key or call

  std::string_view word(std::string_view what) {
    if (next_ == words_.size()) throw std::invalid_argument(fmt::format("{} is missing", what));
    return words_[next_++];
  }
  double seconds(std::string_view text) {
    double time = kinds::parseNumber(text);
    if (time < 0) throw std::invalid_argument(fmt::format("the time {} lies before the start", text));
    return time;
  }

  void settings() {
    while (next_ < words_.size()) {
      auto name = word("a setting");
      if (name == "length") {
        clip_.length = seconds(word("the length"));
        hasLength_ = true;
      } else if (name == "wrap")
        kindOf<Clip::Wrap>().parse(&clip_.wrap, word("the way it wraps"));
      else
        throw std::invalid_argument(fmt::format("{} is neither length nor wrap", name));
    }
  }

  void call() {
    word("call");
    Clip::Call call{seconds(word("the time")), std::string(word("the handler")), {}};
    if (next_ < words_.size()) call.argument = written::constant(word("the argument"));
    longest_ = std::max(longest_, call.time);
    clip_.calls.push_back(std::move(call));
  }

  void curve() {
    auto path = word("the object");
    // "self" becomes the empty path, which targetOf takes for the player's own object.
    Clip::Curve curve{path == "self" ? "" : written::plain(path), std::string(word("the field")), {}};
    auto way = Clip::Key::Smooth;
    if (next_ < words_.size() && words_[next_] == "step") way = Clip::Key::Step;
    if (next_ < words_.size() && words_[next_] == "even") way = Clip::Key::Even;
    // Skips the word only if it named a way; otherwise it is already the first key.
    next_ += way != Clip::Key::Smooth;
    do {
      auto key = word("a key");
      auto colon = key.find(':');
      if (colon == key.npos) throw std::invalid_argument(fmt::format("{} is no key such as 0.5:1", key));
      curve.keys.push_back({seconds(key.substr(0, colon)), kinds::parseNumber(key.substr(colon + 1)), way});
      // Equal times are allowed and make a jump: after 0:0 0.2:1 0.2:0 the value is 0 from 0.2 on.
      if (curve.keys.size() > 1 && curve.keys.back().time < curve.keys.end()[-2].time)
        throw std::invalid_argument(fmt::format("{} lies before the key in front of it", key));
    } while (next_ < words_.size());
    clip_.curves.push_back(std::move(curve));
  }
};

Shared<Asset> readClip(std::string_view name) {
  auto file = fmt::format("clips/{}.clip", name);
  auto text = Resources::text(file);
  if (!text) return nullptr;
  auto clip = std::make_shared<Clip>();
  ClipReader reader(*clip);
  written::eachLine(*text, [&](int number, std::string_view line) {
    try {
      reader.line(line);
    } catch (const std::exception& e) {
      // Caught inside the loop over the lines, where the number is known, so that the message can
      // name the file and the line.
      throw std::runtime_error(written::at(file, number, e.what()));
    }
  });
  reader.end();
  return clip;
}

Resources::Kind<Clip> clips{readClip, [](std::string_view) -> Shared<Asset> { return std::make_shared<Clip>(); }};

// Before the first key its value holds, and from the last key on that one's. Between 0:0 and 0.2:1
// the time 0.05 gives t = 0.25: Even yields 0.25, Smooth 0.0625 * 2.5 = 0.156, and Step stays at
// 0.
double valueAt(const Clip::Curve& curve, double time) {
  auto& keys = curve.keys;
  auto after = std::upper_bound(keys.begin(), keys.end(), time, [](double t, auto& key) { return t < key.time; });
  if (after == keys.begin()) return after->value;
  auto& before = after[-1];
  if (after == keys.end() || before.way == Clip::Key::Step) return before.value;
  // The key after lies strictly later than time and the one before does not, so the divisor is
  // above 0 even where keys share a time.
  double t = (time - before.time) / (after->time - before.time);
  return lerp(before.value, after->value, before.way == Clip::Key::Even ? t : t * t * (3 - 2 * t));
}

}  // namespace

// --- Playing

struct Animation::Player {
  // What one curve writes. Found once, at the first pose.
  struct Target {
    enum What { Nothing, Position, Scale, Rotation, Active, Member } what = Nothing;
    double Vec3::* axis = nullptr;
    Ref<Object> object;
    std::shared_ptr<Vec3> degrees;  // of the object, shared by its curves: a rotation can't be read back axis by axis
    Ref<Component> component;
    std::string_view member;  // "color.a"
    Place place;              // empty when it lies in a list, which may move
  };
  struct Pose {
    // Also keeps alive the clip's strings, into which Target::member points.
    Shared<Clip> clip;
    std::vector<Target> targets;  // as the clip's curves
  };

  std::vector<State> states;
  std::vector<std::shared_ptr<Pose>> poses;
  Shared<Clip> playing;
  bool fresh = false;  // a call at the very time of the start is still to come
  bool back = false;   // on the way back of PingPong
  int64_t since = -1;  // the frame in which the play began: its time doesn't count yet
  int turn = 0;        // another one after each play, stop and rewind
  // These point into the clip's calls, so frame holds the clip until they are sent.
  std::vector<const Clip::Call*> due;

  // Null ends the play. The clip comes by value, so rewind can hand in playing itself. The time in
  // the State is left as it is.
  void begin(Shared<Clip> clip) {
    playing = std::move(clip);
    fresh = playing != nullptr;
    back = false;
    since = Time::frame();
    ++turn;
  }
  // Null for no clip and for one that has no State here.
  State* of(const Shared<Clip>& clip) {
    auto found = std::find_if(states.begin(), states.end(), [&](auto& state) { return state.clip == clip; });
    return clip && found != states.end() ? &*found : nullptr;
  }

  void frame(Animation&);
  double move(State&, double seconds);
  void pass(double from, double to);
  void show(const Animation&, const Shared<Clip>&, double time);
};

namespace {

using Target = Animation::Player::Target;

std::vector<Animation*>& players() {  // in the order in which they were created
  static std::vector<Animation*> all;
  return all;
}

double Vec3::* axisNamed(std::string_view name) {
  return name == "x" ? &Vec3::x : name == "y" ? &Vec3::y : name == "z" ? &Vec3::z : nullptr;
}

Ref<Component> componentNamed(const Object& object, std::string_view name) {
  auto type = Type::named(name);
  for (auto& component : object.components())
    if (type && component->typeOf().isA(*type)) return component;
  return {};
}

// Splits the field at its first dot: "Image.color.a" gives the component Image and its member
// color.a. A target that can't be written stays Nothing, and poseOf reports it.
Target targetOf(Ref<Object> player, const Clip::Curve& curve) {
  Target target;
  target.object = curve.path.empty() ? player : player->find(curve.path);
  if (!target.object) return target;
  auto dot = std::min(curve.field.find('.'), curve.field.size());
  auto first = std::string_view(curve.field).substr(0, dot);
  // Without a dot the rest is empty; the min keeps substr from starting beyond the end, where it
  // would throw.
  auto rest = std::string_view(curve.field).substr(std::min(dot + 1, curve.field.size()));
  if (curve.field == "active") {
    target.what = Target::Active;
  } else if (first == "position" || first == "scale" || first == "rotation") {
    target.axis = axisNamed(rest);
    if (target.axis)
      target.what = first == "position" ? Target::Position : first == "scale" ? Target::Scale : Target::Rotation;
  } else if (auto component = componentNamed(*target.object, first)) {
    auto place = placeOf(*component, rest);
    if (!place || !place.kind->setNumber) return target;
    target.what = Target::Member;
    target.component = component;
    target.member = rest;
    // A digit counts as an index into a list. Such a member gets no fixed place and is looked up
    // anew at each write.
    if (rest.find_first_of("0123456789") == rest.npos) target.place = place;
  }
  return target;
}

std::shared_ptr<Animation::Player::Pose> poseOf(const Animation& player, const Shared<Clip>& clip) {
  auto pose = std::make_shared<Animation::Player::Pose>();
  pose->clip = clip;
  // One set of degrees for each turned object, so that curves for its rotation.x and rotation.z
  // both hold instead of undoing each other.
  std::vector<std::pair<Ref<Object>, std::shared_ptr<Vec3>>> turned;
  for (auto& curve : clip->curves) {
    auto target = targetOf(player.object(), curve);
    if (target.what == Target::Nothing)
      Core::informOnce(fmt::format("clip {}: {} has no {}", clip->name, curve.path.empty() ? "its object" : curve.path,
                                   curve.field));
    if (target.what == Target::Rotation) {
      auto known = std::find_if(turned.begin(), turned.end(), [&](auto& t) { return t.first == target.object; });
      if (known == turned.end())
        known = turned.insert(known, {target.object, std::make_shared<Vec3>(target.object->localRotation().degrees())});
      target.degrees = known->second;
    }
    // Added even if it is Nothing, because show pairs targets and curves by their index.
    pose->targets.push_back(std::move(target));
  }
  return pose;
}

// Changes one number and takes the other axes as they are now, so the curves for x and y of one
// object get along. Does nothing if the object is gone.
void write(const Target& target, double value) {
  auto object = target.object.get();
  if (!object) return;
  auto changed = [&](Vec3 all) {
    all.*target.axis = value;
    return all;
  };
  switch (target.what) {
    case Target::Position:  // on a canvas the one that a layout file writes, so that it holds on every screen
      if (object->isLayout() && target.axis != &Vec3::z) {
        auto place = changed(object->anchoredPosition());
        object->setAnchoredPosition({place.x, place.y});
      } else {
        object->setLocalPosition(changed(object->localPosition()));
      }
      break;
    case Target::Scale:
      object->setLocalScale(changed(object->localScale()));
      break;
    case Target::Rotation:
      *target.degrees = changed(*target.degrees);
      object->setLocalRotation(Quat::degrees(*target.degrees));
      break;
    case Target::Active:
      // A curve from 0 to 1 thus switches the object on when its value reaches the middle.
      object->setActive(value >= 0.5);
      break;
    case Target::Member:
      if (!target.component) break;
      // If no such member is found now, the value is dropped.
      if (auto place = target.place ? target.place : placeOf(*target.component, target.member))
        place.kind->setNumber(place.at, value);
      break;
    case Target::Nothing:
      break;
  }
}

}  // namespace

// The pose of a clip is made when it is first shown and then kept, so an object that turns up
// later under a missing path is not looked for again.
void Animation::Player::show(const Animation& player, const Shared<Clip>& clip, double time) {
  auto known = std::find_if(poses.begin(), poses.end(), [&](auto& pose) { return pose->clip == clip; });
  if (known == poses.end()) known = poses.insert(known, poseOf(player, clip));
  auto pose = *known;  // a hook that runs because of it may play another clip
  for (size_t i = 0; i < pose->targets.size(); ++i) write(pose->targets[i], valueAt(clip->curves[i], time));
}

// Notes the calls on the way, in their order.
void Animation::Player::pass(double from, double to) {
  // A stretch leaves out its start and takes in its end: going from 0 to 0.1 and then to 0.2 notes
  // a call at 0.1 once. A call right at the start therefore needs fresh.
  auto note = [&](const Clip::Call& call) {
    bool passed = to >= from ? call.time > from && call.time <= to : call.time < from && call.time >= to;
    if (passed || (fresh && call.time == from)) due.push_back(&call);
  };
  auto& calls = playing->calls;
  if (to >= from)
    std::for_each(calls.begin(), calls.end(), note);
  else
    std::for_each(calls.rbegin(), calls.rend(), note);
  fresh = false;
}

// Goes on by that much of the clip. Gives the time whose pose is to be shown: that of a clip that ended is its end.
double Animation::Player::move(State& state, double seconds) {
  auto& clip = *playing;
  // Each round goes at most to one end of the clip, so a long frame may take several. With length
  // 1 and time 0.9, another 0.3 leaves 0.2 beyond the end: Loop arrives at 0.2, PingPong at 0.8.
  while (seconds != 0) {
    // A negative speed on the way back runs forward again.
    bool forward = (seconds > 0) != back;
    double to = state.time + (back ? -seconds : seconds);
    double end = forward ? clip.length : 0;
    // Hold has no end here: its time runs on past the length, where valueAt keeps giving the last
    // value.
    bool over = clip.wrap != Clip::Hold && (forward ? to >= end : to <= end);
    pass(state.time, over ? end : to);
    if (!over) return state.time = to;
    // A loop of length 0 would use up no time and go round forever, so it ends like Once.
    if (clip.wrap == Clip::Once || clip.length <= 0) {
      state.time = 0;
      // Cleared directly and not by begin, so turn stays the same and frame still sends the calls
      // noted up to the end.
      playing = nullptr;
      return end;
    }
    seconds = std::copysign(to - end, seconds);
    // Loop jumps to the other end, whose calls this round has yet to note; PingPong turns on the
    // spot and has just noted those there.
    fresh = clip.wrap == Clip::Loop;
    back = back != (clip.wrap == Clip::PingPong);
    state.time = clip.wrap == Clip::Loop ? clip.length - end : end;
  }
  return state.time;
}

void Animation::Player::frame(Animation& player) {
  // A copy, because move clears playing when the clip ends, while its last pose and calls are
  // still to come.
  auto clip = playing;
  auto state = of(clip);
  if (!state) return;
  due.clear();
  double time = since == Time::frame() ? state->time : move(*state, Time::delta() * state->speed);
  show(player, clip, time);
  // A handler that plays, stops or destroys has the last word: the later calls of a long frame are dropped.
  Ref<Object> object = player.object();
  // begin raises turn, so even the same clip stopped and played anew is noticed.
  int before = turn;
  for (size_t i = 0; i < due.size() && turn == before && object; ++i)
    Core::guard(player, due[i]->handler, [&] { object->send(due[i]->handler, due[i]->argument); });
}

static At clipsGoOn{At::Clips, 0, [] {
                      for (size_t i = 0; i < players().size(); ++i)  // a call may create more
                        if (auto& player = *players()[i]; player.player->playing && player.active())
                          Core::guard(player, "clip", [&] { player.player->frame(player); });
                    }};

Animation::Animation() : player(std::make_unique<Player>()) {
  player->states.reserve(8);  // handles keep pointers to them
  players().push_back(this);
}

Animation::~Animation() { std::erase(players(), this); }

void Animation::whenEnabled() {
  Super::whenEnabled();
  if (autoPlay && !player->playing) play();
}

void Animation::whenDisabled() {
  stop();
  Super::whenDisabled();
}

// Brings the states in line with clips, which may have changed, and adds clip to them if it is not
// listed. Clips that stay keep their time and speed. To be called before Player::of looks for a
// clip that may be new.
std::vector<Animation::State>& Animation::states() {
  if (clip && std::find(clips.begin(), clips.end(), clip) == clips.end()) clips.push_back(clip);
  auto& states = player->states;
  auto same = [](auto& state, auto& clip) { return state.clip == clip; };
  if (!std::equal(states.begin(), states.end(), clips.begin(), clips.end(), same)) {
    auto before = states;
    states.clear();
    for (auto& clip : clips) {
      auto known = std::find_if(before.begin(), before.end(), [&](auto& state) { return state.clip == clip; });
      states.push_back(known == before.end() ? State{clip} : *known);
    }
  }
  return states;
}

Animation::State* Animation::state(std::string_view clipName) {
  for (auto& state : states())
    if (state.clip && state.clip->name == clipName) return &state;
  return nullptr;
}

// Without a name it plays clip. A clip that is already playing just goes on; rewind starts it
// over. The wanted clip begins at the time in its State, since stop resets only the one that was
// running.
void Animation::play(std::string_view clipName) {
  states();
  auto wanted = clipName.empty() ? player->of(clip) : state(clipName);
  if (!wanted && !clipName.empty())
    Log::write(LogLevel::Error, fmt::format("{}: no clip {}", object()->path(), clipName));
  if (!wanted || !active() || player->playing == wanted->clip) return;
  stop();
  player->begin(wanted->clip);
}

// The objects keep the pose they have; only the time goes back to 0.
void Animation::stop() {
  if (auto running = player->of(player->playing)) running->time = 0;
  player->begin(nullptr);
}

// A running clip goes on from its start and sends its calls at time 0 again; with nothing playing,
// only the times change.
void Animation::rewind() {
  for (auto& state : states()) state.time = 0;
  player->begin(player->playing);
}

// Shows the pose at the present time without moving on or sending calls; with nothing playing,
// that of clip.
void Animation::sample() {
  states();
  auto state = player->of(player->playing ? player->playing : clip);
  if (state) player->show(*this, state->clip, state->time);
}

// A clip without length does not count as playing, though frame still shows its pose.
bool Animation::isPlaying() const { return player->playing && player->playing->length > 0 && active(); }

COMPONENT(Animation)

// --- Tweens

double ease(Ease ease, double t) {
  constexpr double overshoot = 1.70158;  // by a tenth of the way
  double left = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::In:
      return t * t * t;
    case Ease::Out:
      return 1 - left * left * left;
    case Ease::InOut:
      // Two mirrored halves that meet at 0.5: 0.25 gives 0.0625 and 0.75 gives 0.9375.
      return t < 0.5 ? 4 * t * t * t : 1 - 4 * left * left * left;
    case Ease::InQuad:
      return t * t;
    case Ease::OutQuad:
      return 1 - left * left;
    case Ease::InSine:
      return 1 - std::cos(t * std::numbers::pi / 2);
    case Ease::OutSine:
      return std::sin(t * std::numbers::pi / 2);
    case Ease::InExpo:
      // At 0 the formula would give 2 to the power of -10, about 0.001; the test makes the start
      // exact.
      return t <= 0 ? 0 : std::pow(2, 10 * (t - 1));
    case Ease::OutBack:
      // Peaks at about 1.1 near t = 0.58 and comes back to 1, so a step has to cope with values
      // above 1.
      return 1 - left * left * ((overshoot + 1) * left - overshoot);
  }
  return t;
}

Task tween(double duration, Ease easing, std::function<void(double)> step) {
  // With a duration of 0 or less the loop is skipped, and step runs just once, with 1.
  for (double start = Time::unscaledNow(), passed = 0; passed < duration; passed = Time::unscaledNow() - start) {
    step(ease(easing, passed / duration));
    co_await nextFrame();
  }
  // Frames seldom meet the duration exactly, so the end value is given here.
  step(1);
}

}  // namespace engine
