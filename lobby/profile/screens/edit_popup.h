#pragma once
#include "app/players/profile.h"
#include "app/popups/popup.h"

// "Custom/Popup_Info_Edit": what the player can change of the own profile.
class EditPopup : public Popup {
 public:
  enum class EVENT : int32_t { NicknameEdit, ProfileEdit, StatusEdit, ColorEdit, BGEdit, CardAndThemeEdit };

  struct Params : PopupParams {
    std::string nickname, nicknameTitle, profileTitle;
    Shared<DownloadPath> profilePath;
    std::string statusEditTitle, colorEditTitle, bgEditTitle, cardAndThemeEditTitle;
  };

  void RefreshNickname(const std::string&);
  void RefreshProfile(const Shared<DownloadPath>&);

  void OnBuild() override;
  void OnNicknameClick() { DoEvent(EVENT::NicknameEdit); }
  void OnProfileClick() { DoEvent(EVENT::ProfileEdit); }
  void OnStatusEdit() { DoEvent(EVENT::StatusEdit); }
  void OnColorEdit() { DoEvent(EVENT::ColorEdit); }
  void OnBGEdit() { DoEvent(EVENT::BGEdit); }
  void OnCardAndThemeEdit() { DoEvent(EVENT::CardAndThemeEdit); }

  Ref<Label> textNickname, textNickTitle, textProfileTitle;
  Ref<Label> statusEditTitle, colorEditTitle, bgEditTitle, cardAndThemeEditTitle;
  Ref<Profile> profile;
  FIELDS(EditPopup, Popup, textNickname, textNickTitle, textProfileTitle, statusEditTitle, colorEditTitle, bgEditTitle,
         cardAndThemeEditTitle, profile, OnNicknameClick, OnProfileClick, OnStatusEdit, OnColorEdit, OnBGEdit,
         OnCardAndThemeEdit)
};
