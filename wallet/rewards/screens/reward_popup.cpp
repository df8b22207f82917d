#include "wallet/rewards/screens/reward_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/format.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "ui/ports.h"

COMPONENT(RewardPopup)
static Layouts::For<RewardPopup> popup{"Prefabs/Popup/Custom/Popup_Reward"};

namespace {

std::string Plus(int64_t amount) { return Text::Format("+{0:N0}", amount); }

bool Offers(RewardPopupType type) {  // to use it at once, when it comes from the store
  using enum RewardPopupType;
  return type == ThemeChanger || type == SelectCard || type == MaterialCard || type == ArtistPack ||
         type == EventSelectCard;
}
bool HasClip(RewardPopupType type) { return type <= RewardPopupType::Profile; }
bool HasPlainAmount(RewardPopupType type) {
  using enum RewardPopupType;
  return type != Unlock && type != Profile && type != RhythmPoint && type != EventSelectCard;
}

void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

RewardPopup::Block* RewardPopup::BlockOf(TYPE type) {
  return size_t(type) < blocks.size() ? &blocks[size_t(type)] : nullptr;
}

void RewardPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (auto& block : blocks)
    if (block.part) block.part.gameObject->setActive(false);
  for (auto* part : {&bonusAnim, static_cast<UICache*>(&btnAdDiamond), static_cast<UICache*>(&btnAdRhythm)})
    if (*part) part->gameObject->setActive(false);
  if (leagueBonus) leagueBonus->setActive(false);
  if (anniversaryBonus) anniversaryBonus->object()->setActive(false);

  auto* block = BlockOf(params->type);
  if (!block || !block->part) return;  // kinds of former days
  block->part.gameObject->setActive(true);
  constexpr double toTheMiddle = -26;  // where a message would begin
  goods->setAnchoredPosition({0, messageBase->activeSelf() ? 0 : toTheMiddle});
  if (HasPlainAmount(params->type)) SetText(block->amount, Plus(params->value));
  SetButton(Offers(params->type) && params->isStore);
  if (Offers(params->type)) btnUse.SetText(params->btnUseText);
  Fill(*params);
  if (params->type == TYPE::RhythmPoint)
    startTask(CountUp(this, params));
  else if (HasClip(params->type))
    startTask(LockOk(this, block->part));
}

void RewardPopup::Fill(const Params& params) {
  using enum RewardPopupType;
  switch (params.type) {
    case Diamond:
      btnAdDiamond.gameObject->setActive(params.showAd);
      btnAdDiamond.SetText(params.adText);
      break;
    case RhythmPoint:
      btnAdRhythm.gameObject->setActive(params.showAd);
      btnAdRhythm.SetText(params.moreText);
      ShowBonuses(params);
      break;
    case SelectCard:
    case MaterialCard:
      itemImage->setEnabled(false);  // it may still show the ticket before
      if (params.itemPath) WWWManaged::SetCdnTexture(itemImage, params.itemPath, nullptr, {}, false);
      break;
    case Profile:
      SetText(profileText, params.profileMsg);
      ShowProfiles(params);
      break;
    case Sound:
      ShowLiveThemeItems(params.soundList, 0);
      break;
    case Video:
      ShowLiveThemeItems(params.videoList, 1);
      break;
    case MyLobby:
      if (params.myLobbyData)
        myLobbyView->Refresh(
            MyLobbyControl::GetMyLobbyBgStoreItemParm({params.myLobbyData}, MyLobbyBgStroreItem::REWARD));
      break;
    case StarPass_Tier:
    case TierPoint:
      starPassTier->setActive(params.type == StarPass_Tier);
      starPassPoint->setActive(params.type == TierPoint);
      SetText(starPassCurrentTier, params.starPassCurrentTier);
      SetText(starPassUpCountTier, params.starPassUpCountTier);
      break;
    case ArtistPack:
      ShowArtistPack(params);
      break;
    case ArtistPackPackage:
      artistPackPackageView->SetData(params.artistPackVoiceOn, params.artistPackSignOn,
                                     int32_t(params.artistPackNameList.size()),
                                     [names = params.artistPackNameList](int32_t i) { return names[size_t(i)]; });
      break;
    case EventSelectCard:
      eventSelectCardView->Refresh(params.itemPath, params.eventSelectCardDesc);
      break;
    default:
      break;
  }
}

// --- Rhythm points, and what a play adds to them.

