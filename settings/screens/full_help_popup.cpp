#include "settings/screens/full_help_popup.h"

#include "content/local_paths.h"
#include "ui/ports.h"

COMPONENT(FullHelpPopup)
static const Layouts::For<FullHelpPopup> popup{"Prefabs/Popup/Custom/Popup_Full_Help"};

void FullHelpPopup::OnBuild() {
  Super::OnBuild();
  pageIndex_ = 0;
  RenderPage();
}

void FullHelpPopup::Turn(int pages) {
  size_t next = pageIndex_ + size_t(pages);
  if (next >= GetParam<Params>()->textures.size()) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  pageIndex_ = next;
  RenderPage();
}

void FullHelpPopup::RenderPage() {
  SetImageTexture(GetParam<Params>()->textures[pageIndex_]);
  image->object()->setLocalScale({imageScale.x, imageScale.y, 1});
  SetImageVisible(true);
  image->setNativeSize();
  prevBtn->setActive(pageIndex_ > 0);
  nextBtn->setActive(!IsLast());
  btnOk.SetInteractable(IsLast());
  SetBtnXVisible(IsLast());
}
