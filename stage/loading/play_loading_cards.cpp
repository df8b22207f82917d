#include "app/popups/notices/network.h"
#include "app/scenes/scene_control.h"
#include "content/extra_resources.h"
#include "events/hub/collect_event_control.h"
#include "foundation/array.h"
#include "net/key_vault.h"
#include "net/time_control.h"
#include "stage/loading/play_loading.h"
#include "stage/loading/rules/slot_picture.h"
#include "stage/missions.h"
#include "stage/tutorial_control.h"
#include "ui/engine_extension.h"
#include "ui/widgets/colours.h"

using namespace GameControl;

namespace {

constexpr auto background = "";

// The first lesson shows nobody's cards.
std::vector<CardPicture> PicturesOfLesson() {
  std::vector<CardPicture> pictures;
  for (int32_t member : KeyVault::InGameTutorialInfo().memberArr) {
    auto artist = ArtistControl::Find(member);
    pictures.push_back({CardSprite('c', pictures.size()), artist ? artist->SmallEmptyImagePath() : nullptr});
  }
  return pictures;
}

Shared<DownloadPath> BackgroundOf(const Music& music, const GroupItem* deck, DeckUse use) {
  if (use == DeckUse::Calibration) {
    auto picture = ExtraResourceControl::Find(ExtraResourceCodes::AUTO_SYNC);
    return picture ? picture->DownloadPath() : nullptr;
  }
  bool isOfDeck = use == DeckUse::Play && deck && deck->BackgroundLiveThemeCardCode >= 0;
  if (auto card = isOfDeck ? LiveThemeCardDataControl::Find(deck->BackgroundLiveThemeCardCode) : nullptr)
    return card->ArtistBgImage();
  return music ? music->ImagePath() : nullptr;
}

}  // namespace

Task PlayLoading::RequestPictures() {
  datas_.LoadedMissionValue = IsMusicBattle() ? noGoal : GetGoalsValue(music_, SelectedDifficult());
  auto pictures = IsTutorial() ? PicturesOfLesson() : deck_ ? PicturesOf(*deck_, use_) : std::vector<CardPicture>();
  for (auto& [sprite, path] : pictures) {
    Request(sprite, path);
    co_await NextFrameOfLoading();
  }
  Request(background, BackgroundOf(music_, deck_.get(), use_));
  Request("collect_icon", CollectEventControl::IconPath());
}

void PlayLoading::Request(std::string sprite, const Shared<DownloadPath>& path) {
  if (!path) return;
  auto type = path->Type() == WWWFile::TYPE::ReverseTexture ? path->Type() : WWWFile::TYPE::Texture;
  pictures_.push_back(
      {std::move(sprite), WWWFile::LoadFrom_File_or_Location(type, path->FilePath(), path->Version(), path->Locations(),
                                                             0, WWWFile::ORDER::Default, {})});
}

// The play draws all cards from the one atlas, so it goes to the graphics card once, at the end.
Task PlayLoading::PaintPictures() {
  auto& atlas = datas_.LoadedIngameAtlases[3];
  auto texture = atlas ? atlas->MainTexture() : nullptr;
  auto pixels = texture ? texture->pixels() : std::vector<Color32>();
  size_t count = pictures_.size();
  while (!pictures_.empty()) {
    auto done = std::ranges::find_if(pictures_, [](auto& picture) { return picture.file->Value()->IsDone; });
    if (done != pictures_.end()) {
      auto picture = *done;
      pictures_.erase(done);
      bool isFailed = !picture.file->Value()->IsSucceed;
      if (isFailed && IsTutorial()) co_await LeaveTutorial();
      if (!isFailed) Paint(picture, pixels);
      progress_.UpdateSub(1 - double(pictures_.size()) / double(count));
    }
    co_await NextFrameOfLoading();
  }
  if (texture) texture->setPixels(pixels);
  EngineExtension::UnloadUnusedAndGC(TimeControl::CurrentTime());
}

void PlayLoading::Paint(const Picture& picture, std::vector<Color32>& pixels) const {
  auto texture = picture.file->Value()->Texture();
  if (!texture) return;
  if (picture.sprite == background) {
    datas_.LoadedBG = texture;
    return;
  }
  auto& atlas = datas_.LoadedIngameAtlases[3];
  auto sprite = atlas ? atlas->GetSprite(picture.sprite) : nullptr;
  if (!sprite) return;
  auto [x, upper, width, height] = sprite->outer;
  auto whole = atlas->MainTexture();
  // Pixels count from below. Of a picture that is too small, the sprite keeps the rest of its own.
  auto fitted = ForSlot({texture->width, texture->height, texture->pixels()}, int(width), int(height));
  ImageMerger::SetPixels32_src32(pixels, whole->width, int(x), whole->height - int(upper + height),
                                 std::min(int(width), fitted.width), std::min(int(height), fitted.height),
                                 fitted.pixels, 0, 0, fitted.width);
}

Task PlayLoading::LeaveTutorial() {
  co_await answered<>(
      [](auto done) { ViewControl::OpenNetworkNotConnectedPopup_OneBtn_Retry([done](const auto&...) { done(); }); });
  TutorialControl::SetInGameTutorialDone(false);
  if (auto scene = SceneControl::SceneInstance()) scene->SetStateOpenScene(SCENE_TYPE::Title);
  co_await until([] { return false; });  // this task ends with the scene
}

Task PlayLoading::ListCards() {
  constexpr int32_t themeLevelOfLentDeck = 3;
  bool isLent = use_ == DeckUse::Rehearsal && SelectedRehearsalDeck() == RehearsalDeck::SPECIAL;
  size_t count = members_.size();
  datas_.LoadedRaveBonus = isLent ? themeLevelOfLentDeck : deck_ ? deck_->ThemeLevel : 0;
  datas_.LoadedCardList = deck_ ? CardsOf(*deck_, use_) : IngameCards();
  if (IsTutorial()) {
    count = KeyVault::InGameTutorialInfo().memberArr.size();
    datas_.LoadedRaveBonus = 0;
    datas_.LoadedCardList.assign(count, IngameCard{.cardType = IngameCard::CardType::Card});
  }
  datas_.LoadedCardRandomList = ArrayExtension::ToIndexArrayWithRandom(int32_t(count));

  auto& atlas = datas_.LoadedIngameAtlases[3];
  for (auto [letter, sprites] : {
           std::pair{'c', &datas_.LoadedCardAtlasSprites     },
           {'g', &datas_.LoadedTierAtlasSprites     },
           {'s', &datas_.LoadedSignatureAtlasSprites},
           {'p', &datas_.LoadedPrismAtlasSprites    }
  }) {
    sprites->clear();
    for (size_t i = 0; i < count; ++i) {
      sprites->push_back(atlas ? atlas->GetSprite(CardSprite(letter, i)) : nullptr);
      progress_.UpdateSub(double(i) / double(count));
      co_await NextFrameOfLoading();
    }
  }
}
