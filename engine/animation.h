#pragma once
#include "engine/controls.h"

// Clips and tweens.
namespace engine {

// resources/clips/NAME.clip
struct Clip : Asset {
  enum Wrap : int { Once, Loop, PingPong, Hold };
  struct Key {
    double time, value;
    enum Way { Smooth, Even, Step } way = Smooth;  // to the next one; Even: always as fast, for what turns in a loop
  };
  struct Curve {
    std::string path, field;  // "Base/Box" and "Image.color.a", "position.y", "scale.x", "rotation.z" or "active"
    std::vector<Key> keys;
  };
  struct Call {  // sent to the player's object
    double time;
    std::string handler;
    Value argument;
  };
  Wrap wrap = Once;
  double length = 0;
  std::vector<Curve> curves;
  std::vector<Call> calls;
};

// Plays clips; a state or trigger is the clip of that name.
class Animation : public Component {
 public:
  struct State {
    Shared<Clip> clip;
    double time = 0, speed = 1;
    double normalized() const {  // above 1: over, as is a clip without length
      return clip && clip->length > 0 ? time / clip->length : 2;
    }
  };
  std::vector<Shared<Clip>> clips;
  Shared<Clip> clip;  // the current one, from the start if a layout has no other; writing it plays nothing
  bool autoPlay = true;

  void play(std::string_view clipName = {});  // without a name: the current clip; doesn't restart a running one
  void stop();
  void rewind();
  void sample();  // shows the pose of the current time
  bool isPlaying() const;
  std::vector<State>& states();             // in the order of `clips`
  State* state(std::string_view clipName);  // null when absent

  Animation();
  ~Animation() override;
  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(Animation, Component, clips, clip, autoPlay, play, stop)

  struct Player;  // what is playing, and the places that it writes
  std::unique_ptr<Player> player;
};

// In, Out and InOut are cubic.
enum class Ease { Linear, In, Out, InOut, InQuad, OutQuad, InSine, OutSine, InExpo, OutBack };
double ease(Ease, double t);
// `step` gets 0..1 once a frame, 1 last; unscaled time; at once for 0.
Task tween(double duration, Ease, std::function<void(double)> step);

}  // namespace engine
