#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "ui/list/recycling_list.h"

// A place in the season's ranking. The first one is higher and has parts of its own.
class MusicBattleRankingItemView : public ListCell {
 public:
  struct Params {
    Shared<DownloadPath> profilePath = nullptr;
    bool isPlayer = false;  // somebody holds the place
    NickName::Params nickname{};
    int64_t rank = 0;
    std::string win{}, draw{}, lose{}, time{};
    bool isFirst = false;
    bool isSelect = false;   // the player's own
    bool isPromote = false;  // he has just risen to it
    std::string none{};
  };

  struct Look {
    Ref<Object> root;
    Ref<Profile> profile;
    Ref<NickName> nickname;
    Ref<Label> win, draw, lose, time, rankText, noneText;
    Ref<Image> rankImage;
    Ref<Label> medal;  // its number
    GROUP_FIELDS(Look, root, profile, nickname, win, draw, lose, time, rankText, noneText, rankImage, medal)
  };
  Look base, first;
  Ref<Object> select, promote;
  std::vector<Shared<Sprite>> rankSprites;  // medals of the first three

  void Refresh(const Params&);
  FIELDS(MusicBattleRankingItemView, ListCell, base, first, select, promote, rankSprites)
};
