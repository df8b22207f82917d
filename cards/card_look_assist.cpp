/*
 * Leads from an owned card to its close look, as a task that waits for each download or popup
 * before it goes on. Open starts that task directly, while OpenInfo shows a popup first and starts
 * it on a touch. The callbacks decide what becomes of the screen behind: it is either left for
 * good or brought back.
 */
#include "cards/card_look_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/scenes/scene_control.h"
#include "carddata/card_info_popup.h"
#include "carddata/card_portrait_assist.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/install_special_type_card_assist.h"
#include "cards/install_zoom_up_card_assist.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/task_manager.h"

namespace {

using Step = CardLookAssist::Step;

// Needs a card that the tables know, as card.Card is dereferenced without a test.
bool HasSpace(const CardItem& card) {
  auto& theme = card.Card->Theme;
  return theme && theme->IsSpecialType() && card.Grade() >= card.Card->ZoomUpCardVideoUnlock();
}

// `opened`: the screen of its space.
Task Look(Shared<CardItem> card, Step leaving, Step back, Action opened) {
  if (HasSpace(*card)) {
    bool isThere = co_await answered<bool>(
        [&](auto done) { InstallSpecialTypeCardAssist::Open(card->CardID(), card->Grade(), done); });
    if (!isThere) co_return back();
    // Stored before the scene opens, so that the choice is in place once the new screen runs.
    InventoryControl::LastVisit().SelectedSpecialTypeCard = {card->CardID(), card->Grade()};
    LoadingIndicator::Active();
    leaving();
    co_return SceneControl::OpenScene(SCENE_TYPE::CardDetail, opened);
  }
  // If the player declines, the portrait is skipped but back() still runs.
  bool isThere = co_await answered<bool>([&](auto done) { InstallZoomUpCardAssist::Open(card->Card, done); });
  if (isThere)
    co_await answered<>(
        [&](auto done) { CardPortraitAssist::Open(card->Card, ViewControl::GetLargeCardViewData(card), done, true); });
  back();
}

}  // namespace

void CardLookAssist::Open(Shared<CardItem> card, Step leaving, Step back) {
  CoroutineTaskManager::AddTask(Look(card, leaving, back, {}));
}

void CardLookAssist::OpenInfo(Shared<CardItem> card, Step leaving, Step closed) {
  // Shared, because the callbacks below outlive this call. It tells a popup closed by the player
  // from one closed because another screen has opened; only the first runs `closed`.
  auto isLeaving = std::make_shared<bool>(false);
  auto look = [=](Ref<Popup> info) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    // Hidden and not closed, so that `back` can show it again.
    info->Hide();
    auto leave = [=] {
      *isLeaving = true;
      leaving();
    };
    auto back = [info] {
      if (info) info->Show();
    };
    auto close = [info] {
      if (info) info->Close();
    };
    CoroutineTaskManager::AddTask(Look(card, leave, back, close));
  };
  CardInfoPopup::Open(CardInfoPopup::NewParams(card->Card, ViewControl::GetLargeCardViewData(card)), look, [=] {
    if (!*isLeaving) closed();
  });
}
