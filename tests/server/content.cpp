#include <fstream>

#include "tests/server/caller.h"
#include "tests/support/test.h"

namespace fs = std::filesystem;
using namespace std::literals;

namespace {

struct StandinContent : testing::Test {
  Folder folder;
  Headless game;
  std::optional<standin::Server> server;

  StandinContent() {
    fs::create_directories(folder.path / "demo/a");
    fs::create_directories(folder.path / "demo/ranking/12/3045");
    write("secret.txt", "secret");
    write("demo/a/b.txt", "0123456789");
    write("demo/a/b.txt@v=7", "seven");
    write("demo/ranking/12/3045/latest.json", "[]");
    fs::create_symlink("../secret.txt", folder.path / "demo/out.txt");
    fs::create_symlink("a/b.txt", folder.path / "demo/in.txt");
    server.emplace(standin::Options{.content = folder.path / "demo"});
  }
  void write(const std::string& name, std::string_view text) { std::ofstream(folder.path / name) << text; }

  std::shared_ptr<WebRequest> get(const std::string& path, const std::string& range = "", std::string method = "GET") {
    WebRequest::Ask ask{.method = std::move(method), .url = server->address() + path};
    if (!range.empty()) ask.headers.emplace_back("Range", range);
    auto answer = WebRequest::send(ask);
    game.step();
    return answer;
  }
};

}  // namespace

TEST_F(StandinContent, rangesAndHeads) {
  struct Case {
    std::string range;
    int status;
    std::string body, contentRange;
  } cases[] = {
      {"",              200, "0123456789", ""            },
      {"bytes=4-",      206, "456789",     "bytes 4-9/10"},
      {"bytes=4-6",     206, "456",        "bytes 4-6/10"},
      {"bytes=4-99",    206, "456789",     "bytes 4-9/10"},
      {"bytes=-3",      206, "789",        "bytes 7-9/10"},
      {"bytes=-99",     206, "0123456789", "bytes 0-9/10"},
      {"bytes=10-",     416, "",           "bytes */10"  },
      {"bytes=-0",      416, "",           "bytes */10"  },
      {"bytes=0-1,4-5", 200, "0123456789", ""            },
      {"bytes=6-4",     200, "0123456789", ""            },
      {"bytes=x",       200, "0123456789", ""            },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.range);
    auto whole = get("/content/a/b.txt", c.range), head = get("/content/a/b.txt", c.range, "HEAD");
    EXPECT_EQ(whole->body(), c.body);
    EXPECT_EQ(head->body(), "");
    for (auto& each : {whole, head}) {
      EXPECT_EQ(each->status(), c.status);
      EXPECT_EQ(each->header("Content-Range"), c.contentRange);
      EXPECT_EQ(each->header("Content-Length"), std::to_string(c.body.size()));
      if (c.status == 416) continue;
      EXPECT_EQ(each->header("Accept-Ranges"), "bytes");
      EXPECT_EQ(each->header("Content-Type"), "text/plain; charset=utf-8");
    }
  }
}

TEST_F(StandinContent, pathsAndVersions) {
  struct Case {
    std::string path;
    int status;
    std::string body;
  } cases[] = {
      {"/content/a/b.txt?v=7",                     200, "seven"     },
      {"/content/a/b.txt?t=1&v=7",                 200, "seven"     },
      {"/content/a/b.txt?v=8",                     200, "0123456789"},
      {"/content/a/b.txt?v=7/../../../secret.txt", 200, "0123456789"},
      {"/content/in.txt",                          200, "0123456789"},
      {"/content/out.txt",                         404, ""          },
      {"/content/a",                               404, ""          },
      {"/content/",                                404, ""          },
      {"/content/%2e%2e/secret.txt",               404, ""          },
      {"/content/a/%2e%2e/a/b.txt",                404, ""          },
      {"/content/..%2fsecret.txt",                 404, ""          },
      {"/content/%2Fetc/hostname",                 404, ""          },
      {"/content/a/b.txt%00",                      404, ""          },
      {"/ranking/12/3045/latest.json?t=1",         200, "[]"        },
      {"/ranking/12/1/latest.json",                404, ""          },
      {"/ranking/../a/b.txt",                      404, ""          },
      {"/elsewhere",                               404, ""          },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.path);
    auto answer = get(c.path);
    EXPECT_EQ(answer->status(), c.status);
    EXPECT_EQ(answer->body(), c.body);
  }
}

TEST_F(StandinContent, faults) {
  struct Case {
    std::string kind;
    int status;
    WebRequest::Failure failure;
    std::string body;
  } cases[] = {
      {"norange",  200, WebRequest::None,    "0123456789"},
      {"wrong",    206, WebRequest::None,
       "\xCB"
       "56789"                                           },
      {"cut 2",    206, WebRequest::Network, "45"        },
      {"cut 0",    206, WebRequest::Network, ""          },
      {"http 404", 404, WebRequest::Http,    ""          },
      {"refused",  0,   WebRequest::Network, ""          },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.kind);
    server->fault("/content/a", c.kind, 0);
    EXPECT_EQ(get("/content/in.txt")->body(), "0123456789");
    auto answer = get("/content/a/b.txt", "bytes=4-");
    EXPECT_EQ(answer->status(), c.status);
    EXPECT_EQ(answer->failure(), c.failure);
    EXPECT_EQ(answer->body(), c.body);
    server->mend();
  }
}

TEST_F(StandinContent, slow) {
  server->fault("/content/a", "slow 40");
  auto began = std::chrono::steady_clock::now();
  EXPECT_EQ(get("/content/a/b.txt", "bytes=4-")->body(), "456789");
  EXPECT_GE(std::chrono::steady_clock::now() - began, 95ms);
}

// Somebody generates the demo anew while a command goes through its tables.
TEST_F(StandinContent, tablesThatChangeMeanwhile) {
  auto file = folder.path / "demo/world.json";
  write("demo/world.json", R"({"CardData": [{"code": 1, "name": "a rather long first name"}]})");
  server->run([&](standin::World& world) {
    auto& before = world.content.rows("CardData");
    write("demo/world.json", R"({"CardData": []})");
    fs::last_write_time(file, fs::last_write_time(file) + 1s);
    EXPECT_TRUE(world.content.rows("CardData").empty());
    ASSERT_EQ(before.size(), 1);
    EXPECT_EQ(*before[0]["name"].as<std::string>(), "a rather long first name");
  });
}

TEST(StandinAssets, assetListUnlessItIsKnown) {
  Folder folder;
  Caller caller({.content = folder.path});
  auto check = [&](int version) {
    return caller.outcome("Platform.checkAssetBundle", {version}, {.ignoresAsset = true});
  };
  EXPECT_EQ(check(0), "1000 null");
  auto list = R"({"version":3,"context":{"CardData":{"file":"http://127.0.0.1:8080/content/a/b.txt","version":1}}})"s;
  std::ofstream(folder.path / "assets.json") << list;
  EXPECT_EQ(check(0), "1000 " + list);
  EXPECT_EQ(check(3), "1000 null");
}
