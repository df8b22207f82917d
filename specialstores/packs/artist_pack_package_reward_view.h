#pragma once
#include "ui/list/recycling_list.h"
#include "ui/view.h"

// A pack of the bundle.
class ArtistPackPackageRewardItem : public ListCell {
 public:
  Ref<Label> packName;
  FIELDS(ArtistPackPackageRewardItem, ListCell, packName)
};

// What the reward popup shows of a bundle of artist packs: one a line.
class ArtistPackPackageRewardView : public View, public ListSource {
 public:
  using GetName = std::function<std::string(int32_t index)>;
  void SetData(bool voiceOn, bool signOn, int32_t count, GetName);  // whether any of them has voices, autographs

  int GetNumberOfCells(RecyclingList&) override { return count_; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<Object> voice, sign;
  Ref<RecyclingList> list;
  Ref<ArtistPackPackageRewardItem> cellTemplate;
  double space = 40;
  FIELDS(ArtistPackPackageRewardView, View, voice, sign, list, cellTemplate, space)

 private:
  int32_t count_ = 0;
  GetName getName_;
};
