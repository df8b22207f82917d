#include "engine/store.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <charconv>
#include <fstream>

#include "engine/core.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

using Entry = std::variant<int32_t, float, std::string>;
using Entries = std::map<std::string, Entry, std::less<>>;

// One line an entry: kind, key and value, parted by tabs. The last line tells a whole file from one that was cut off.
constexpr std::string_view lastLine = "end\n";

std::string escaped(std::string_view text) {
  std::string out;
  for (char c : text) {
    if (c == '\\')
      out += "\\\\";
    else if (c == '\n')
      out += "\\n";
    else if (c == '\t')
      out += "\\t";
    else
      out += c;
  }
  return out;
}

std::string unescaped(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\' || i + 1 == text.size()) {
      out += text[i];
      continue;
    }
    char c = text[++i];
    out += c == 'n' ? '\n' : c == 't' ? '\t' : c;
  }
  return out;
}

std::string written(const Entries& entries) {
  std::string out;
  for (auto& [key, entry] : entries) {
    if (auto whole = std::get_if<int32_t>(&entry))
      out += fmt::format("int\t{}\t{}\n", escaped(key), *whole);
    else if (auto real = std::get_if<float>(&entry))
      out += fmt::format("float\t{}\t{}\n", escaped(key), *real);
    else
      out += fmt::format("text\t{}\t{}\n", escaped(key), escaped(std::get<std::string>(entry)));
  }
  return out.append(lastLine);
}

template <class T>
std::optional<Entry> number(std::string_view text) {
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

std::optional<Entries> read(std::string_view text) {
  if (!text.ends_with(lastLine)) return {};
  text.remove_suffix(lastLine.size());
  Entries entries;
  while (!text.empty()) {
    auto line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    auto afterKind = line.find('\t'), afterKey = line.find('\t', afterKind + 1);
    if (afterKind == line.npos || afterKey == line.npos) return {};
    auto kind = line.substr(0, afterKind), value = line.substr(afterKey + 1);
    std::optional<Entry> entry;
    if (kind == "int") entry = number<int32_t>(value);
    if (kind == "float") entry = number<float>(value);
    if (kind == "text") entry = unescaped(value);
    if (!entry) return {};
    entries.emplace(unescaped(line.substr(afterKind + 1, afterKey - afterKind - 1)), std::move(*entry));
  }
  return entries;
}

// AES-256-GCM: nonce, tag, text. A wrong key, a changed or a cut-off file doesn't open.
struct Cipher {
  static constexpr size_t keySize = 32, nonceSize = 12, tagSize = 16;

  explicit Cipher(std::string key) : key(std::move(key)) {}

  std::string seal(std::string_view plain) const {
    std::string out(nonceSize + tagSize + plain.size(), 0);
    auto nonce = bytes(out), tag = nonce + nonceSize, text = tag + tagSize;
    if (RAND_bytes(nonce, nonceSize) != 1) throw std::runtime_error("no random numbers");
    auto context = begin(nonce, 1);
    int size = 0;
    if (EVP_CipherUpdate(context.get(), text, &size, bytes(plain), int(plain.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), text + size, &size) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag) != 1)
      throw std::runtime_error("encryption failed");
    return out;
  }

  std::optional<std::string> open(std::string sealed) const {
    if (sealed.size() < nonceSize + tagSize) return {};
    auto nonce = bytes(sealed), tag = nonce + nonceSize, text = tag + tagSize;
    std::string plain(sealed.size() - nonceSize - tagSize, 0);
    auto context = begin(nonce, 0);
    int size = 0;
    if (EVP_CipherUpdate(context.get(), bytes(plain), &size, text, int(plain.size())) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag) != 1 ||
        EVP_CipherFinal_ex(context.get(), bytes(plain) + size, &size) != 1)
      return {};
    return plain;
  }

 private:
  std::string key;

  static unsigned char* bytes(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }
  static const unsigned char* bytes(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }

  struct End {
    void operator()(EVP_CIPHER_CTX* c) const { EVP_CIPHER_CTX_free(c); }
  };
  std::unique_ptr<EVP_CIPHER_CTX, End> begin(const unsigned char* nonce, int encrypts) const {
    std::unique_ptr<EVP_CIPHER_CTX, End> context(EVP_CIPHER_CTX_new());
    if (!context || EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key), nonce, encrypts) != 1)
      throw std::runtime_error("no cipher");
    return context;
  }
};

std::optional<std::string> contents(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) return {};
  std::string text{std::istreambuf_iterator<char>(in), {}};
  return in.bad() ? std::nullopt : std::optional(std::move(text));
}

[[noreturn]] void fail() { throw std::system_error(errno, std::generic_category()); }

void writeAll(int handle, std::string_view text) {
  while (!text.empty()) {
    auto count = ::write(handle, text.data(), text.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) fail();
    text.remove_prefix(size_t(count));
  }
  if (::fsync(handle) != 0) fail();
}

