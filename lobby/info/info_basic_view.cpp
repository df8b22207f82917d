#include "lobby/info/info_basic_view.h"

#include "content/managed.h"
#include "foundation/string.h"
#include "lobby/info/rules/card_rows.h"
#include "wallet/special_user_control.h"
#include "wallet/user_control.h"

COMPONENT(InfoBasicView)

namespace {

constexpr float usualAlpha = 0.8f, previewAlpha = 0.9f;

void SetText(const Ref<Label>& label, const std::string& text, bool isShown = true) {
  if (!label) return;
  label->text = text;
  label->setEnabled(isShown);
}

void Paint(const Ref<Graphic>& ground, Color color, float alpha) {
  if (!ground) return;
  color.a = alpha;
  ground->color = color;
}

}  // namespace

Shared<InfoBasicView::Params> InfoBasicView::GetParam() {
  if (!param_) param_ = std::make_shared<Params>();
  *param_ = {};
  return param_;
}

void InfoBasicView::Refresh(const Shared<Params>& p) {
  if (!p) return;
  ShowPlayer(*p);
  SetEditVisible(p->isEditVisible);
  ShowLeague(*p);
  SetText(statusTitle, p->statusTitle);
  SetText(statusDefault, p->statusDefault, p->statusDesc.empty());
  SetText(statusDesc, p->statusDesc, !p->statusDesc.empty());
  ShowCard(*p);

  SetText(mainBgTitle, p->mainBgTitle, !p->mainBgImg);
  SetText(mainBgDefault, p->mainBgDefault, !p->mainBgImg);
  if (mainBgImg) mainBgImg->object()->setActive(p->mainBgImg != nullptr);
  if (mainBgImg && p->mainBgImg) WWWManaged::SetCdnTexture(mainBgImg, p->mainBgImg, mainBgTexture, {}, false);

  ShowTheme(*p);
  Paint(topInfoBg, p->topInfoColor, usualAlpha);
  Paint(bottomInfoBg, p->bottomInfoColor, usualAlpha);
}

void InfoBasicView::ShowPlayer(const Params& p) {
  if (profile) profile->UpdateFace(p.profilePath, false);
  if (nickname) nickname->SetNickName(SpecialUserControl::GetNickNameParam(p.nickname, p.specialUserCode));
  SetText(objectId, Text::Format("OID: {0}", UserControl::ObjectID()));
}

void InfoBasicView::ShowLeague(const Params& p) {
  if (!leagueClass) return;
  leagueClass->object()->setActive(p.isLeagueVisible);
  if (!p.isLeagueVisible) return;
  bool hasClass = p.trophyIndex != -1;
  leagueClass->SetIndex(p.trophyIndex);
  leagueClass->ResetLeaguePosition(p.isArena, p.arenaEnterText);
  leagueClass->SetUseLight(hasClass && p.useTrophyLight);
  SetText(leagueClass->className, hasClass ? p.className : "-");
}

void InfoBasicView::ShowCard(const Params& p) {
  SetText(mainCardTitle, p.mainCardTitle);
  SetText(mainCardDefault, p.mainCardDefault, p.mainCardThemeName.empty() && p.mainCardArtistName.empty());
  SetText(mainCardThemeName, p.mainCardThemeName, !p.mainCardThemeName.empty());
  SetText(mainCardArtistName, p.mainCardArtistName, !p.mainCardArtistName.empty());
  if (!mainCard) return;
  mainCard->object()->setActive(p.mainCardParams.has_value());
  if (p.mainCardParams) mainCard->Refresh(*p.mainCardParams);
}

void InfoBasicView::ShowTheme(const Params& p) {
  auto& cards = p.mainThemeCardList;
  SetText(mainThemeTitle, p.mainThemeTitle);
  SetText(mainThemeDefault, p.mainThemeDefault, cards.empty());
  auto rows = SplitInRows(cards.size(), mainThemeCardListTop.size());
  if (mainThemeBottom) mainThemeBottom->setActive(rows.lower > 0);
  auto show = [&](auto& slots, size_t from, size_t count) {
    for (size_t i = 0; i < slots.size(); ++i) {
      slots[i]->object()->setActive(i < count);
      if (i < count) slots[i]->Refresh(cards[from + i]);
    }
  };
  show(mainThemeCardListTop, 0, rows.upper);
  show(mainThemeCardListBottom, rows.upper, rows.lower);
}

bool InfoBasicView::EditVisible() const { return btnEdit && btnEdit->activeSelf(); }
void InfoBasicView::SetEditVisible(bool isVisible) {
  if (btnEdit) btnEdit->setActive(isVisible);
}
void InfoBasicView::RefreshTopColor(Color color) { Paint(topInfoBg, color, previewAlpha); }
void InfoBasicView::RefreshBottomColor(Color color) { Paint(bottomInfoBg, color, previewAlpha); }
