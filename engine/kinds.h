/*
 * Gives a C++ type one table of plain functions, so that code with nothing but an address and a
 * FieldKind can parse, copy, read, write or bind a member. kindOf builds the table on first use
 * through kinds::make, which picks a builder by the type. Lists and groups lead on to the tables
 * of what they hold, so a path goes down step by step through inner. Messages and events carry a
 * Value, which convert turns back into the type wanted. makeType describes whole classes, and the
 * templates at the end search object trees and fetch assets.
 */
#pragma once
#include "engine/app.h"
#include "engine/resources.h"

// What can be done with a member of each type, and the bodies of the templates that the other headers only declare.
// Included last: here every type of the engine is complete.
namespace engine {

// One value inside a component, found by its path: "speed", "info.speed", "items.2.icon", "color.a".
struct Place {
  // Null means that nothing was found, so test this before using at. The address points straight
  // into the owner and goes stale when a list on the way grows, which inner of a vector may cause.
  const FieldKind* kind = nullptr;
  void* at = nullptr;
  explicit operator bool() const { return kind; }
};
Place placeOf(const Type&, void* owner, std::string_view path);  // empty when there is none
Place placeOf(Component&, std::string_view path);

// What a clone was made of: originals and their copies. What lies outside the copied tree stands for itself.
struct Copies {
  std::unordered_map<const Thing*, Thing*> made;
  template <class T>
  Ref<T> of(const Ref<T>& original) const {
    // The map is keyed by Thing, while T may be another face of the same object, hence the dynamic
    // casts both ways. A null reference skips the search and comes back null.
    auto found = original ? made.find(dynamic_cast<const Thing*>(original.get())) : made.end();
    return found == made.end() ? original : Ref<T>(dynamic_cast<T*>(found->second));
  }
};

// Runs a handler that a layout named: with its constant, or with the event's own value.
struct Listener {
  Ref<Component> receiver;
  const Field* handler = nullptr;
  std::optional<Value> argument;
  // A constant from the layout wins over the event's value. The receiver isn't tested here: the
  // caller has to do it, as IsEvent::listen does.
  void operator()(const Value& own = {}) const { handler->call(receiver.get(), argument ? *argument : own); }
};

// One table a type, of plain functions on the member's address. A missing entry: not possible with this type.
struct FieldKind {
  std::string_view name;                                              // for messages: "number", "Label"
  void (*parse)(void* at, std::string_view text) = nullptr;           // throws std::invalid_argument
  Value (*get)(const void* at) = nullptr;                             // the property as messages carry it
  void (*set)(void* at, const Value&) = nullptr;                      // throws std::invalid_argument
  void (*copy)(void* to, const void* from, const Copies&) = nullptr;  // into a clone
  double (*number)(const void* at) = nullptr;                         // what clips write
  void (*setNumber)(void* at, double) = nullptr;
  Place (*inner)(void* at, std::string_view name) = nullptr;  // a member of a group, a part of a vector
  const Type* (*group)() = nullptr;                           // the list of a GROUP_FIELDS class
  bool (*bind)(void* at, Ref<Object>) = nullptr;              // false: not meant, it lacks the component
  const Type* (*wants)() = nullptr;                           // the component that a bound object needs; null: none
  bool many = false;                                          // takes several objects in turn
  const FieldKind* entry = nullptr;                           // of a list: what it holds
  size_t length = 0;                                          // of a list that can't grow
  bool (*bound)(const void* at) = nullptr;                    // something is bound already
  void (*listen)(void* at, Listener) = nullptr;               // an event: the layout adds a handler
};

namespace kinds {  // the workings of kindOf

// Cuts the name out of the compiler's signature: from "[T = engine::Label]" it keeps "Label". A
// name with "<" stays whole, since its last "::" may belong to an argument.
template <class T>
constexpr std::string_view nameOf() {  // the type's own name, without its namespace
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.rfind("T = ") + 4);
  text = text.substr(0, text.rfind(']'));
  auto colon = text.rfind("::");
  return text.find('<') == text.npos && colon != text.npos ? text.substr(colon + 2) : text;
}

// Names of an enumeration's values from -1 to 62, as the compiler writes them.
template <class E, E V>
constexpr std::string_view valueName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.rfind("V = ") + 4);
  text = text.substr(0, text.rfind(']'));
  // A number without a name is printed as a cast or as plain digits and gives an empty text. The
  // parenthesis of an anonymous namespace is the one that may open a real name.
  if ((text[0] == '(' && !text.starts_with("(anonymous namespace)::")) || text[0] == '-' ||
      (text[0] >= '0' && text[0] <= '9'))
    return {};
  auto colon = text.rfind("::");
  return colon == text.npos ? text : text.substr(colon + 2);
}
// Index and value are one apart: entry 0 is -1, entry 1 is 0, entry 63 is 62. Key::Up, at 273,
// lies outside of the table. The span stays valid, as the array is static.
template <class E>
std::span<const std::string_view> valueNames() {  // the first is that of -1
  static constexpr auto names = []<size_t... I>(std::index_sequence<I...>) {
    return std::array{valueName<E, static_cast<E>(int(I) - 1)>()...};
  }(std::make_index_sequence<64>());
  return names;
}

