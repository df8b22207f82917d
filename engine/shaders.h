#pragma once
#include "engine/std.h"

// The shaders that materials can name. Their list is resources/shaders/names.txt.
namespace engine {

// How a shader's colour meets what is there already.
enum class Blend {
  Opaque,
  Alpha,  // lies over it as far as its alpha says
  Glow,   // is added, times its alpha
  Add,    // is added; alpha means nothing
  Drawn,  // lies over it; its colours are multiplied by their alpha already, as in a camera's picture
  Depth,  // only hides what is drawn later and stands farther away
};

struct Shader {
  Blend blend = Blend::Alpha;
  int queue = 3000;
  std::string switches;  // "#define" lines for picture.glsl
};

const Shader* findShader(std::string_view name);  // null when there is none of that name
Blend blendOf(std::string_view shader);           // Alpha for an unknown one

}  // namespace engine
