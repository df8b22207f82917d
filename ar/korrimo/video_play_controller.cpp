#include "ar/korrimo/video_play_controller.h"

#include "ar/film_surface.h"
#include "ar/korrimo/ar_prefab_control.h"
#include "content/bundles.h"
#include "content/extra_resources.h"
#include "foundation/format.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(VideoPlayController)
COMPONENT(ARTouchManager)

namespace {

constexpr int32_t writings = 10;  // of each member
constexpr double delayTime = 1;   // between two touches

}  // namespace

void VideoPlayController::whenCreated() {
  Super::whenCreated();
  auto contents = ARPrefabControl::Instance();
  m_memberNum_ = contents ? contents->CurrentMemberCode() : -1;
  auto& codes = ExtraResourceCodes::KORRIMO_AR_VIDEO;
  if (m_memberNum_ < 0 || m_memberNum_ >= std::ssize(codes)) return;
  cardBackTF->sprite = SpriteOf(AssetLoader::LoadTexture(Text::Format("KORRIMO/Calls/{0}", m_memberNum_ + 1)), 1);
  if (auto film = ExtraResourceControl::FindPath(codes[size_t(m_memberNum_)]))
    videoEventController->open(film->FilePath(), false);
}

void VideoPlayController::whenEnabled() {
  Super::whenEnabled();
  videoEventController->loop = true;
  startTask(Init());
}

Task VideoPlayController::Init() {
  videoEventController->muted = false;  // it is, when the card was lost while its writing was shown
  BackOn(true);
  FrameOn(true);
  for (auto& effect : m_fxRoot->children()) effect->setActive(false);
  co_await until([this] { return videoEventController->texture != nullptr; });
  videoEventController->play();
  BackOn(false);
}

Ref<Object> VideoPlayController::Effect() const {
  auto& effects = m_fxRoot->children();
  return m_memberNum_ >= 0 && m_memberNum_ < std::ssize(effects) ? effects[size_t(m_memberNum_)] : nullptr;
}

void VideoPlayController::SelectMember(int32_t memberNum, int32_t randomNum) {
  auto name = Text::Format("KORRIMO/Writing/{0}_{1}", memberNum + 1, randomNum + 1);
  handWriteTF->sprite = SpriteOf(AssetLoader::LoadTexture(name), 0.2);
}

void VideoPlayController::VideoEvent(Vec3 touchPos) {
  videoEventController->muted = !m_switch_;
  if (m_switch_) {
    FrameOn(true);
    videoEventController->play();
  } else {
    videoEventController->pause();
    handWriteTF->object()->setPosition(touchPos);
    SelectMember(m_memberNum_, SystemExtension::RandomRange(0, writings));
    FrameOn(false);
    m_handWriteAni->play("writing");
  }
  if (auto effect = Effect()) effect->setActive(!m_switch_);
  m_switch_ = !m_switch_;
}

void ARTouchManager::eachFrame() {
  Super::eachFrame();
  touchTime_ += Time::delta();
  TochEvent();
}

void ARTouchManager::TochEvent() {
  auto& touches = Input::touches();
  if (touchTime_ < delayTime || touches.empty() || touches.front().phase != TouchPhase::Began) return;
  if (Pointers::under(touches.front().position)) return;  // a popup or a button lies over the card
  auto hit = raycast(*arCamera, touches.front().position);
  if (!hit || hit->object->name.find("Plane") == std::string::npos) return;
  auto card = hit->object->get<VideoPlayController>();
  if (!card) return;
  SelectedObj = hit->object;
  card->VideoEvent(hit->point);
  touchTime_ = 0;
}

}  // namespace korrimo
