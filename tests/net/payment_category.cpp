/*
 * Puts a range of payment codes to each of the category questions and compares the codes answered
 * with true to a written-out set. The expected sets are put together from shared ranges, so a code
 * that changes its group is moved in one place.
 */
#include "net/payment_category.h"

#include "tests/support/test.h"

// Of each question the categories that it is true for, and no others.
TEST(PaymentCategory, whatIsACard) {
  using Range = std::pair<int, int>;
  // Both ends of a range belong to it, so {39, 50} is twelve codes and {0, 0} is one. No code is
  // in two of the four groups.
  const std::vector<Range> year{
      {18, 21},
      {39, 50}
  },
      premium{{1, 1}, {29, 31}, {69, 80}, {85, 88}, {90, 90}, {101, 104}}, prism{{64, 67}, {97, 100}},
      otherPacks{{0, 0},   {2, 2},   {8, 8},   {15, 15}, {17, 17}, {54, 55},
                 {62, 63}, {68, 68}, {81, 82}, {84, 84}, {89, 89}, {92, 94}};
  // Joins the ranges of several groups into single codes: year alone gives 4 + 12 = 16 of them.
  auto all = [](std::initializer_list<std::vector<Range>> lists) {
    std::set<int> codes;
    for (auto& list : lists)
      for (auto [first, last] : list)
        for (int code = first; code <= last; ++code) codes.insert(code);
    return codes;
  };
  struct Case {
    const char* name;
    bool (*question)(PaymentCategory);
    std::set<int> expected;
  } cases[] = {
      {"year",            &IsCardPackYear,               all({year})                                                            },
      {"premium",         &IsCardPackPremium,            all({premium})                                                         },
      {"prism",           &IsCardPackPrism,              all({prism})                                                           },
      {"limited premium", &IsCardPacklimitedPremium,     all({{{85, 88}}})                                                      },
      {"limited prism",   &IsCardPackLimitedPrism,       all({{{97, 100}}})                                                     },
      {"premium grade",   &IsPaymentTypePremiumCardPack, all({year, premium, prism})                                            },
      {"pack",            &IsPaymentTypeCardPack,        all({year, premium, prism, otherPacks})                                },
      {"card",            &IsPaymentTypeCard,            all({year, premium, prism, otherPacks, {{16, 16}, {25, 25}, {95, 95}}})},
      {"to be chosen",    &IsCardSelect,                 {16, 17, 62, 95}                                                       },
  };
  for (auto& c : cases) {
    std::set<int> found;
    // Goes beyond the listed codes, whose highest is 104, so a question that wrongly says yes to
    // -1 or 299 fails too.
    for (int code = -1; code < 300; ++code)
      if (c.question(PaymentCategory(code))) found.insert(code);
    EXPECT_EQ(found, c.expected) << c.name;
  }
}
