// What it costs to look into a card pack with thousands of cards.
#include "app/popups/view_control.h"
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "benchmarks/store.h"
#include "carddata/widgets/card_view.h"
#include "store/packs/screens/card_pack_preview_popup.h"
#include "tools/tours/gallery_popups.h"

namespace {

Shared<CardPackPreviewPopup::Params> Pack(int32_t count) {
  auto params = std::make_shared<CardPackPreviewPopup::Params>();
  // The test for 50 comes first, so card 350 begins a group although 7 divides it too. Of 5,000
  // cards 100 begin a group and 700 a theme.
  for (int32_t i = 0; i < count; i++)
    params->cards.push_back(i % 50 == 0 ? CardBegins::Group : i % 7 == 0 ? CardBegins::Theme : CardBegins::Nothing);
  params->createItemCallback = [](int32_t index, const Ref<Object>& cell) {
    CardSmallViewParams card;
    // Twenty pictures take turns: cell 0 shows number 1, cell 19 number 20 and cell 20 number 1
    // again.
    auto file = Paths::build() / "demo" / fmt::format("card/801_{}_small.jpg", index % 20 + 1);
    card.photoPath = std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "file://" + file.string());
    cell->find("Card/CardSmall")->get<CardSmallView>()->Refresh(card);
  };
  // The popup gets callbacks that accept any arguments and do nothing, so only the card cells are
  // filled with content.
  params->createGroupCallback = params->createThemeCallback = params->createMenuCallback = [](auto&&...) {};
  return params;
}

}  // namespace

void MeasurePackPreview() {
  Headless game;
  PopupGallery::OpenStage();
  Frames opening{game}, scrolling{game};
  Ref<Popup> popup;
  // The popup is opened from within run, so that the work of opening counts and not just the
  // frames after it.
  opening.run(60, [&] { popup = ViewControl::OpenPopup("Custom/Popup_CardPack_Preview", Pack(5'000)); });
  fmt::print("opening a pack of 5,000 cards      {:.1f} ms, the longest frame {:.1f} ms\n", opening.sum,
             opening.longest);
  auto& list = popup.as<CardPackPreviewPopup>()->itemScroll;
  // Goes from 1 down to 0 in 601 frames, about eight cards a step. The dot in 600. matters: whole
  // numbers would give 0 for everything below 600.
  for (int i = 600; i >= 0; i--) {
    list->setNormalized({0, i / 600.});
    scrolling.run(1);
  }
  fmt::print("scrolling through it               {:.1f} ms a frame, the longest {:.1f} ms, {:.0f} MB\n",
             scrolling.sum / scrolling.count, scrolling.longest, Megabytes());
}
