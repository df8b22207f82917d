// What it costs to look into a card pack with thousands of cards.
#include "app/popups/view_control.h"
#include "benchmarks/measure.h"
#include "carddata/widgets/card_view.h"
#include "engine/drive.h"
#include "store/packs/screens/card_pack_preview_popup.h"
#include "tools/demo/popup_gallery.h"

namespace {

Shared<CardPackPreviewPopup::Params> Pack(int32_t count) {
  auto params = std::make_shared<CardPackPreviewPopup::Params>();
  for (int32_t i = 0; i < count; i++)
    params->cards.push_back(i % 50 == 0 ? CardBegins::Group : i % 7 == 0 ? CardBegins::Theme : CardBegins::Nothing);
  params->createItemCallback = [](int32_t index, const Ref<Object>& cell) {
    CardSmallViewParams card;
    auto file = Paths::build() / "demo" / fmt::format("card/0_{}_small.jpg", index % 20 + 1);
    card.photoPath = std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "file://" + file.string());
    cell->find("Card/CardSmall")->get<CardSmallView>()->Refresh(card);
  };
  params->createGroupCallback = params->createThemeCallback = params->createMenuCallback = [](auto&&...) {};
  return params;
}

Bench packs{"packs", [] {
              Headless game;
              PopupGallery::OpenStage();
              double longest = 0, sum = 0;
              int frames = 0;
              auto step = [&] {
                auto start = std::chrono::steady_clock::now();
                game.step();
                std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
                longest = std::max(longest, passed.count());
                sum += passed.count();
                frames++;
              };
              auto popup = ViewControl::OpenPopup("Custom/Popup_CardPack_Preview", Pack(5'000));
              for (int i = 0; i < 60; i++) step();
              fmt::print("opening a pack of 5,000 cards      {:.1f} ms, the longest frame {:.1f} ms\n", sum, longest);
              longest = sum = frames = 0;
              auto& list = popup.as<CardPackPreviewPopup>()->itemScroll;
              for (int i = 600; i >= 0; i--) {
                list->setNormalized({0, i / 600.});
                step();
              }
              fmt::print("scrolling through it               {:.1f} ms a frame, the longest {:.1f} ms, {:.0f} MB\n",
                         sum / frames, longest, Megabytes());
            }};

}  // namespace
