/*
 * Serves the files of one folder over HTTP and gives access to the JSON tables among them. Each
 * path goes through find, which keeps it inside the folder; serve then adds the type and the range
 * asked for. For tables, read parses a file again when its time has changed, rows picks a table
 * out of world.json, and row looks up a code through an index that is rebuilt after such a change.
 */
#include "server/content.h"

#include "foundation/storage.h"
#include "foundation/string.h"

namespace standin {

namespace fs = std::filesystem;

namespace {

std::string typeOf(const fs::path& file) {
  static const std::map<std::string, std::string> types = {
      {".html", "text/html; charset=utf-8" },
      {".jpg",  "image/jpeg"               },
      {".json", "application/json"         },
      {".mp4",  "video/mp4"                },
      {".ogg",  "audio/ogg"                },
      {".png",  "image/png"                },
      {".txt",  "text/plain; charset=utf-8"},
      {".webm", "video/webm"               },
      {".zip",  "application/zip"          },
  };
  auto found = types.find(file.extension());
  return found == types.end() ? "application/octet-stream" : found->second;
}

// "7" of "a=1&v=7"
std::string_view versionIn(std::string_view query) {
  while (!query.empty()) {
    auto entry = query.substr(0, query.find('&'));
    if (entry.starts_with("v=")) return entry.substr(2);
    // The last entry has no '&' behind it, so the step is cut to what is left.
    query.remove_prefix(std::min(entry.size() + 1, query.size()));
  }
  return "";
}

std::optional<int64_t> numberFrom(std::string_view digits) {
  auto number = StringExtension::TryParse<int64_t>(digits);
  // An empty optional compares as less than 0, so text that is no number and negative numbers both
  // end as empty.
  return number >= 0 ? number : std::nullopt;
}

struct Range {
  int64_t first, size;  // size 0: nothing of the file lies in it
};

// Empty when the whole file is to be sent: no range, several ones, or none that can be read.
std::optional<Range> rangeIn(const std::string* header, int64_t fileSize) {
  if (!header || !header->starts_with("bytes=")) return {};
  std::string_view range = std::string_view(*header).substr(6);
  auto dash = range.find('-');
  if (dash == range.npos) return {};
  auto from = numberFrom(range.substr(0, dash)), to = numberFrom(range.substr(dash + 1));
  if (dash == 0) {
    if (!to) return {};
    auto size = std::min(*to, fileSize);
    // "bytes=-200" means the last 200 bytes: of 1000 it starts at 800. Asking for more than there
    // is gives the whole file.
    return Range{fileSize - size, size};
  }
  bool open = dash + 1 == range.size();
  if (!from || (!open && (!to || *to < *from))) return {};
  if (*from >= fileSize) return Range{0, 0};
  // The end is inclusive, so "bytes=0-99" has size 100; "bytes=900-" of 1000 bytes runs to the end
  // and has size 100 too.
  return Range{*from, (open ? fileSize : std::min(*to + 1, fileSize)) - *from};
}

}  // namespace

fs::path Content::find(std::string_view path) const {
  if (folder_.empty() || path.find('\0') != path.npos) return {};
  fs::path name(path);
  // Joining an absolute path to the folder would drop the folder, so such a path is turned away
  // first.
  if (name.is_absolute() || std::find(name.begin(), name.end(), "..") != name.end()) return {};
  std::error_code none;
  auto root = fs::canonical(folder_, none), file = fs::canonical(folder_ / name, none);  // without links
  if (none || !fs::is_regular_file(file)) return {};
  // Compares part by part, not as text: "/data/contents" isn't inside "/data/content". A link that
  // leads out of the folder fails here, since both paths are already resolved.
  return std::mismatch(root.begin(), root.end(), file.begin(), file.end()).first == root.end() ? file : fs::path();
}

HttpReply Content::serve(std::string_view path, const HttpRequest& request, bool takesRanges) const {
  if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
  auto version = versionIn(request.query);
  auto file = version.empty() ? fs::path() : find(fmt::format("{}@v={}", path, version));
  if (file.empty()) file = find(path);
  if (file.empty()) return {.status = 404};

  auto size = int64_t(fs::file_size(file));
  // The type comes from the path asked for, since the extension of "b.png@v=7" would be
  // ".png@v=7".
  HttpReply reply{
      .headers = {{"Content-Type", typeOf(fs::path(path))}},
        .file = HttpReply::Part{file, 0, size}
  };
  if (!takesRanges) return reply;
  reply.headers.emplace_back("Accept-Ranges", "bytes");
  auto range = rangeIn(request.header("range"), size);
  if (!range) return reply;
  // Nothing of the file lies in the range; the answer names the size, so that the client can ask
  // for a better one.
  if (!range->size) return {.status = 416, .headers = {{"Content-Range", fmt::format("bytes */{}", size)}}};
  reply.status = 206;
  reply.file->first = range->first;
  reply.file->size = range->size;
  auto last = range->first + range->size - 1;
  reply.headers.emplace_back("Content-Range", fmt::format("bytes {}-{}/{}", range->first, last, size));
  return reply;
}

Json Content::json(std::string_view path) const {
  // A fresh entry on each call, so the file is parsed every time; the result is a copy because the
  // entry ends with the call.
  JsonFile file{std::string(path)};
  return read(file);
}

const Json::Array& Content::rows(std::string_view table) {
  static const Json::Array none;
  auto rows = read(world_)[table].as<Json::Array>();
  return rows ? *rows : none;
}

const Json& Content::row(std::string_view table, int64_t code) {
  static const Json none;
  // Must come before the index is checked: it reloads a changed world.json, and only then does
  // world_.written tell whether the index is old.
  auto& all = rows(table);
  auto index = indexes_.find(table);
  if (index == indexes_.end() || index->second.written != world_.written) {
    index = indexes_.insert_or_assign(std::string(table), Index{world_.written, {}}).first;
    for (auto& row : all)
      if (auto* number = row["code"].as<int64_t>()) index->second.rows.emplace(*number, &row);
  }
  auto found = index->second.rows.find(code);
  return found == index->second.rows.end() ? none : *found->second;
}

const Json& Content::read(JsonFile& file) const {
  auto path = find(file.name);
  auto written = path.empty() ? fs::file_time_type() : fs::last_write_time(path);
  // A missing file has the default time, like a new entry, so its content stays null without
  // parsing.
  if (written == file.written) return file.content;
  std::string text = "null";
  if (!path.empty()) IO::Storage::ReadAllText(path, [&](int, std::string all) { text = std::move(all); }, true);
  // Parsing comes before the exchange: if it throws, content and time stay as they were and the
  // next call tries again. The old content is kept because rows and indexes point into it.
  file.former.push_back(std::exchange(file.content, Json::parse(text)));
  file.written = written;
  return file.content;
}

}  // namespace standin