// Readable by the player alone, and on the disk when it returns. What can't be written leaves no file.
void writeWhole(const fs::path& file, std::string_view text) {
  struct Handle {
    int number;
    ~Handle() { ::close(number); }
  } handle{::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
  if (handle.number < 0) fail();
  try {
    writeAll(handle.number, text);
  } catch (...) {
    ::unlink(file.c_str());
    throw;
  }
}

fs::path beside(fs::path file, std::string_view ending) { return file += ending; }

std::string moveAside(const fs::path& file) {  // its name there
  auto free = beside(file, ".unreadable");
  for (int i = 2; fs::exists(free); ++i) free = beside(file, fmt::format(".unreadable{}", i));
  std::error_code failure;
  fs::rename(file, free, failure);
  return free.filename().string();
}

class File;
std::vector<File*> opened;

class File final : public KeyStore {
 public:
  enum Form { Plain, Encrypted };

  File(fs::path file, Form form) : file_(std::move(file)), form_(form) {
    opened.push_back(this);
    std::vector<std::string> unreadable;
    if (form_ == Encrypted) readKey(unreadable);
    for (auto& each : {file_, beside(file_, ".bak")}) {
      if (!fs::exists(each)) continue;
      if (auto found = readFile(each)) {
        entries_ = std::move(*found);
        if (each != file_) fs::rename(each, file_);
        saved_ = written(entries_);
        break;
      }
      unreadable.push_back(moveAside(each));
    }
    if (!unreadable.empty())
      Log::write(LogLevel::Error,
                 fmt::format("{} can't be read: kept as {}", file_.string(), fmt::join(unreadable, ", ")));
  }
  ~File() override { std::erase(opened, this); }

 private:
  fs::path file_;
  Form form_;
  std::optional<Cipher> cipher_;
  std::string saved_;  // what the file says

  void readKey(std::vector<std::string>& unreadable) {
    auto place = beside(file_, ".key");
    auto key = contents(place);
    if (key && key->size() == Cipher::keySize)
      cipher_.emplace(*key);
    else if (fs::exists(place))
      unreadable.push_back(moveAside(place));
  }

  void makeKey() {
    std::string key(Cipher::keySize, 0);
    if (RAND_bytes(reinterpret_cast<unsigned char*>(key.data()), int(key.size())) != 1)
      throw std::runtime_error("no random numbers");
    writeWhole(beside(file_, ".key"), key);
    cipher_.emplace(key);
  }

  std::optional<Entries> readFile(const fs::path& from) const {
    auto text = contents(from);
    if (text && form_ == Encrypted) text = cipher_ ? cipher_->open(std::move(*text)) : std::nullopt;
    return text ? read(*text) : std::nullopt;
  }

  bool write() override {
    auto text = written(entries_);
    if (text == saved_) return true;
    try {
      fs::create_directories(file_.parent_path());
      if (form_ == Encrypted && !cipher_) makeKey();
      auto backup = beside(file_, ".bak");
      writeWhole(backup, form_ == Encrypted ? cipher_->seal(text) : text);
      // The two change places, so the state before stays as ".bak". The first time there is nothing to change with.
      if (::renameat2(AT_FDCWD, backup.c_str(), AT_FDCWD, file_.c_str(), RENAME_EXCHANGE) != 0)
        fs::rename(backup, file_);
      saved_ = std::move(text);
      return true;
    } catch (const std::exception& e) {
      Log::write(LogLevel::Error, fmt::format("{} can't be saved: {}", file_.string(), e.what()));
      return false;
    }
  }
};

// The two that all share, opened with the first use.
std::unique_ptr<File> thePreferences, theSecrets;

At paused{At::Paused, 0, [] {
            for (auto store : opened) store->save();
          }};
At reset{At::Reset, 0, [] {
           thePreferences = nullptr;
           theSecrets = nullptr;
         }};

template <class T>
T entryOf(const Entries& entries, std::string_view key, T otherwise) {
  auto found = entries.find(key);
  auto value = found == entries.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

}  // namespace

std::unique_ptr<KeyStore> KeyStore::open(const fs::path& file) { return std::make_unique<File>(file, File::Plain); }

KeyStore& preferences() {
  if (!thePreferences) thePreferences = std::make_unique<File>(Paths::persistent() / "preferences", File::Plain);
  return *thePreferences;
}
KeyStore& secrets() {
  if (!theSecrets) theSecrets = std::make_unique<File>(Paths::persistent() / "secrets", File::Encrypted);
  return *theSecrets;
}

bool KeyStore::has(std::string_view key) const { return entries_.contains(key); }
int32_t KeyStore::getInt(std::string_view key, int32_t otherwise) const { return entryOf(entries_, key, otherwise); }
float KeyStore::getFloat(std::string_view key, float otherwise) const { return entryOf(entries_, key, otherwise); }
std::string KeyStore::getText(std::string_view key, std::string_view otherwise) const {
  return entryOf(entries_, key, std::string(otherwise));
}

void KeyStore::setInt(std::string_view key, int32_t value) { entries_.insert_or_assign(std::string(key), value); }
void KeyStore::setFloat(std::string_view key, float value) { entries_.insert_or_assign(std::string(key), value); }
void KeyStore::setText(std::string_view key, std::string_view value) {
  entries_.insert_or_assign(std::string(key), std::string(value));
}
void KeyStore::remove(std::string_view key) {
  if (auto found = entries_.find(key); found != entries_.end()) entries_.erase(found);
}
void KeyStore::clear() { entries_.clear(); }
bool KeyStore::save() { return write(); }

}  // namespace engine
