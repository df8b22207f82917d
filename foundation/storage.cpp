/*
 * Every operation but Exists describes itself as a Job and hands its work to Perform, which runs
 * it here or on a background thread, turns a std::exception into ERROR_UNKNOWN and then calls the
 * callback. Texts are encoded before a write and decoded after a read. Writes and copies go
 * through Replace, which fills a neighbour file and renames it. The file helpers report failure by
 * throwing, so they need Perform's try around them.
 */
#include "foundation/storage.h"

#include <fcntl.h>
#include <limits.h>
#include <sys/stat.h>
#include <unistd.h>

#include "foundation/background.h"
#include "foundation/types.h"

namespace fs = std::filesystem;

namespace Ext::IO {

namespace {

using Encoding = Storage::Encoding;

[[noreturn]] void ThrowErrno(const char* what) { throw std::system_error(errno, std::generic_category(), what); }

// --- Texts as bytes

struct Form {
  std::string_view name, mark;
  int unit;  // bytes
  bool bigEndian;
};
const Form& FormOf(Encoding encoding) {
  using namespace std::string_view_literals;
  // The rows stand in the order of Storage::Encoding, whose value is the index. The marks need
  // `sv`, which keeps their zero bytes; as a plain C string the UTF-32 BE mark would be empty.
  static constexpr Form forms[] = {
      {"UTF-8",     "\xEF\xBB\xBF"sv, 1, false},
      {"UTF-16",    "\xFF\xFE"sv,     2, false},
      {"UTF-16 BE", "\xFE\xFF"sv,     2, true },
      {"UTF-32",    "\xFF\xFE\0\0"sv, 4, false},
      {"UTF-32 BE", "\0\0\xFE\xFF"sv, 4, true },
  };
  return forms[size_t(encoding)];
}

std::string Encode(const std::string& text, std::optional<Encoding> encoding) {
  const Form& form = FormOf(encoding.value_or(Encoding::UTF8));
  if (form.unit == 1) return text;
  std::string bytes(form.mark);
  auto put = [&](uint32_t value) {
    // U+20AC as UTF-16 becomes AC 20, or 20 AC with bigEndian.
    for (int i = 0; i < form.unit; ++i) bytes += char(value >> 8 * (form.bigEndian ? form.unit - 1 - i : i));
  };
  std::u16string units = ToUtf16(text);
  for (size_t i = 0; i < units.size(); ++i) {
    // UTF-32 takes the two halves as one value: D83D DE00 gives 0x10000 + (0x3D << 10) + 0x200 =
    // 0x1F600, and `++i` skips the second half. UTF-16 writes both halves as they are.
    bool isPair = form.unit == 4 && (units[i] & 0xFC00) == 0xD800;  // ToUtf16 leaves no half ones
    if (isPair)
      put(0x10000 + ((units[i] & 0x3FFu) << 10) + (units[i + 1] & 0x3FFu)), ++i;
    else
      put(units[i]);
  }
  return bytes;
}

std::string Decode(std::string bytes, std::optional<Encoding> encoding) {
  const Form* form = &FormOf(encoding.value_or(Encoding::UTF8));
  // UTF-32 first: its mark begins like that of UTF-16.
  for (auto marked :
       {Encoding::UTF32, Encoding::UTF32BigEndian, Encoding::UTF8, Encoding::UTF16, Encoding::UTF16BigEndian})
    if (bytes.starts_with(FormOf(marked).mark)) {
      form = &FormOf(marked);
      bytes.erase(0, form->mark.size());
      break;
    }
  if (form->unit == 1) return ToValidUtf8(std::move(bytes));
  std::u16string units;
  // Of seven bytes of UTF-16 six are whole units; the odd one ends as a single U+FFFD.
  size_t unit = size_t(form->unit), whole = bytes.size() - bytes.size() % unit;
  for (size_t at = 0; at < whole; at += unit) {
    uint32_t value = 0;
    for (size_t i = 0; i < unit; ++i) value = value << 8 | uint8_t(bytes[at + (form->bigEndian ? i : unit - 1 - i)]);
    // Values above the last code point become U+FFFD. Above 0xFFFF a pair is made: 0x1F600 >> 10
    // is 0x7D, so the halves are 0xD7C0 + 0x7D = 0xD83D and 0xDC00 + 0x200 = 0xDE00; 0xD7C0
    // already has the 0x10000 taken off.
    if (value > 0x10FFFF)
      units += u'\uFFFD';
    else if (value > 0xFFFF)
      units += {char16_t(0xD7C0 + (value >> 10)), char16_t(0xDC00 + (value & 0x3FF))};
    else
      units += char16_t(value);
  }
  if (whole < bytes.size()) units += u'\uFFFD';  // it ends within a letter
  return ToUtf8(units);
}

std::string Join(const std::vector<std::string>& lines) {
  std::string text;
  // The last line gets its '\n', too. Split then gives back the same list, as long as no line
  // holds a break itself: none for an empty text, one empty line for "\n".
  for (auto& line : lines) text += line + '\n';
  return text;
}

std::vector<std::string> Split(std::string_view text) {
  std::vector<std::string> lines;
  while (!text.empty()) {
    size_t end = std::min(text.find_first_of("\r\n"), text.size());
    lines.emplace_back(text.substr(0, end));
    text.remove_prefix(end);
    // "\r\n" is one break, not two. When the text ended without a break, nothing is left to
    // remove.
    text.remove_prefix(text.starts_with("\r\n") ? 2 : text.empty() ? 0 : 1);
  }
  return lines;
}

// --- Files. These throw.

std::string Read(const fs::path& path) {
  std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
  if (!file) ThrowErrno("open");
  std::string bytes;
  std::error_code unknown;
  // The size only saves reallocations. The loop reads to the end whatever it says, because some
  // files, such as those in /proc, report 0.
  if (auto size = fs::file_size(path, unknown); !unknown) bytes.reserve(size);
  std::array<char, 1 << 16> part;
  while (size_t count = std::fread(part.data(), 1, part.size(), file.get())) bytes.append(part.data(), count);
  if (std::ferror(file.get())) ThrowErrno("read");
  return bytes;
}

void Fill(const fs::path& path, std::string_view bytes) {
  FILE* file = std::fopen(path.c_str(), "wb");
  if (!file) ThrowErrno("open");
  bool isWritten = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
  // Kept because fclose may change errno. Its own result counts, too: buffered bytes may be
  // written only then, so a full disk can show there first.
  int error = errno;
  bool isClosed = std::fclose(file) == 0;
  if (isWritten && isClosed) return;
  if (!isWritten) errno = error;
  ThrowErrno("write");
}

void Rename(const fs::path& from, const fs::path& to, bool overwrite) {
  if (overwrite) return fs::rename(from, to);
  if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0) return;
  // EINVAL comes from a file system without this flag, ENOSYS from a kernel without the call;
  // other errors, such as EEXIST, are the answer. The test below doesn't follow links, so a
  // dangling one counts as present.
  if (errno != EINVAL && errno != ENOSYS) ThrowErrno("rename");
  // This file system can't refuse by itself.
  if (fs::exists(fs::symlink_status(to))) throw std::system_error(EEXIST, std::generic_category(), "rename");
  fs::rename(from, to);
}

// Fills a file beside the target and puts it in its place: after a full disk or a killed program there is the old file
// or none, never half a one.
template <class FillFile>
void Replace(const fs::path& target, bool overwrite, FillFile fill) {
  struct stat old;
  // lstat looks at a link itself. That is no regular file, so it is written through; a rename
  // would put a plain file in the link's place.
  bool exists = lstat(target.c_str(), &old) == 0;
  fs::path part = target;
  // In the same folder, since a rename can't cross file systems. The name is fixed: two writes to
  // one target at a time would share this file.
  part += ".writing";
  // What is no plain file, or is protected, is written in place, so that this fails where it should.
  bool isReplaceable = !exists || (S_ISREG(old.st_mode) && access(target.c_str(), W_OK) == 0);
  // The suffix may make the name too long, and a new file needs a writable folder. Failing that,
  // the target is filled directly.
  bool hasRoom = part.filename().native().size() <= NAME_MAX &&
                 access(target.has_parent_path() ? target.parent_path().c_str() : ".", W_OK) == 0;
  if (!isReplaceable || !hasRoom) return fill(target);
  try {
    fill(part);
    // The swap brings in a new file, so it takes over the old one's permissions before it gets the
    // name. The mask cuts off the file type.
    if (exists) chmod(part.c_str(), old.st_mode & 07777);
    Rename(part, target, overwrite);
  } catch (...) {
    unlink(part.c_str());
    throw;
  }
}

void CopyFile(const fs::path& source, const fs::path& destination, bool overwrite) {
  if (!overwrite && fs::exists(destination)) throw std::system_error(EEXIST, std::generic_category(), "copy");
  if (overwrite && fs::exists(destination) && fs::equivalent(source, destination)) return;
  // `overwrite_existing` concerns the file being filled, not the caller's flag: a part file left
  // by a killed program must not stop the copy.
  Replace(destination, overwrite,
          [&](const fs::path& to) { fs::copy_file(source, to, fs::copy_options::overwrite_existing); });
}

void MoveFile(const fs::path& source, const fs::path& destination) {
  if (fs::is_directory(source)) throw std::system_error(EISDIR, std::generic_category(), "move");
  try {
    Rename(source, destination, false);
  } catch (const std::system_error& e) {
    // For another file system: copy, and remove the source only after the copy is complete, so
    // that a failed copy leaves it in place.
    if (e.code() != std::errc::cross_device_link) throw;
    CopyFile(source, destination, false);
    fs::remove(source);
  }
}

void DeleteFile(const fs::path& path) {
  // unlink refuses a folder, where fs::remove would delete an empty one.
  if (unlink(path.c_str()) == 0) return;
  bool isMissing = errno == ENOENT && (!path.has_parent_path() || fs::is_directory(path.parent_path()));
  if (!isMissing) ThrowErrno("delete");
}

// --- What all operations have in common

struct Job {
  std::string name, detail;  // of the failure report: "WriteAllText", "_enc:UTF-8"
  fs::path path1;
  std::optional<fs::path> path2;
  bool sync;
};

std::string EncodingDetail(std::optional<Encoding> encoding) {
  return "_enc:" + std::string(encoding ? FormOf(*encoding).name : "");
}

// Whatever went wrong, the callback learns only ERROR_UNKNOWN; the cause goes to Logger. That runs
// on the thread that failed, so several threads may call it at once.
int GetReason(const std::exception& error, const std::string& comment, const Job& job) {
  if (Storage::Logger)
    Storage::Logger(fmt::format("STORAGE_EXCEPTION:{}, RET:{}, COMMENT:{}, PATH_1:{}, PATH_2:{}", error.what(),
                                Storage::ERROR_UNKNOWN, comment, job.path1.native(),
                                job.path2 ? job.path2->native() : "null"));
  return Storage::ERROR_UNKNOWN;
}

void TestPath(const fs::path& path) {  // the system would take what stands before the zero byte
  if (path.empty() || path.native().find('\0') != std::string::npos) throw std::invalid_argument("not a path");
}

// Does the work here or on a thread of its own, and tells how it went.
void Perform(Job job, std::function<void()> work, std::function<void(int)> done) {
  auto run = [job, work = std::move(work), done = std::move(done)] {
    int code = Storage::OK;
    try {
      TestPath(job.path1);
      if (job.path2) TestPath(*job.path2);
      work();
    } catch (const std::exception& e) {
      code = GetReason(e, job.name + job.detail, job);
    }
    // Outside the try, so that what the callback throws is not reported as a failure of the work.
    if (done) done(code);
  };
  if (job.sync) return run();
  try {
    Background::Run(run);
  } catch (const std::system_error&) {  // no more threads
    // Here the callback runs before the call returns although `sync` is false.
    run();
  }
}

// The folders are made on the calling thread, before Perform. A failure there reaches `done`
// before Write returns, with or without `sync`, and the log shows it by "(__internal__checkDir)"
// behind the name.
void Write(Job job, std::string text, Storage::Done done) {
  try {
    TestPath(job.path1);
    if (job.path1.has_parent_path()) fs::create_directories(job.path1.parent_path());
  } catch (const std::exception& e) {
    int code = GetReason(e, job.name + "(__internal__checkDir)" + job.detail, job);
    if (done) done(code);
    return;
  }
  auto bytes = std::make_shared<std::string>(std::move(text));  // may be many megabytes: never copied
  auto work = [path = job.path1, bytes] { Replace(path, true, [&](const fs::path& to) { Fill(to, *bytes); }); };
  Perform(std::move(job), work, std::move(done));
}

template <class Data, class Convert>
void ReadAs(Job job, Convert convert, std::function<void(int, Data)> done) {
  auto data = std::make_shared<Data>();
  // `convert` runs within the work, so its exceptions are reported, too. *data is assigned only
  // after it, and stays empty when reading or converting fails.
  auto work = [path = job.path1, data, convert] { *data = convert(Read(path)); };
  Perform(std::move(job), work, [data, done = std::move(done)](int code) {
    if (done) done(code, std::move(*data));
  });
}

}  // namespace

