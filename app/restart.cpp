#include "app/restart.h"

#include "app/scenes/scene_control.h"
#include "app/startup.h"
#include "app/system_control.h"

COMPONENT(Restart)

static bool isRestarting = false;
static int32_t completed = 0;

bool Restart::IsRestarting() { return isRestarting; }
int32_t Restart::Generation() { return completed; }

void Restart::Open() {
  if (std::exchange(isRestarting, true)) return;
  EngineExtension::LoadScene("Restart");
}

void Restart::Complete() {
  isRestarting = false;
  ++completed;
}
void Restart::Abandon() { isRestarting = false; }

void Restart::whenCreated() {
  Super::whenCreated();
  object()->keepAcrossScenes();
  if (auto startup = Startup::Instance()) MainObj = startup->object();
}

void Restart::whenFirstFrame() {
  Super::whenFirstFrame();
  SystemControl::Close();
  if (MainObj) MainObj->destroyNow();  // what its tasks began to load in the rest of this frame would never come
}

void Restart::eachFrame() {
  Super::eachFrame();
  int32_t frame = FrameCount++;
  if (frame == 9) EngineExtension::LoadScene(SceneControl::SceneName(SCENE_TYPE::None));
  if (frame == 9 || frame == 19 || frame == 29) Resources::unloadUnused();
  if (frame != 29) return;
  object()->destroy();
  Complete();
}

void Restart::whenQuit() {
  Abandon();
  Super::whenQuit();
}
