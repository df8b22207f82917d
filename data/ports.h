#pragma once
#include "foundation/plain_port.h"
#include "net/records.h"

// What this folder asks of later ones. They fill it in when the program starts.

// A control that lives on master tables: opened when these are loaded, and closed before them, each in its order
// (contents.cpp). At file scope of its owner:
//   static ContentControl cards{"CardControl", &CardControl::Open, &CardControl::Close};
class ContentControl {
 public:
  using Step = std::function<void()>;
  ContentControl(std::string_view name, Step open, Step close);  // throws for a name that is in neither order
};

using SettingValue = std::variant<int32_t, int64_t, int16_t, float, double, bool, std::string>;

// A setting that the downloaded configuration changes (apply_config.cpp). At file scope of its owner, with the
// variable, or with a function that gives the value and one that takes it:
//   static ConfiguredSetting top{"InventoryControl.MaxCardLevel", &InventoryControl::MaxCardLevel};
class ConfiguredSetting {
 public:
  struct Access {
    std::function<SettingValue()> get;
    std::function<void(const SettingValue&)> set;
  };

  // Both throw for a name that isn't configured, or not as this type.
  template <class T>
  ConfiguredSetting(std::string_view name, T* value)
      : ConfiguredSetting(name, [value] { return *value; }, [value](const T& now) { *value = now; }) {}
  template <class Get, class Set>
  ConfiguredSetting(std::string_view name, Get get, Set set) {
    using T = std::remove_cvref_t<std::invoke_result_t<Get>>;
    Register(name, SettingValue(T()).index(), {get, [set](const SettingValue& now) { set(std::get<T>(now)); }});
  }

 private:
  static void Register(std::string_view name, size_t type, Access);
};

struct DownloadPath;
class CardItem;  // a card as the screens show it

namespace DataPorts {

// --- While the contents open.
inline PlainPort<void(bool isShown)> RefreshHelpButton;  // of the top bar
inline PlainPort<void()> RecheckDeviceLanguage;
inline PlainPort<void()> InitGradeThemeBonusMap;
inline PlainPort<void(int16_t key, int32_t value)> SetGradeThemeBonus;
inline PlainPort<void(int32_t value)> AddThemeAbilityValue;
inline PlainPort<std::optional<int32_t>(std::string_view name)> AssetVersion;  // in the server's list of assets
inline PlainPort<void(int32_t version)> SetRecommendStoreVersion;

// --- The players in a ranking.
using DownloadPaths = std::vector<Shared<DownloadPath>>;
inline PlainPort<Shared<CardItem>(const LeaderCard&)> MakeCardItem;  // null: there is no such card
inline PlainPort<int32_t(const CardItem&)> CardGroupCode;
inline PlainPort<void(const CardItem&, DownloadPaths&)> AddSmallCardImages;
inline PlainPort<Shared<DownloadPath>(int32_t profileCode)> ToProfilePath;  // null: there is no such picture
inline PlainPort<Shared<DownloadPath>(int32_t groupCode)> ToEmblemPath;
inline PlainPort<std::string()> UserNickname;

}  // namespace DataPorts
