#pragma once
#include "content/types.h"
#include "foundation/signal.h"

// The emblem of a group, as the loading indicator and the title show all of them. Their list is kept on the device, so
// that it is there before any table.
class EmblemInfo {
 public:
  EmblemInfo(std::string id, int32_t code, int16_t index, std::string emblemImageUrl);

  std::string id;  // in the resources that came with the game
  int32_t code = -1;
  int32_t index = -1;  // its place
  std::string emblemImageUrl;

  bool IsValid() const { return !id.empty() && code != -1 && index != -1 && !emblemImageUrl.empty(); }
  const Shared<::DownloadPath>& DownloadPath() const;

  static const std::vector<Shared<EmblemInfo>>& OrderList();
  static bool IsLoaded();  // the list of the last run is shown
  static void SetPaths(std::string folder, std::string csv);

  // At the start of the game: from the file, or the one that came with the game.
  static void BuildEmblemsRuntime(Shared<CancellableSignal>);
  // With new tables. `csvVer`: their version; none: unknown. The callback doesn't come when the file can't be written.
  static void UpdateNewEmblems(Shared<CancellableSignal>, std::optional<std::string> csvVer,
                               std::vector<Shared<EmblemInfo>>, std::function<void()> callback);

 private:
  mutable Shared<::DownloadPath> path_;
};
