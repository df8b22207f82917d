/*
 * Checks the parsers for query strings, file addresses, version numbers and simple key=value
 * scripts. Each table row goes through several entry points that must agree or differ in a known
 * way, so a changed expectation usually concerns more than one function. Malformed parts are
 * mostly skipped or read as 0; a key given twice is the case that throws.
 */
#include "foundation/uri.h"

#include "foundation/script.h"
#include "foundation/version.h"
#include "tests/foundation/error_of.h"
#include "tests/support/test.h"

namespace {

// Keeps the order of the pairs, so the comparisons check that as well.
std::string Joined(const UriQuery::KeyValues& values) {
  std::string text;
  for (auto& [key, value] : values) text += key + "→" + value + ";";
  return text;
}

}  // namespace

TEST(Uri, queries) {
  // plain is what Parse gives with the address alone, decoded what the other ways give. The query
  // starts at the first question mark, and a later one belongs to the value. A pair of quotes
  // around a key or value is dropped, but a single quote stays. In decoded text the plus sign
  // stays a plus, an incomplete escape such as %z is kept, and bytes that are no UTF-8 become
  // U+FFFD.
  struct Case {
    std::string uri, head, query, plain, decoded;
  } cases[] = {
      {"",                       "",       "",                     "",                      ""             },
      {"zv://x",                 "zv://x", "",                     "",                      ""             },
      {"x?",                     "x",      "",                     "",                      ""             },
      {"x?b=1&a&c=x=y",          "x",      "b=1&a&c=x=y",          "b→1;",                  "b→1;c→x=y;"   },
      {"x?a=\"1\"&\"b\"=\"&c=",  "x",      "a=\"1\"&\"b\"=\"&c=",  "a→1;b→\";c→;",          "a→1;b→\";c→;" },
      {"x?a%20=%EA%B0%80+%2b%z", "x",      "a%20=%EA%B0%80+%2b%z", "a%20→%EA%B0%80+%2b%z;", "a%20→가++%z;" },
      {"x?a=%FF?b=2",            "x",      "a=%FF?b=2",            "",                      "a→\uFFFD?b=2;"},
  };
  for (auto& c : cases) {
    auto info = UriQuery::Parse(c.uri);
    EXPECT_EQ(info.headText, c.head);
    EXPECT_EQ(info.queryText, c.query);
    // This form leaves escapes alone and drops a pair with a second equals sign: c=x=y is missing
    // here, but is c→x=y in the decoded column.
    EXPECT_EQ(Joined(info.keyValues), c.plain);
    EXPECT_EQ(Joined(UriQuery::Parse(c.uri, true).keyValues), c.decoded);
    EXPECT_EQ(Joined(UriQuery::Parse(c.uri, false).keyValues), c.decoded);  // whatever holds a "%" is decoded
    EXPECT_EQ(Joined(UriQuery::ExtractKeyValues(c.uri)), c.decoded);
    EXPECT_EQ(UriQuery::ExtractHeadText(c.uri), c.head);
  }
  // No question mark means no query at all, which differs from an empty one.
  EXPECT_EQ(UriQuery::ExtractQueryText("x"), std::nullopt);
  EXPECT_EQ(UriQuery::ExtractQueryText("x?"), "");
  // The plus turns both lambdas into plain function pointers, since the list needs one common
  // type.
  for (auto parse : {+[] { UriQuery::Parse("x?a=1&b=2&a=3"); }, +[] { UriQuery::Parse("x?a=1&b=2&a=3", true); }})
    EXPECT_EQ(ErrorOf(parse), "invalid argument: the query has the key \"a\" twice");

  auto values = UriQuery::ExtractKeyValues("x?req=data&tit=a&id=7");
  // Find points at the stored value, so writing through it changes the list, as the new req below
  // shows. Removing keeps the order of the rest.
  EXPECT_EQ(*values.Find("tit"), "a");
  EXPECT_TRUE(values.Remove("tit"));
  EXPECT_FALSE(values.Remove("tit"));
  *values.Find("req") = "new";
  EXPECT_EQ(Joined(values), "req→new;id→7;");
}

