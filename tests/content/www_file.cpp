/*
 * Loads served content through the functions of WWWFile and checks the outcome from three sides:
 * the result, the file left in the folder and the number of requests the server got. A test serves
 * its content, starts loads, and then drives them with finish, runUntil or step. Callbacks made by
 * hear collect in one string, so their number, order and success are checked in a single
 * comparison. A file that isn't there reads as "-", and a ".bak" beside it is the unfinished
 * download.
 */
#include "content/loading/www_file.h"

#include "tests/content/downloads.h"

using namespace WWWFile;

namespace {

struct Loads : Downloads {
  std::string heard;  // one letter a callback
  // Numbers the files of the faults test, so that no round finds the file of the one before.
  int files = 0;

  // The name is copied into the callback, since a load may end long after the caller's string is
  // gone. A failed load adds "!" to it.
  OnResultCallback hear(std::string name) {
    return [this, name](auto& result) { heard += name + (result->Value()->IsSucceed ? "" : "!"); };
  }
  Location::List net(const std::string& url, bool noSave = false) { return Location::CreateNet(url, noSave); }
  // Sums up a result as text. The check for loaded content comes first, because a load that only
  // saves succeeds without any. A picture is told by its width alone: 8 by 4 gives "picture 8".
  std::string bytesOf(const Shared<Result>& result) {
    auto& data = *result->Value();
    if (!data.IsLoaded()) return "nothing";
    if (auto texture = std::get_if<Shared<Texture>>(&data.Raw)) return fmt::format("picture {}", (*texture)->width);
    return *data.Bytes();
  }
};

}  // namespace

// The reversed types keep their bytes back to front on the device and hand them out in the right
// order. A type that can't give its content, such as a text served as a picture, leaves no file.
TEST_F(Loads, whatIsLoadedAndStored) {
  const std::string picture = pngOf(8, 4), text = "0123456789";
  struct Case {
    const char* name;
    TYPE type;
    uint32_t options;
    std::string served, loaded, stored;
  } cases[] = {
      {"bytes",     TYPE::Bytes,          0,                text,       text,        text             },
      {"texture",   TYPE::Texture,        0,                picture,    "picture 8", picture          },
      {"reverseV",  TYPE::ReverseVideo,   0,                text,       text,        reversed(text)   },
      {"reverseT",  TYPE::ReverseTexture, 0,                picture,    "picture 8", reversed(picture)},
      {"video",     TYPE::Video,          0,                text,       "failed",    "-"              },
      {"noPicture", TYPE::Texture,        0,                text,       "failed",    "-"              },
      {"saved",     TYPE::Bytes,          OPTION_SAVE_ONLY, text,       "nothing",   text             },
      {"savedV",    TYPE::ReverseVideo,   OPTION_SAVE_ONLY, text + "a", "nothing",   "a9876543210"    },
      {"videoFile", TYPE::Video,          OPTION_SAVE_ONLY, text,       "nothing",   text             },
      {"empty",     TYPE::Bytes,          OPTION_SAVE_ONLY, "",         "nothing",   ""               },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    auto url = serve(c.name, c.served), file = folder + "loads/" + c.name;
    for (int time = 1; time <= 2; ++time) {  // the second one finds it on the device
      auto result = LoadFrom_File_or_Location(c.type, file, "v=1", net(url), c.options, ORDER::Default, hear("a"));
      EXPECT_TRUE(finish(result));
      auto& data = *result->Value();
      // Success is asked first, so that a failed load isn't mistaken for one that only saved and
      // holds "nothing".
      EXPECT_EQ(data.IsSucceed ? bytesOf(result) : "failed", c.loaded);
      EXPECT_EQ(read(file), c.stored);
      EXPECT_EQ(read(file + ".bak"), "-");
      // The address is filled in only when the content came from there, which tells the two rounds
      // apart.
      if (data.IsSucceed) EXPECT_EQ(data.Url(), time == 1 ? url : "");
    }
    // A stored file spares the second request, even an empty one. A failed load stored nothing, so
    // its second round asks again.
    EXPECT_EQ(requests(c.name), c.stored == "-" ? 2 : 1);
  }
  // Four rows succeed twice, two fail twice and four succeed twice: eight times "a", four times
  // "a!", eight times "a".
  EXPECT_EQ(heard, "aaaaaaaaa!a!a!a!aaaaaaaa");
}

