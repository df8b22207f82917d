#pragma once
#include "app/popups/popup.h"
#include "music/music_contents_data_control.h"
#include "music/screens/song_details.h"

// "Custom/Popup_MusicInfo": a song's pictures and videos in tabs, and last what there is to know of it. Whoever opens
// it hears which content is touched.
class MusicInfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { Slot };  // with the code of the content

  struct Params : PopupParams {
    Shared<Song> song;
  };

  struct TabObj {
    Ref<Object> base, selected;
    std::vector<Ref<Label>> texts;
    GROUP_FIELDS(TabObj, base, selected, texts)
  };
  struct Slot {
    Ref<Object> base, newObj, lockObj;
    Ref<RawImage> photoImg;
    Ref<Label> nameText;
    GROUP_FIELDS(Slot, base, newObj, lockObj, photoImg, nameText)
  };
  std::vector<TabObj> tabList;  // the last one that is used leads to the details
  std::vector<Slot> slotList;
  Ref<Object> musicContentsObj, musicInfoObj;
  Ref<SongDetails> details;
  Ref<Label> contentsCollectText;

  void OnBuild() override;
  void ShowContents();  // anew, with the present tab, if there is still something in it

  void OnTab(int32_t index), OnSlot(int32_t index);
  FIELDS(MusicInfoPopup, Popup, tabList, slotList, musicContentsObj, musicInfoObj, details, contentsCollectText, OnTab,
         OnSlot)

 private:
  std::vector<MusicContentsDataControl::Tab> tabs_;  // that have contents
  MusicContentsDataControl::Contents shown_;
  int32_t tab_ = 0;

  void ChangeState(int32_t tab);
};
