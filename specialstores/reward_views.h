#pragma once
#include "content/types.h"
#include "ui/view.h"

// What the reward popup shows of this folder's goods.

// The packs of a bundle, one a line.
class ArtistPackPackageRewardView : public View {
 public:
  void SetData(bool voiceOn, bool signOn, int32_t count, std::function<std::string(int32_t index)> getPackName);

  Ref<Label> packName;
  FIELDS(ArtistPackPackageRewardView, View, packName)
};

// A background of the lobby, as an offer shows it.
class MyLobbyBgStroreItem : public View {
 public:
  enum OPEN_TYPE : int32_t { STORE, STORE_BUY, REWARD };
  struct Param {
    std::string bgName{};
    Shared<DownloadPath> bgPath{};  // the small picture
    OPEN_TYPE openType{};
  };
  using View::Refresh;
  void Refresh(const Param&);

  Ref<Label> bgName;
  Ref<RawImage> bgImage;
  FIELDS(MyLobbyBgStroreItem, View, bgName, bgImage)
};
