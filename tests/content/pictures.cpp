#include "content/loading/waiting.h"
#include "content/pending.h"
#include "content/preload.h"
#include "net/ports.h"
#include "tests/content/downloads.h"
#include "ui/ports.h"
#include "widgets/ports.h"

using WWWFile::TYPE;

namespace {

struct Pictures : Downloads {
  Ref<RawImage> image = Object::create("picture", {}, true)->add<RawImage>();
  Shared<Texture> empty = Texture::create(3, 3);
  std::string heard;

  Shared<DownloadPath> pathOf(const std::string& name, TYPE type = TYPE::Texture) {
    return std::make_shared<DownloadPath>(type, server.address() + "/content/" + name, folder + name, "v=1");
  }
  WWWManaged::OnTexture hear(const char* name) {
    return [this, name](bool isSucceed, const Shared<Texture>& texture) {
      heard += fmt::format("{} {} {}, ", name, isSucceed, texture ? texture->width : 0);
    };
  }
  bool settle() {
    return runUntil([] { return WWWFile::GetLoadWaitCount() == 0; });
  }
};

}  // namespace

TEST_F(Pictures, onAnImage) {
  serve("seven", pngOf(7, 5));
  serve("nine", pngOf(9, 9));
  WWWManaged::SetCdnTexture(image, pathOf("seven"), nullptr, hear("seven"));
  EXPECT_FALSE(image->enabled());
  WWWManaged::SetCdnTexture(image, pathOf("nine", TYPE::ReverseTexture), nullptr, hear("nine"));  // instead
  EXPECT_TRUE(settle());
  EXPECT_EQ(std::exchange(heard, ""), "nine true 9, ");
  EXPECT_TRUE(image->enabled());
  EXPECT_EQ(image->texture->width, 9);
  EXPECT_EQ(image->object()->sizeDelta(), Vec2(9, 9));

  // From memory: at once, with a last step on the picture.
  WWWManaged::SetCdnTexture(image, pathOf("nine", TYPE::ReverseTexture), nullptr, hear("again"), false, true,
                            [this](auto) { return empty; });
  EXPECT_EQ(std::exchange(heard, ""), "again true 3, ");
  EXPECT_EQ(image->object()->sizeDelta(), Vec2(9, 9));

  WWWManaged::SetCdnTexture(image, pathOf("missing"), nullptr, hear("missing"));
  EXPECT_TRUE(settle());
  EXPECT_FALSE(image->enabled());
  WWWManaged::SetCdnTexture(image, nullptr, empty, hear("none"));
  EXPECT_TRUE(settle());
  EXPECT_EQ(std::exchange(heard, ""), "missing false 0, none true 3, ");
  EXPECT_EQ(image->texture, empty);

  WWWManaged::SetCdnTexture(image, pathOf("seven"), nullptr, hear("gone"));
  WWWManaged::GetCdnTexture(pathOf("seven"), hear("free"));
  image->object()->destroyNow();
  EXPECT_EQ(WWWManaged::SetCdnTexture(image, pathOf("seven")), nullptr);
  EXPECT_TRUE(settle());
  step();
  EXPECT_EQ(heard, "free true 7, ");
}

