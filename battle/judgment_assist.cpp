#include "battle/judgment_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "battle/common_control.h"
#include "battle/music_battle_params.h"
#include "battle/net/pvp_game_server.h"
#include "battle/screens/judgment_popups.h"
#include "foundation/string.h"
#include "stage/game_control.h"
#include "wallet/special_user_control.h"
#include "wallet/user_control.h"

namespace {

void FillTexts(PopupParams& params, int32_t popup) {
  auto texts = LocalePopupControl::Find(popup);
  if (!texts) return;
  params.title = texts->Title();
  params.btnOkText = texts->GetButton(0);
}

MusicBattleRankingItemView::Params RowOf(const PVPShortUserInfo& user) {
  MusicBattleRankingItemView::Params p;
  p.isPlayer = true;
  p.rank = user.rank;
  p.nickname = SpecialUserControl::GetNickNameParam(user.nickName, 0);
  p.profilePath = ViewControl::ToProfilePath(user.profileImage);
  auto record = RecordTexts(user.win, user.draw, user.lose);
  p.win = record.win, p.draw = record.draw, p.lose = record.lose;
  return p;
}

}  // namespace

void MusicBattleJudgmentAssist::Open(std::function<void()> closed) {
  auto params = std::make_shared<MusicBattleJudgmentPopup::Params>();
  FillTexts(*params, 2214);
  params->useBtnX = false;
  params->profilePath = ViewControl::ToProfilePath(UserControl::ProfileCode());
  params->nicknameParam = SpecialUserControl::GetNickNameParam();
  if (auto song = GameControl::SelectedPVPMusic()) {
    params->albumImage = song->AlbumImagePath();
    params->musicTitle = song->MusicName();
  }
  auto& mine = PVPGameServer::MyResult;
  params->score = StringExtension::ToCommaSeparatedStringI(mine ? mine->score + mine->bonusScore : 0, 3);
  params->state = MusicBattleControl::TotalScoreResultState();
  if (params->state == MusicBattleResultState::Win)
    params->playJudgmentSound = [] { MusicBattleControl::PlaySoundFx(MusicBattleCommonCodes::JUDGMENT_WIN_SOUND); };
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Judgment", params, ViewControl::Telling(closed));
}

void MusicBattleReversalAssist::Open(std::function<void()> closed) {
  auto &mine = PVPGameServer::MyRankInfo, &passed = PVPGameServer::NextRankInfo;
  if (!mine || !passed) return closed();
  auto params = std::make_shared<MusicBattleReversalPopup::Params>();
  FillTexts(*params, 2211);
  params->useBtnX = false;
  params->highItemParams = RowOf(*mine);
  params->highItemParams.nickname = SpecialUserControl::GetNickNameParam(UserControl::Nickname(), 0);
  params->highItemParams.profilePath = ViewControl::ToProfilePath(UserControl::ProfileCode());
  params->highItemParams.isPromote = params->highItemParams.isSelect = true;
  params->lowItemParams = RowOf(*passed);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Reversal", params, ViewControl::Telling(closed));
}
