#include "rhythm/ingame_loading_datas.h"

#include "device/audio/mini_audio.h"

namespace {

constexpr size_t cardMost = 64;  // room for a group's cards

void Destroy(Ref<Object>& object) {
  if (object) object->destroy();
  object = {};
}

}  // namespace

IngameLoadingDatas::IngameLoadingDatas() {
  LoadedCardList.reserve(cardMost);
  LoadedCardRandomList.reserve(cardMost);
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->reserve(cardMost);
}

void IngameLoadingDatas::Clear() {
  LoadedBG = nullptr;
  if (LoadedAudio) LoadedAudio->Close();
  LoadedAudio = nullptr;
  LoadedCardList.clear();
  LoadedCardRandomList.clear();
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->clear();
  LoadedIngameAtlases = {};
  Destroy(LoadedIngameResources);
  for (auto& sound : LoadedIngameSfxs)
    if (sound) sound->Close();
  LoadedIngameSfxs.clear();

  if (LoadedSequencer) LoadedSequencer->Close();  // before its chart
  LoadedSequencer = nullptr;
  if (LoadedContext) LoadedContext->Close();
  LoadedContext = nullptr;
  LoadedSingleNotes = {};
  LoadedNotes = nullptr;
  LoadedPlayNoteCount = 0;
  LoadedSpeed = 1;

  LoadedScore = nullptr;
  LoadedFeverTable = nullptr;
  for (auto* object :
       {&LoadedIngameAutoSyncObj, &LoadedIngameAutoSync, &LoadedIngameTutorialObj, &LoadedIngameTutorial})
    Destroy(*object);
  LoadedMissionValue = LoadedRaveBonus = -1;
  IsUltraRave = IsGameStart = false;
}