void RewardPopup::ShowBonuses(const Params& params) {
  bool isBurning = params.burningTime.isValid, isBack = params.comeback.isValid;
  if (isBurning || isBack) {
    UIPorts::PlaySound(AssetControl::SOUND_BOUNS);
    bonusAnim.gameObject->setActive(true);
    bonusAnim.ChangeAnimByClip(bonusClips.at(isBurning && isBack ? 0 : isBurning ? 1 : 2));
    EngineExtension::ForcePlay(bonusAnim.animation, true);
    SetText(bonusBurningTime, isBurning ? params.burningTime.text : "");
    SetText(bonusComeback, isBack ? params.comeback.text : "");
    SetText(bonusFactor, isBurning && isBack ? "×4" : "×2");
    bonusImage->sprite = bonusSprites->GetSprite(isBurning && isBack ? 1 : 0);
  }
  leagueBonus->setActive(params.leagueBonus.isValid);
  if (params.leagueBonus.isValid) {
    classIcon->sprite = classSprites->GetSprite(params.leagueBonus.leagueClass);
    SetText(leagueBonusText, params.leagueBonus.text);
    SetText(leagueBonusPoint, Text::Format("+ {0:N0}", params.leagueBonus.bonus));
  }
  anniversaryBonus->object()->setActive(params.anniversaryBonus.isValid);
  if (params.anniversaryBonus.isValid)
    SetText(anniversaryBonus,
            Text::Format(params.anniversaryBonus.text, Text::Format("{0:N0}", params.anniversaryBonus.bonus)));
}

Task RewardPopup::CountUp(Ref<RewardPopup> self, Shared<Params> params) {
  self->SetOkLocked(true);
  auto label = self->BlockOf(TYPE::RhythmPoint)->amount;
  int64_t value = params->value, bonus = int64_t(params->burningTime.bonus) + params->comeback.bonus;
  double start = Time::now(), progress = 0;
  SetText(label, Plus(value));
  do {
    co_await endOfFrame();
    if (!self) co_return;
    progress = (Time::now() - start) / self->bonusTime;
    SetText(label, Plus(value + int64_t(std::min(progress, 1.0) * double(bonus))));
  } while (progress < 1 && self->bonusAnim.animation && self->bonusAnim.animation->isPlaying());
  SetText(label, Plus(value + bonus));
  self->SetOkLocked(false);
}

// --- Buttons.

void RewardPopup::SetOkLocked(bool isLocked) {
  btnOk.SetInteractable(!isLocked);
  if (auto& params = GetParam()) params->backBtnLock = isLocked;
}

// The reward springs up; until then the player sees what it is.
Task RewardPopup::LockOk(Ref<RewardPopup> self, UICache until) {
  self->SetOkLocked(true);
  do {
    co_await endOfFrame();
    if (!self) co_return;
  } while (until.animation && until.animation->isPlaying());
  self->SetOkLocked(false);
}

void RewardPopup::SetButton(bool isUse) {
  SetBtnOkVisible(!isUse);
  SetBtnCancelVisible(isUse);
  SetBtnUseVisible(isUse);
}
void RewardPopup::SetBtnUseVisible(bool isVisible) {
  if (btnUse) btnUse.gameObject->setActive(isVisible);
}

bool RewardPopup::OnClickOverride(Ref<Object> what) {
  auto params = GetParam<Params>();
  if (!params) return true;
  if (what == btnUse.gameObject) {
    if (params->callbackClickedUse) params->callbackClickedUse(this);
    return false;
  }
  if (what == btnAdDiamond.gameObject && params->callbackClickedAd) params->callbackClickedAd(this);
  return true;
}

void RewardPopup::OnClickAdRhythm(Ref<Object>) {
  auto params = GetParam<Params>();
  if (params && params->callbackClickedAd) params->callbackClickedAd(this);
}

// --- Things to look at.

void RewardPopup::ShowProfiles(const Params& params) {
  constexpr size_t manyInOneRow = 6;
  size_t count = params.profileList.size();
  bool isTwoRows = count >= manyInOneRow;
  profileItemType->object()->setActive(false);
  for (size_t i = 0; i < count; ++i) {
    auto copy = profileItemType->object()->clone(gridLayout->object());
    copy->name = std::to_string(i);
    copy->setLocalScale(isTwoRows ? Vec3{0.72, 0.72, 1} : Vec3{1, 1, 1});
    copy->get<::Profile>()->UpdateFace(params.profileList[i], false);
    copy->setActive(true);
    profiles_.push_back(copy);
  }
  gridLayout->columns = int(isTwoRows ? (count + 1) / 2 : count);
}

void RewardPopup::OnClose() {
  Popup::OnClose();
  for (auto& profile : std::exchange(profiles_, {}))
    if (profile) profile->destroy();
}

void RewardPopup::ShowLiveThemeItems(const std::vector<RewardLiveThemeItem>& items, int32_t kind) {
  liveThemeView->SetData(kind, int32_t(items.size()), [items](int32_t i) { return items[size_t(i)]; });
}

void RewardPopup::ShowArtistPack(const Params& params) {
  SetText(artistPackName, "");
  if (params.artistStoreData) {
    ArtistStoreDataControl::Data offer{params.artistStoreData};
    WWWManaged::SetCdnTexture(artistPackImage, offer.ProductImagePath(), nullptr, {}, false);
    auto artist = offer.ProductName();  // which the store's message has
    if (!params.isStore && !artist.empty()) SetText(artistPackName, Text::Format(T(900003031), artist));
  }
  SetMessageVisible(false);
  auto cut = params.message.find('/');
  SetText(artistPackText, params.message.substr(0, cut));
  auto rest = cut == std::string::npos ? "" : params.message.substr(cut + 1);
  SetText(artistPackSecondText, rest.substr(0, rest.find('/')));
}
