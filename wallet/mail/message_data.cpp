#include "wallet/mail/message_data.h"

#include "app/texts/locale.h"
#include "foundation/format.h"
#include "net/payment_category.h"
#include "net/time_control.h"
#include "wallet/mail/rules/attachment_name.h"
#include "wallet/user_items.h"

namespace {

// "Locale@123" is the text of that code.
std::string TakeCode(const std::string& text, bool& isLocale) {
  constexpr std::string_view sign = "Locale@";
  if (text.find(sign) == text.npos) return text;
  isLocale = true;
  return text.substr(sign.size());
}

std::string NameOf(const Message& message) {
  if (!message.provideItem) return "";
  auto text = TextOfAttachment(*message.provideItem);
  auto pattern = LocaleControl::GetString(text.code);
  auto quantity = Text::Format("{0:N0}", message.quantity.value_or(0));
  switch (text.filling) {
    case AttachmentText::Quantity:
      return Text::Format(pattern, quantity);
    case AttachmentText::SubAndQuantity:
      return Text::Format(pattern, message.provideItemSub, quantity);
    default:
      return pattern;
  }
}

}  // namespace

MessageData::MessageData(Shared<Message> raw)
    : Raw(std::move(raw)),
      Subject(TakeCode(Raw->subject, IsLocale)),
      Description(TakeCode(Raw->description, IsLocale)),
      provideItemName(NameOf(*Raw)) {}

bool MessageData::IsCardProvideItem() const { return Raw->provideItem && IsPaymentTypeCard(*Raw->provideItem); }

bool MessageData::CheckSelectCardFull() const {
  constexpr int64_t most = 999;
  auto category = Raw->provideItem;
  if (category != PaymentCategory::SELECT_ARTIST && category != PaymentCategory::SELECT_GROUP) return false;
  if (!Raw->quantity) return false;
  return *Raw->quantity + UserControl::FindSelectCardCount(*category, GradeIndexOf(Raw->provideItemSub)) > most;
}

DateTime MessageData::ExpiredTime() const { return TimeControl::UnixMsToDateTime(Raw->expiredAt); }
