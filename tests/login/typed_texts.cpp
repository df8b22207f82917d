#include "login/account/rules/typed_texts.h"

#include "login/account/rules/memory_size.h"
#include "login/quarv_account/rules/sign_up_pages.h"
#include "tests/support/test.h"

namespace {

constexpr TextLimits password{6, 20}, nickname{2, 12};
constexpr std::string_view good = "ari@example.com";

std::string told(const Verdict& verdict) {
  if (verdict.isValid) return "valid";
  return fmt::format("{} {}", verdict.message, fmt::join(verdict.blame, ","));
}

}  // namespace

TEST(TypedTexts, whatIsSaidOfThem) {
  using enum StringExtension::EmailType;
  const std::string six = "abcdef", twenty(20, 'a'), tooLong(21, 'a');
  struct Case {
    Verdict verdict;
    std::string_view told;
  } cases[] = {
      {JudgeAddressAndPassword("", "", Regular, password), "0 "},
      {JudgeAddressAndPassword("ari", "", Regular, password), "111703002 0"},
      {JudgeAddressAndPassword(good, "", Regular, password), "0 "},
      {JudgeAddressAndPassword(good, "abcde", Regular, password), "111703004 1"},
      {JudgeAddressAndPassword(good, six, Regular, password), "valid"},
      {JudgeAddressAndPassword(good, twenty, Regular, password), "valid"},
      {JudgeAddressAndPassword(good, tooLong, Regular, password), "111703004 1"},
      {JudgeAddressAndPassword("!ari@example.com", six, Regular, password), "valid"},
      {JudgeAddressAndPassword("!ari@example.com", six, Quarv, password), "111703002 0"},

      {JudgeSignUp("ari", six, six, password), "111703002 0"},
      {JudgeSignUp(good, six, "", password), "0 "},
      {JudgeSignUp(good, six, "abcdeg", password), "111703003 1,2"},
      {JudgeSignUp(good, "abcde", "abcde", password), "111703004 1,2"},
      {JudgeSignUp(good, six, six, password), "valid"},

      {JudgeNewPassword("abc", "", "", password), "111703005 0"},
      {JudgeNewPassword(six, "", "", password), "0 "},
      {JudgeNewPassword(six, "abc", "", password), "111703007 1"},
      {JudgeNewPassword(six, twenty, six, password), "111703006 1,2"},
      {JudgeNewPassword(six, six, six, password), "valid"}, // the server decides whether the old one will do

      {JudgeLeaving(six, "", password), "0 "},
      {JudgeLeaving(six, "abcdeg", password), "111703003 0,1"},
      {JudgeLeaving("abcde", "abcde", password), "111703004 0,1"},
      {JudgeLeaving(six, six, password), "valid"},

      {JudgeLeavingGuest("", nickname), "0 "},
      {JudgeLeavingGuest("A", nickname), "113303001 0"},
      {JudgeLeavingGuest("A ri", nickname), "113303002 0"},
      {JudgeLeavingGuest("abcdefghijklm", nickname), "valid"}, // it is cut before it is compared
      {JudgeLeavingGuest("abcdefghijklmn", nickname), "113303001 0"},
  };
  for (auto& c : cases) EXPECT_EQ(told(c.verdict), c.told) << "case " << &c - cases;
}

TEST(TypedTexts, pagesOfTheMakersAccount) {
  using enum QuarvAccountAssist::STATE;
  struct Case {
    QuarvAccountAssist::STATE page;
    QuarvTyped typed;
    bool mayContinue;
  } cases[] = {
      {EMAIL_RECEIVED_CHECK, {},                                                                false},
      {EMAIL_RECEIVED_CHECK, {.isPrivacyAgreed = true},                                         true },
      {CREATE_ID_PW,         {},                                                                false},
      {CREATE_ID_PW,         {.id = "aristage", .pw = "melody12", .pwConfirm = "melody12"},     true },
      {CREATE_ID_PW,         {.id = "aristage", .pw = "melody12", .pwConfirm = "melody13"},     false},
      {CREATE_ID_PW,         {.id = "ari-stage", .pw = "melody12", .pwConfirm = "melody12"},    false},
      {CREATE_ID_PW,         {.id = "aristage", .pw = "melodyyy", .pwConfirm = "melodyyy"},     false},
      {CREATE_ID_PW,         {.id = "aristage", .pw = "melodyyyyy", .pwConfirm = "melodyyyyy"}, true },
      {INPUT_EMAIL,          {},                                                                false},
      {INPUT_EMAIL,          {.email = "ari@example.com", .emailConfirm = "ari@example.com"},   true },
      {INPUT_EMAIL,          {.email = "ari@example.com", .emailConfirm = "ari@example.org"},   false},
      {CERTIFICATE,          {.code = "1abcde"},                                                true },
      {CERTIFICATE,          {.code = "abcde1"},                                                false},
      {CERTIFICATE,          {.code = "12345"},                                                 false},
  };
  for (auto& c : cases) EXPECT_EQ(MayContinue(c.page, c.typed), c.mayContinue) << "case " << &c - cases;
  EXPECT_EQ(PageAfter(INPUT_EMAIL), CERTIFICATE);
  EXPECT_EQ(PageAfter(CERTIFICATE), CERTIFICATE);
}

TEST(MemorySize, atItsBorders) {
  const std::pair<int64_t, std::string_view> cases[] = {
      {0,             "0 B"    },
      {1024,          "1024 B" },
      {1025,          "1 KB"   },
      {1'048'576,     "1024 KB"},
      {1'073'741'824, "1024 MB"},
      {1'610'612'736, "1.50 GB"},
  };
  for (auto& [bytes, text] : cases) EXPECT_EQ(MemorySize(bytes), text);
}
