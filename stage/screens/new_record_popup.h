#pragma once
#include "app/players/league_class_view.h"
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/popups/popup.h"
#include "content/types.h"
#include "ui/animation_clips.h"

// "Custom/Popup_New_Record": the player's best score of a song. It can be closed when it has opened.
class NewRecordPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname;
    int32_t trophyIndex = 0;  // the player's class in the weekly league
    std::string className;
    Shared<DownloadPath> albumPath;
    std::string musicName, score;
    bool isWorldRecord = false;
  };

  void OnRefresh() override;
  void whenDestroyed() override;

  Ref<Object> iconLight;  // of world records
  Ref<AnimationClips> anim;
  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<LeagueClassView> leagueClass;
  Ref<RawImage> album;
  Ref<Label> musicName, score;
  FIELDS(NewRecordPopup, Popup, iconLight, anim, profile, nickname, leagueClass, album, musicName, score)

 private:
  Task LockUntilOpened();
};
