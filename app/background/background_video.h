#pragma once
#include "ui/view.h"

// Where movies lie, by number, for a background that shows a picture of its own. One at a time.
class BackgroundVideo : public View {
 public:
  Ref<RawImage> image;

  static Ref<BackgroundVideo> Instance();  // the latest one
  static inline std::map<int32_t, std::string> Uris;
  static inline std::string UriDefault;
  static inline int32_t Focused = -1;

  static void AddUri(int32_t key, const std::string& uri);      // throws std::invalid_argument for a known key
  static bool ReplaceUri(int32_t key, const std::string& uri);  // false for an unknown one
  static bool RemoveUri(int32_t key) { return Uris.erase(key) > 0; }
  static std::optional<std::string> FindUri(int32_t key);
  static void SetDefaultUri(const std::string& uri) { UriDefault = uri; }
  static void ClearUris();  // the default, too

  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(BackgroundVideo, View, image)
};
