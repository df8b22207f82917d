#include "lobby/info/screens/info_user_search_popup.h"

#include "wallet/special_user_control.h"

COMPONENT(UserSearchItemView)
COMPONENT(InfoUserSearchPopup)
static const Layouts::For<InfoUserSearchPopup> popup{"Prefabs/Popup/Custom/Popup_Info_UserSearch"};

void UserSearchItemView::Refresh(const Params& p) {
  paramBuffer_ = p;
  profile->UpdateFace(p.profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(p.nickname, 0));
}

void UserSearchItemView::OnClick() {
  if (auto open = paramBuffer_.onClickSlot) open();
}

void InfoUserSearchPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void InfoUserSearchPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void InfoUserSearchPopup::OnBuild() {
  Super::OnBuild();
  list->source = this;
  if (auto params = GetParam<Params>()) searchViewDefaultText->text = params->searchViewDefaultText;
  RefreshScroller({});
}

void InfoUserSearchPopup::RefreshScroller(std::vector<UserSearchItemView::Params> players) {
  nobody->setActive(players.empty());
  itemParamList_ = std::move(players);
  list->Reload();
}

Ref<ListCell> InfoUserSearchPopup::GetCellView(RecyclingList& rows, int dataIndex, int) {
  auto row = rows.TakeCell(cell);
  row->Refresh(itemParamList_[size_t(dataIndex)]);
  return row;
}
