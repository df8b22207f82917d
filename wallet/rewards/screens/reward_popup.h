#pragma once
#include "app/players/profile.h"
#include "app/popups/popup.h"
#include "app/records/reward.h"
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"
#include "specialstores/packs/artist_pack_package_reward_view.h"
#include "themes/live_theme_reward_view.h"
#include "ui/sprites.h"
#include "wallet/rewards/screens/event_select_card_reward_item.h"

// "Custom/Popup_Reward": one reward, large. It changes no balance: its opener does when it has been closed.
class RewardPopup : public Popup {
 public:
  using TYPE = RewardPopupType;
  using Params = RewardPopupParams;

  bool BtnUseVisible() const { return btnUse && btnUse.gameObject->activeSelf(); }
  void SetBtnUseVisible(bool);
  void OnClickAdRhythm(Ref<Object>);  // the popup stays open while the video runs

  void OnBuild() override;
  void OnClose() override;
  bool OnClickOverride(Ref<Object>) override;

  // What is shown of each kind; kinds without an amount have no label.
  struct Block {
    UICache part;  // OK waits for its clip
    Ref<Label> amount;
    GROUP_FIELDS(Block, part, amount)
  };
  std::vector<Block> blocks;  // by TYPE
  Ref<Object> goods;          // holds them
  Ref<RawImage> itemImage;    // of tickets and material cards
  ButtonCache btnUse, btnAdDiamond, btnAdRhythm;

  // --- Bonuses of a play, beside its rhythm points.
  UICache bonusAnim;
  std::vector<Shared<Clip>> bonusClips;  // all, burning time, comeback
  Ref<Image> bonusImage, classIcon;
  Ref<SpritesComponent> bonusSprites, classSprites;  // ×2 and ×4; the classes of the league
  Ref<Label> bonusFactor, bonusBurningTime, bonusComeback, leagueBonusText, leagueBonusPoint, anniversaryBonus;
  Ref<Object> leagueBonus;
  float bonusTime = 0.7f;  // seconds in which the amount grows

  // --- Pictures of players, in a grid.
  Ref<Profile> profileItemType;
  Ref<LayoutGroup> gridLayout;
  Ref<Label> profileText;

  // --- The season pass, live themes, the lobby, artists, events.
  Ref<Object> starPassTier, starPassPoint;
  Ref<Label> starPassCurrentTier, starPassUpCountTier;
  Ref<LiveThemeRewardView> liveThemeView;
  Ref<MyLobbyBgStroreItem> myLobbyView;
  Ref<RawImage> artistPackImage;
  Ref<Label> artistPackName, artistPackText, artistPackSecondText;
  Ref<ArtistPackPackageRewardView> artistPackPackageView;
  Ref<EventSelectCardRewardItem> eventSelectCardView;

  FIELDS(RewardPopup, Popup, blocks, goods, itemImage, btnUse, btnAdDiamond, btnAdRhythm, bonusAnim, bonusClips,
         bonusImage, classIcon, bonusSprites, classSprites, bonusFactor, bonusBurningTime, bonusComeback,
         leagueBonusText, leagueBonusPoint, anniversaryBonus, leagueBonus, bonusTime, profileItemType, gridLayout,
         profileText, starPassTier, starPassPoint, starPassCurrentTier, starPassUpCountTier, liveThemeView, myLobbyView,
         artistPackImage, artistPackName, artistPackText, artistPackSecondText, artistPackPackageView,
         eventSelectCardView, OnClickAdRhythm)

 private:
  std::vector<Ref<Object>> profiles_;
  Block* BlockOf(TYPE);
  void SetButton(bool isUse);
  void SetOkLocked(bool);
  void Fill(const Params&);
  void ShowBonuses(const Params&);
  void ShowProfiles(const Params&);
  void ShowLiveThemeItems(const std::vector<RewardLiveThemeItem>&, int32_t kind);
  void ShowArtistPack(const Params&);
  static Task LockOk(Ref<RewardPopup>, UICache until);
  static Task CountUp(Ref<RewardPopup>, Shared<Params>);
};