[[noreturn]] void refuse(std::string_view text, std::string_view kind);  // "tall" is no number
bool parseBool(std::string_view);
int64_t parseInt(std::string_view, int64_t least, int64_t most);
double parseNumber(std::string_view);
int parseEnum(std::string_view, std::span<const std::string_view> names, std::string_view kind);
void parseNumbers(std::string_view, std::span<double>);   // "560,320": as many as there are
Color parseColor(std::string_view);                       // "000000B0", or "0.5,0.5,0.5,1"
std::vector<std::string_view> entries(std::string_view);  // parted by ";"

// Needed before std::get_if<T>, which doesn't compile for a type that the variant lacks. The
// pointer only serves to deduce the alternatives, so null will do.
template <class T, class... Carried>
constexpr bool carries(std::variant<Carried...>*) {  // the variant holds a T as such, not in its std::any
  return (std::same_as<T, Carried> || ...);
}
double numberOf(const Value&, std::string_view wanted);  // also of a bool or a whole number
std::string_view nameOf(const Value&);

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
  using Of = T;
};
template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {
  using Of = T;
};
template <class T>
struct IsEvent : std::false_type {};
template <class... A>
struct IsEvent<Event<A...>> : std::true_type {
  static void listen(void* at, Listener l) {
    static_cast<Event<A...>*>(at)->add(Delegate<void(A...)>([l](A... a) {
      // Tested when the event fires, not when the handler is added. Of the event's arguments the
      // first is passed on; an event without arguments passes a default Value.
      if (!l.receiver) return;
      if constexpr (sizeof...(A) == 0)
        l();
      else
        l(toValue(std::get<0>(std::tie(a...))));
    }));
  }
  template <class V>
  static Value toValue(const V& v) {
    // The order counts: bool is integral too and would otherwise arrive as int64_t. A reference to
    // a component travels as its object, and convert looks the component up there again. What is
    // left goes into std::any, which convert opens for exactly the same type.
    if constexpr (std::is_enum_v<V>)
      return int64_t(v);
    else if constexpr (std::same_as<V, bool> || std::constructible_from<std::string, V> || std::same_as<V, Vec2> ||
                       std::same_as<V, Vec3> || std::same_as<V, Color>)
      return v;
    else if constexpr (std::integral<V>)
      return int64_t(v);
    else if constexpr (std::floating_point<V>)
      return double(v);
    else if constexpr (std::same_as<V, Ref<Object>>)
      return v;
    else if constexpr (IsRef<V>::value)
      return v ? v->object() : Ref<Object>();
    else
      return std::any(v);
  }
};
template <class T>
struct IsList : std::false_type {};
template <class T, class A>
struct IsList<std::vector<T, A>> : std::true_type {
  static constexpr bool grows = true;
};
template <class T, size_t N>
struct IsList<std::array<T, N>> : std::true_type {
  static constexpr bool grows = false;
};