bool Storage::Exists(const Path& path) {
  std::error_code error;
  auto status = fs::status(path, error);
  // Without the zero byte test "a\0b" would be answered for "a". status follows links, so a
  // dangling one doesn't exist.
  return path.native().find('\0') == std::string::npos && fs::exists(status) && !fs::is_directory(status);
}

void Storage::WriteAllBytes(const Path& path, std::string bytes, Done done, bool sync) {
  Write({"WriteAllBytes", "", path, {}, sync}, std::move(bytes), std::move(done));
}
void Storage::WriteAllBytes(const Path& path, std::span<const std::byte> bytes, Done done, bool sync) {
  // Copied, because the caller's memory may be gone before another thread writes it.
  WriteAllBytes(path, std::string(reinterpret_cast<const char*>(bytes.data()), bytes.size()), std::move(done), sync);
}
void Storage::WriteAllText(const Path& path, std::string text, Done done, bool sync) {
  Write({"WriteAllText", "", path, {}, sync}, std::move(text), std::move(done));
}
void Storage::WriteAllText(const Path& path, std::string text, std::optional<Encoding> encoding, Done done, bool sync) {
  Write({"WriteAllText", EncodingDetail(encoding), path, {}, sync}, Encode(text, encoding), std::move(done));
}
void Storage::WriteAllLines(const Path& path, std::vector<std::string> lines, Done done, bool sync) {
  Write({"WriteAllLines", "", path, {}, sync}, Join(lines), std::move(done));
}
void Storage::WriteAllLines(const Path& path, std::vector<std::string> lines, std::optional<Encoding> encoding,
                            Done done, bool sync) {
  Write({"WriteAllLines", EncodingDetail(encoding), path, {}, sync}, Encode(Join(lines), encoding), std::move(done));
}

