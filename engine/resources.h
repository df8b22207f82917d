#pragma once
#include "engine/animation.h"

// Files that come with the game: assets, data, layouts, scenes.
namespace engine {

namespace Resources {  // names are paths below resources/, without extension
template <class T>
Shared<T> load(std::string_view name);  // Texture, Sprite, Material, Font, Clip: a marked stand-in when missing
template <class T>
Shared<T> find(std::string_view name);  // null when missing
template <class T>
std::vector<Shared<T>> loaded();
std::optional<std::string> text(std::string_view name);  // data files, "Data/build.json": below resources/, else below
                                                         // Paths::shipped()
void unloadUnused();                                     // drops what only the cache holds
void forget(const Asset&);                               // who loads it next reads its file anew

// How one kind of asset comes from its files. At file scope: static Resources::Kind<Clip> clips{readClip, emptyClip};
struct Reader {
  Shared<Asset> (*read)(std::string_view name);     // null when there is no such file; throws when it is broken
  Shared<Asset> (*standIn)(std::string_view name);  // what is shown instead of a missing or broken one
};
void know(const std::type_info& asset, Reader);
template <class T>
struct Kind {
  Kind(Shared<Asset> (*read)(std::string_view), Shared<Asset> (*standIn)(std::string_view)) {
    know(typeid(T), {read, standIn});
  }
};
std::filesystem::path file(std::string_view nameWithExtension);  // where it lies; empty when there is none
extern std::filesystem::path folder;                             // resources/; tests name another one
}  // namespace Resources

// Trees of objects from resources/layouts/NAME.layout: one object a line, children two blanks deeper.
//
//   Popup_Notice  stretch  NoticePopup fixedHeight=300
//     title  at=0,120  Label fontSize=30 text="Notice"
//     btnOk  use=button at=0,-120 click=OnClick(self)
//
// Name: binds the object to the field of that name in the nearest component above that has one; several fill a list.
//   as=FIELD binds it under another name, as=- not at all.
// Components, each with its values: `,` parts numbers, `;` entries of a list, info.speed=3 reaches into a group.
// Values of the object: stretch anchor pivot size at scale rotation layer active.
// References: self, or @PATH from the file's root.
// Events: the nearest handler upwards; it gets self, an @PATH, a constant, or without brackets the event's own value.
// use=NAME: the tree of resources/fragments/NAME.layout, with what is written here laid over it by name.
namespace Layouts {
// "Prefabs/Popup/Custom/Popup_Setting": the file, else the default layout of the class declared for it, else null.
Ref<Object> make(std::string_view name, Ref<Object> parent = {});
void declare(std::string_view name, const Type&);
template <class T>
struct For {  // at file scope: static Layouts::For<SettingPopup> x{"Prefabs/..."};
  explicit For(std::string_view name) { declare(name, T::type()); }
};
}  // namespace Layouts

struct SceneLoad : Operation {
  Ref<Object> root;
};

// scenes/NAME.layout, else the class declared for "scenes/NAME". The root object has the scene's name.
namespace Scenes {
// Done in a later frame. Not additive: everything not kept is destroyed first.
std::shared_ptr<SceneLoad> load(std::string_view name, bool additive = false);
void loadNow(std::string_view name, bool additive = false);
}  // namespace Scenes

}  // namespace engine
