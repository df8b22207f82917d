#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "ui/animation_clips.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// The bar above the screens: who the player is, what he owns, and a menu. It only shows what it is told, and tells
// TopViewControl what was touched. While it is out of sight nobody writes its values; Show brings all of them.
class TopView : public View {
 public:
  enum EVENT : int32_t {
    Info,
    Diamond,
    RhythmPoint,
    Headphone,
    Special,
    RefreshAll,  // it wants all of its values
    Membership,
    RecieveFreeArenaCoin,
    More,
    Help,
    Attendance,
    UpdateNotice,
    Edit,
    Message,
    Cancel,
    PayMore,
    ArenaCoin,
    Mic,
    Share
  };
  static constexpr int ANIM_COUNT = 0, ANIM_MINUS = 1;  // clips of headphoneAnim

  void Show() override;
  void Hide() override;
  void Refresh() override;

  // --- What it shows.
  void RefreshProfile(const Shared<DownloadPath>& path);  // loads nothing when it has this one
  void RefreshNickname();
  void RefreshLeague(int32_t index, const std::string& name);
  void RefreshDiamond(int32_t value, int32_t max);
  void RefreshRhythmPoint(int32_t value, int32_t max);
  void RefreshQuarvCoin(int32_t value, int32_t max);
  void RefreshHeadphone(int32_t value, int32_t max, bool isRemaining);  // isRemaining: it recharges
  void RefreshRemainingTime(TimeSpan);
  void OnRefreshNewMark(bool isActive);  // a reward for linking the maker's account waits
  void SetMessageNewMark(bool isEnable);
  void SetMoreButton(const std::string& help, const std::string& attendance, const std::string& notice,
                     const std::string& setting, const std::string& message, const std::string& max);
  void SetShareButtonText(const std::string&);

  // --- Which of its parts there are.
  void RefreshPlayer(bool isShow);  // false: a screen has its own `top_bar/heading` there
  void RefreshMoreButton(bool isShow);
  void RefreshHelpButton(bool isShow);
  void RefreshMessageButton(bool isShow);
  void RefreshShareButton(bool isShow);
  void RefreshPayMoreButton(bool isShow);  // hides it in any case
  void SetLeagueActive();
  void SetArenaActive(bool);
  void SetSwitchLeaguePay(int32_t leagueType);  // the same for every league

  // --- Its two menus.
  void SwitchMore();
  void SwitchPayMore();
  void CloseMore();
  void ClosePayMore();
  void SetCancelArea(bool isActive);  // false: closes both

  bool TouchLockEnable() const;
  void SetTouchLockEnable(bool);

  // The headphones lose `minus`; the screen is locked until `callback`.
  void PlayConsumeTicket(int32_t count, int32_t minus, std::function<void()> callback);
  void HideEffects();

  // --- Its buttons.
  void OnInfo(Ref<Object>);
  void OnDiamond(Ref<Object>);
  void OnRhythmPoint(Ref<Object>);
  void OnHeadphone(Ref<Object>);
  void OnQuarvCoin(Ref<Object>);
  void OnClickMembership(Ref<Object>);
  void OnMore(Ref<Object>);
  void OnPayMore(Ref<Object>);
  void OnHelp(Ref<Object>);
  void OnAttendance(Ref<Object>);
  void OnUpdateNotice(Ref<Object>);
  void OnEdit(Ref<Object>);
  void OnMessage(Ref<Object>);
  void OnMoreCancel(Ref<Object>);
  void OnShare(Ref<Object>);

  // --- Its parts. Any may be missing.
  Ref<Object> player;  // holds the first three
  Ref<Profile> profile;
  Ref<NickName> nickNameInfo;
  Ref<View> leagueClass;
  Ref<Label> diamond, rhythmPoint, quarvCoin, headphone;
  Ref<Object> quarvCoinObj, headphoneObj;
  Ref<Label> headphoneMax;  // shown instead of the time when nothing recharges
  UICache remainingTimeBase;
  Ref<Label> remainingTime;
  Ref<AnimationClips> headphoneAnim;
  Ref<Label> minusText;
  UICache effectBase, minusBase, micEffectBase, micMinusBase;
  Ref<Object> moreHeadphone;  // the headphones once more, in the menu
  Ref<Label> moreHeadphoneText, moreHeadphoneMax;
  Ref<Object> moreRemainingTimeBase;
  Ref<Label> moreRemainingTime;
  Ref<Object> moreMic, micObj, arenaCoinObj;
  Ref<Object> payMoreOpenBtn, payMoreOpenAreaObj;
  Ref<Object> moreButton, openedArea;
  Ref<Object> helpButton, messageButton, shareButton;
  Ref<Label> helpText, attendanceText, noticeText, settingText, messageText, shareBtnText;
  Ref<Image> messageNewMark;
  Ref<Object> newMark;
  Ref<Object> cancelArea;  // takes every touch outside of an open menu
  UICache touchLock;

  void whenCreated() override;
  void whenFirstFrame() override;
  FIELDS(TopView, View, player, profile, nickNameInfo, leagueClass, diamond, rhythmPoint, quarvCoin, headphone,
         quarvCoinObj, headphoneObj, headphoneMax, remainingTimeBase, remainingTime, headphoneAnim, minusText,
         effectBase, minusBase, micEffectBase, micMinusBase, moreHeadphone, moreHeadphoneText, moreHeadphoneMax,
         moreRemainingTimeBase, moreRemainingTime, moreMic, micObj, arenaCoinObj, payMoreOpenBtn, payMoreOpenAreaObj,
         moreButton, openedArea, helpButton, messageButton, shareButton, helpText, attendanceText, noticeText,
         settingText, messageText, shareBtnText, messageNewMark, newMark, cancelArea, touchLock, OnInfo, OnDiamond,
         OnRhythmPoint, OnHeadphone, OnQuarvCoin, OnClickMembership, OnMore, OnPayMore, OnHelp, OnAttendance,
         OnUpdateNotice, OnEdit, OnMessage, OnMoreCancel, OnShare)

 private:
  Shared<DownloadPath> pathProfile_;  // the latest one
  bool isOpened_ = false, isPayOpened_ = false;

  void SetMenu(Ref<Object> area, bool isOpened);
  void CloseAndTell(EVENT, Ref<Object> button);
};
