#pragma once
#include "content/loading/www_file.h"

// What the files of WWWFile share; nobody else looks at it.
namespace WWWFile {

struct LoadInfo {  // one load that waits or runs
  Shared<Result> ret;
  Shared<Data> data;
  std::string ramKey, filePath;  // may be empty
  Version version;
  OnResultCallback callback;
};

// Fetches, decodes and stores one file, and tells its caller.
Task RunLoad(Shared<LoadInfo>);

// The cache's entry of that load; null when there is none, or another load has taken its key.
Cache::Entry EntryOf(const std::string& key, const Shared<Data>&);

constexpr bool IsPicture(TYPE type) { return type == TYPE::Texture || type == TYPE::ReverseTexture; }

}  // namespace WWWFile
