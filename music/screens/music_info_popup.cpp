#include "music/screens/music_info_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "device/audio/sound_fx.h"
#include "music/song.h"

COMPONENT(MusicInfoContentsItemView)
COMPONENT(MusicInfoContentsCellView)
COMPONENT(MusicInfoPopup)

static const Layouts::For<MusicInfoPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo"};

void MusicInfoContentsItemView::Refresh(const MusicContentsDataControl::Data& content) {
  using enum MusicContentInfo::Status;
  WWWManaged::SetCdnTexture(photoImg, content.PreviewImage, nullptr, {}, false);
  nameText->text = content.ContentName();
  newObj->setActive(content.Status() == Receivable);
  lockObj->setActive(content.Status() == NotHave);
}

void MusicInfoPopup::OnAwake() {
  Super::OnAwake();
  listScroller->source = this;
}

void MusicInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  details->Show(*params->song);
  tab_ = 0;
  ShowContents();
  listScroller->SetScrollPosition(0);
}

void MusicInfoPopup::ShowContents() {
  auto song = GetParam<Params>()->song->Code();
  filled_ = MusicContentsDataControl::TabsOf(song);
  std::erase_if(filled_, [](auto& tab) { return MusicContentsDataControl::FindList(tab.model->code).empty(); });
  ShowTabs();
  auto all = MusicContentsDataControl::OfSong(song);
  auto owned = std::ranges::count(all, MusicContentInfo::Status::Have, [](auto& content) { return content->Status(); });
  contentsCollectText->text = fmt::format("{}/{}", owned, all.size());
  double position = listScroller->ScrollPosition();
  ChangeState(std::min(tab_, int32_t(filled_.size())));
  listScroller->SetScrollPosition(position);
}

// --- The tabs

void MusicInfoPopup::ShowTabs() {
  while (tabList_.size() <= filled_.size()) {
    auto index = int32_t(tabList_.size());
    auto tab = tabItem->object()->clone(tabParent->object())->get<Toggle>();
    tab->object()->name = std::to_string(index);
    tab->changed.add([this, index](bool isOn) {
      if (isOn) OnTab(index);
    });
    tab->setGroup(tabParent);
    tabList_.push_back(tab);
  }
  auto texts = LocalePopupControl::Find(2051);
  for (size_t i = 0; i < tabList_.size(); i++) {
    tabList_[i]->object()->setActive(i <= filled_.size());
    auto label = tabList_[i]->object()->getInChildren<Label>(true);
    label->text = i < filled_.size() ? filled_[i].TabName() : texts ? texts->Title() : "";
  }
}

void MusicInfoPopup::ChangeState(int32_t tab) {
  tab_ = tab;
  tabList_[size_t(tab)]->set(true, false);
  bool isDetails = size_t(tab) >= filled_.size();
  musicInfoObj->setActive(isDetails);
  musicContentsObj->setActive(!isDetails);
  if (isDetails) return;
  shown_ = MusicContentsDataControl::FindList(filled_[size_t(tab)].model->code);
  listScroller->Reload();
}

void MusicInfoPopup::OnTab(int32_t index) {
  if (index == tab_) return;
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ChangeState(index);
}

// --- The contents

int MusicInfoPopup::GetNumberOfCells(RecyclingList&) {
  size_t places = cellViewPrefab->slotList.size();
  return int((shown_.size() + places - 1) / places);
}

Ref<ListCell> MusicInfoPopup::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  size_t first = size_t(dataIndex) * cell->slotList.size();
  for (size_t i = 0; i < cell->slotList.size(); i++) {
    auto& slot = cell->slotList[i];
    bool isUsed = first + i < shown_.size();
    slot->object()->setActive(isUsed);
    if (!isUsed) continue;
    auto& content = *shown_[first + i];
    slot->Refresh(content);
    slot->onClickSlot = [this, code = content.Code()] {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      DoEvent(EVENT::Slot, int64_t(code));
    };
  }
  return cell;
}
