#include "leagues/weekly/screens/league_result_popup.h"

#include "device/audio/voice_control.h"
#include "wallet/special_user_control.h"

COMPONENT(LeagueResultPopup)
static const Layouts::For<LeagueResultPopup> popup{"Prefabs/Popup/Custom/Popup_League_Result"};

static std::string WithEnding(int32_t rank) {
  constexpr const char* endings[] = {"st", "nd", "rd"};
  return fmt::format("{}{}", rank, rank >= 1 && rank <= 3 ? endings[rank - 1] : "th");
}

void LeagueResultPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(params->nickname, params->specialUserCode));
  rank->text = WithEnding(params->rank);
  current->ShowClass(params->leagueTrophyIndex, params->useLeagueTrophyLight, params->leagueClassName);

  bool isUp = params->isPromote;
  promote->object()->setActive(isUp);
  degrade->object()->setActive(!isUp);
  (isUp ? promote : degrade)
      ->ShowClass(params->updateTrophyIndex, params->useUpdateTrophyLight, params->updateClassName);
  rank->color = arrow->color = isUp ? PromoteColor : DegradeColor;
  Play(isUp ? ANIM_PROMOTE : ANIM_DEGRADE);
  if (isUp && VoiceControl::IsVoiceUse(VoiceType::TierUp)) VoiceControl::PlayVoice(VoiceType::TierUp);
  LockWhilePlaying();
}