TEST(Uri, fileAddresses) {
  struct Case {
    std::string path, uri, uriWithRoot, url, urlWithRoot;
  } cases[] = {
      {"",              "file://",              "file:///",              "file://",              "file:///"           },
      {"/data/x.ogg",   "file:///data/x.ogg",   "file:///data/x.ogg",    "file:///data/x.ogg",   "file:///data/x.ogg" },
      {"data/x y%20",   "file://data/x y%20",   "file:///data/x y%20",   "file://data/x y%20",   "file:///data/x y%20"},
      {"C:/dir/a",      "file://C:/dir/a",      "file:///C:/dir/a",      "file://C:/dir/a",      "file:///C:/dir/a"   },
      {"/mnt/C:/a",     "file:///mnt/C:/a",     "file:///C:/a",          "file:///mnt/C:/a",     "file:///C:/a"       },
      {"https://x/a",   "https://x/a",          "https://x/a",           "https://x/a",          "https://x/a"        },
      {"JAR:file:///a", "JAR:file:///a",        "JAR:file:///a",         "JAR:file:///a",        "JAR:file:///a"      },
      {"File://a",      "File://a",             "File://a",              "File://a",             "File:///a"          },
      {"file://",       "file://",              "file://",               "file://",              "file:///"           },
      {"file:///a",     "file:///a",            "file:///a",             "file:///a",            "file:///a"          },
      {"tenletters://", "file://tenletters://", "file:///tenletters://", "file://tenletters://",
       "file:///tenletters://"                                                                                        },
  };
  for (auto& c : cases) {
    EXPECT_EQ(MakeFileUri::Rebuild(c.path, false), c.uri);
    EXPECT_EQ(MakeFileUri::Rebuild(c.path, true), c.uriWithRoot);
    EXPECT_EQ(MakeFileUrl::RebuildForWin32_fopen(c.path), c.url);
    EXPECT_EQ(MakeFileUrl::Rebuild(c.path, true), c.urlWithRoot);
  }
  int32_t drive = -1, next = -1;
  // Nine letters are still a scheme, while the ten of tenletters in the table are taken for a
  // path. next is the position behind the ://, here 9 + 3, and 0 if there is none.
  EXPECT_TRUE(MakeFileUri::IsExistScheme("nineletrs://x", next));
  EXPECT_EQ(next, 12);
  EXPECT_FALSE(MakeFileUri::IsExistScheme("C:/a", next));
  EXPECT_EQ(next, 0);
  // The drive letter is at index 3, and next points behind its C:/ at 6.
  EXPECT_TRUE(MakeFileUri::IsExistWindowsDriver("/a/C:/b", drive, next));
  EXPECT_EQ(drive, 3);
  EXPECT_EQ(next, 6);
  // A drive needs a single letter before the colon, one slash and something after it.
  for (auto* text : {":/a", "C:/", "C://a", "tenletters:/a"})
    EXPECT_FALSE(MakeFileUri::IsExistWindowsDriver(text, drive, next)) << text;
}

TEST(Version, parts) {
  EXPECT_EQ(VersionParser::Parse("1.x.3"), (std::vector{1, 0, 3}));
  // A part that is empty, no number or too large for int32_t counts as 0 but keeps its place, so
  // later parts don't move up.
  EXPECT_EQ(VersionParser::Parse("1..-3.9999999999"), (std::vector{1, 0, -3, 0}));
  EXPECT_TRUE(VersionParser::Parse("").empty());
  EXPECT_EQ(VersionParser::ParseMajor("12.34"), 12);
  EXPECT_EQ(VersionParser::ParseMinor("12.34"), 34);
  EXPECT_EQ(VersionParser::ParseAt("1.2.3", 2), 3);
  // An index outside the version gives 0, the same as a part that is 0.
  EXPECT_EQ(VersionParser::ParseAt("1.2.3", 3), 0);
  EXPECT_EQ(VersionParser::ParseAt("1.2.3", -1), 0);
}

TEST(Script, lines) {
  using Data = SimpleScriptParser::Data;
  // A line splits at its first equals sign, and one without any is skipped. Nothing is trimmed:
  // the carriage return stays in the value and the blank is a key.
  EXPECT_EQ(SimpleScriptParser::Parse("a=1\n\nb=x=y\r\nnothing\n =\n"),
            (std::vector{
                Data{"a", "1"    },
                Data{"b", "x=y\r"},
                Data{" ", ""     }
  }));
  Data data{"old", "old"};
  EXPECT_FALSE(SimpleScriptParser::TryParseLine("nothing", data));
  // A failed attempt resets the output, so no old pair is left in it.
  EXPECT_EQ(data, Data());
}
