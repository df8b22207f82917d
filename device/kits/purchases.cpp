#include "device/kits/purchases.h"

#include "device/kits/stand_ins.h"
#include "foundation/record.h"
#include "foundation/string.h"

// The payment panel. The stand-in "purchase" answers in its place.
class PurchasePanel : public Component {
 public:
  std::function<void(bool isPaid)> answer;

  void OnPay() { End(true); }
  void OnCancel() { End(false); }

  Ref<Label> productName, price;
  FIELDS(PurchasePanel, Component, productName, price, OnPay, OnCancel)

 private:
  void End(bool isPaid) {
    auto told = std::exchange(answer, {});
    object()->destroy();
    if (told) told(isPaid);
  }
};
COMPONENT(PurchasePanel)

const JsonFields& LocalOrder::Fields() {
  static const JsonFields list = jsonFields<LocalOrder>({
      {"id",          &LocalOrder::id         },
      {"sku",         &LocalOrder::sku        },
      {"payload",     &LocalOrder::payload    },
      {"time",        &LocalOrder::time       },
      {"isConfirmed", &LocalOrder::isConfirmed}
  });
  return list;
}

namespace {

// A file of its own: what the player paid for outlives the game's data.
class Orders {
 public:
  Orders() : file_(KeyStore::open(Paths::persistent() / "purchases.json")) {
    if (file_->has("orders")) all_ = fromText<std::vector<LocalOrder>>(file_->getText("orders"));
  }
  const std::vector<LocalOrder>& All() const { return all_; }
  LocalOrder Add(const std::string& sku, const std::string& payload) {
    all_.push_back({fmt::format("LOCAL-{}-{}", payload, all_.size() + 1), sku, payload, Time::unixMs()});
    Save();
    return all_.back();
  }
  void Confirm(const std::string& id) {
    for (auto& order : all_)
      if (order.id == id) order.isConfirmed = true;
    Save();
  }

 private:
  std::unique_ptr<KeyStore> file_;
  std::vector<LocalOrder> all_;

  void Save() {
    file_->setText("orders", toText(all_));
    file_->save();
  }
};

std::string ReceiptOf(const LocalOrder& order) {
  std::string data = toText(Json(Json::Object{
      {"orderId",   order.id     },
      {"productId", order.sku    },
      {"payload",   order.payload},
      {"time",      order.time   }
  }));
  std::string payload = toText(Json(Json::Object{
      {"json",      data           },
      {"signature", "local machine"}
  }));
  return toText(Json(Json::Object{
      {"TransactionID", order.id},
      {"Payload",       payload }
  }));
}

}  // namespace

std::vector<LocalOrder> LocalOrders() { return Orders().All(); }

namespace {

struct LocalPurchaseKit : IPurchaseKit {
  void StartServices(const std::string&, std::function<void()> done) override {
    if (!StandIns::Is("purchase", "silent")) App::runOnMain(done);
  }

  void Initialize(const std::vector<Offer>& offers, std::weak_ptr<Listener> listener) override {
    offers_ = offers;
    listener_ = std::move(listener);
    App::runOnMain([this] {
      if (auto game = listener_.lock()) game->OnInitialized(Products());
      for (auto& order : LocalOrders())
        if (!order.isConfirmed) Report(order);
    });
  }

  void StartPurchase(const std::string& sku, const std::string& payload) override {
    StandIns::Note("purchase", sku);
    App::runOnMain([this, sku, payload] {
      auto offer = std::ranges::find(offers_, sku, &Offer::sku);
      if (offer == offers_.end() || IsHidden(sku)) return Fail(sku, {.message = "this product isn't for sale"});
      if (auto error = StandIns::Argument("purchase", "error")) return Fail(sku, {.message = *error});
      auto answer = [this, sku, payload](bool isPaid) {
        isPaid ? Report(Orders().Add(sku, payload)) : Fail(sku, {.isCancelled = true});
      };
      if (!StandIns::Is("purchase", "ask")) return answer(!StandIns::Is("purchase", "cancel"));
      auto panel = Layouts::make("StandIn/Purchase");
      panel->keepAcrossScenes();
      auto view = panel->get<PurchasePanel>();
      view->productName->text = offer->name();
      view->price->text = PriceText(offer->price);
      view->answer = answer;
    });
  }

  void Confirm(const Purchase& purchase) override { Orders().Confirm(purchase.transactionID); }

 private:
  std::vector<Offer> offers_;
  std::weak_ptr<Listener> listener_;

  static bool IsHidden(const std::string& sku) { return StandIns::Argument("purchase", "hidden") == sku; }
  static std::string PriceText(double price) { return "₩" + StringExtension::ToCommaSeparatedStringR(price, 3); }

  std::vector<Product> Products() const {
    std::vector<Product> products;
    for (auto& offer : offers_)
      products.push_back({
          .sku = offer.sku,
          .isAvailable = !IsHidden(offer.sku),
          .priceText = PriceText(offer.price),
          .price = offer.price,
          .isoCurrencyCode = "KRW",
          .detail = toText(Json(Json::Object{{"productId", offer.sku}, {"title", offer.name()}}
            ))
      });
    return products;
  }
  void Report(const LocalOrder& order) {
    auto game = listener_.lock();
    if (game && game->ProcessPurchase({order.sku, order.id, ReceiptOf(order)}) == Taken::Complete)
      Orders().Confirm(order.id);
  }
  void Fail(const std::string& sku, const Failure& failure) {
    if (auto game = listener_.lock()) game->OnPurchaseFailed(sku, failure);
  }
};

Shared<IPurchaseKit> attached;

}  // namespace

IPurchaseKit& PurchaseKit() {
  static LocalPurchaseKit local;
  return attached ? *attached : local;
}
void AttachPurchaseKit(Shared<IPurchaseKit> kit) { attached = std::move(kit); }
