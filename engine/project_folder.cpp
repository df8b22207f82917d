#include "engine/app.h"

// The only source that knows where the project lies: all others compile alike in every clone, so ccache shares them.
const std::filesystem::path& engine::Paths::project() {
  static const std::filesystem::path folder = PROJECT_FOLDER;
  return folder;
}
