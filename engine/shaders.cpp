#include "engine/shaders.h"

#include "engine/kinds.h"

namespace engine {

namespace {

constexpr std::string_view listFile = "shaders/names.txt";

Shader readShader(std::string_view words) {
  static const std::map<std::string_view, Blend> blends{
      {"opaque", Blend::Opaque},
      {"alpha",  Blend::Alpha },
      {"glow",   Blend::Glow  },
      {"add",    Blend::Add   },
      {"depth",  Blend::Depth }
  };
  Shader shader;
  bool first = true;
  while (!words.empty()) {
    auto end = std::min(words.find(' '), words.size());
    auto word = words.substr(0, end);
    words.remove_prefix(std::min(end + 1, words.size()));
    if (word.empty()) continue;
    if (std::exchange(first, false)) {
      auto blend = blends.find(word);
      if (blend == blends.end()) throw std::invalid_argument(fmt::format("\"{}\" is no way to blend", word));
      shader.blend = blend->second;
    } else if (word[0] >= '0' && word[0] <= '9') {
      shader.queue = int(kinds::parseInt(word, 0, 10000));
    } else {
      shader.switches += fmt::format("#define {}\n", word);
    }
  }
  if (first) throw std::invalid_argument("says nothing about the shader");
  return shader;
}

std::map<std::string, Shader, std::less<>> readAll() {
  std::map<std::string, Shader, std::less<>> all;
  auto text = Resources::text(listFile);
  if (!text) Log::write(LogLevel::Error, fmt::format("resources/{} is missing: no material can be drawn", listFile));
  std::string_view rest = text ? *text : std::string_view{};
  for (int number = 1; !rest.empty(); ++number) {
    auto line = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (line.empty() || line[0] == '#') continue;
    try {
      auto colon = line.find(':');
      if (colon == line.npos) throw std::invalid_argument("has no colon after the name");
      auto name = line.substr(0, line.find_last_not_of(' ', colon - 1) + 1);
      all.insert_or_assign(std::string(name), readShader(line.substr(colon + 1)));
    } catch (const std::exception& e) {
      Log::write(LogLevel::Error, fmt::format("resources/{}:{}: {}", listFile, number, e.what()));
    }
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
