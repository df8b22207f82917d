// Purchases that are cut: a process of its own buys and dies, and the next start goes on where it stopped.
#include <random>

#include "app/overlays/loading_indicator.h"
#include "tests/store/killed_game.h"
#include "tools/tours/touch_product.h"

namespace {

// The moments in the order a purchase reaches them. The numbers travel between processes and come
// back by a cast. shopping draws from the first three, which DeadlyKit can cut, so AnswerLost has
// to stay last.
enum class Cut { Begun, Paid, Settled, AnswerLost };

// The device's store, that ends the process at one moment.
struct DeadlyKit : IPurchaseKit, IPurchaseKit::Listener {
  // The kit is looked up before this one is attached in its place, so local is the earlier kit and
  // calls don't come back here.
  explicit DeadlyKit(Cut cut, int before = 0) : cut(cut), before(before), local(PurchaseKit()) {}
  const Cut cut;
  int before;  // purchases that go well
  IPurchaseKit& local;
  std::weak_ptr<Listener> game;

  void reach(Cut moment) {
    // Counts down at the chosen moment alone. With before = 2 the first two purchases pass and the
    // third ends the process.
    if (cut == moment && before-- == 0) die();
  }

  void StartServices(const std::string& environment, std::function<void()> done) override {
    local.StartServices(environment, done);
  }
  void StartPurchase(const std::string& sku, const std::string& payload) override {
    reach(Cut::Begun);
    local.StartPurchase(sku, payload);
  }
  void Confirm(const Purchase& purchase) override {
    reach(Cut::Settled);
    local.Confirm(purchase);
  }
  // Puts itself between the two: the game's listener is kept here, and the local kit reports to
  // this object, which passes the news on.
  void Initialize(const std::vector<Offer>& offers, std::weak_ptr<Listener> listener) override {
    game = listener;
    // The local kit takes a weak pointer, which needs an owner behind it. This one deletes
    // nothing, since the kit belongs to whoever attached it. Being static, it stays with the first
    // kit of the process, so one process can use just one.
    static const Shared<DeadlyKit> self(this, [](auto) {});
    local.Initialize(offers, self);
  }

  void OnInitialized(const std::vector<Product>& products) override { game.lock()->OnInitialized(products); }
  void OnInitializeFailed(const std::string& reason, const std::string& message) override {
    game.lock()->OnInitializeFailed(reason, message);
  }
  Taken ProcessPurchase(const Purchase& purchase) override {
    // The money is gone, but the game hasn't heard of it: the next start has to learn it from the
    // device's store.
    reach(Cut::Paid);
    return game.lock()->ProcessPurchase(purchase);
  }
  void OnPurchaseFailed(const std::string& sku, const Failure& failure) override {
    game.lock()->OnPurchaseFailed(sku, failure);
  }
};

}  // namespace

// Disabled tests are halves of a story. runElsewhere() starts them by name in a process of their
// own, with a folder and a number.
TEST(CutPurchases, DISABLED_oneCut) {
  auto cut = Cut(givenNumber());
  Device device(givenFolder());
  StandIns::Set("purchase", "paid");
  // Attached before the sign-in, so that the game already meets this kit when it sets up its
  // store.
  if (cut != Cut::AnswerLost) AttachPurchaseKit(std::make_shared<DeadlyKit>(cut));
  device.createPlayer();
  device.signIn();
  // Here the kit does its work undisturbed; the server's answer is what goes missing, and the
  // process ends after that.
  if (cut == Cut::AnswerLost) device.server.fault("Store.buyDiamondCheck", "lost");
  buy(device);
  if (cut == Cut::AnswerLost) die();
  FAIL() << "nothing was cut";
}

