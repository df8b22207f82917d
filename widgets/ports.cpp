/*
 * Gives two ports a fallback during static initialisation; the one for loading calls `done` with
 * null before it returns.
 */
#include "widgets/ports.h"

static const bool haveAnswers = [] {
  WidgetPorts::LoadTexture.Otherwise([](const TexturePath&, const WidgetPorts::TextureLoaded& done) {
    done(nullptr);
    return Shared<TextureLoad>();
  });
  WidgetPorts::MouseHeld.Otherwise([](int button) { return button == 0 && Input::pointerHeld(); });
  return true;
}();
