#include "data/records/core.h"
#include "data/storage.h"
#include "tests/content/pipeline.h"

// One table is broken while another is still being read. The next loading reads the broken one anew.
TEST_F(Pipeline, slowTableBesideABrokenOne) {
  std::string rows = "[";
  for (int i = 1; i < 20'000; ++i) rows += fmt::format(R"({{"code":{},"stringValue":"{}"}},)", i, i);
  tables = {
      {"GameConfigData", {rows + "]", 1}},
      {"CommonData",     {"{}", 1}      },
  };
  for (version = 2; version < 5; ++version) {
    publish();
    EXPECT_FALSE(install());
    EXPECT_EQ(AssetControl::ExceptionCode(), ExceptionCode::JsonParseError);
  }
  tables["CommonData"] = {"[]", 2};
  publish();
  pack("common", {"000", "001", "002", "003", "004"}, 20);
  EXPECT_TRUE(install());
  EXPECT_EQ(wrongFiles(), "");
  EXPECT_EQ((Storage<int32_t, GameConfigData>::Count()), 19'999);
}