TEST(CutPurchases, DISABLED_nextStart) {
  bool isPaid = Cut(givenNumber()) != Cut::Begun;
  Device device(givenFolder());
  device.signIn();
  // A bool compared with a size: one order if it was paid, none if the process ended before.
  EXPECT_EQ(LocalOrders().size(), isPaid);
  EXPECT_EQ(openOrders(), 0);
  EXPECT_FALSE(StoreControl::IsUncompletedProduct());
  EXPECT_EQ(UserControl::PaidDiamond(), isPaid ? DiamondStoreControl::Find(1)->Quantity() : 0);
  // The game and the server must agree, or the diamonds would be shown without being owned.
  EXPECT_EQ(UserControl::PaidDiamond(), standin::numberOf(device.playerOfServer().user["diamond"]));
}

TEST(CutPurchases, areFinishedOnce) {
  for (auto cut : {Cut::Begun, Cut::Paid, Cut::Settled, Cut::AnswerLost}) {
    // The folder carries the player and the orders from one process to the next.
    Folder folder;
    runElsewhere("oneCut", folder.path, int(cut));
    runElsewhere("nextStart", folder.path, int(cut));
    runElsewhere("nextStart", folder.path, int(cut));  // nothing comes twice
  }
}

// The player is in the store, before the payment panel: he hasn't paid yet, or has just done so.
TEST(CutPurchases, DISABLED_atThePanel) {
  bool pays = Cut(givenNumber()) == Cut::Paid;
  Device device(givenFolder());
  SceneControl::Stage<StandInScene> inventory{SCENE_TYPE::Inventory};
  auto touch = [&](const std::string& button) {
    ASSERT_TRUE(device.runUntil([&] { return !device.dump(button).empty() && !LoadingIndicator::IsActive(); }));
    device.run(ReadingTime(button, 0.5));
    device.tap(button);
  };
  StandIns::Set("purchase", "ask");
  AttachPurchaseKit(std::make_shared<DeadlyKit>(Cut::Paid));
  device.createPlayer();
  device.signIn();
  device.openScene(SCENE_TYPE::Inventory);
  touch("TopView/diamondButton");
  ASSERT_TRUE(device.runUntil([] { return Popup::Focused().as<StorePopup>() && !LoadingIndicator::IsActive(); }));
  device.run(0.5);
  touchProduct(device, 1);
  touch("Popup_Store_Buy/btnOk");
  ASSERT_TRUE(device.runUntil([&] { return !device.dump("Purchase/Pay").empty(); }));
  // Begun means here that the panel is open and nothing is paid. Otherwise the tap on Pay lets the
  // kit end the process at Paid.
  if (!pays) die();
  device.tap("Purchase/Pay");
  device.run(5);
  FAIL() << "nothing was cut";
}
TEST(CutPurchases, inTheStore) {
  for (auto cut : {Cut::Begun, Cut::Paid}) {
    Folder folder;
    runElsewhere("atThePanel", folder.path, int(cut));
    runElsewhere("nextStart", folder.path, int(cut));
  }
}

// --- What is left over of products that nobody sells any more.

namespace {

// Starts a server just to read the end from its tables, so the tests follow when the tables
// change.
int64_t endOfSale(int16_t diamonds) {  // as the demo's tables have it
  standin::Server server({.content = DemoTables::folder()});
  int64_t end = 0;
  server.run([&](standin::World& world) {
    end = standin::numberOf(world.content.row("DiamondStoreData", diamonds)["sellEndAt"]);
  });
  return end;
}
constexpr int16_t endingSoon = 5;

// The file must hold an order with this sku: if find() has no match, replace() throws.
void forgetSku(const std::string& sku) {  // of the first order: as if its product had gone from all tables
  auto file = Paths::persistent() / "purchases.json";
  auto orders = KeyStore::open(file);
  auto text = orders->getText("orders");
  text.replace(text.find(sku), sku.size(), "gone");
  orders->setText("orders", text);
  orders->save();
}

}  // namespace

