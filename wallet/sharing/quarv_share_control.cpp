#include "wallet/sharing/quarv_share_control.h"

#include "wallet/sharing/rules/share_error.h"

namespace {

using Target = IShareKit::Target;

int32_t screen = 0;  // the one that shares now

// These may stay open for as long as the player likes. The others answer soon, and somebody may wait for them with the
// loading sign up.
bool EndsWithScreen(Target target) { return target == Target::Sheet || target == Target::Instagram; }

void Share(Target target, const Shared<Texture>& picture, const std::string& text,
           QuarvShareControl::Callback callback) {
  ShareKit().Share(target, picture, text, [=, asked = screen](ShareResult result) {
    CheckResult(result);
    if (callback && (asked == screen || !EndsWithScreen(target))) callback(result);
  });
}

}  // namespace

void QuarvShareControl::SystemSharingDialog(const Shared<Texture>& picture, Callback callback) {
  Share(Target::Sheet, picture, "", std::move(callback));
}
void QuarvShareControl::ShareToFacebook(const Shared<Texture>& picture, Callback callback) {
  Share(Target::Facebook, picture, "", std::move(callback));
}
void QuarvShareControl::ShareToTwitter(const Shared<Texture>& picture, const std::string& text, Callback callback) {
  Share(Target::Twitter, picture, text, std::move(callback));
}
void QuarvShareControl::ShareToInstagram(const Shared<Texture>& picture, Callback callback) {
  Share(Target::Instagram, picture, "", std::move(callback));
}
void QuarvShareControl::SaveImage(const Shared<Texture>& picture, const std::string& name, Callback callback) {
  Share(Target::Gallery, picture, name, std::move(callback));
}
void QuarvShareControl::Clear() { ++screen; }
