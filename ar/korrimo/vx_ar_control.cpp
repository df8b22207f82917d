#include "ar/korrimo/vx_ar_control.h"

#include "ar/korrimo/sound_manager.h"
#include "content/bundles.h"
#include "foundation/log.h"

namespace korrimo {

COMPONENT(VXARControl)

static Ref<VXARControl> current;

Ref<VXARControl> VXARControl::Instance() { return current; }

std::string_view VXARControl::NameOf(ContentsType type) {
  constexpr std::string_view names[] = {"Video", "Minigame", "VideoCall"};
  return size_t(type) < std::size(names) ? names[size_t(type)] : "";
}

const JsonFields& VXARControl::Data::Fields() {
  static const JsonFields list = jsonFields<Data>({
      {"Code",        &Data::Code       },
      {"GroupCode",   &Data::GroupCode  },
      {"MemberCode",  &Data::MemberCode },
      {"ContentType", &Data::ContentType},
      {"ARImagePath", &Data::ARImagePath},
      {"ARVideoPath", &Data::ARVideoPath},
      {"Context",     &Data::Context    }
  });
  return list;
}

void VXARControl::whenCreated() {
  Super::whenCreated();
  current = this;
  try {
    Load();
  } catch (const std::exception& error) {
    DebugX::LogWarning("KORRIMO/Data/ardata: {0}", error);
  }
}

void VXARControl::Load() {
  datas_.clear();
  auto text = AssetLoader::LoadText("KORRIMO/Data/ardata", AssetLoader::Resource_Type::Json);
  if (!text) return;
  datas_ = fromText<std::vector<Data>>(*text);
  MemberCodeSetting(datas_);
  for (auto& data : datas_) {
    auto name = std::string(NameOf(data.ContentType));
    if (std::ranges::count(contentType_, name) == 0) contentType_.push_back(name);
    auto picture = AssetLoader::LoadTexture("KORRIMO/TrackingImages/" + data.ARImagePath);
    if (picture && std::ranges::count(pictures_, data.ARImagePath, &Picture::name) == 0)
      pictures_.push_back({data.ARImagePath, picture});
    else
      DebugX::Log("{0} || {1}", picture ? "its picture belongs to another row" : "its picture is missing", data.Code);
  }
}

void VXARControl::MemberCodeSetting(std::vector<Data>& rows) {
  constexpr std::string_view tokens[] = {"membera", "memberb", "memberc", "memberd", "membere", "memberf", "memberg"};
  for (auto& row : rows) {
    if (row.MemberCode != 0) continue;
    auto token =
        std::ranges::find_if(tokens, [&](auto each) { return row.ARImagePath.find(each) != std::string::npos; });
    row.MemberCode = token == std::end(tokens) ? -1 : int32_t(token - tokens) + 1;
  }
}

const VXARControl::Data* VXARControl::GetData(int32_t code) const {
  auto found = std::ranges::find(datas_, code, &Data::Code);
  if (found != datas_.end()) return &*found;
  DebugX::Log("해당하는 데이터가 없습니다. code : {0}", code);
  return nullptr;
}

const VXARControl::Data* VXARControl::GetDataForImage(std::string_view imageName) const {
  auto found = std::ranges::find(datas_, imageName, &Data::ARImagePath);
  return found == datas_.end() ? nullptr : &*found;
}

const std::vector<std::string>* VXARControl::GetContext(int32_t code) const {
  auto data = GetData(code);
  return data ? &data->Context : nullptr;
}

std::string VXARControl::GetVideoPath(int32_t code) const {
  auto data = GetData(code);
  if (!data || data->ARVideoPath.empty()) return "";
  return (Paths::shipped() / "TrackingVideos" / (data->ARVideoPath + ".mp4")).string();
}

int32_t VXARControl::GetMemberCount() const {
  int32_t most = 0;
  for (auto& data : datas_) most = std::max(most, data.MemberCode);
  return most;
}

void VXARControl::OnCloseBtn() {
  SoundManager::Instance()->StopSound();
  current = nullptr;
}

void VXARControl::whenDestroyed() {
  if (current == this) current = nullptr;
  Super::whenDestroyed();
}

}  // namespace korrimo