// Components have a type() as well, so the second condition keeps them out.
template <class T>
concept Group = requires {
  { T::type() } -> std::same_as<const Type&>;
} && !std::derived_from<T, Component>;
template <class T>
concept Assignable = requires(T t, Ref<Object> o) { t.Assign(o); };

template <class T>
FieldKind plain() {  // a value that only needs copying
  // Leaves Copies alone, so it suits types that hold no reference into the copied tree.
  return {.name = nameOf<T>(), .copy = [](void* to, const void* from, const Copies&) {
            *static_cast<T*>(to) = *static_cast<const T*>(from);
          }};
}

template <class T>
FieldKind number() {  // also bool, enumerations
  auto k = plain<T>();
  // parseInt gets the range of T, 0 to 255 for a uint8_t. For uint64_t the top is cut to
  // INT64_MAX, the most that an int64_t carries.
  k.parse = [](void* at, std::string_view text) {
    if constexpr (std::same_as<T, bool>)
      *static_cast<T*>(at) = parseBool(text);
    else if constexpr (std::is_enum_v<T>)
      *static_cast<T*>(at) = T(parseEnum(text, valueNames<T>(), nameOf<T>()));
    else if constexpr (std::floating_point<T>)
      *static_cast<T*>(at) = T(parseNumber(text));
    else
      *static_cast<T*>(at) = T(parseInt(text, int64_t(std::numeric_limits<T>::min()),
                                        int64_t(std::min<uint64_t>(std::numeric_limits<T>::max(), INT64_MAX))));
  };
  k.get = [](const void* at) -> Value {
    auto v = *static_cast<const T*>(at);
    if constexpr (std::same_as<T, bool>)
      return v;
    else if constexpr (std::floating_point<T>)
      return double(v);
    else
      return int64_t(v);
  };
  k.set = [](void* at, const Value& v) { *static_cast<T*>(at) = convert<T>(v); };
  k.number = [](const void* at) { return double(*static_cast<const T*>(at)); };
  // bool turns at 0.5, while whole numbers and enumerations round down: 2.9 gives 2 and -0.5 gives
  // -1, so a value holds until the next one is fully reached.
  k.setNumber = [](void* at, double v) {
    if constexpr (std::same_as<T, bool>)
      *static_cast<T*>(at) = v >= 0.5;
    else if constexpr (std::floating_point<T>)
      *static_cast<T*>(at) = T(v);
    else
      *static_cast<T*>(at) = T(int64_t(std::floor(v)));
  };
  return k;
}

// Vectors, colours, rectangles: parts with names.
template <class T, class Part, Part T::*... Members>
FieldKind parts(std::string_view names) {
  // Both are static because the functions below must not capture anything, or they wouldn't fit
  // into the plain pointers of FieldKind. letters is set on the first call and only views the
  // text, so pass a literal.
  static const std::string_view letters = names;
  static constexpr std::array<Part T::*, sizeof...(Members)> members{Members...};
  auto k = plain<T>();
  k.parse = [](void* at, std::string_view text) {
    if constexpr (std::same_as<T, Color>)
      *static_cast<T*>(at) = parseColor(text);
    else {
      std::array<double, members.size()> values{};
      parseNumbers(text, values);
      for (size_t i = 0; i < members.size(); ++i) static_cast<T*>(at)->*members[i] = Part(values[i]);
    }
  };
  if constexpr (std::constructible_from<Value, T>) {
    k.get = [](const void* at) -> Value { return *static_cast<const T*>(at); };
    k.set = [](void* at, const Value& v) { *static_cast<T*>(at) = convert<T>(v); };
  }
  k.inner = [](void* at, std::string_view name) -> Place {
    // One letter is one part: "a" in a Color is found at 3 and leads to Color::a, "h" in a Rect
    // leads to height. Longer names give an empty Place.
    auto i = name.size() == 1 ? letters.find(name[0]) : letters.npos;
    return i == letters.npos ? Place{} : Place{&kindOf<Part>(), &(static_cast<T*>(at)->*members[i])};
  };
  return k;
}

