#include "ar/install_ar_content_assist.h"

// What others ask of this folder before it is built: nothing needs to be fetched.

void InstallARContentAssist::Open(bool, std::vector<Shared<DownloadPath>>, std::function<void(bool)> done) {
  done(true);
}