TEST(CutPurchases, DISABLED_justBeforeTheEnd) {
  // One minute before the end in milliseconds; the purchase is paid and then cut.
  Device device(givenFolder(), endOfSale(endingSoon) - 60'000);
  StandIns::Set("purchase", "paid");
  AttachPurchaseKit(std::make_shared<DeadlyKit>(Cut::Paid));
  device.createPlayer();
  device.signIn();
  buy(device, endingSoon);
}
TEST(CutPurchases, DISABLED_afterTheEnd) {
  // An hour after the end the product can't be found any more, but the 120 diamonds that were paid
  // for must still come.
  Device device(givenFolder(), endOfSale(endingSoon) + 3'600'000);
  device.signIn();
  EXPECT_FALSE(DiamondStoreControl::Find(endingSoon));
  EXPECT_EQ(openOrders(), 0);
  EXPECT_EQ(UserControl::PaidDiamond(), 120);
}
TEST(CutPurchases, ofAnEndedProduct) {
  Folder folder;
  runElsewhere("justBeforeTheEnd", folder.path, 0);
  runElsewhere("afterTheEnd", folder.path, 0);
}

// It stays at the device's store, and is in nobody's way.
TEST(CutPurchases, DISABLED_unknownProduct) {
  {
    // Opens the game's home without a device, so that the file is changed and closed before the
    // next start reads it.
    Headless before({.home = givenFolder() / "home"});
    forgetSku(LocalOrders().front().sku);
  }
  Device device(givenFolder());
  device.signIn();
  EXPECT_EQ(openOrders(), 1);
  EXPECT_EQ(UserControl::PaidDiamond(), 0);
  StandIns::Set("purchase", "paid");
  device.server.fault("Store.buyDiamondCheck", "refused");
  // The refused purchase stays unfinished until the next sign-in, which brings its 300 diamonds.
  // The unknown order is passed over and remains the one that is open.
  EXPECT_EQ(buy(device, 2).result, IAP_RESULT::NetworkExcept);
  device.signIn();
  EXPECT_EQ(openOrders(), 1);
  EXPECT_EQ(UserControl::PaidDiamond(), 300);
}
TEST(CutPurchases, ofAnUnknownProduct) {
  Folder folder;
  runElsewhere("oneCut", folder.path, int(Cut::Paid));
  runElsewhere("unknownProduct", folder.path, 0);
}

namespace {

struct LateKit : DeadlyKit {
  // With 1000 purchases to go well first, the cut never comes in these tests; what is used is the
  // passing on of calls.
  LateKit() : DeadlyKit(Cut::Begun, 1000) {}
  std::function<void()> start;
  // Keeps the callback instead of calling it: the store counts as not started until the test calls
  // start().
  void StartServices(const std::string&, std::function<void()> done) override { start = done; }
};

}  // namespace

// The device's store doesn't start: nobody waits for it longer than its time, and it may still come.
TEST(CutPurchases, DISABLED_lateStore) {
  auto late = std::make_shared<LateKit>();
  AttachPurchaseKit(late);
  Device device(givenFolder());
  device.createPlayer();
  // Set before the sign-in, which waits for the store; a short time keeps the test quick.
  StoreControl::ReadProductTimeout = 3;
  device.signIn();
  EXPECT_FALSE(StoreControl::IapEnabled());
  StandIns::Set("purchase", "paid");
  // Without a store the purchase fails at once and leaves no order behind that might be finished
  // later.
  EXPECT_EQ(buy(device).result, IAP_RESULT::Except);
  EXPECT_TRUE(LocalOrders().empty());
  late->start();
  device.run(0.2);
  EXPECT_TRUE(StoreControl::IapEnabled());
  EXPECT_EQ(buy(device).result, IAP_RESULT::Ok);
}
TEST(CutPurchases, storeStartsLate) {
  Folder folder;
  runElsewhere("lateStore", folder.path, 0);
}

// What was paid before comes with the next purchase. When that is the same, it isn't paid twice.
TEST(CutPurchases, DISABLED_paidBeforeALateStart) {
  auto late = std::make_shared<LateKit>();
  AttachPurchaseKit(late);
  Device device(givenFolder());
  StoreControl::ReadProductTimeout = 3;
  device.signIn();
  EXPECT_EQ(buy(device).result, IAP_RESULT::Except);
  late->start();
  device.run(0.2);
  EXPECT_TRUE(StoreControl::IsUncompletedProduct());
  StandIns::Set("purchase", "paid");
  auto wanted = int16_t(givenNumber());
  auto bought = buy(device, wanted);
  EXPECT_EQ(bought.result, IAP_RESULT::Ok);
  take(device, bought.rewards);
  bool isTheSame = wanted == 1;
  // When product 1 is wanted again, the old payment serves it and one order remains. When 2 is
  // wanted, both are delivered: the quantity of product 1 and the 300 of product 2.
  EXPECT_EQ(LocalOrders().size(), isTheSame ? 1 : 2);
  EXPECT_EQ(openOrders(), 0);
  int32_t others = isTheSame ? 0 : DiamondStoreControl::Find(wanted)->Quantity();
  EXPECT_EQ(UserControl::PaidDiamond(), DiamondStoreControl::Find(1)->Quantity() + others);
  EXPECT_EQ(UserControl::PaidDiamond(), standin::numberOf(device.playerOfServer().user["diamond"]));
}
TEST(CutPurchases, ofAStoreThatStartsLate) {
  for (int wanted : {1, 2}) {
    Folder folder;
    runElsewhere("oneCut", folder.path, int(Cut::Paid));
    runElsewhere("paidBeforeALateStart", folder.path, wanted);
  }
}

// Some hundred purchases in a row: paid, cancelled, cut, and with answers that get lost.
TEST(CutPurchases, DISABLED_shopping) {
  // The seed comes from outside, so a failing run can be repeated with its number.
  std::mt19937 chance{unsigned(givenNumber())};
  auto one = [&](int in) { return chance() % unsigned(in) == 0; };
  Device device(givenFolder());
  // About half of the runs are to be cut, at one of the kit's three moments and after 0 to 59
  // purchases that go well.
  if (one(2)) AttachPurchaseKit(std::make_shared<DeadlyKit>(Cut(chance() % 3), int(chance() % 60)));
  // The runs share a folder, so just the first one makes the player.
  preferences().has("fkgiruw2k3i3") ? void() : device.createPlayer();
  device.signIn();
  for (int i = 0; i < 60; i++) {
    StandIns::Set("purchase", one(5) ? "cancel" : one(20) ? "error:no money" : "paid");
    bool isLost = one(40);
    if (isLost) device.server.fault("Store.buyDiamondCheck", one(2) ? "lost" : "refused");
    auto bought = buy(device, int16_t(1 + chance() % 4));
    take(device, bought.rewards);
    // The order is still open; the next run in the folder has to finish it.
    if (bought.result == IAP_RESULT::NetworkExcept) die();  // the game starts all over
    // A cancelled purchase never reaches the server, so its fault would otherwise wait for a later
    // one.
    device.server.mend();
  }
}

TEST(CutPurchases, DISABLED_sum) {
  Device device(givenFolder());
  device.signIn();
  int64_t paid = 0;
  // Adds up what the orders on the device are worth, by looking up the quantity behind their sku.
  for (auto& order : LocalOrders())
    for (auto& [code, product] : DiamondStoreControl::Map())
      if (product->Sku() == order.sku) paid += product->Quantity();
  // At most 540 purchases are tried in nine runs. More than 150 orders show that enough was really
  // paid for the sums to mean something.
  EXPECT_GT(LocalOrders().size(), 150);
  EXPECT_EQ(openOrders(), 0);
  EXPECT_EQ(UserControl::PaidDiamond(), paid);
  EXPECT_EQ(paid, standin::numberOf(device.playerOfServer().user["diamond"]));
}

TEST(CutPurchases, goodsForAllThatWasPaid) {
  Folder folder;
  // One after the other in the same folder, since a run begins with what the one before left open.
  // sum comes last and its sign-in finishes the rest.
  for (int seed = 1; seed <= 9; seed++) runElsewhere("shopping", folder.path, seed);
  runElsewhere("sum", folder.path, 0);
}