template <class T>
FieldKind reference() {
  using Of = typename IsRef<T>::Of;
  FieldKind k{.name = nameOf<Of>()};
  k.copy = [](void* to, const void* from, const Copies& copies) {
    *static_cast<T*>(to) = copies.of(*static_cast<const T*>(from));
  };
  // Gives out the object, not the component, and set finds the component again through convert. A
  // null reference becomes a null object. The cast goes by reference, so a target that is no
  // Component throws std::bad_cast.
  k.get = [](const void* at) -> Value {
    auto& ref = *static_cast<const T*>(at);
    if constexpr (std::same_as<Of, Object>)
      return ref;
    else
      return ref ? dynamic_cast<const Component&>(*ref).object() : Ref<Object>();
  };
  k.set = [](void* at, const Value& v) { *static_cast<T*>(at) = convert<T>(v); };
  k.bind = [](void* at, Ref<Object> object) {
    T found;
    if constexpr (std::same_as<Of, Object>)
      found = object;
    else
      found = object->template get<Of>();
    // A bind that fails leaves the old reference in place, so false means that nothing changed.
    if (found) *static_cast<T*>(at) = found;
    return bool(found);
  };
  if constexpr (requires { Of::type(); }) k.wants = [] { return &Of::type(); };
  k.bound = [](const void* at) { return bool(*static_cast<const T*>(at)); };
  return k;
}

template <class T>
FieldKind asset() {
  using Of = typename IsShared<T>::Of;
  // Copying shares the asset: a clone becomes a further owner of the same one.
  auto k = plain<T>();
  k.name = nameOf<Of>();
  if constexpr (std::derived_from<Of, Asset>)
    k.parse = [](void* at, std::string_view text) {
      *static_cast<T*>(at) = text.empty() ? nullptr : Resources::load<Of>(text);
    };
  // Stored with its exact pointer type, which convert has to ask for again; std::any_cast doesn't
  // go from a derived asset to its base.
  k.get = [](const void* at) -> Value { return std::any(*static_cast<const T*>(at)); };
  k.set = [](void* at, const Value& v) { *static_cast<T*>(at) = convert<T>(v); };
  return k;
}

template <class T>
FieldKind list() {
  using Entry = std::remove_reference_t<decltype(std::declval<T&>()[0])>;
  FieldKind k{.name = kindOf<Entry>().name};
  k.entry = &kindOf<Entry>();
  if constexpr (!IsList<T>::grows) k.length = std::tuple_size_v<T>;
  // Entry by entry instead of as a whole, so that references in the list are led to the copies.
  // Despite the const_cast, f is only read.
  k.copy = [](void* to, const void* from, const Copies& copies) {
    auto &t = *static_cast<T*>(to), &f = *const_cast<T*>(static_cast<const T*>(from));
    if constexpr (IsList<T>::grows) t.resize(f.size());
    for (size_t i = 0; i < f.size(); ++i) kindOf<Entry>().copy(&t[i], &f[i], copies);
  };
  if (kindOf<Entry>().parse)
    k.parse = [](void* at, std::string_view text) {
      auto& items = *static_cast<T*>(at);
      // A vector ends up with exactly as many entries as the text has. An array keeps its later
      // entries when the text has fewer and refuses when it has more: "1;2;3" doesn't fit an array
      // of 2.
      auto texts = entries(text);
      if constexpr (IsList<T>::grows)
        items.resize(texts.size());
      else if (texts.size() > items.size())
        refuse(text, fmt::format("list of {}", items.size()));
      for (size_t i = 0; i < texts.size(); ++i) kindOf<Entry>().parse(&items[i], texts[i]);
    };
  k.inner = [](void* at, std::string_view name) -> Place {
    auto& items = *static_cast<T*>(at);
    // Digits only and at most four, so the index stays within 0 to 9999 and a wrong path can't
    // make a vector huge. Asking for "2" in an empty vector makes three entries, so merely looking
    // up a path can change the list.
    if (name.empty() || name.find_first_not_of("0123456789") != name.npos || name.size() > 4) return {};
    auto i = size_t(parseInt(name, 0, 9999));
    if constexpr (IsList<T>::grows)
      if (i >= items.size()) items.resize(i + 1);
    return i < items.size() ? Place{&kindOf<Entry>(), &items[i]} : Place{};
  };
  if (kindOf<Entry>().bind) {
    if constexpr (IsList<T>::grows)
      k.bind = [](void* at, Ref<Object> object) {
        auto& items = *static_cast<T*>(at);
        // Added first, since bind needs an address to write to, and taken off again when the
        // object doesn't fit.
        items.emplace_back();
        if (kindOf<Entry>().bind(&items.back(), object)) return true;
        items.pop_back();
        return false;
      };
    else
      k.bind = [](void* at, Ref<Object> object) {
        // Only the first free entry is tried. Without one the object is turned down.
        for (auto& item : *static_cast<T*>(at))
          if (!kindOf<Entry>().bound(&item)) return kindOf<Entry>().bind(&item, object);
        return false;
      };
    k.wants = kindOf<Entry>().wants;
    k.many = true;
    k.bound = [](const void* at) { return static_cast<const T*>(at)->size() > 0; };
  }
  return k;
}

