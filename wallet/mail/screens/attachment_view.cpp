#include "wallet/mail/screens/attachment_view.h"

#include "foundation/format.h"
#include "net/payment_category.h"

COMPONENT(AttachmentView)

namespace {

enum Picture { Diamond, RhythmPoint, Headphone, Coin, Cards, Other };  // in the layout's order

Picture PictureOf(PaymentCategory category) {
  using enum PaymentCategory;
  if (IsOneOf(category, {DIAMOND, FREE_DIAMOND})) return Diamond;
  if (IsOneOf(category, {RHYTHM_POINT, FREE_RHYTHM_POINT})) return RhythmPoint;
  if (IsOneOf(category, {HEADPHONE, FREE_HEADPHONE})) return Headphone;
  if (IsOneOf(category, {QUARVCOIN, FREE_QUARVCOIN})) return Coin;
  return IsPaymentTypeCard(category) ? Cards : Other;
}

}  // namespace

void AttachmentView::Show(std::optional<PaymentCategory> category, int32_t quantity) {
  object()->setActive(category.has_value());
  if (!category) return;
  picture->sprite = pictures->GetSprite(PictureOf(*category));
  amount->text = quantity > 0 ? Text::Format("{0:N0}", quantity) : "";
}
