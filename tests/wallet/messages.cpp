/*
 * Checks how a raw Message turns into what the player reads. The tests fill a Message, wrap it in
 * MessageData and compare the derived fields, or hand a description straight to
 * MessageControl::ConvertDescription. Cases stand in tables, and most expectations print the case
 * so that a failure names its row. Attachment names are looked up by text code at run time instead
 * of being written out, so rewording a text does not break the test.
 */
#include "app/texts/locale.h"
#include "content/types.h"
#include "foundation/string.h"
#include "tests/support/signed_in_game.h"
#include "wallet/mail/message_control.h"
#include "wallet/mail/rules/attachment_name.h"

// The two fields are judged separately: "Locale@123" is cut to "123" while "plain" beside it
// passes unchanged. One field of that form is enough to set IsLocale.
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

TEST(Messages, namesOfAttachments) {
  using enum PaymentCategory;
  // The expected string starts with the code of a text, and the values for its placeholders follow
  // in order, parted by spaces. "310 S 12,345" is text 310 with S for {0} and 12,345 for {1};
  // "305" is a text taken as it stands.
  struct Case {
    PaymentCategory item;
    std::string expected;
  } cases[] = {
      {FREE_DIAMOND,                       "300 12,345"  },
      {FREE_RHYTHM_POINT,                  "301 12,345"  },
      {RHYTHM_POINT,                       "399"         },
      {HEADPHONE,                          "302 12,345"  },
      {QUARVCOIN,                          "303 12,345"  },
      {LEVEL_CARD_PACK_5,                  "305"         },
      {CARD_PACK_PREMIUM_NEW2_10,          "306"         },
      {CARD_PACK_PREMIUM_30,               "307"         },
      {CARD_PACK_NORMAL_3,                 "308 12,345"  },
      {CARD_PACK_PRISM_30,                 "309 12,345"  },
      {LIMITED_THEME_CARD,                 "310 S 12,345"},
      {CARD_PACK_PRIZM_SPECIAL,            "311 S 12,345"},
      {CARD_PACK_MATERIAL,                 "312 12,345"  },
      {SELECT_CARD,                        "313 S 12,345"},
      {SELECT_ARTIST,                      "314 S 12,345"},
      {SELECT_GROUP_CARD_SELECTED,         "315 S 12,345"},
      {THEME_CHANGER,                      "316 12,345"  },
      {CARD_PACK_PREMIUM_NEW3,             "317 12,345"  },
      {LIVE_THEME_CARD,                    "320 12,345"  },
      {MYLOBBY_BG,                         "321 12,345"  },
      {SOUND,                              "322 12,345"  },
      {VIDEO,                              "323 12,345"  },
      {EVENT_SELECT_CARD,                  "324 S 12,345"},
      {LIMITED_CARD_PACK_PREMIUM,          "325"         },
      {LIMITED_CARD_PACK_PREMIUM_5,        "326"         },
      {LIMITED_CARD_PACK_PREMIUM_10,       "327"         },
      {LIMITED_CARD_PACK_PREMIUM_30,       "328"         },
      {LIMITED_PRISM_CARD_PACK_PREMIUM,    "329"         },
      {LIMITED_PRISM_CARD_PACK_PREMIUM_5,  "330"         },
      {LIMITED_PRISM_CARD_PACK_PREMIUM_10, "331"         },
      {LIMITED_PRISM_CARD_PACK_PREMIUM_30, "332"         },
      {PROFILE,                            "399"         },
  };
  SignedInGame game;
  for (auto& c : cases) {
    auto raw = std::make_shared<Message>();
    raw->provideItem = c.item;
    raw->provideItemSub = "S";
    // Above a thousand, so that the comma in "12,345" shows the grouping of digits.
    raw->quantity = 12'345;
    // The text of that code, with these values in their places.
    auto values = StringExtension::Split(c.expected, " ");
    auto expected = LocaleControl::GetString(std::stoi(std::string(values[0])));
    // For i = 1 the format gives "{0}", three characters long, so the fixed 3 holds for one-digit
    // places only. If the text lacks the placeholder, find gives npos and replace throws, which
    // fails the test.
    for (size_t i = 1; i < values.size(); ++i)
      expected.replace(expected.find(fmt::format("{{{}}}", i - 1)), 3, values[i]);
    EXPECT_EQ(MessageData(raw).provideItemName, expected) << c.expected;
  }
}

// A JSON object is split into body, link and picture, and a missing, null or empty member gives an
// empty part. Text that is cut off or was never JSON becomes the body unchanged. So does "2026",
// which is valid JSON but no object.
TEST(Messages, descriptions) {
  struct Case {
    std::string text, body, link, picture;
  } cases[] = {
      {R"({"image":"http://a/b.png","href":"zv://notice","text":"Hello"})", "Hello",           "zv://notice", "http://a/b.png"},
      {R"({"text":"Hello"})",                                               "Hello",           "",            ""              },
      {R"({"image":"","href":null})",                                       "",                "",            ""              },
      {R"({"text":"Hel)",                                                   R"({"text":"Hel)", "",            ""              },
      {"Hello",                                                             "Hello",           "",            ""              },
      {"2026",                                                              "2026",            "",            ""              },
  };
  SignedInGame game;
  for (auto& c : cases) {
    auto parts = MessageControl::ConvertDescription(7, c.text);
    EXPECT_EQ(parts.bodyText, c.body) << c.text;
    EXPECT_EQ(parts.imageLink, c.link) << c.text;
    // The path may be null when there is no picture, so null and an empty address both count as
    // "".
    EXPECT_EQ(parts.imageDownloadPath ? parts.imageDownloadPath->Url() : "", c.picture) << c.text;
  }
}
