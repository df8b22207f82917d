#pragma once
#include "app/players/league_class_view.h"
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "carddata/widgets/card_view.h"

// The card that says who a player is, and what the player likes to show. The layout is the fragment "lobby/info_basic".
class InfoBasicView : public View {
 public:
  enum class EVENT : int32_t { Edit };

  struct Params {
    Shared<DownloadPath> profilePath;  // null: nobody's face
    int16_t specialUserCode = 0;
    std::string nickname;
    bool isEditVisible = false;

    bool isLeagueVisible = false;
    int32_t trophyIndex = 0;  // the class of the weekly league; -1: none
    bool useTrophyLight = false;
    std::string className;
    bool isArena = false;
    std::string arenaEnterText;

    // What isn't there has its title or its `Default` in its place.
    std::string statusTitle, statusDefault, statusDesc;
    std::string mainCardTitle, mainCardDefault, mainCardThemeName, mainCardArtistName;
    std::optional<CardSmallViewParams> mainCardParams;
    std::string mainBgTitle, mainBgDefault;
    Shared<DownloadPath> mainBgImg;
    std::string mainThemeTitle, mainThemeDefault;
    std::vector<CardSmallViewParams> mainThemeCardList;  // one for each member

    Color topInfoColor, bottomInfoColor;
  };

  Shared<Params> GetParam();  // its record with nothing in it, to be filled for the next Refresh
  using View::Refresh;
  void Refresh(const Shared<Params>&);  // null: nothing changes

  bool EditVisible() const;
  void SetEditVisible(bool);
  void RefreshTopColor(Color);  // while the player chooses one
  void RefreshBottomColor(Color);
  void OnEdit() { DoEvent(EVENT::Edit); }

  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Label> objectId;
  Ref<LeagueClassView> leagueClass;
  Ref<Object> btnEdit;
  Ref<Label> statusTitle, statusDefault, statusDesc;
  Ref<Label> mainCardTitle, mainCardDefault, mainCardThemeName, mainCardArtistName;
  Ref<CardSmallView> mainCard;
  Ref<Label> mainBgTitle, mainBgDefault;
  Ref<RawImage> mainBgImg;
  Shared<Texture> mainBgTexture;  // of a background that can't be had
  Ref<Label> mainThemeTitle, mainThemeDefault;
  std::vector<Ref<CardSmallView>> mainThemeCardListTop, mainThemeCardListBottom;
  Ref<Object> mainThemeBottom;  // the row of the latter
  Ref<Graphic> topInfoBg, bottomInfoBg;
  FIELDS(InfoBasicView, View, profile, nickname, objectId, leagueClass, btnEdit, statusTitle, statusDefault, statusDesc,
         mainCardTitle, mainCardDefault, mainCardThemeName, mainCardArtistName, mainCard, mainBgTitle, mainBgDefault,
         mainBgImg, mainBgTexture, mainThemeTitle, mainThemeDefault, mainThemeCardListTop, mainThemeCardListBottom,
         mainThemeBottom, topInfoBg, bottomInfoBg, OnEdit)

 private:
  Shared<Params> param_;

  void ShowPlayer(const Params&);
  void ShowLeague(const Params&);
  void ShowCard(const Params&);
  void ShowTheme(const Params&);
};
