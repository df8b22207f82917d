#include "music/screens/song_deck.h"

#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "stage/game_records.h"

std::optional<SelectMusicInfoView::Params> DeckOf(const Shared<Song>& song) {
  constexpr int32_t themes[] = {0, 10600101, 10600102, 10600103};  // by level
  auto deck =
      song && GameControl::IsPriorCleared(song) ? InventoryControl::FindToGroupItem(song->GroupCode()) : nullptr;
  if (!deck) return std::nullopt;
  SelectMusicInfoView::Params p;
  auto& artists = deck->Group->ArtistList();
  for (size_t i = 0; i < artists.size(); i++)
    if (artists[i] && artists[i]->Type()->ViewType() != ArtistViewType::UNEXPOSE)
      p.cardParams.push_back(ViewControl::GetSmallCardViewData(deck->CardItemList[i], artists[i]));
  p.isGrade = deck->GradeBonusValue >= 1;
  p.gradeBonusValue = deck->GradeBonusValue + deck->ThemeMemberCountBonusValue;
  if (deck->ThemeLevel > 0 && size_t(deck->ThemeLevel) < std::size(themes))
    p.themeText = LocaleControl::GetString(themes[deck->ThemeLevel]);
  return p;
}

void OpenDeckOf(const Song& song, Scene& from, Action opened) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  InventoryControl::SetSelectedGroupCode(song.GroupCode());
  LoadingIndicator::Active();
  from.SetStateOpenScene(SCENE_TYPE::Inventory, std::move(opened));
}
