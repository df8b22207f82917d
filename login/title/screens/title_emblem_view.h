#pragma once
#include "content/pending.h"
#include "ui/list/recycling_list.h"
#include "ui/view.h"

class TitleEmblemCellView : public ListCell {
 public:
  Ref<RawImage> image;

  void SetData(const Shared<DownloadPath>&);
  void whenDestroyed() override;
  FIELDS(TitleEmblemCellView, ListCell, image)
};

// A strip of group emblems that moves by itself, without end. Out of sight until their pictures are there.
class TitleEmblemView : public View, public ListSource {
 public:
  Ref<RecyclingList> scroller;
  Ref<TitleEmblemCellView> cellViewPrefab;
  float scrollX = 1.5f;  // units a frame
  float space = 120;     // for each emblem

  void SetEmblem(const AssetControl::DownloadPaths&);
  bool IsSetup() const { return isSetup_; }

  int GetNumberOfCells(RecyclingList&) override { return int(dataList_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  void whenCreated() override;
  void eachFrame() override;
  FIELDS(TitleEmblemView, View, scroller, cellViewPrefab, scrollX, space)

 private:
  AssetControl::DownloadPaths dataList_;
  double posX_ = 0;  // the next step
  bool isSetup_ = false;
  int waitTime_ = 0;  // frames since then
};
