/*
 * Keeps one static table of movie addresses by number, shared by all components, and remembers the
 * component created last. The table outlives them: creating or destroying one resets only the
 * focus.
 */
#include "app/background/background_video.h"

COMPONENT(BackgroundVideo)

static Ref<BackgroundVideo> latest;

Ref<BackgroundVideo> BackgroundVideo::Instance() { return latest; }

void BackgroundVideo::AddUri(int32_t key, const std::string& uri) {
  // emplace leaves an existing entry alone, so a refused key keeps its old address.
  if (!Uris.emplace(key, uri).second) throw std::invalid_argument(fmt::format("there is a movie {} already", key));
}

bool BackgroundVideo::ReplaceUri(int32_t key, const std::string& uri) {
  auto found = Uris.find(key);
  if (found == Uris.end()) return false;
  found->second = uri;
  return true;
}

std::optional<std::string> BackgroundVideo::FindUri(int32_t key) {
  auto found = Uris.find(key);
  return found == Uris.end() ? std::nullopt : std::optional(found->second);
}

void BackgroundVideo::ClearUris() {
  Uris.clear();
  UriDefault.clear();
}

void BackgroundVideo::whenCreated() {
  Super::whenCreated();
  latest = this;
  Focused = -1;
}

void BackgroundVideo::whenDestroyed() {
  // An older component may go after a newer one took its place; it must not clear the newer one's
  // reference or focus.
  if (latest == this) {
    latest = nullptr;
    Focused = -1;
  }
  Super::whenDestroyed();
}