void Storage::ReadAllBytes(const Path& path, DoneBytes done, bool sync) {
  ReadAs<std::string>({"ReadAllBytes", "", path, {}, sync}, std::identity(), std::move(done));
}
void Storage::ReadAllText(const Path& path, DoneText done, bool sync) {
  auto convert = [](std::string bytes) { return Decode(std::move(bytes), {}); };
  ReadAs<std::string>({"ReadAllText", "", path, {}, sync}, convert, std::move(done));
}
void Storage::ReadAllText(const Path& path, std::optional<Encoding> encoding, DoneText done, bool sync) {
  auto convert = [encoding](std::string bytes) { return Decode(std::move(bytes), encoding); };
  ReadAs<std::string>({"ReadAllText", EncodingDetail(encoding), path, {}, sync}, convert, std::move(done));
}
void Storage::ReadAllLines(const Path& path, DoneLines done, bool sync) {
  auto convert = [](std::string bytes) { return Split(Decode(std::move(bytes), {})); };
  ReadAs<std::vector<std::string>>({"ReadAllLines", "", path, {}, sync}, convert, std::move(done));
}
void Storage::ReadAllLines(const Path& path, std::optional<Encoding> encoding, DoneLines done, bool sync) {
  auto convert = [encoding](std::string bytes) { return Split(Decode(std::move(bytes), encoding)); };
  ReadAs<std::vector<std::string>>({"ReadAllLines", EncodingDetail(encoding), path, {}, sync}, convert,
                                   std::move(done));
}

void Storage::Copy(const Path& source, const Path& destination, Done done, bool sync) {
  // [=] copies both paths: the references may be dead when another thread runs this.
  Perform({"Copy", "", source, destination, sync}, [=] { CopyFile(source, destination, false); }, std::move(done));
}
void Storage::Copy(const Path& source, const Path& destination, bool overwrite, Done done, bool sync) {
  Perform(
      {"Copy", overwrite ? "_overwrite:True" : "_overwrite:False", source, destination, sync},
      [=] { CopyFile(source, destination, overwrite); }, std::move(done));
}
void Storage::Move(const Path& source, const Path& destination, Done done, bool sync) {
  Perform({"Move", "", source, destination, sync}, [=] { MoveFile(source, destination); }, std::move(done));
}
void Storage::Delete(const Path& path, Done done, bool sync) {
  Perform({"Delete", "", path, {}, sync}, [=] { DeleteFile(path); }, std::move(done));
}

}  // namespace Ext::IO