template <class T>
FieldKind group() {
  FieldKind k{.name = nameOf<T>()};
  if constexpr (requires(std::string_view text) { T::FromText(text); })  // short for the values of its members
    k.parse = [](void* at, std::string_view text) { *static_cast<T*>(at) = T::FromText(text); };
  // Goes through the field list, so references in the group are led to the copies too. Members
  // without a kind or a copy function, such as events, keep what the clone has.
  k.copy = [](void* to, const void* from, const Copies& copies) {
    for (auto& f : T::type().fields)
      if (f.kind && f.kind->copy) f.kind->copy(f.at(to), f.at(const_cast<void*>(from)), copies);
  };
  k.inner = [](void* at, std::string_view name) -> Place {
    auto f = T::type().find(name);
    return f && f->kind ? Place{f->kind, f->at(at)} : Place{};
  };
  k.group = [] { return &T::type(); };
  return k;
}

// A class that is made for an object: UICache, ButtonCache. A clone makes its own again, from the copied object.
template <class T>
FieldKind assignable() {
  FieldKind k{.name = nameOf<T>()};
  k.bind = [](void* at, Ref<Object> object) {
    static_cast<T*>(at)->Assign(object);
    return true;
  };
  if constexpr (requires { typename T::Wants; }) k.wants = [] { return &T::Wants::type(); };
  if constexpr (requires(const T& t) {
                  { t.Assigned() } -> std::convertible_to<Ref<Object>>;
                }) {
    k.bound = [](const void* at) { return Ref<Object>(static_cast<const T*>(at)->Assigned()) != nullptr; };
    k.copy = [](void* to, const void* from, const Copies& copies) {
      Ref<Object> object = static_cast<const T*>(from)->Assigned();
      // Assign runs on the copied object, or on the original when that lies outside the tree. With
      // nothing assigned it isn't called.
      if (object) static_cast<T*>(to)->Assign(copies.of(object));
    };
    k.get = [](const void* at) -> Value { return Ref<Object>(static_cast<const T*>(at)->Assigned()); };
  }
  return k;
}

