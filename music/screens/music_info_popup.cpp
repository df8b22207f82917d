#include "music/screens/music_info_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "music/song.h"

COMPONENT(MusicInfoPopup)

namespace {

const Layouts::For<MusicInfoPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo"};

void ShowSlot(const MusicInfoPopup::Slot& slot, const MusicContentsDataControl::Data& content) {
  using enum MusicContentInfo::Status;
  WWWManaged::SetCdnTexture(slot.photoImg, content.PreviewImage, nullptr, {}, false);
  slot.nameText->text = content.ContentName();
  slot.newObj->setActive(content.Status() == Receivable);
  slot.lockObj->setActive(content.Status() == NotHave);
}

}  // namespace

void MusicInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  details->Show(*params->song);
  tab_ = 0;
  ShowContents();
}

void MusicInfoPopup::ShowContents() {
  auto song = GetParam<Params>()->song->Code();
  tabs_ = MusicContentsDataControl::TabsOf(song);
  std::erase_if(tabs_, [](auto& tab) { return MusicContentsDataControl::FindList(tab.model->code).empty(); });
  for (size_t i = 0; i < tabList.size(); i++) {
    tabList[i].base->setActive(i <= tabs_.size());
    auto details = LocalePopupControl::Find(2051);
    auto name = i < tabs_.size() ? tabs_[i].TabName() : details ? details->Title() : "";
    for (auto& text : tabList[i].texts) text->text = name;
  }
  auto all = MusicContentsDataControl::OfSong(song);
  auto owned = std::ranges::count(all, MusicContentInfo::Status::Have, [](auto& content) { return content->Status(); });
  contentsCollectText->text = fmt::format("{}/{}", owned, all.size());
  ChangeState(std::min(tab_, int32_t(tabs_.size())));
}

void MusicInfoPopup::ChangeState(int32_t tab) {
  tab_ = tab;
  bool isDetails = size_t(tab) >= tabs_.size();
  for (size_t i = 0; i < tabList.size(); i++) tabList[i].selected->setActive(int32_t(i) == tab);
  musicInfoObj->setActive(isDetails);
  musicContentsObj->setActive(!isDetails);
  if (isDetails) return;
  shown_ = MusicContentsDataControl::FindList(tabs_[size_t(tab)].model->code);
  for (size_t i = 0; i < slotList.size(); i++) {
    slotList[i].base->setActive(i < shown_.size());
    if (i < shown_.size()) ShowSlot(slotList[i], *shown_[i]);
  }
}

void MusicInfoPopup::OnTab(int32_t index) {
  if (index == tab_) return;
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ChangeState(index);
}
void MusicInfoPopup::OnSlot(int32_t index) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  DoEvent(EVENT::Slot, int64_t(shown_.at(size_t(index))->Code()));
}
