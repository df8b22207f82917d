#include "wallet/profile_control.h"

#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "net/time_control.h"

namespace {

constexpr int32_t noLongerOffered = 9999;  // a group code

struct State {
  bool isOpened = false;
  Shared<ProfileControl::Data> first;
  std::vector<Shared<ProfileControl::Data>> list;
  std::map<int32_t, Shared<ProfileControl::Data>> map;
} state;
std::map<int32_t, int32_t> firstOfGroup;  // stays as it is while the control is closed

const ContentControl control{"ProfileControl", &ProfileControl::Open, &ProfileControl::Close};
const ConfiguredSetting replacement{"ProfileControl.FixedReplaceProfileCode", &ProfileControl::FixedReplaceProfileCode};

const bool isFilled = [] {
  Ports::ProfileControl_Find = [](int32_t code) {
    auto profile = ProfileControl::Find(code);
    return profile ? profile->ProfileImagePath() : nullptr;
  };
  Ports::ProfileControl_Name = [](int32_t code) {
    auto profile = ProfileControl::Find(code);
    return profile ? profile->Name() : "";
  };
  return true;
}();

bool IsHidden(const Shared<ArtistControl::Data>& artist) {
  auto type = artist ? Storage<int16_t, ArtistTypeData>::Find(artist->model->artistType.value_or(1)) : nullptr;
  return type && type->viewType == ArtistViewType::UNEXPOSE;
}

}  // namespace

ProfileControl::Data::Data(Shared<ProfileData> row)
    : model(std::move(row)),
      artistData(ArtistControl::Find(ArtistCode())),
      Index(model->index + (artistData ? 100 * artistData->Index() : 0)),
      path_(AssetPathControl::ToImagePath(model->profileImage, AssetPathControl::PATH_FOLDER_IMAGE_PROFILE,
                                          std::to_string(Code()))) {}

std::string ProfileControl::Data::Name() const { return LocaleControl::GetString(model->name.value_or(-1)); }

bool ProfileControl::Data::WithinPeriod() const {
  if (EndAt() == 0) return true;
  auto now = TimeControl::CurrentTime();
  return now > TimeControl::UnixMsToDateTime(StartAt()) && now < TimeControl::UnixMsToDateTime(EndAt());
}

void ProfileControl::Open() {
  Close();
  state.isOpened = true;
  firstOfGroup.clear();
  for (auto row : Storage<int32_t, ProfileData>::Values()) {
    auto profile = std::make_shared<Data>(row);
    AssetControl::AddDownloadPath(profile->ProfileImagePath());
    if (!state.first && profile->GroupCode() != noLongerOffered && !IsHidden(profile->artistData))
      state.first = profile;
    state.map.emplace(profile->Code(), profile);
    state.list.push_back(profile);
    firstOfGroup.try_emplace(profile->GroupCode(), profile->Code());
  }
}
void ProfileControl::Close() { state = {}; }
bool ProfileControl::IsOpened() { return state.isOpened; }

Shared<ProfileControl::Data> ProfileControl::Find(int32_t code) {
  auto found = state.map.find(code);
  if (found == state.map.end()) return nullptr;
  if (!IsHidden(found->second->artistData)) return found->second;
  auto replaced = state.map.find(FixedReplaceProfileCode);
  return replaced == state.map.end() ? found->second : replaced->second;
}
Shared<ProfileControl::Data> ProfileControl::FirstData() { return state.first; }
const std::vector<Shared<ProfileControl::Data>>& ProfileControl::Map() { return state.list; }
const std::map<int32_t, int32_t>& ProfileControl::groupMap() { return firstOfGroup; }
