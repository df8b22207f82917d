#pragma once
#include "battle/play/panel_effects.h"
#include "ui/screen/followers.h"
#include "widgets/displays/ui_number.h"
#include "widgets/kit/ui_filled_sprite.h"
#include "widgets/widget_ui_cache.h"

// What a battle adds to the play screen. The protocol control drives these; none of them knows the server.

Name ItemSpriteName(Note::ITEM_TYPE, int32_t level);

struct ItemPicture {  // an item, with its mark at level 2
  Ref<UISprite> sprite;
  Ref<Object> step2;
  void Show(Note::ITEM_TYPE, int32_t level) const;  // None: nothing
  GROUP_FIELDS(ItemPicture, sprite, step2)
};

// The gauge, the two slots and the item that is on its way; and what the play shows elsewhere without a battle.
class IngameMusicBattleItemCycleView : public Component {
 public:
  Ref<UIFilledSprite> uiFilledGauge;
  std::array<ItemPicture, 2> slots;
  ItemPicture center;
  std::vector<WidgetUICache> animItemLevelUp;  // by slot
  std::vector<Ref<Object>> hidden;             // of the usual play
  Ref<ZVSAnchor> cards;                        // of the usual play; they stand lower and smaller,
  Ref<Object> cardBonus;                       // with their bonus beside them
  WidgetUICache TopScoreBase, TopScoreText;    // the renderer takes these three over
  Ref<UINumber> TopScore;
  WidgetUICache TopNetworkFailed;
  Ref<Object> TopNetworkFailedKr, TopNetworkFailedEn;

  void Init();
  void OnItemLevelUp(size_t slot);
  void PlayAnimation_NetworkFail() { TopNetworkFailed.AnimationPlayAndShow(true, true); }
  void eachFrame() override;
  FIELDS(IngameMusicBattleItemCycleView, Component, uiFilledGauge, slots, center, animItemLevelUp, hidden, cards,
         cardBonus, TopScoreBase, TopScoreText, TopScore, TopNetworkFailed, TopNetworkFailedKr, TopNetworkFailedEn)
};

// An item that takes effect on the player, in the middle of the screen.
class IngameMusicBattleItemEffectCenterView : public Component {
 public:
  std::vector<WidgetUICache> animItemIndex;    // faster, slower, hidden, bomb, shield
  std::vector<Ref<Object>> uiSpriteItemLevel;  // two for each but the last

  void SetItemEnable(size_t index, bool isEnabled, int32_t level);
  void OnItemRecieve(Note::ITEM_TYPE type, int32_t level) { SetItemEnable(IndexOf(type), true, level); }
  void OnItemDisable(Note::ITEM_TYPE type) { SetItemEnable(IndexOf(type), false, -1); }
  void whenCreated() override;
  void eachFrame() override;
  FIELDS(IngameMusicBattleItemEffectCenterView, Component, animItemIndex, uiSpriteItemLevel)

 private:
  static size_t IndexOf(Note::ITEM_TYPE);
};

// What is thrown, with the three seconds until it strikes; the end of the notes; and the call for the shield.
class IngameMusicBattleUseEffectView : public Component {
 public:
  struct Strike {
    WidgetUICache group;
    ItemPicture item;
    Ref<UISprite> number;
    Ref<UIFilledSprite> fill;
    float left = 0;  // seconds
    GROUP_FIELDS(Strike, group, item, number, fill)
  };
  Strike attack, recieve;
  WidgetUICache aniFinish, aniUseShield;

  static constexpr float warning = 3;  // seconds
  void OnItemAttack(Note::ITEM_TYPE type, int32_t level) { Begin(attack, type, level); }
  void OnItemRecieve(Note::ITEM_TYPE type, int32_t level) { Begin(recieve, type, level); }
  void OnFinish() { aniFinish.AnimationPlayAndShow(true, true); }
  void OnShieldButtonAreaEffect(bool isEnabled) { aniUseShield.AnimationPlayAndShow(isEnabled, true); }
  void whenCreated() override;
  void eachFrame() override;
  FIELDS(IngameMusicBattleUseEffectView, Component, attack, recieve, aniFinish, aniUseShield)

 private:
  static void Begin(Strike&, Note::ITEM_TYPE, int32_t level);
  static void Count(Strike&);
};

// A player's score and what acts on him.
class IngameMusicBattleStatusView : public Component {
 public:
  struct Slot {
    Ref<Object> root;
    ItemPicture item;
    Ref<UIFilledSprite> fill;
    GROUP_FIELDS(Slot, root, item, fill)
  };
  std::array<Slot, 5> slots;
  Ref<UINumber> uiNumberScore;  // none: the play itself shows it
  Ref<UISprite> uiSpriteWinBg;
  WidgetUICache aniOnMiss;
  std::vector<Color> bgColors;  // behind, ahead

  void OnStatusStart(Note::ITEM_TYPE type, int32_t level, float seconds) { effects_.Start(type, level, seconds); }
  void OnMiss() { aniOnMiss.AnimationPlayAndShow(true, true); }
  void SetScore(int32_t);
  void SetWinBGSet(bool isWin) { uiSpriteWinBg->color = bgColors.at(isWin ? 1 : 0); }
  void whenCreated() override;
  void eachFrame() override;
  FIELDS(IngameMusicBattleStatusView, Component, slots, uiNumberScore, uiSpriteWinBg, aniOnMiss, bgColors)

 private:
  PanelEffects effects_;
};

// Counts down to the start, which is the same moment for both players.
class IngameMusicBattleSyncView : public Component {
 public:
  WidgetUICache ani;
  Ref<UISprite> uIText;
  Ref<Object> objects, objTextKr, objTextEn;
  std::function<float()> secondsLeft;  // by the server's clock
  Action counted;                      // another second

  void SetSync(float seconds);
  bool ShowSyncScreen();  // each frame until it is true: the play begins
  bool IsSyncEnd() const { return leftSeconds_ < 0; }
  void eachFrame() override;
  FIELDS(IngameMusicBattleSyncView, Component, ani, uIText, objects, objTextKr, objTextEn)

 private:
  float leftSeconds_ = 0;
  int32_t nextSecond_ = 0;  // that is to be shown
  bool isOn_ = false;
  void ShowSecond();
};

class IngameMusicBattleShieldView : public Component {
 public:
  std::vector<Ref<Object>> objShieldIcon;
  void Refresh(int32_t usable);
  FIELDS(IngameMusicBattleShieldView, Component, objShieldIcon)
};
