#pragma once
#include "foundation/plain_port.h"
#include "foundation/types.h"

struct TexturePath;  // a picture to download, one at hand, or both

// A texture on its way.
struct TextureLoad {
  virtual ~TextureLoad() = default;
  virtual void Cancel() = 0;
  virtual bool IsFinished() const = 0;
};

// What this folder asks of the downloads, which fill it in when the program starts. Unset, there are none: every load
// fails at once (ports.cpp), and the picture that came with the game shows.
namespace WidgetPorts {

inline PlainPort<bool(const TexturePath&)> IsDownload;                 // it has an address and a local file
inline PlainPort<Shared<Texture>(const TexturePath&)> BuiltInTexture;  // that came with the game; null: none

// `done` gets the texture, or null when it failed; on the main thread, perhaps before the call returns.
using TextureLoaded = std::function<void(Shared<Texture>)>;
inline PlainPort<Shared<TextureLoad>(const TexturePath&, TextureLoaded done)> LoadTexture;

// What stands on a desk, for the input camera. The engine knows the left mouse button alone, and no controller.
inline PlainPort<bool(int button)> MouseHeld;
inline PlainPort<double(const std::string& axis)> ControllerAxis;  // -1..1

}  // namespace WidgetPorts
