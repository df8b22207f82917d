#pragma once
#include "content/types.h"
#include "foundation/task_manager.h"
#include "net/enums.h"
#include "ui/view.h"

// What is added to the names of special players: a sign, and something that glitters.
class SpecialUser : public View, public IWaitable {
 public:
  void UpdateIcon(const Shared<DownloadPath>&, int16_t effectCode);  // the effects count from 1
  bool IsDone() const override;                                      // false while the sign is on its way

  Shared<Texture> defaultIcon;
  Ref<RawImage> iconImage;
  std::vector<Ref<Object>> fxList;
  FIELDS(SpecialUser, View, defaultIcon, iconImage, fxList)

 private:
  std::string curIconPath_;
};

// A player's name.
class NickName : public View {
 public:
  struct Params {
    std::string nickName;
    SPECIAL_USER_TYPE specialUserType = SPECIAL_USER_TYPE::NORMAL;
    std::string nickNameColor = "";  // RRGGBB
    Shared<DownloadPath> iconPath = nullptr;
    int16_t effectCode = 0;
  };

  // `checkFontSize`: the name of a special player shrinks until it fits into `width`.
  void SetNickName(const Params&, bool checkFontSize = false, float width = 0);

  struct NickNameInfo {
    Ref<Object> normal, special;       // one of them is shown
    std::vector<Ref<Label>> nickname;  // the second one is that of `special`
    Ref<SpecialUser> specialUser;
    GROUP_FIELDS(NickNameInfo, normal, special, nickname, specialUser)
  } info;
  FIELDS(NickName, View, info)

 private:
  Task CheckFontSize(float width);

  std::optional<float> usualFontSize_;  // before it first shrank
  std::optional<TaskHandle> fitting_;
};
