#pragma once
#include "app/popups/popup.h"
#include "music/music_contents_data_control.h"
#include "music/screens/song_details.h"
#include "ui/list/recycling_list.h"

// A picture or video of a song, as the list shows it.
class MusicInfoContentsItemView : public Component {
 public:
  Ref<RawImage> photoImg;
  Ref<Label> nameText;
  Ref<Object> newObj, lockObj;
  std::function<void()> onClickSlot;

  void Refresh(const MusicContentsDataControl::Data&);
  void OnClick() { onClickSlot(); }
  FIELDS(MusicInfoContentsItemView, Component, photoImg, nameText, newObj, lockObj, OnClick)
};

class MusicInfoContentsCellView : public ListCell {
 public:
  std::vector<Ref<MusicInfoContentsItemView>> slotList;
  FIELDS(MusicInfoContentsCellView, ListCell, slotList)
};

// "Custom/Popup_MusicInfo": a song's pictures and videos in tabs, and last what there is to know of it. Whoever opens
// it hears which content is touched.
class MusicInfoPopup : public Popup, public ListSource {
 public:
  enum class EVENT : int32_t { Slot };  // with the code of the content

  struct Params : PopupParams {
    Shared<Song> song;
  };

  Ref<ToggleGroup> tabParent;  // the last of its tabs leads to the details
  Ref<Toggle> tabItem;
  Ref<RecyclingList> listScroller;
  Ref<MusicInfoContentsCellView> cellViewPrefab;
  Ref<Object> musicContentsObj, musicInfoObj;
  Ref<SongDetails> details;
  Ref<Label> contentsCollectText;

  void OnAwake() override;
  void OnBuild() override;
  void ShowContents();  // anew, with the present tab, if there is still something in it

  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int) override { return cellViewPrefab->object()->rect().height; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  FIELDS(MusicInfoPopup, Popup, tabParent, tabItem, listScroller, cellViewPrefab, musicContentsObj, musicInfoObj,
         details, contentsCollectText)

 private:
  std::vector<Ref<Toggle>> tabList_;                   // as many as were ever needed
  std::vector<MusicContentsDataControl::Tab> filled_;  // the song's tabs that have contents
  MusicContentsDataControl::Contents shown_;
  int32_t tab_ = 0;

  void ShowTabs();
  void ChangeState(int32_t tab);
  void OnTab(int32_t index);
};
