#include "device/push/deep_link_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/startup.h"
#include "device/kits/link_kit.h"
#include "foundation/log.h"
#include "foundation/uri.h"
#include "net/commands/account.h"
#include "net/response_code.h"

COMPONENT(DeepLinkControl)
static GamePart<DeepLinkControl> part;

namespace {

struct Coupon {
  std::string code;  // empty: none waits
  Handle request;    // null: it wasn't sent yet
} coupon;

constexpr int32_t redeemed = 2500, refused = 2501, failed = 2502;  // popups
constexpr int32_t alreadyUsed = -5118;                             // what the server answers

// Whether the server has judged the coupon. Some refusals begin the game anew, and would do so for ever if it were sent
// again.
bool IsAnswered(Handle request) {
  constexpr int32_t toAnyRequest[] = {ResponseCode::RETRY, ResponseCode::MAINTENANCE, ResponseCode::ASSET_UPDATED};
  while (request && request->replacedBy) request = request->replacedBy;
  return request && request->response && !std::ranges::count(toAnyRequest, request->code());
}

}  // namespace

void DeepLinkControl::whenFirstFrame() {
  Super::whenFirstFrame();
  LinkKit::Listen({this, &DeepLinkControl::OnDynamicLink});
}

// The game begins anew, perhaps because the player gave up on a request that failed: his coupon is sent again.
void DeepLinkControl::whenDestroyed() {
  coupon = {IsAnswered(coupon.request) ? "" : coupon.code, nullptr};
  LinkKit::StopListening({this, &DeepLinkControl::OnDynamicLink});
  Super::whenDestroyed();
}

void DeepLinkControl::DataParse(const std::string& data) {
  try {
    auto query = UriQuery::Parse(data);
    auto* code = query.keyValues.Find("qr_code_coupon");
    // The same one, touched again, isn't another coupon.
    if (code && *code != coupon.code) coupon = {*code, nullptr};
  } catch (const std::exception& e) {  // links come from anywhere
    DebugX::LogWarning("A link into the game can't be read: {0}", e.what());
  }
}

void DeepLinkControl::CheckQRCodeCoupon(std::function<void()> callback) {
  if (!coupon.code.empty() && !coupon.request) return CheckQRCodeCouponUseAndProvide(coupon.code, std::move(callback));
  if (callback) callback();
}

void DeepLinkControl::CheckQRCodeCouponUseAndProvide(const std::string& couponCode, std::function<void()> callback) {
  bool isShownAlready = LoadingIndicator::IsActive();
  if (!isShownAlready) LoadingIndicator::Active();
  auto request = Account::checkQRCodeCouponUseAndProvide(
      [isShownAlready, couponCode, callback = std::move(callback)](const Handle& reply) {
        if (coupon.code == couponCode) coupon = {};  // else another link has come meanwhile
        if (!isShownAlready) LoadingIndicator::Complete();
        int32_t popup = reply->isSucceed() ? redeemed : reply->code() == alreadyUsed ? refused : failed;
        ViewControl::OpenLocalePopup(popup, [callback](bool) {
          if (callback) callback();
        });
      },
      couponCode);
  if (coupon.code == couponCode) coupon.request = request;
}