// The order of the tests decides where several fit. A class with both Assign and type() is treated
// as assignable, and what nothing else claims falls to plain, which needs an assignment operator.
template <class T>
FieldKind make() {
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
    return number<T>();
  else if constexpr (std::same_as<T, std::string>) {
    auto k = plain<T>();
    k.name = "text";
    k.parse = [](void* at, std::string_view text) { *static_cast<T*>(at) = text; };
    k.get = [](const void* at) -> Value { return *static_cast<const T*>(at); };
    k.set = [](void* at, const Value& v) { *static_cast<T*>(at) = convert<T>(v); };
    return k;
  } else if constexpr (std::same_as<T, Vec2>)
    return parts<Vec2, double, &Vec2::x, &Vec2::y>("xy");
  else if constexpr (std::same_as<T, Vec3>)
    return parts<Vec3, double, &Vec3::x, &Vec3::y, &Vec3::z>("xyz");
  else if constexpr (std::same_as<T, Vec4>)
    return parts<Vec4, double, &Vec4::x, &Vec4::y, &Vec4::z, &Vec4::w>("xyzw");
  else if constexpr (std::same_as<T, Rect>)
    return parts<Rect, double, &Rect::x, &Rect::y, &Rect::width, &Rect::height>("xywh");
  else if constexpr (std::same_as<T, Color>)
    return parts<Color, float, &Color::r, &Color::g, &Color::b, &Color::a>("rgba");
  else if constexpr (IsRef<T>::value)
    return reference<T>();
  else if constexpr (IsShared<T>::value)
    return asset<T>();
  else if constexpr (IsEvent<T>::value)  // a clone listens anew, see Object::clone
    return {.name = "event", .listen = &IsEvent<T>::listen};
  else if constexpr (IsList<T>::value)
    return list<T>();
  else if constexpr (Assignable<T>)
    return assignable<T>();
  else if constexpr (Group<T>)
    return group<T>();
  else
    return plain<T>();
}

}  // namespace kinds

// Built once and kept, so its address may be stored, as Place and entry do. A list asks for the
// table of its entry while its own is being made; a group reaches for T::type() only inside its
// functions, so a class may hold a list of itself.
template <class T>
const FieldKind& kindOf() {
  static const FieldKind kind = kinds::make<T>();
  return kind;
}

template <class T>
T convert(const Value& value) {
  // An empty value stands for the default, such as 0, false or a null reference, and is no error.
  if (std::holds_alternative<std::monostate>(value)) return T{};
  if constexpr (std::same_as<T, Value>)
    return value;
  else if constexpr (std::same_as<T, bool>)
    return kinds::numberOf(value, "bool") != 0;
  else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    // Taken directly, as the way over double would lose digits above 2 to the 53rd.
    if (auto whole = std::get_if<int64_t>(&value)) return T(*whole);
    return T(kinds::numberOf(value, kinds::nameOf<T>()));
  } else {
    if constexpr (kinds::carries<T>(static_cast<Value*>(nullptr)))
      if (auto same = std::get_if<T>(&value)) return *same;
    if constexpr (std::same_as<T, std::string_view>)  // lives as long as the value
      if (auto text = std::get_if<std::string>(&value)) return *text;
    if constexpr (kinds::IsRef<T>::value)
      if (auto object = std::get_if<Ref<Object>>(&value)) {
        if constexpr (std::same_as<T, Ref<Object>>)
          return *object;
        else
          return *object ? (*object)->template get<typename kinds::IsRef<T>::Of>() : T{};
      }
    if (auto any = std::get_if<std::any>(&value))
      if (auto same = std::any_cast<T>(any)) return *same;
    throw std::invalid_argument(fmt::format("a {} is no {}", kinds::nameOf(value), kinds::nameOf<T>()));
  }
}

// Per-frame hooks: only classes that override one are called for it.
enum Hook : uint32_t {
  HookFirstFrame = 1,
  HookEachFrame = 2,
  HookLate = 4,
  HookBeforeDraw = 8,
};

