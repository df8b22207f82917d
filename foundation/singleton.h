#pragma once
#include "engine/engine.h"

// Base of a component of which there is one. It makes itself and its object at first use and survives scene changes:
//   class Shaker : public SingletonVimbrel<Shaker> { ... FIELDS(Shaker, SingletonVimbrel<Shaker>) };
template <class T>
class SingletonVimbrel : public Component {
 public:
  using Super = Component;

  static Ref<T> Instance() {  // null once the program quits
    if (App::isQuitting()) return {};
    if (!instance_) {
      auto object = Object::create(T::type().name);
      instance_ = object->template add<T>();
      object->keepAcrossScenes();
    }
    return instance_;
  }

  static const Type& type() {
    static const Type type = makeType<SingletonVimbrel, Component>("SingletonVimbrel", {});
    return type;
  }

 private:
  static inline Ref<T> instance_;
};
