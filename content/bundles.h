#pragma once
#include "engine/engine.h"

// Objects that came with the game, but in packs of their own beside its resources. The start of the game loads those of
// the installation; a lookup that finds nothing here goes on to the resources.
enum class DeliveryMode : int32_t { DoNotPackage, InstallTime, FastFollow, OnDemand };

class CustomAssetBundleManager {
 public:
  static Task OnStart();  // makes the list of packs known
  static Task OnLoadAssetBundles(DeliveryMode);
  static Task OnDownloadAssetBundles(std::function<void(float progress)>);  // those that aren't on the device yet
  static void Destroy();

  // The bytes of "special/star.png"; null when no loaded pack has it. Capital letters don't count.
  static Shared<const std::string> Load(std::string_view assetPath);
  static bool IsLoadedAssetBundle(std::string_view bundleName);
};

// An object that came with the game, from a pack or from its resources.
namespace AssetLoader {

enum class Resource_Type : int32_t {
  Animation,
  Animator,
  Atlas,
  Effect,
  Font,
  Material,
  Template,
  Shader,
  Texture,
  Csv,
  Json,
  Png
};
std::string BundlePath(const std::string& resourcePath, Resource_Type);  // with the type's name behind it

// Null, with an error, when neither has it.
Shared<engine::Texture> LoadTexture(const std::string& resourcePath, Resource_Type = Resource_Type::Png);
Shared<const std::string> LoadText(const std::string& resourcePath, Resource_Type);

}  // namespace AssetLoader
