#include "tests/support/test.h"
#include "wallet/mail/message_data.h"

TEST(Messages, aSignBeforeADigitNamesAText) {
  struct Case {
    std::string subject, description;
    bool isLocale;
    std::string expectedSubject, expectedDescription;
  } cases[] = {
      {"Locale@123", "Locale@7", true,  "123",   "7"    },
      {"Locale@123", "plain",    true,  "123",   "plain"},
      {"plain",      "Locale@7", true,  "plain", "7"    },
      {"plain",      "",         false, "plain", ""     },
  };
  for (auto& c : cases) {
    auto raw = std::make_shared<Message>();
    raw->subject = c.subject;
    raw->description = c.description;
    MessageData message(raw);
    EXPECT_EQ(message.IsLocale, c.isLocale) << c.subject << c.description;
    EXPECT_EQ(message.Subject, c.expectedSubject);
    EXPECT_EQ(message.Description, c.expectedDescription);
  }
}
