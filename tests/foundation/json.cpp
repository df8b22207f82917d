/*
 * Checks JSON in three ways: text parsed and written again, broken text turned into messages, and
 * values built in place by key. The written form must parse back to an equal value, so writing
 * loses nothing that parsing kept. Error cases compare the whole message, including the byte where
 * parsing stopped.
 */
#include "foundation/json.h"

#include "tests/support/test.h"

using namespace std::literals;

namespace {

// Gives the message of a failed parse, or "none", so that success and failure compare as plain
// strings.
std::string errorOf(std::string_view text) {
  try {
    Json::parse(text);
  } catch (const JsonError& error) {
    return error.what();
  }
  return "none";
}

}  // namespace

TEST(Json, thereAndBack) {
  struct Case {
    std::string text, written;
  } cases[] = {
      {R"( { "b" : [1, -2, 1.0, 0.1, 1e2,], "a" : "\u00e9\n\"", "": null, } )",
       R"({"b":[1,-2,1.0,0.1,100.0],"a":"é\n\"","":null})"                                              },
      {"[true,false,{},[]]",                                                    "[true,false,{},[]]"    },
      {"9223372036854775807",                                                   "9223372036854775807"   },
      {"18446744073709551615",                                                  "18446744073709553000.0"},
      {"\xEF\xBB\xBF\"\\u0000\"",                                               "\"\\u0000\""           },
  };
  for (auto& c : cases) {
    Json json = Json::parse(c.text);
    EXPECT_EQ(json.text(), c.written);
    // The integer above the int64_t range has already become a double here, so it too comes back
    // equal.
    EXPECT_EQ(Json::parse(c.written), json);
  }
}

TEST(Json, errors) {
  struct Case {
    std::string text, error;
  } cases[] = {
      {"", "there is no JSON value (byte 0)"},
      {"{\"a\":1 \"b\":2}", "a comma or } is missing (byte 7)"},
      {"[1,2", "a comma or ] is missing (byte 4)"},
      {"[1] x", "something follows the JSON value (byte 4)"},
      {"[1]\0[2]"s, "a zero byte stands in the text (byte 3)"},
      {"[\"\xFF\"]", "the text is not UTF-8 (byte 2)"},
      {"1e999", "the number is too big (byte 0)"},
      {std::string(1 << 20, '['), "more than 200 levels (byte 200)"},
      {"{a:1}", "a key is missing (byte 1)"},
  };
  for (auto& c : cases) EXPECT_EQ(errorOf(c.text), c.error);
  // 200 levels are the most allowed: the bracket at byte 200 in the case above is the 201st.
  EXPECT_EQ(errorOf(std::string(200, '[') + std::string(200, ']')), "none");
}

TEST(Json, building) {
  Json json;
  json["user"]["id"] = 7;
  json["user"]["id"] = uint8_t(8);
  json["list"] = Json::Array{"a", true, 0.1f, nullptr};
  EXPECT_EQ(json.text(), R"({"user":{"id":8},"list":["a",true,0.1,null]})");
  // Reading goes through a const reference, where an absent key gives null, even two levels down.
  const Json& read = json;
  EXPECT_EQ(*read["user"]["id"].as<int64_t>(), 8);
  EXPECT_EQ(read["user"]["id"].as<std::string>(), nullptr);
  EXPECT_TRUE(read["nobody"]["id"].isNull());
  EXPECT_THROW(json["list"]["id"] = 1, std::logic_error);
  // Of two equal keys the later one counts.
  EXPECT_EQ(*std::as_const(json = Json::parse(R"({"a":1,"a":2})"))["a"].as<int64_t>(), 2);
  EXPECT_EQ(Json(std::nan("")).text(), "null");
}
