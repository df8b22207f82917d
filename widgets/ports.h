#pragma once
#include "foundation/types.h"

struct DownloadPath;  // a file that is downloaded when it is needed

// A texture on its way.
struct TextureLoad {
  virtual ~TextureLoad() = default;
  virtual void Cancel() = 0;
  virtual bool IsFinished() const = 0;
};

// What this folder asks of the downloads, which fill it in when the program starts. Unset, there are none: every load
// fails at once, and the picture that came with the game shows.
namespace WidgetPorts {

inline Delegate<bool(const DownloadPath&)> IsDownload;                 // it has an address and a local file
inline Delegate<Shared<Texture>(const DownloadPath&)> BuiltInTexture;  // that came with the game; null: none

// `done` gets the texture, or null when it failed; on the main thread, perhaps before the call returns.
using TextureLoaded = std::function<void(Shared<Texture>)>;
inline Delegate<Shared<TextureLoad>(const DownloadPath&, TextureLoaded done)> LoadTexture = [](const DownloadPath&,
                                                                                               TextureLoaded done) {
  done(nullptr);
  return Shared<TextureLoad>();
};

// What stands on a desk, for the input camera. The engine knows the left mouse button alone, and no controller.
inline Delegate<bool(int button)> MouseHeld = [](int button) { return button == 0 && Input::pointerHeld(); };
inline Delegate<double(const std::string& axis)> ControllerAxis;  // -1..1

}  // namespace WidgetPorts
