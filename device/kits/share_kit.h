#pragma once
#include "engine/render.h"

// How sharing a picture ended.
struct ShareResult {
  struct Error {
    int32_t code = -1;
    std::string message;
  };
  std::optional<Error> error;  // none: it was shared
};

// The device's share sheet, the apps of social networks, and the gallery. Main thread.
class IShareKit {
 public:
  enum class Target : int32_t { Sheet, Facebook, Twitter, Instagram, Gallery };
  using Callback = std::function<void(ShareResult)>;
  virtual ~IShareKit() = default;

  // Takes what it needs of the picture before it returns.
  virtual void Share(Target, const Shared<Texture>&, const std::string& text, Callback) = 0;
};

IShareKit& ShareKit();
