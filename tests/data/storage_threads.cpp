#include "data/storage.h"
#include "tests/support/test.h"

namespace {

struct Price : IAsset32 {
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Price, IAsset32>({});
    return list;
  }
};
using Prices = Storage<int32_t, Price>;

}  // namespace

// Downloaded tables replace shipped ones while the game goes on reading them.
TEST(Tables, readWhileOpenedAnew) {
  std::vector<Shared<Price>> records;
  for (int i = 0; i < 20; ++i) (records.emplace_back(std::make_shared<Price>()))->code32 = i;
  auto open = [&] { Prices::Open(records, [](const Price& p) { return p.code32; }, "Asset"); };
  open();
  std::atomic<bool> done = false;
  std::thread loader([&] {
    for (int i = 0; i < 2000; ++i) open();
    done = true;
  });
  int missing = 0;
  while (!done) missing += !Prices::Find(7);
  loader.join();
  EXPECT_EQ(missing, 0);
  Prices::Close();
}
