#pragma once
#include "foundation/json_events.h"

// The inside of record.h: how each type of member is read and written.

struct Mark {  // what a value stands for: a code of some table, an address, ...; only data/ reads it
  int kind = 0;
  std::string_view about;
};

class JsonKind;

struct JsonField {
  std::string name;
  const JsonKind* kind;
  ptrdiff_t offset;  // in its record
  Mark mark;
};

struct JsonFields {
  const std::type_info* record;
  std::vector<JsonField> list;
};

// One static instance for each type of member.
class JsonKind {
 public:
  struct Place {  // a member that is being read
    const JsonKind* kind = nullptr;
    void* at = nullptr;
  };
  virtual ~JsonKind() = default;
  virtual void tell(const void* member, JsonEvents&) const = 0;
  virtual void value(void* member, const JsonScalar&) const;
  virtual Place open(void* member, bool isObject) const;             // where the fields or elements go
  virtual Place append(void*) const { return {}; }                   // a list's next element
  virtual Place entry(void*, std::string_view) const { return {}; }  // what stands under that name
  virtual const JsonFields* fields() const { return nullptr; }       // a record's
};

template <class T>
const JsonKind& jsonKindOf();

// Builds a record, or whatever else has a kind, from what it is told.
class RecordReader final : public JsonEvents {
 public:
  explicit RecordReader(JsonKind::Place root) : next_(root) {}
  void value(const JsonScalar&) override;
  void open(bool isObject) override;
  void key(std::string_view) override;
  void close() override;

 private:
  struct Level {
    JsonKind::Place place;
    const JsonFields* fields;  // null: a list, or names with values
    size_t done = 0;           // behind the field or element being read
  };
  JsonKind::Place nextPlace();
  [[noreturn]] void fail(const JsonError&) const;  // says where

  std::vector<Level> levels_;
  JsonKind::Place next_;             // of the next value; empty: it is skipped
  int skipped_ = 0;                  // levels open within what is skipped
  std::optional<JsonBuilder> tree_;  // takes all while a Json member is open
};

template <class T>
concept JsonRecord = requires {
  { T::Fields() } -> std::same_as<const JsonFields&>;
};

// Conversions of plain values; they throw a JsonError that names the value.
__int128 wholeNumber(const JsonScalar&, __int128 least, __int128 most);
double realNumber(const JsonScalar&, double most);
bool yesOrNo(const JsonScalar&);
std::string plainText(const JsonScalar&);

