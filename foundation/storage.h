#pragma once
#include "engine/std.h"

namespace Ext::IO {

// Local files, whole. Nothing is thrown: the callback (it may be absent) gets OK or ERROR_UNKNOWN, reads also the data.
// With `sync` it runs before the call returns, else on another thread, where the work is done, too.
//
//   IO::Storage::ReadAllText(path, [&](int code, std::string text) { ... }, true);
//
// A file that exists is complete: writing and copying fill another one beside it and then swap it in. Keep to one
// operation a path at a time. Any thread.
class Storage {
 public:
  static constexpr int OK = 0, ERROR_UNKNOWN = -1, ERROR_NOT_SUPPORTED = -2;
  static inline std::function<void(const std::string&)> Logger;  // hears of each failure; set it at the start

  // How texts are stored. UTF-16 and UTF-32 files begin with a mark that tells which they are; reading heeds such a
  // mark whatever encoding is given. Without an encoding: UTF-8.
  enum class Encoding { UTF8, UTF16, UTF16BigEndian, UTF32, UTF32BigEndian };

  using Path = std::filesystem::path;
  using Done = std::function<void(int code)>;
  using DoneBytes = std::function<void(int code, std::string bytes)>;  // empty after a failure
  using DoneText = std::function<void(int code, std::string text)>;
  using DoneLines = std::function<void(int code, std::vector<std::string> lines)>;

  static bool Exists(const Path&);  // a file, not a folder

  // These make the folders above the file.
  static void WriteAllBytes(const Path&, std::string bytes, Done, bool sync);
  static void WriteAllBytes(const Path&, std::span<const std::byte> bytes, Done, bool sync);
  static void WriteAllText(const Path&, std::string text, Done, bool sync);
  static void WriteAllText(const Path&, std::string text, std::optional<Encoding>, Done, bool sync);
  static void WriteAllLines(const Path&, std::vector<std::string> lines, Done, bool sync);
  static void WriteAllLines(const Path&, std::vector<std::string> lines, std::optional<Encoding>, Done, bool sync);

  static void ReadAllBytes(const Path&, DoneBytes, bool sync);
  static void ReadAllText(const Path&, DoneText, bool sync);
  static void ReadAllText(const Path&, std::optional<Encoding>, DoneText, bool sync);
  static void ReadAllLines(const Path&, DoneLines, bool sync);
  static void ReadAllLines(const Path&, std::optional<Encoding>, DoneLines, bool sync);

  static void Copy(const Path& source, const Path& destination, Done, bool sync);  // fails when the destination exists
  static void Copy(const Path& source, const Path& destination, bool overwrite, Done, bool sync);
  static void Move(const Path& source, const Path& destination, Done, bool sync);  // fails when the destination exists
  static void Delete(const Path&, Done, bool sync);  // content when there is no such file in that folder
};

}  // namespace Ext::IO

namespace IO = Ext::IO;
