/*
 * Pins down the text helpers through tables of input and expected output. Most tables are built
 * first, with a conversion already done in the row or called in the loop below it, so a new case
 * is one more row. Much of what is checked is the unit of counting: lengths and positions go by
 * UTF-16 units although the strings are UTF-8. Other checks cover limits such as INT64_MIN,
 * overflow, malformed input and the time taken on very long input.
 */
#include "foundation/string.h"

#include "tests/foundation/error_of.h"
#include "tests/support/test.h"

using namespace StringExtension;

TEST(String, numbersForThePlayer) {
  // A hostile locale: decimal comma, dots between groups of two digits. A conversion that followed
  // the global locale would turn 1234567 into 1.23.45.67.
  struct Comma : std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
    char do_thousands_sep() const override { return '.'; }
    std::string do_grouping() const override { return "\2"; }
  };
  // The new locale owns the facet and deletes it with its last copy, so there is no delete here.
  // The locale has to be set before the table, because the rows convert while they are
  // initialized.
  std::locale before = std::locale::global(std::locale(std::locale::classic(), new Comma));
  // Rounding goes by the decimal text, halves away from zero: -2.675 gives -2.68 although the
  // nearest double lies slightly closer to zero. A value that rounds to nothing loses its sign, so
  // -0.004 gives 0.
  struct Case {
    std::string text, expected;
  } cases[] = {
      {ToCommaSeparatedStringI(0, 3), "0"},
      {ToCommaSeparatedStringI(999, 3), "999"},
      {ToCommaSeparatedStringI(-1000, 3), "-1,000"},
      {ToCommaSeparatedStringI(1234567, 4), "1,234,567"},
      {ToCommaSeparatedStringS(INT16_MIN, 3), "-32,768"},
      {ToCommaSeparatedStringUS(UINT16_MAX, 3), "65,535"},
      {ToCommaSeparatedStringUI(UINT32_MAX, 3), "4,294,967,295"},
      {ToCommaSeparatedStringL(INT64_MIN, 3), "-9,223,372,036,854,775,808"},
      {ToCommaSeparatedStringUL(UINT64_MAX, 3), "18,446,744,073,709,551,615"},
      {ToCommaSeparatedStringF(0.1f, 3), "0.1"},
      {ToCommaSeparatedStringF(16777216, 3), "16,777,216"},
      {ToCommaSeparatedStringR(1234.5, 3), "1,234.5"},
      {ToCommaSeparatedStringR(3.14159, 3), "3.14"},
      {ToCommaSeparatedStringR(0.125, 3), "0.13"},
      {ToCommaSeparatedStringR(-2.675, 3), "-2.68"},
      {ToCommaSeparatedStringR(999.995, 3), "1,000"},
      {ToCommaSeparatedStringR(-0.004, 3), "0"},
      {ToCommaSeparatedStringR(1e21, 3), "1,000,000,000,000,000,000,000"},
      {ToSeparatedString(12500.7, ',', 3, false, 2), "12,501"},
      {ToSeparatedString(uint16_t(12500), ' ', 3, true, -1), "12 500"},
      {ToSeparatedString(0.25, ',', 3, true, -1), "0.3"},
  };
  // Put back before the comparisons, so that neither their messages nor later tests run under the
  // odd locale.
  std::locale::global(before);
  for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(String, numbersInTexts) {
  EXPECT_EQ(ToZeroFilledString(7, 3), "007");
  // The leading number counts towards the width: 12 and 7 in five digits leave two zeros, 12007. A
  // minus sign doesn't count, and a value longer than the width is kept whole.
  EXPECT_EQ(ToZeroFilledString(7, 5, 12), "12007");
  EXPECT_EQ(ToZeroFilledString(7, 5, -12), "-12007");
  EXPECT_EQ(ToZeroFilledString(1234, 3), "1234");
  EXPECT_EQ(ToZeroFilledString(INT64_MIN, 20), "-09223372036854775808");
  EXPECT_EQ(ErrorOf([] { ToZeroFilledString(-1234, 5, 12, true); }), "out of range: VALUE:-1234, DIGIT_COUNT:5");

  struct Case {
    std::string text;
    // Counts UTF-16 units dropped from the front, after the sign: -12007 without 2 is -7. The
    // emoji is two units, so dropping 2 leaves the 5. If nothing is left, the result is 0.
    int32_t trim;
    int64_t expected;
  } cases[] = {
      {"",                     0, 0        },
      {" 12\r",                0, 12       },
      {"12x",                  0, 0        },
      {"9223372036854775808",  0, 0        },
      {"-9223372036854775808", 0, INT64_MIN},
      {"12007",                2, 7        },
      {"-12007",               2, -7       },
      {"-12",                  2, 0        },
      {"😀5",                  2, 5        },
  };
  for (auto& c : cases) EXPECT_EQ(ToLong(c.text, c.trim), c.expected) << c.text;

  // Position 1 is behind the é, which is one unit but two bytes. The a in 12a4 counts as a 0
  // digit, hence 1204.
  EXPECT_EQ(ExtractInt("é12a4", 1, 4), 1204);
  // Too large a number wraps to its low 32 bits instead of failing, as IntPow does below.
  EXPECT_EQ(ExtractInt("99999999999", 0, 11), int32_t(uint32_t(99'999'999'999)));
  EXPECT_THROW(ExtractInt("123", 2, 2), std::out_of_range);
  EXPECT_EQ(IntPow(-3, 3), -27);
  EXPECT_EQ(IntPow(0, 0), 1);
  EXPECT_EQ(IntPow(3, 21), int32_t(uint32_t(10'460'353'203)));
}

TEST(String, emails) {
  struct Case {
    std::string text;
    bool regular, quarv;
  } cases[] = {
      {"", false, false},
      {"player@example.com", true, true},
      {"Player@example.com", true, false}, // the part behind the capital is an address
      {"see player@example.com!", true, false},
      {"player@example.com\n", true, false},
      {"player@example", false, false},
      {"@example.com", false, false},
      {"a.b+c_d@mail.example.co.kr", true, true},
      {"a..b@example.com", true, false},
      {"a.@example.com", false, false},
      {"_a_@e-x.com", true, true},
      {"a@-x.com", false, false},
      {"a@x.c", true, false},
      {"a@x-.com", false, true},
      {"\"two words\"@example.com", false, true},
      {"\"escaped\\\"@example.com", false, false},
      {"a@[127.0.0.1]", false, true},
      {"a@[127.0.0.1", false, false},
      {"aéa@example.com", true, true},
      {"a@example.com\xFF", false, false},
      {std::string(100'000, 'a'), false, false},
      {"a@" + std::string(100'000, 'a'), false, false},
      {std::string(100'000, 'a') + "@example.com", true, true},
  };
  for (auto& c : cases) {
    // Cut to 40 bytes so that a failing long row doesn't flood the log.
    EXPECT_EQ(IsValidEmail(c.text, EmailType::Regular), c.regular) << c.text.substr(0, 40);
    EXPECT_EQ(IsValidEmail(c.text, EmailType::Quarv), c.quarv) << c.text.substr(0, 40);
  }
  EXPECT_FALSE(IsValidEmail("player@example.com", EmailType(2)));

  // Each a is a possible start of an address, and the match fails only at the very end. Trying all
  // 50,000 starts to the end would cost billions of steps.
  std::string dots;
  for (int i = 0; i < 50'000; ++i) dots += "a.";
  auto start = std::clock();  // of this process alone
  EXPECT_FALSE(IsValidEmail(dots + "@", EmailType::Regular));
  EXPECT_FALSE(IsValidEmail(dots + "@", EmailType::Quarv));
  // The division drops the fraction: 4.9 seconds count as 4 and pass, 5.0 fail.
  EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 5);
}

TEST(String, identifiersPasswordsCodes) {
  // Two units for the emoji and one for the é make 3. Code points would give 2 and bytes 6.
  EXPECT_TRUE(IsValidLength("😀é", 3, 3));
  EXPECT_TRUE(IsValidLength("", 0, 0));
  // An absent text fails even where the minimum is 0, unlike the empty one above.
  EXPECT_FALSE(IsValidLength(std::nullopt, 0, 9));
  EXPECT_TRUE(IsValidID("Player7", 4, 7));
  for (auto* text : {"", "abc", "Player77", "play er", "Player\n", "Playér"}) EXPECT_FALSE(IsValidID(text, 4, 7));
  // A minimum of 0 doesn't make the empty text an ID.
  EXPECT_FALSE(IsValidID("", 0, 7));

  // With the limits 8, 10 and 20 below, 8 or 9 characters need two kinds, from 10 on one kind is
  // enough, and beyond 20 the text is refused. A character of no kind, such as a space, a
  // backslash or é, spoils the password whatever else it holds.
  struct Case {
    std::string text;
    bool expected;
  } cases[] = {
      {"",                      false},
      {"abcdef7",               false}, // too short
      {"abcdefgh",              false}, // one kind
      {"abcdefg7",              true },
      {"abcdefg!",              true },
      {"abcdefg~",              false}, // which is of no kind
      {"abcdefghij",            true },
      {"~~~~~~~~~~",            false},
      {"abcdefghi7 ",           false},
      {"abcdefghi\\",           false},
      {"abcdefghi7é",           false},
      {"12345678901234567890",  true },
      {"123456789012345678901", false},
  };
  for (auto& c : cases) EXPECT_EQ(IsValidPassword(c.text, 8, 10, 20), c.expected) << c.text;

  EXPECT_TRUE(IsValidCode("1bcde!"));
  // Six characters are not enough by themselves: a23456 fails where 1bcde! passes.
  for (auto* text : {"", "12345", "1234567", "a23456", "1234é67"}) EXPECT_FALSE(IsValidCode(text));
  int symbols = 0;
  for (char c = 1; c < 127; ++c) symbols += IsHasSymbols(std::string("a") + c + "b");
  // ASCII has 32 punctuation marks: 15 before the digits, 7 behind them, 6 between the cases and 4
  // behind the small letters.
  EXPECT_EQ(symbols, 32);
}

TEST(String, whiteSpace) {
  std::string spaces = "\t\r \u0085\u00A0\u1680\u2000\u200A\u2028\u2029\u202F\u205F\u3000";
  EXPECT_TRUE(IsAllSpace(spaces));
  // Nothing in an empty text contradicts IsAllSpace, whereas IsSpace needs at least one space to
  // find. The zero-width U+200B counts as none.
  EXPECT_TRUE(IsAllSpace(""));
  EXPECT_FALSE(IsSpace(""));
  EXPECT_TRUE(IsSpace("a\u3000b"));
  EXPECT_FALSE(IsSpace("a\u200Bb"));
  EXPECT_FALSE(IsAllSpace(" a"));
  EXPECT_EQ(RemoveInPlaceCharArray("가" + spaces + "😀"), "가😀");
}

TEST(String, dates) {
  // Month and day are checked only against 1 to 12 and 1 to 31, not against the calendar, so 31
  // February is accepted. Anything malformed becomes Empty instead of an error.
  EXPECT_EQ(ToYYYY_MM_DD("1999.02.31"), (YYYY_MM_DD{1999, 2, 31}));
  EXPECT_EQ(ToYYYY_MM_DD("1999.02.31").ToString(), "1999.02.31");
  EXPECT_EQ(YYYY_MM_DD::Empty.ToString(), YYYY_MM_DD::DefaultText);
  for (auto* text :
       {"", "1999.13.01", "1999.00.01", "1999.1.011", "1999.01.32", "1999-01-01", "1999.01.1é", "x999.01.01"})
    EXPECT_EQ(ToYYYY_MM_DD(text), YYYY_MM_DD::Empty) << text;
}

TEST(String, longNames) {
  // At a comma the break goes before the following space, at a blank or bracket after it. Of four
  // parts on two lines the first two stay together and each later one gets its own line. With one
  // line the text stays as it is.
  struct Case {
    std::string text, expected;
    int32_t lines = 2;
  } cases[] = {
      {"Oneword", "Oneword"},
      {"", ""},
      {"First, Second", "First,\n Second"},
      {"Aaaa, Bbbb, Cccc, Dddd", "Aaaa, Bbbb,\n Cccc,\n Dddd"},
      {"Title (Remix)", "Title \n(Remix)"},
      {"One (A B) Two (C D)", "One (A B) \nTwo \n(C D)"},
      {"One (A)Two (C", "One (A) \nTwo \n(C"},
      {"aa bb cc dd", "aa bb \ncc \ndd"},
      {"가가 나나 다다 라라", "가가 나나 \n다다 \n라라"},
      {"aa bb cc dd", "aa bb cc dd", 1},
  };
  for (auto& c : cases) EXPECT_EQ(OneLineNameConvert(c.text, c.lines), c.expected);
}

TEST(String, smallTools) {
  // TrimChar takes off one pair, and only if both ends carry the character, so a lone quote stays.
  // ToCurrenySymbol drops digits of other scripts too, and the dots even inside the symbol.
  // GetUnicodeString writes UTF-16 units, which makes an emoji two escapes.
  struct Case {
    std::string text, expected;
  } cases[] = {
      {ToCurrenySymbol("₩ 1,100"), "₩ "},
      {ToCurrenySymbol("-٣.٥ ر.س"), " رس"},
      {ToReverse("ab가😀"), "😀가ba"},
      {TrimChar("\"a\"", '"'), "a"},
      {TrimChar("\"\"", '"'), ""},
      {TrimChar("\"", '"'), "\""},
      {TrimChar("\"a", '"'), "\"a"},
      {EscapeURL("a b+é&=/"), "a%20b%2B%C3%A9%26%3D%2F"},
      {NormalizePath("/a\\b", true), "/a/b/"},
      {NormalizePath("/a/", true), "/a/"},
      {NormalizePath("a", false), std::filesystem::current_path().string() + "/a"},
      {NormalizePath("", true), std::filesystem::current_path().string() + "/"},
      {Utf16ToUtf8(u"é😀"), "é😀"},
      {GetUnicodeString("aé😀"), "\\u0061\\u00e9\\ud83d\\ude00"},
  };
  for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(String, jsonForPeople) {
  // Brackets, commas and colons inside a string must not break the line, and the escaped quote
  // must not end the string. An empty object still gets an inner line, holding nothing but its
  // indentation.
  EXPECT_EQ(FormatJson(R"({"a":[1,{}],"b":"{,:\"[\\","c":2})"), R"({
    "a": [
        1,
        {
            
        }
    ],
    "b": "{,:\"[\\",
    "c": 2
})");
  // A closing bracket without an opening one must not push the indentation below zero.
  EXPECT_EQ(FormatJson("\"a\"]"), "\"a\"\n]");
  int32_t level = 1;
  std::string out;
  // The level is shared by reference. Opening writes and then raises it, closing lowers it and
  // then writes: indents of 4, 8, 8 and 4 spaces, and the level is back at 1.
  AppendCloseArray(AppendCloseBrace(AppendOpenBrace(AppendOpenArray(out, level), level), level), level);
  EXPECT_EQ(out, "    [        {        }    ]");
  EXPECT_EQ(level, 1);
}

TEST(String, typedValues) {
  Json message = Json::parse(R"({"id":"7","rate":1.5,"name":null,"list":[1,"2"]})");
  std::string log = "before";
  // Numbers written as strings are converted, in lists as well. A success also empties the log, so
  // an old message can't be taken for a new one.
  EXPECT_EQ(Parse<int16_t>(message, "id", log), 7);
  EXPECT_EQ(log, "");
  EXPECT_EQ(Parse<float>(message, "rate", log), 1.5f);
  EXPECT_EQ(Parse<std::vector<int64_t>>(message, "list", log), (std::vector<int64_t>{1, 2}));
  // A missing key yields the default value and a log entry. Null does so for a string but throws
  // for a number.
  EXPECT_EQ(Parse<int32_t>(message, "none", log), 0);
  EXPECT_EQ(log, "is invalid key");
  EXPECT_EQ(Parse<std::string>(message, "name", log), "");
  EXPECT_EQ(log, "is null");
  EXPECT_THROW(Parse<int32_t>(message, "name", log), JsonError);
  EXPECT_THROW(Parse<int32_t>(message, "rate", log), JsonError);

  ToValue<int32_t> toInt = [](std::string_view part) {
    if (part.empty()) throw std::invalid_argument("no number");
    return int32_t(ToLong(part));
  };
  // Each character of the last argument separates on its own.
  EXPECT_EQ(ToArray<int32_t>("1,2;3", toInt, ",;"), (std::vector{1, 2, 3}));
  EXPECT_TRUE(ToArray<int32_t>(std::nullopt, toInt, ",").empty());
  try {
    // Empty parts are kept, so the converter meets one at index 1. The exception carries that
    // index and the converter's own error, which can be thrown again with its type.
    ToArray<int32_t>("1,,3", toInt, ",");
    ADD_FAILURE();
  } catch (const ToArrayFailedException& error) {
    EXPECT_STREQ(error.what(), "INDEX:1, SPLIT:, STR:1,,3,\nEXCEPT:no number");
    EXPECT_EQ(error.Index, 1);
    EXPECT_THROW(std::rethrow_exception(error.Except), std::invalid_argument);
  }
}
