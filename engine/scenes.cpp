#include "engine/core.h"
#include "engine/layout_files.h"

namespace engine::Scenes {

namespace {

struct Loading final : SceneLoad {
  bool ended = false;
  bool done() const override { return ended; }
  double progress() const override { return ended ? 1 : 0; }
};

Ref<Object> open(const std::string& name, bool additive) {
  if (!additive) Core::destroyScenes();
  auto root = makeTree("scenes", name, "scenes/" + name, {}, name);
  if (!root) Log::write(LogLevel::Error, fmt::format("there is no scene {}", name));
  return root;
}

}  // namespace

std::shared_ptr<SceneLoad> load(std::string_view name, bool additive) {
  auto load = std::make_shared<Loading>();
  App::runOnMain([load, name = std::string(name), additive] {
    Core::guard("load of scene " + name, [&] { load->root = open(name, additive); });
    load->ended = true;  // also when it failed: somebody waits
  });
  return load;
}

void loadNow(std::string_view name, bool additive) { open(std::string(name), additive); }

}  // namespace engine::Scenes