TEST_F(Pictures, waitingForSeveral) {
  auto url = serve("batch", std::string(1000, 'b'));
  auto batch = std::make_shared<WWWFileWaiting>();
  int calls = 0;
  batch->Callback = [&](WWWFileWaiting&) { ++calls; };
  auto add = [&](uint32_t options) {
    auto from = WWWFile::Location::CreateNet(url, true);
    batch->Add(WWWFile::LoadFrom_Location(TYPE::Bytes, from, options, WWWFile::ORDER::Default, {}));
  };
  batch->Start();
  EXPECT_EQ(calls, 1);  // nothing to wait for

  server.fault("/content/batch", "hang", 1);
  add(WWWFile::OPTION_PROGRESS);
  add(0);
  batch->Start();
  batch->Start();
  add(0);
  EXPECT_EQ(batch->Count(), 3);
  for (int i = 0; i < 30; ++i) step();
  EXPECT_EQ(batch->DoneCount(), 2);
  EXPECT_NEAR(batch->Progress(), 2 / 3.0, 0.01);
  EXPECT_TRUE(runUntil([&] { return calls == 2; }));  // the silent server is given up
  EXPECT_EQ(batch->Progress(), 1);
  EXPECT_FALSE(batch->IsUpdating());

  // Ended and begun again in one frame: one answer, of the second run.
  add(0);
  batch->Start();
  batch->Cancel(false);
  add(0);
  batch->Start();
  EXPECT_TRUE(runUntil([&] { return calls == 3; }));
  add(0);
  batch->Start();
  batch->Clear();
  step();
  EXPECT_EQ(calls, 4);
  for (int i = 0; i < 10; ++i) step();
  EXPECT_EQ(calls, 4);
}

TEST_F(Pictures, beforeTheScreenOpens) {
  serve("pre", pngOf(4, 4));
  AssetControl::DownloadPaths paths;
  AssetControl::AddPathSafe(&paths, pathOf("pre"));
  AssetControl::AddPathSafe(&paths, pathOf("missing"));
  AssetControl::AddPathSafe(&paths, nullptr);
  AssetControl::AddPathSafe(nullptr, paths[0]);
  EXPECT_EQ(paths.size(), 2);
  int calls = 0;
  AssetControl::PreloadTexture(paths, [&] { ++calls; });
  EXPECT_EQ(calls, 0);
  EXPECT_TRUE(runUntil([&] { return calls == 1; }));
  AssetControl::PreloadTexture({}, [&] { ++calls; });
  EXPECT_EQ(calls, 2);
  WWWManaged::SetCdnTexture(image, paths[0], nullptr, hear("a"));
  EXPECT_EQ(heard, "a true 4, ");

  auto task = CoroutineTaskManager::AddTask(AssetControl::PreloadTextureAsync(pathOf("pre", TYPE::ReverseTexture)));
  EXPECT_TRUE(runUntil([&] { return !running(*task); }));
}

TEST_F(Pictures, pendingDownloads) {
  AssetControl::AddDownloadPath(nullptr);
  EXPECT_EQ(AssetControl::DownloadPathList(), nullptr);
  AssetControl::AddDownloadPath(pathOf("a"));
  AssetControl::AddDownloadPath(pathOf("b"));
  EXPECT_EQ(AssetControl::DownloadPathList()->at(1)->FilePath(), folder + "b");
  AssetControl::ClearDownloadPaths();
  EXPECT_EQ(AssetControl::DownloadPathList(), nullptr);
}

// What earlier folders ask for comes from here.
TEST_F(Pictures, ports) {
  serve("port", pngOf(6, 6));
  serve("text", "ten");
  UIPorts::SetCdnTexture(image, *pathOf("port"), true);
  int width = 0;
  auto load = WidgetPorts::LoadTexture(TexturePath(pathOf("port")), [&](auto texture) { width = texture->width; });
  NetPorts::LoadText(server.address() + "/content/text", [&](const NetPorts::LoadedText& text) { heard = text.text; });
  EXPECT_TRUE(settle());
  step();
  EXPECT_EQ(image->texture->width, 6);
  EXPECT_EQ(width, 6);
  EXPECT_TRUE(load->IsFinished());
  EXPECT_EQ(heard, "ten");
  EXPECT_EQ(UIPorts::ToShippedFolders("/asiudgasg/asodhsg/a.png"), "/zv/image/a.png");
  EXPECT_TRUE(WidgetPorts::IsDownload(pathOf("port")));
  EXPECT_FALSE(WidgetPorts::IsDownload(TexturePath(empty)));
  EXPECT_EQ(WidgetPorts::BuiltInTexture(TexturePath(empty)), empty);
}
