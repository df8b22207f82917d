#include "content/bundles.h"

#include <fstream>

#include "content/loading/zip_file.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "foundation/task_util.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view listName = "AssetBundleList.json";

struct Bundle {
  std::string bundleName, deliveryMode;  // the name of a DeliveryMode
  std::vector<std::string> dependencies;
  bool IsPackage = false;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Bundle>({
        {"bundleName",   &Bundle::bundleName  },
        {"deliveryMode", &Bundle::deliveryMode},
        {"dependencies", &Bundle::dependencies},
        {"IsPackage",    &Bundle::IsPackage   }
    });
    return list;
  }
};

using Objects = std::map<std::string, Shared<const std::string>, std::less<>>;
struct State {
  std::vector<Bundle> list;
  std::map<std::string, Objects, std::less<>> loaded;  // by the bundle's name
} state;

fs::path Shipped() { return Paths::shipped() / "AssetBundle"; }
fs::path Kept() { return Paths::persistent() / "AssetBundle"; }

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = char(std::tolower(static_cast<unsigned char>(c)));
  return lower;
}

std::string_view NameOf(DeliveryMode mode) {
  constexpr std::string_view names[] = {"DoNotPackage", "InstallTime", "FastFollow", "OnDemand"};
  return names[size_t(mode)];
}

// Packs for later are copied to the device when they are wanted; the others are read where they are.
fs::path FileOf(const Bundle& bundle) {
  if (bundle.deliveryMode != NameOf(DeliveryMode::OnDemand)) return Shipped() / bundle.bundleName;
  auto kept = Kept() / bundle.bundleName;
  if (!fs::exists(kept)) {
    fs::create_directories(kept.parent_path());
    auto fresh = fs::path(kept) += ".new";  // a crash must not leave half a pack under its name
    fs::copy_file(Shipped() / bundle.bundleName, fresh, fs::copy_options::overwrite_existing);
    fs::rename(fresh, kept);
  }
  return kept;
}

Objects ReadBundle(const Bundle& bundle) {  // any thread
  Objects objects;
  ZipFile archive(FileOf(bundle));
  auto& entries = archive.Entries();
  for (size_t i = 0; i < entries.size(); ++i)
    objects.emplace(Lower(entries[i].name), std::make_shared<const std::string>(archive.ReadAll(i)));
  return objects;
}

}  // namespace

Task CustomAssetBundleManager::OnStart() {
  auto from = Shipped() / listName, to = Kept() / listName;
  DebugX::Log("CopyAssetBundleList\nfrom {0}\nto {1}", from.string(), to.string());
  try {
    fs::create_directories(to.parent_path());
    fs::copy_file(from, to, fs::copy_options::overwrite_existing);
    std::ifstream file(to, std::ios::binary);
    state.list = fromText<std::vector<Bundle>>(std::string(std::istreambuf_iterator<char>(file), {}));
    DebugX::Log("Success");
  } catch (const std::exception& e) {
    DebugX::LogError("Fail : {0} | {1}", listName, e.what());
  }
  co_return;
}

Task CustomAssetBundleManager::OnLoadAssetBundles(DeliveryMode mode) {
  for (auto& bundle : std::vector(state.list)) {
    if (!bundle.IsPackage || bundle.deliveryMode != NameOf(mode) || IsLoadedAssetBundle(bundle.bundleName)) continue;
    try {
      auto objects = co_await OnWorker([bundle] { return ReadBundle(bundle); });
      state.loaded.insert_or_assign(bundle.bundleName, std::move(objects));
    } catch (const std::exception& e) {
      DebugX::LogError("The pack {0} can't be loaded: {1}", bundle.bundleName, e.what());
    }
  }
}

Task CustomAssetBundleManager::OnDownloadAssetBundles(std::function<void(float)> loadProgress) {
  auto list = state.list;
  for (size_t i = 0; i < list.size(); ++i) {
    try {
      if (list[i].IsPackage) co_await OnWorker([bundle = list[i]] { FileOf(bundle); });
    } catch (const std::exception& e) {
      DebugX::LogError("The pack {0} can't be fetched: {1}", list[i].bundleName, e.what());
    }
    loadProgress(float(i + 1) / float(list.size()));
  }
}

void CustomAssetBundleManager::Destroy() { state = {}; }

bool CustomAssetBundleManager::IsLoadedAssetBundle(std::string_view bundleName) {
  return state.loaded.contains(bundleName);
}

Shared<const std::string> CustomAssetBundleManager::Load(std::string_view assetPath) {
  auto key = "assets/" + Lower(assetPath);
  for (auto& [name, objects] : state.loaded)
    if (auto found = objects.find(key); found != objects.end()) return found->second;
  return nullptr;
}

std::string AssetLoader::BundlePath(const std::string& resourcePath, Resource_Type type) {
  constexpr std::string_view names[] = {"animation", "animator", "atlas",   "effect", "font", "material",
                                        "template",  "shader",   "texture", "csv",    "json", "png"};
  auto name = names[size_t(type)];
  auto ending = resourcePath.substr(resourcePath.rfind('.') + 1);
  return Lower(ending) == name ? resourcePath : fmt::format("{}.{}", resourcePath, name);
}

Shared<engine::Texture> AssetLoader::LoadTexture(const std::string& resourcePath, Resource_Type type) {
  Shared<engine::Texture> texture;
  if (auto bytes = CustomAssetBundleManager::Load(BundlePath(resourcePath, type)))
    texture = engine::Texture::decode(std::as_bytes(std::span(*bytes)));
  if (!texture) texture = Resources::find<engine::Texture>(resourcePath);
  if (!texture) DebugX::LogError("Fail to load {0}", resourcePath);
  return texture;
}

Shared<const std::string> AssetLoader::LoadText(const std::string& resourcePath, Resource_Type type) {
  if (auto text = CustomAssetBundleManager::Load(BundlePath(resourcePath, type))) return text;
  if (auto text = Resources::text(BundlePath(resourcePath, type)))
    return std::make_shared<const std::string>(std::move(*text));
  DebugX::LogError("Fail to load {0}", resourcePath);
  return nullptr;
}
