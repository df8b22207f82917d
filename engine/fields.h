#pragma once
#include "engine/delegate.h"
#include "engine/math.h"

// The one list that each component class has of its members and handlers. Layouts, clones, clips, messages and
// "set a property by its name" all read it.
namespace engine {

class Object;
class Component;
class Task;
struct FieldKind;  // what can be done with a member of one type (kinds.h)

// Argument of messages, clip events and layout handlers.
using Value =
    std::variant<std::monostate, bool, int64_t, double, std::string, Vec2, Vec3, Color, Ref<Object>, std::any>;

// Numbers, bool, text, enumerations, math types, Ref<>, assets, Event<>, classes with GROUP_FIELDS, vectors and arrays
// of these, and any class with Assign(Ref<Object>).
template <class T>
const FieldKind& kindOf();
template <class T>
T convert(const Value&);  // T{} for an empty value; throws std::invalid_argument naming both types

// One entry of a list: a member or a handler.
struct Field {
  std::string_view name;
  const FieldKind* kind = nullptr;                             // null for a handler
  void* (*at)(void* owner) = nullptr;                          // address of the member
  void (*call)(void* owner, const Value& argument) = nullptr;  // runs the handler
};

// Static record of a component class or of a group of fields.
struct Type {
  std::string_view name;
  const Type* base;
  std::vector<Field> fields;
  Component* (*make)();  // null for a group and for an abstract class
  uint32_t hooks;        // which per-frame hooks of Component the class overrides (Hook)
  int lateOrder;         // its place in eachFrameLate

  const Field* find(std::string_view field) const;  // own fields first, then the base's
  bool isA(const Type&) const;
  static const Type* named(std::string_view);  // every component class is known by name from program start
  static const std::vector<const Type*>& all();
  static bool know(const Type& (*)());
};
template <class Self, class Base>
Type makeType(std::string_view name, std::initializer_list<Field> own);

template <class Self>
Self& owner(void* o) {  // a component comes as its Component part, wherever that lies in Self
  if constexpr (std::derived_from<Self, Component>)
    return *static_cast<Self*>(static_cast<Component*>(o));
  else
    return *static_cast<Self*>(o);
}

template <class Self, auto Member, class R, class... A>
void runHandler(void* o, const Value& argument) {
  static_assert(sizeof...(A) <= 1, "a handler takes no argument or one");
  auto& self = owner<Self>(o);
  if constexpr (std::same_as<R, Task>)
    self.startTask((self.*Member)(convert<std::remove_cvref_t<A>>(argument)...));
  else
    (self.*Member)(convert<std::remove_cvref_t<A>>(argument)...);
}
template <class Self, auto Member, class C, class R, class... A>
Field entry(std::string_view name, R (C::*)(A...)) {
  return {name, nullptr, nullptr, &runHandler<Self, Member, R, A...>};
}
template <class Self, auto Member, class C, class M>
  requires(!std::is_function_v<M>)
Field entry(std::string_view name, M C::*) {
  return {name, &kindOf<M>(), [](void* o) -> void* { return &(static_cast<C&>(owner<Self>(o)).*Member); }, nullptr};
}
template <class Self, auto Member>
Field field(std::string_view name) {
  return entry<Self, Member>(name, Member);
}

// The last line of a component class: FIELDS(Class, Base, members..., handlers...). At most 80 entries (beyond:
// "undeclared identifier ENGINE_NEXT"); a longer class splits off a group.
#define FIELDS(Self, Base, ...)                                                 \
 public:                                                                        \
  using Super = Base;                                                           \
  using Itself = Self;                                                          \
  static const engine::Type& type();                                            \
  const engine::Type& typeOf() const override;                                  \
  template <class = void>                                                       \
  static engine::Type fields_() {                                               \
    return engine::makeType<Self, Base>(#Self, ENGINE_LIST(Self, __VA_ARGS__)); \
  }

// Once for each class, in a .cpp file: everything that FIELDS means is compiled there and nowhere else.
#define COMPONENT(Self)                                       \
  const engine::Type& Self::type() {                          \
    static const engine::Type t = fields_();                  \
    return t;                                                 \
  }                                                           \
  const engine::Type& Self::typeOf() const { return type(); } \
  [[maybe_unused]] static const bool ENGINE_J(known_, __COUNTER__) = engine::Type::know(&Self::type);

// The same for a plain struct that is a member of a component (ButtonToggle.Item, ParticleCache.Info).
#define GROUP_FIELDS(Self, ...)                                                                        \
  static const engine::Type& type() {                                                                  \
    static const engine::Type t = engine::makeType<Self, void>(#Self, ENGINE_LIST(Self, __VA_ARGS__)); \
    return t;                                                                                          \
  }

#define ENGINE_P ()
#define ENGINE_E(...) ENGINE_E1(ENGINE_E1(ENGINE_E1(ENGINE_E1(__VA_ARGS__))))
#define ENGINE_E1(...) ENGINE_E2(ENGINE_E2(ENGINE_E2(ENGINE_E2(__VA_ARGS__))))
#define ENGINE_E2(...) __VA_ARGS__
#define ENGINE_F(Self, name) engine::field<Self, &Self::name>(#name),
// Four names a round: that halves what each class costs every file that sees it.
#define ENGINE_EACH(Self, name, ...) ENGINE_F(Self, name) __VA_OPT__(ENGINE_EACH2(Self, __VA_ARGS__))
#define ENGINE_EACH2(Self, name, ...) ENGINE_F(Self, name) __VA_OPT__(ENGINE_EACH3(Self, __VA_ARGS__))
#define ENGINE_EACH3(Self, name, ...) ENGINE_F(Self, name) __VA_OPT__(ENGINE_EACH4(Self, __VA_ARGS__))
#define ENGINE_EACH4(Self, name, ...) ENGINE_F(Self, name) __VA_OPT__(ENGINE_NEXT ENGINE_P(Self, __VA_ARGS__))
#define ENGINE_NEXT() ENGINE_EACH
#define ENGINE_LIST(Self, ...) {__VA_OPT__(ENGINE_E(ENGINE_EACH(Self, __VA_ARGS__)))}
#define ENGINE_J(a, b) ENGINE_J2(a, b)
#define ENGINE_J2(a, b) a##b

}  // namespace engine