// Larger than what is dealt with at once.
TEST_F(Loads, largeFiles) {
  // The odd length leaves a middle byte without a partner when the file is reversed.
  std::string bytes(3'000'001, 0);
  // 7 * i alone would repeat every 256 bytes. With i / 251 added the pattern repeats only after
  // 64256, so a block of the file put in the wrong place shows.
  for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = char(i * 7 + i / 251);
  auto url = serve("large", bytes);
  for (uint32_t options : {OPTION_SAVE_ONLY | OPTION_GET_FILE_SIZE, OPTION_GET_FILE_SIZE}) {
    // The options are part of the name, so the second round can't find the file of the first. The
    // load after the loop counts on OPTION_GET_FILE_SIZE being 64.
    auto file = fmt::format("{}large{}", folder, options);
    auto result = LoadFrom_File_or_Location(TYPE::ReverseVideo, file, "v=1", net(url), options, ORDER::Default, {});
    EXPECT_TRUE(finish(result));
    // A plain comparison, since EXPECT_EQ would print both strings of three million bytes when it
    // fails.
    EXPECT_TRUE(read(file) == reversed(bytes));
    EXPECT_EQ(result->Value()->FileSize, 3'000'001);
  }
  auto again = LoadFrom_File(TYPE::ReverseVideo, folder + "large64", "v=1", 0, ORDER::Default, {});
  EXPECT_TRUE(finish(again));
  // Read back from the device, the reversed file comes out in its first order again.
  EXPECT_TRUE(*again->Value()->Bytes() == bytes);
}

TEST_F(Loads, versions) {
  auto url = serve("versions", "new"), file = folder + "versions/file";
  write(file, "old");
  // Versions are recorded apart from the files, so a file written by hand needs its entry before
  // "v=1" can match.
  UpdateVersionInfo(MakeVersionPath(file), "v=1");
  auto load = [&](const Version& version, Location::List from) {
    auto result = LoadFrom_File_or_Location(TYPE::Bytes, file, version, from, 0, ORDER::Default, {});
    finish(result);
    return result->Value()->IsSucceed ? *result->Value()->Bytes() : "failed";
  };
  EXPECT_EQ(load("v=1", net(url)), "old");
  EXPECT_EQ(load("v=2", net(url)), "new");
  EXPECT_TRUE(FileExists(file, "v=2"));

  // Without a version the address is the only source that can tell.
  std::filesystem::remove(file);
  // With noSave the content is handed over and no file is left behind.
  EXPECT_EQ(load({}, net(url, true)), "new");
  EXPECT_EQ(read(file), "-");

  // Of several sources only the last one is trusted without being asked for its version.
  serve("s1.ver", "v=9");
  serve("s2.ver", "v=3");
  // For "v=3" the first source answers "v=9" and is passed over, and the second matches. For "v=4"
  // neither does, which leaves the third.
  auto sources = Location::CreateSimple({serve("s1", "1"), serve("s2", "2"), serve("s3", "3")});
  EXPECT_EQ(load("v=3", sources), "2");
  EXPECT_EQ(load("v=4", sources), "3");
  EXPECT_EQ(requests("s3.ver"), 0);

  // What came with the game is read from there.
  Location::BuiltInVersion = 12;
  auto path = std::make_shared<DownloadPath>(TYPE::Bytes, url, folder + "asodhsg/shipped", "b=12");
  write(Paths::shipped() / "zv/image/shipped", "shipped");
  // The lambda holds the variable by reference, so from here on it loads into this path.
  file = path->FilePath();
  EXPECT_TRUE(path->IsBuiltIn());
  EXPECT_EQ(load(path->Version(), path->Locations()), "shipped");
  // Shipped content is not copied to the place where a download would be stored.
  EXPECT_EQ(read(file), "-");
  for (auto version : {"b=13", "b=x", "b=", "v=12", ""}) EXPECT_FALSE(Location::IsBuiltIn(version)) << version;
}

