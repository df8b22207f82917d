#include <random>

#include "app/texts/locale.h"
#include "net/time_control.h"
#include "store/screens/store_items.h"
#include "store/screens/store_slot_view.h"
#include "store/screens/store_sort_views.h"
#include "tests/support/started_game.h"

namespace {

struct StripGame : GameWithServer {
  Ref<StoreSlotView> strip;
  int16_t touched = 0;

  StripGame() {
    auto page = Layouts::make("dev/store", SceneControl::SceneObject());
    auto object = page->find("strip");
    object->setActive(true);
    strip = object->get<StoreSlotView>();
  }
  void show(const std::vector<int32_t>& sizes, const std::function<void(StoreItemParam&)>& change = {}) {
    StoreSlotView::Params products;
    for (auto size : sizes) {
      auto product = std::make_shared<StoreItemParam>();
      product->code = int16_t(products.size() + 1);
      product->sizeType = size;
      if (change) change(*product);
      products.push_back(product);
    }
    strip->SetSlot(StorePopup::TYPE::Recommend, products, {},
                   [this](int32_t, const Shared<StoreItemParam>& product) { touched = product->code; });
    run(0.5);
  }
  std::string codesOf(int column) {  // of its places; 0: nothing stands there
    auto cell = strip->object()->find(fmt::format("list/Container/{}", column));
    if (!cell) return "";
    std::string codes;
    for (auto* place : {"whole", "upper", "lower"}) {
      int16_t code = 0;
      for (auto& item : cell->find(place)->children())
        if (item->activeSelf()) code = item->get<StoreItem>()->GetParam()->code;
      codes += fmt::format("{} ", code);
    }
    return codes;
  }
};

}  // namespace

// However wide and narrow products are mixed, each is shown once, the wide ones first, and a touch names it.
TEST(StoreStrip, showsEachProductOnce) {
  StripGame game;
  std::mt19937 random(7);
  for (int round = 0; round < 20; round++) {
    std::vector<int32_t> sizes(random() % 30 + 1);
    for (auto& size : sizes) size = int32_t(random() % 3);
    std::vector<std::string> expected;
    std::vector<size_t> narrow;
    for (size_t i = 0; i < sizes.size(); i++)
      if (sizes[i] == 2)
        narrow.push_back(i + 1);
      else
        expected.push_back(fmt::format("{} 0 0 ", i + 1));
    for (size_t i = 0; i < narrow.size(); i += 2)
      expected.push_back(fmt::format("0 {} {} ", narrow[i], i + 1 < narrow.size() ? narrow[i + 1] : 0));

    game.show(sizes);
    for (size_t column = 0; column < expected.size(); column++) {
      game.strip->JumpToDataIndex(int32_t(column), false);
      game.run(0.05);
      EXPECT_EQ(game.codesOf(int(column)), expected[column]) << fmt::format("{} in {}", column, fmt::join(sizes, " "));
    }
  }
}

// The columns fill a view that is wider than they need, also when it changes. Many scroll.
TEST(StoreStrip, fewProductsShareTheView) {
  StripGame game;
  auto columns = [&](double room) {  // their widths
    auto& edge = game.strip->list->padding;
    game.strip->object()->setSizeDelta({room + edge.left + edge.right, 508});
    game.run(0.1);
    std::string widths;
    for (auto& cell : game.strip->object()->allInChildren<StoreMatrixCellView>())
      if (cell->dataIndex >= 0) widths += fmt::format("{:.0f} ", cell->object()->rect().width);
    return widths;
  };
  game.show({1});
  EXPECT_EQ(columns(1200), "600 ");
  game.show({1, 2, 2});
  EXPECT_EQ(columns(1200), "600 600 ");
  EXPECT_EQ(columns(800), "400 400 ");
  game.show({1, 2, 2, 2});
  EXPECT_EQ(columns(1200), "400 400 400 ");
  EXPECT_EQ(columns(800), "306 306 306 ");
}

TEST(StoreStrip, whatIsSoldOutCanNotBeBought) {
  StripGame game;
  game.show({2, 2}, [](auto& product) { product.isSoldout = product.code == 2; });
  game.tap("strip/list/Container/0/upper/recommend/storebutton");
  EXPECT_EQ(game.touched, 1);
  auto soldOut = game.strip->object()->find("list/Container/0/lower/recommend")->get<StoreItem>();
  EXPECT_FALSE(soldOut->storebutton->interactable());
  EXPECT_TRUE(soldOut->objSoldOut->activeSelf());
}

TEST(StoreStrip, timeRunsOn) {
  StripGame game;
  auto product = std::make_shared<RecommendStoreItemParam>();
  product->code = 5;
  product->isTimeLimit = true;
  int asked = 0;
  game.strip->SetSlot(StorePopup::TYPE::Recommend, {product},
                      [&](int16_t code) { return fmt::format("{}: {}", code, ++asked); }, {});
  game.run(1);
  auto cell = game.strip->object()->find("list/Container/0/upper/recommend")->get<RecommendStoreItem>();
  EXPECT_EQ(cell->timeLimit->text, fmt::format("5: {}", asked));
  EXPECT_GT(asked, 5);
  EXPECT_LT(asked, 12);
}

TEST(StoreStrip, aFreePackWaitsForItsVideo) {
  using namespace std::chrono_literals;
  StripGame game;
  auto pack = std::make_shared<CardPackStoreItemParam>();
  pack->isAD = true;
  pack->OpenText = "open", pack->remainingText = "in {0}";
  pack->timeFunc = &TimeControl::CurrentTime;
  pack->nextOpenTime = TimeControl::CurrentTime() + 2s;
  int ends = 0;
  pack->timeEnd = [&] { ++ends; };
  game.strip->SetSlot(StorePopup::TYPE::CardPack, {pack}, {},
                      [&](int32_t, const Shared<StoreItemParam>&) { ++game.touched; });
  game.run(1);
  auto cell = game.strip->object()->find("list/Container/0/upper/cardPack")->get<CardPackStoreItem>();
  EXPECT_EQ(cell->remainingTime->text, "in 00:01");
  EXPECT_FALSE(cell->adButton->interactable());
  game.run(2);
  EXPECT_EQ(cell->remainingTime->text, "open");
  EXPECT_EQ(ends, 1);
  game.tap(cell->adButton->object());
  EXPECT_EQ(game.touched, 1);
}

TEST(StoreSortBar, whatThePlayerOwns) {
  GameWithServer game;
  auto object = Layouts::make("dev/store", SceneControl::SceneObject())->find("sort");
  object->setActive(true);
  auto bar = object->get<StoreSortView>();
  bar->SettingTopView();
  std::string told;
  bar->BindEvent(StoreSortView::EVENT::Have,
                 [&](int32_t, const Value& choice) { told += fmt::format("have {} ", convert<int32_t>(choice)); });
  bar->BindEvent(StoreSortView::EVENT::Group, [&](int32_t, const Value&) { told += "group "; });
  game.run(0.2);
  game.tap("sort/group");
  game.tap("sort/sort");
  game.run(0.2);
  game.tap("sort/options/1");
  game.run(0.2);
  EXPECT_EQ(told, "group have 1 ");
  EXPECT_EQ(bar->sortButtonText->text, LocaleControl::GetString(181413008));
  EXPECT_FALSE(bar->sortListObj->activeSelf());
  EXPECT_TRUE(bar->sortTypeList[1].selectedObj->activeSelf());
  EXPECT_FALSE(bar->sortTypeList[0].selectedObj->activeSelf());
}
