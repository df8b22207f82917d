#include "wallet/special_user_control.h"

#include "app/ports/lobby.h"
#include "content/extra_resources.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "wallet/user_control.h"

namespace {

struct State {
  bool isOpened = false;
  std::map<int16_t, Shared<SpecialUserControl::Data>> map;
} state;

const ContentControl control{"SpecialUserControl", &SpecialUserControl::Open, &SpecialUserControl::Close};
const bool isFilled = [] {
  return Ports::SpecialUserControl_GetNickNameParam = [] { return SpecialUserControl::GetNickNameParam(); }, true;
}();

}  // namespace

Shared<DownloadPath> SpecialUserControl::Data::ImageURL() const {
  if (auto path = ExtraResourceControl::FindPath(model->imageCode)) return path;
  DebugX::LogError("SpecialUser ImageCode Check > {0}", model->imageCode);
  return nullptr;
}

void SpecialUserControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, SpecialUserData>::Values())
    state.map.emplace(row->code, std::make_shared<Data>(row));
}
void SpecialUserControl::Close() { state = {}; }
bool SpecialUserControl::IsOpened() { return state.isOpened; }

Shared<SpecialUserControl::Data> SpecialUserControl::Find(int16_t type) {
  auto found = state.map.find(type);
  return found == state.map.end() ? nullptr : found->second;
}

NickName::Params SpecialUserControl::GetNickNameParam() {
  return GetNickNameParam(UserControl::Nickname(), int16_t(UserControl::MySpecialUserType()));
}

NickName::Params SpecialUserControl::GetNickNameParam(const std::string& nickName, int16_t type) {
  NickName::Params params{.nickName = nickName, .specialUserType = SPECIAL_USER_TYPE(type)};
  if (type == 0) return params;
  auto special = Find(type);
  if (!special) {
    DebugX::LogError("assetData 데이터가 없습니다. 확인해주세요.");
    return params;
  }
  params.effectCode = special->EffectCode();
  params.iconPath = special->ImageURL();
  params.nickNameColor = special->NicknameColor();
  return params;
}
