#pragma once
#include "app/players/nick_name.h"
#include "data/records/account.h"

// How the names of special players look. Open with the master tables.
class SpecialUserControl {
 public:
  struct Data {
    Shared<SpecialUserData> model;

    const std::string& NicknameColor() const { return model->nicknameColor; }
    Shared<DownloadPath> ImageURL() const;  // null: there is none
    int16_t EffectCode() const { return model->effectCode; }
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t type);  // null: unknown

  static NickName::Params GetNickNameParam();  // of the player who is signed in
  static NickName::Params GetNickNameParam(const std::string& nickName, int16_t type);
};