template <class Self, class Base>
Type makeType(std::string_view name, std::initializer_list<Field> own) {
  Type t{name, nullptr, own, nullptr, 0, 0};
  // A member text_ is thus found in paths as "text".
  for (auto& f : t.fields)
    if (f.name.ends_with('_')) f.name.remove_suffix(1);
  if constexpr (std::derived_from<Self, Component>) {
    if constexpr (!std::same_as<Base, Component>) t.base = &Base::type();
    // make stays null for abstract classes and those without a default constructor.
    if constexpr (std::default_initializable<Self> && !std::is_abstract_v<Self>)
      t.make = []() -> Component* { return new Self; };
    // The type of &Self::eachFrame names the class that declares it. If nobody between Self and
    // Component overrides it, both types are the same and the hook stays off; an override
    // inherited from a base counts as well.
    auto overrides = []<class A, class B>(A, B) { return !std::same_as<A, B>; };
    if (overrides(&Self::whenFirstFrame, &Component::whenFirstFrame)) t.hooks |= HookFirstFrame;
    if (overrides(&Self::eachFrame, &Component::eachFrame)) t.hooks |= HookEachFrame;
    if (overrides(&Self::eachFrameLate, &Component::eachFrameLate)) t.hooks |= HookLate;
    if (overrides(&Self::beforeDraw, &Component::beforeDraw)) t.hooks |= HookBeforeDraw;
    t.lateOrder = Self::lateOrder;
  }
  return t;
}

// Looks at the object itself first, then goes down one child completely before the next. An
// inactive object cuts off what lies below it unless inactiveToo is set.
template <class T>
Ref<T> Object::getInChildren(bool inactiveToo) const {
  if (!inactiveToo && !activeInHierarchy()) return {};
  if (auto own = get<T>()) return own;
  for (auto& child : children())
    if (auto found = child->template getInChildren<T>(inactiveToo)) return found;
  return {};
}

namespace kinds {
// Parents come before their children and siblings stay in order; fieldAfter of the input field
// takes its sequence from this. An object with several fitting components adds them all.
template <class T>
void collect(const Object& from, bool inactiveToo, std::vector<Ref<T>>& into) {
  if (!inactiveToo && !from.activeInHierarchy()) return;
  for (auto& c : from.components())
    if (auto t = c.template as<T>()) into.push_back(t);
  for (auto& child : from.children()) collect(*child, inactiveToo, into);
}
std::vector<Ref<Object>> roots();  // of every open scene, then the kept ones
}  // namespace kinds

template <class T>
std::vector<Ref<T>> Object::allInChildren(bool inactiveToo) const {
  std::vector<Ref<T>> found;
  kinds::collect(*this, inactiveToo, found);
  return found;
}

// The object itself counts as well, so a component can find itself from its own object. Whether
// anything is active plays no part.
template <class T>
Ref<T> Object::getInParents() const {
  if (auto own = get<T>()) return own;
  auto above = parent();
  return above ? above->template getInParents<T>() : Ref<T>();
}

template <class T>
std::vector<Ref<T>> findAll(bool inactiveToo) {
  std::vector<Ref<T>> found;
  for (auto& root : kinds::roots()) kinds::collect(*root, inactiveToo, found);
  return found;
}

// Searched in the order of roots(), so with several matches the earliest scene wins and kept
// objects come last.
template <class T>
Ref<T> findFirst() {
  for (auto& root : kinds::roots())
    if (auto found = root->template getInChildren<T>()) return found;
  return {};
}

namespace Resources {
Shared<Asset> load(const std::type_info&, std::string_view name, bool standIn);
std::vector<Shared<Asset>> loaded(const std::type_info&);

// The static cast checks nothing and counts on the untyped load to hand back an asset of the type
// it was asked for.
template <class T>
Shared<T> load(std::string_view name) {
  return std::static_pointer_cast<T>(load(typeid(T), name, true));
}
template <class T>
Shared<T> find(std::string_view name) {
  return std::static_pointer_cast<T>(load(typeid(T), name, false));
}
// Calls the plain function above, since T can't be deduced from typeid. The result shares
// ownership, so the assets live at least as long as the vector.
template <class T>
std::vector<Shared<T>> loaded() {
  std::vector<Shared<T>> all;
  for (auto& asset : loaded(typeid(T))) all.push_back(std::static_pointer_cast<T>(asset));
  return all;
}
}  // namespace Resources

}  // namespace engine
