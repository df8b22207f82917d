#include "engine/shaders.h"

#include "engine/kinds.h"
#include "engine/written.h"

namespace engine {

namespace {

constexpr std::string_view listFile = "shaders/names.txt";

Blend blendNamed(std::string_view word) {
  static const std::map<std::string_view, Blend> blends{
      {"opaque", Blend::Opaque},
      {"alpha",  Blend::Alpha },
      {"glow",   Blend::Glow  },
      {"add",    Blend::Add   },
      {"drawn",  Blend::Drawn },
      {"depth",  Blend::Depth }
  };
  auto found = blends.find(word);
  if (found == blends.end()) throw std::invalid_argument(fmt::format("{} is no way to blend", word));
  return found->second;
}

std::map<std::string, Shader, std::less<>> readAll() {
  std::map<std::string, Shader, std::less<>> all;
  try {
    auto text = Resources::text(listFile);
    if (!text) throw std::runtime_error(fmt::format("{} is missing", listFile));
    written::eachRow(listFile, *text, [&](auto& words) {
      if (words.size() < 3) throw std::invalid_argument("a shader has a name, a way to blend and a queue");
      Shader shader{blendNamed(words[1]), int(kinds::parseInt(words[2], 0, 10'000)), {}};
      for (auto name : std::span(words).subspan(3)) shader.switches += fmt::format("#define {}\n", name);
      all.insert_or_assign(written::plain(words[0]), std::move(shader));
    });
  } catch (const std::exception& e) {
    Log::write(LogLevel::Error, fmt::format("Not all materials can be drawn: {}", e.what()));
  }
  return all;
}

}  // namespace

const Shader* findShader(std::string_view name) {
  static const auto all = readAll();
  auto found = all.find(name);
  return found == all.end() ? nullptr : &found->second;
}

Blend blendOf(std::string_view name) {
  auto shader = findShader(name);
  return shader ? shader->blend : Blend::Alpha;
}

}  // namespace engine