template <class T>
class PlainKind final : public JsonKind {
 public:
  void tell(const void* member, JsonEvents& out) const override {
    const T& value = *static_cast<const T*>(member);
    if constexpr (std::same_as<T, std::string>) {
      out.value(std::string_view(value));
    } else if constexpr (std::same_as<T, float>) {
      out.value(asWritten(value));
    } else if constexpr (std::same_as<T, bool> || std::same_as<T, double> || std::same_as<T, uint64_t>) {
      out.value(value);
    } else {
      out.value(int64_t(value));
    }
  }
  void value(void* member, const JsonScalar& scalar) const override {
    if (scalar.index() == 0) return;
    T& value = *static_cast<T*>(member);
    if constexpr (std::same_as<T, std::string>) {
      value = plainText(scalar);
    } else if constexpr (std::same_as<T, bool>) {
      value = yesOrNo(scalar);
    } else if constexpr (std::floating_point<T>) {
      value = T(realNumber(scalar, std::numeric_limits<T>::max()));
    } else {
      using Number =
          typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;
      value = T(wholeNumber(scalar, std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
    }
  }
};

class TreeKind final : public JsonKind {
 public:
  void tell(const void* member, JsonEvents& out) const override { tellJson(*static_cast<const Json*>(member), out); }
  void value(void* member, const JsonScalar& scalar) const override {
    JsonBuilder(*static_cast<Json*>(member)).value(scalar);
  }
  Place open(void* member, bool) const override { return {this, member}; }
};

// What holds a value or nothing: std::optional and std::shared_ptr.
template <class Holder>
class OptionalKind final : public JsonKind {
  using T = std::remove_cvref_t<decltype(*Holder())>;

 public:
  void tell(const void* member, JsonEvents& out) const override {
    auto& holder = *static_cast<const Holder*>(member);
    holder ? jsonKindOf<T>().tell(&*holder, out) : out.value({});
  }
  void value(void* member, const JsonScalar& scalar) const override {
    auto& holder = *static_cast<Holder*>(member);
    holder.reset();
    if (scalar.index() != 0) jsonKindOf<T>().value(&fill(holder), scalar);
  }
  Place open(void* member, bool isObject) const override {
    return jsonKindOf<T>().open(&fill(*static_cast<Holder*>(member)), isObject);
  }

 private:
  static T& fill(std::optional<T>& holder) { return holder.emplace(); }
  static T& fill(std::shared_ptr<T>& holder) { return *(holder = std::make_shared<T>()); }
};

template <class T>
class ListKind final : public JsonKind {
 public:
  using List = std::vector<T>;
  void tell(const void* member, JsonEvents& out) const override {
    out.open(false);
    for (const T& element : *static_cast<const List*>(member)) jsonKindOf<T>().tell(&element, out);
    out.close();
  }
  void value(void* member, const JsonScalar& scalar) const override {
    if (scalar.index() != 0) JsonKind::value(member, scalar);
    static_cast<List*>(member)->clear();
  }
  Place open(void* member, bool isObject) const override {
    if (isObject) JsonKind::open(member, isObject);
    static_cast<List*>(member)->clear();
    return {this, member};
  }
  Place append(void* member) const override {
    auto& list = *static_cast<List*>(member);
    if constexpr (std::same_as<T, bool>) {
      static const NextBit nextBit;
      return {&nextBit, member};
    } else {
      return {&jsonKindOf<T>(), &list.emplace_back()};
    }
  }

 private:
  struct NextBit final : JsonKind {  // the elements of a std::vector<bool> have no address
    void tell(const void*, JsonEvents&) const override {}
    void value(void* list, const JsonScalar& scalar) const override {
      bool yes = false;
      jsonKindOf<bool>().value(&yes, scalar);
      static_cast<std::vector<bool>*>(list)->push_back(yes);
    }
  };
};

// An object whose names nobody knows beforehand: each with its value, in the order of the text.
template <class T>
class NamedKind final : public JsonKind {
 public:
  using List = std::vector<std::pair<std::string, T>>;
  void tell(const void* member, JsonEvents& out) const override {
    out.open(true);
    for (auto& [name, value] : *static_cast<const List*>(member)) {
      out.key(name);
      jsonKindOf<T>().tell(&value, out);
    }
    out.close();
  }
  void value(void* member, const JsonScalar& scalar) const override {
    if (scalar.index() != 0) JsonKind::value(member, scalar);
    static_cast<List*>(member)->clear();
  }
  Place open(void* member, bool isObject) const override {
    if (!isObject) JsonKind::open(member, isObject);
    static_cast<List*>(member)->clear();
    return {this, member};
  }
  Place entry(void* member, std::string_view name) const override {
    return {&jsonKindOf<T>(), &static_cast<List*>(member)->emplace_back(name, T()).second};
  }
};

const JsonFields& ownFields(const JsonFields&, const std::type_info& record);  // throws when they are those of a base
void tellRecord(const void* record, const JsonFields&, JsonEvents&);

template <JsonRecord T>
class RecordKind final : public JsonKind {
 public:
  const JsonFields* fields() const override {
    static const JsonFields& fields = ownFields(T::Fields(), typeid(T));
    return &fields;
  }
  void tell(const void* member, JsonEvents& out) const override { tellRecord(member, *fields(), out); }
  void value(void* member, const JsonScalar& scalar) const override {
    if (scalar.index() != 0) JsonKind::value(member, scalar);
  }
  Place open(void* member, bool isObject) const override {
    if (!isObject) JsonKind::open(member, isObject);
    *static_cast<T*>(member) = T{};  // a repeated key begins anew
    return {this, member};
  }
};

template <class T>
struct KindFor {
  using type = PlainKind<T>;
};
template <JsonRecord T>
struct KindFor<T> {
  using type = RecordKind<T>;
};
template <>
struct KindFor<Json> {
  using type = TreeKind;
};
template <class T>
struct KindFor<std::optional<T>> {
  using type = OptionalKind<std::optional<T>>;
};
template <class T>
struct KindFor<std::shared_ptr<T>> {
  using type = OptionalKind<std::shared_ptr<T>>;
};
template <class T>
struct KindFor<std::vector<T>> {
  using type = ListKind<T>;
};
template <class T>
struct KindFor<std::vector<std::pair<std::string, T>>> {
  using type = NamedKind<T>;
};

template <class T>
const JsonKind& jsonKindOf() {
  static const typename KindFor<T>::type kind;
  return kind;
}

// {"json name", &Record::member}, then what it stands for; an element of an array takes its index first.
template <class Record>
struct JsonEntry : JsonField {
  template <class Owner, class M>
    requires std::derived_from<Record, Owner>
  JsonEntry(std::string_view name, M Owner::* member, Mark mark = {})
      : JsonField{std::string(name), &jsonKindOf<M>(), offsetOf<M>(member), mark} {}
  template <class Owner, class T, size_t N>
    requires std::derived_from<Record, Owner>
  JsonEntry(std::string_view names, std::array<T, N> Owner::* member, Mark mark = {})
      : JsonField{std::string(names), &jsonKindOf<T>(), offsetOf<std::array<T, N>>(member), mark},
        count(N),
        size(sizeof(T)) {}
  template <class Owner, class M>
    requires std::derived_from<Record, Owner>
  JsonEntry(std::string_view name, M Owner::* member, int index, Mark mark = {})
      : JsonField{std::string(name), &jsonKindOf<std::remove_cvref_t<decltype(M{}[0])>>(),
                  offsetOf<M>(member) + index * ptrdiff_t(sizeof(M{}[0])), mark} {}

  void addTo(std::vector<JsonField>& list) const {
    for (int i = 0; i < count; i++)
      list.push_back({fmt::format(fmt::runtime(name), i + 1), kind, offset + i * size, mark});
  }

  // A pointer to a member is its offset, which the language moves along when it leads from a base to the record.
  template <class M>
  static ptrdiff_t offsetOf(M Record::* member) {
    ptrdiff_t offset;
    static_assert(sizeof offset == sizeof member);
    std::memcpy(&offset, &member, sizeof offset);
    return offset;
  }
  template <class Base>
  static ptrdiff_t offsetIn(ptrdiff_t inBase) {
    char Base::* member;
    std::memcpy(&member, &inBase, sizeof member);
    return offsetOf<char>(member);
  }

  int count = 1;
  ptrdiff_t size = 0;  // of one element
};