// It is fetched anew.
TEST_F(Loads, brokenOnTheDevice) {
  // The recorded version matches, so only decoding can tell that the file is no picture. Without a
  // source that ends the load. With one, the content is fetched and replaces the file.
  auto url = serve("broken", pngOf(5, 5)), file = folder + "broken";
  write(file, "no picture");
  UpdateVersionInfo(MakeVersionPath(file), "v=1");
  auto load = [&](Location::List from) {
    return LoadFrom_File_or_Location(TYPE::Texture, file, "v=1", std::move(from), 0, ORDER::Default, {});
  };
  auto fromDevice = load({}), fromBoth = load(net(url));
  EXPECT_TRUE(finish(fromDevice) && finish(fromBoth));
  EXPECT_FALSE(fromDevice->Value()->IsSucceed);
  EXPECT_EQ(bytesOf(fromBoth), "picture 5");
  EXPECT_EQ(read(file), pngOf(5, 5));
}

// A broken connection costs a new try, never a wrong or missing file.
TEST_F(Loads, faults) {
  auto url = serve("faults", std::string(100'000, 'x'));
  for (const char* fault : {"cut 5000", "cut 0", "refused", "lost", "http 404", "http 500 sorry", "hang"})
    for (uint32_t options : {0u, OPTION_SAVE_ONLY}) {
      SCOPED_TRACE(fault);
      // A new name for each round, while both loads within a round share it: the second must not
      // stumble over what the first left.
      auto file = fmt::format("{}faults/{}", folder, ++files);
      auto load = [&] {
        auto result = LoadFrom_File_or_Location(TYPE::Bytes, file, "v=1", net(url), options, ORDER::Default, {});
        EXPECT_TRUE(finish(result));
        return result->Value();
      };
      server.fault("/content/faults", fault, 0);
      auto broken = load();
      EXPECT_FALSE(broken->IsSucceed);
      EXPECT_NE(broken->Error, "");
      // Neither the file nor its unfinished ".bak" is there, one "-" for each.
      EXPECT_EQ(read(file) + read(file + ".bak"), "--");
      server.mend();
      EXPECT_TRUE(load()->IsSucceed);
      EXPECT_EQ(read(file).size(), 100'000);
    }
}

TEST_F(Loads, cannotBeWritten) {
  auto url = serve("unwritten", "text");
  // A file takes the place of the folder, so nothing can be created below it.
  write(folder + "blocked", "a file, where a folder is needed");
  auto file = folder + "blocked/file";
  for (uint32_t options : {0u, OPTION_SAVE_ONLY}) {
    auto result = LoadFrom_File_or_Location(TYPE::Bytes, file, "v=1", net(url), options, ORDER::Default, {});
    EXPECT_TRUE(finish(result));
    EXPECT_EQ(result->Value()->IsSucceed, !options);  // who wants the content has it
    EXPECT_EQ(LastException(), "-1");
  }
  SaveVersionInfo();
  // A version recorded for a file that was never written would make later loads take it for
  // present.
  EXPECT_FALSE(VersionExists(MakeVersionPath(file), "v=1"));
}

// Each hears of its own error, whatever else fails meanwhile.
TEST_F(Loads, errorsStayApart) {
  // All three are started before the first is waited for, so their failures overlap. A load
  // without any source fails with both texts empty.
  auto missing = LoadFrom_Location(TYPE::Bytes, net(server.address() + "/content/missing"), 0, ORDER::Default, {});
  auto nowhere = LoadFrom_Location(TYPE::Bytes, net("ftp://c/file"), 0, ORDER::Default, {});
  auto sourceless = LoadFrom_Location(TYPE::Bytes, {}, 0, ORDER::Default, {});
  EXPECT_TRUE(finish(missing) && finish(nowhere) && finish(sourceless));
  EXPECT_NE(missing->Value()->Error.find("404"), std::string::npos);
  EXPECT_NE(nowhere->Value()->Error.find("neither"), std::string::npos);
  EXPECT_EQ(sourceless->Value()->Error + sourceless->Value()->Except, "");
}

// Two loads fill one file: it is fetched once, and never mixed.
TEST_F(Loads, sameFileTwice) {
  auto url = serve("same", std::string(500'000, 's')), file = folder + "same";
  // Slowed down so that the later loads begin while the first is still running.
  server.fault("/content/same", "slow 2000000");
  std::vector<Shared<Result>> results;
  // The one in the middle also wants the content, though the download began as one that only
  // saves.
  for (uint32_t options : {OPTION_SAVE_ONLY, 0u, OPTION_SAVE_ONLY})
    results.push_back(LoadFrom_File_or_Location(TYPE::Bytes, file, "v=1", net(url), options, ORDER::Default, {}));
  for (auto& result : results) {
    EXPECT_TRUE(finish(result));
    EXPECT_TRUE(result->Value()->IsSucceed);
  }
  EXPECT_EQ(requests("same"), 1);
  EXPECT_EQ(read(file), std::string(500'000, 's'));
}

TEST_F(Loads, memory) {
  auto url = serve("memory", "text");
  auto load = [&](const char* name) {
    return LoadFrom_Ram_or_Location(TYPE::Bytes, url, net(url), OPTION_PROGRESS, ORDER::Default, hear(name));
  };
  auto first = load("a"), second = load("b");
  // The same key gives both results one value, and each result counts as a reference to it.
  EXPECT_EQ(first->Value(), second->Value());
  EXPECT_EQ(GetRamCacheRefCount(url), 2);
  EXPECT_TRUE(runUntil([&] { return heard == "ab"; }));
  // The weight is the size of the content, the four bytes of "text", however many results share
  // it.
  EXPECT_EQ(RamCacheMap()->WeightCurrent, 4);
  auto third = load("c");
  EXPECT_EQ(heard, "abc");  // at once
  EXPECT_EQ(requests("memory"), 1);

  // Giving up the results only takes effect with the next step. The value then stays at 0
  // references until unused ones are removed, after which the count is -1, for a key that isn't
  // there.
  first = second = third = nullptr;
  step();
  EXPECT_EQ(GetRamCacheRefCount(url), 0);
  LoadFrom_Ram(url, hear("d"));
  LoadFrom_Ram("unknown", hear("e"));
  // What is in memory or is known to be missing calls back within the call itself, without a step.
  EXPECT_EQ(heard, "abcde!");
  LoadFrom_Ram("unknown", [](auto& result) { EXPECT_EQ(result->Value()->Except, "WWWFILE_RAMCACHE_NOT_FOUND"); });
  step();
  RemoveUnusedRamCacheAll();
  EXPECT_EQ(GetRamCacheRefCount(url), -1);
}

TEST_F(Loads, cancelling) {
  auto url = serve("cancel", std::string(100'000, 'c'));
  auto load = [&](const char* file) {
    // Slow enough that the load is still under way when it is cancelled.
    server.fault("/content/cancel", "slow 1000000");
    return LoadFrom_Ram_or_File_or_Location(TYPE::Bytes, url, folder + file, "v=1", net(url), 0, ORDER::Default,
                                            hear(file));
  };
  // One of two: the other still gets it.
  auto first = load("c1"), second = load("c1");
  first->Cancel(true);
  // The second result still needs the shared value, so even cancelling the load itself doesn't end
  // it.
  EXPECT_FALSE(first->Value()->IsDone);
  EXPECT_TRUE(runUntil([&] { return heard == "c1"; }));
  EXPECT_EQ(RamCacheMap()->WeightCurrent, 100'000);
  // The rounds below use the same key and would otherwise be answered from memory.
  RemoveRamCache(url);

  // The only one. It goes on to store its file, unless the load itself is cancelled.
  for (bool isValueCancel : {false, true}) {
    auto file = isValueCancel ? "c3" : "c2";
    auto only = load(file);
    only->Cancel(isValueCancel);
    EXPECT_EQ(only->Value()->Error, "Canceled");
    // The value leaves the memory at once, although the download may go on.
    EXPECT_EQ(GetRamCacheRefCount(url), -1);
    // Time enough for c2 to be stored, and for c3 to turn up if it wrongly went on.
    for (int i = 0; i < 60; ++i) step();
    // Compares two truths: c2 must be there, c3 must not.
    EXPECT_EQ(read(folder + file) == "-", isValueCancel);
  }

  // Half a file doesn't stay.
  auto saved =
      LoadFrom_File_or_Location(TYPE::Bytes, folder + "c4", "v=1", net(url), OPTION_SAVE_ONLY, ORDER::Default, {});
  // The unfinished file exists as soon as the load has been started, before any step.
  EXPECT_NE(read(folder + "c4.bak"), "-");
  saved->Cancel(true);
  EXPECT_TRUE(runUntil([&] { return read(folder + "c4.bak") == "-"; }));
  EXPECT_EQ(read(folder + "c4"), "-");
  // Only the load that was left to finish called back. A cancelled one stays silent.
  EXPECT_EQ(heard, "c1");
}

TEST_F(Loads, queue) {
  auto url = serve("queue", "q");
  std::string order;
  auto load = [&](ORDER place, const std::string& name) {
    return LoadFrom_Location(TYPE::Bytes, net(url), 0, place, [&order, name](auto&) { order += name + " "; });
  };
  // These occupy all 50 workers, so the four loads that follow have to wait and can be put in
  // order.
  for (int i = 0; i < 50; ++i) load(ORDER::Default, "");
  load(ORDER::Default, "last");
  load(ORDER::Foremost, "second");
  // Each foremost load goes before the earlier ones, so the one asked for later is first. The solo
  // load passes both, which gives solo, first, second, last.
  load(ORDER::Foremost, "first");
  load(ORDER::Solo, "solo");
  // Those being worked on are counted too: 50 and the four behind them.
  EXPECT_EQ(GetLoadWaitCount(), 54);
  EXPECT_EQ(LoadWorkers().size(), 50);
  // The callbacks write to a local string, so none may be left when the test ends.
  EXPECT_TRUE(runUntil([&] { return GetLoadWaitCount() == 0; }));
  order.erase(0, order.find_first_not_of(' '));
  EXPECT_LT(order.find("solo"), order.find("first"));
  EXPECT_LT(order.find("first"), order.find("second"));
  EXPECT_LT(order.find("second"), order.find("last"));
  EXPECT_TRUE(LoadWorkers().empty());
}

// Sixty keys share one address but are loads of their own. Fifty get a worker and reach the
// server, and the ten still waiting must never ask it.
TEST_F(Loads, stopping) {
  auto url = serve("stop", "s");
  std::vector<Shared<Result>> kept;
  for (int i = 0; i < 60; ++i) {
    auto key = std::to_string(i);
    kept.push_back(LoadFrom_Ram_or_Location(TYPE::Bytes, key, net(url), 0, ORDER::Default, hear("x")));
    kept.push_back(LoadFrom_Ram_or_Location(TYPE::Bytes, key, net(url), 0, ORDER::Default, {}));  // only waits for it
  }
  StopTasks();
  EXPECT_EQ(GetLoadWaitCount(), 0);
  for (int i = 0; i < 10; ++i) step();
  EXPECT_EQ(requests("stop"), 50);
  EXPECT_EQ(heard, "");
  // Stopped loads count as done even though nobody was called, so whoever polls them doesn't wait
  // forever.
  for (auto& result : kept) EXPECT_TRUE(result->Value()->IsDone);

  // The next scene begins afresh.
  EXPECT_TRUE(finish(LoadFrom_Ram_or_Location(TYPE::Bytes, "59", net(url), 0, ORDER::Default, hear("y"))));
  EXPECT_EQ(heard, "y");
}
