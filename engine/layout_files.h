#pragma once
#include "engine/object.h"

// What layouts and scenes share: trees of objects from text files. For the engine's own .cpp files.
namespace engine {

// The tree of resources/FOLDER/NAME.layout; else the generated one of the class declared for `declaredAs`; else null.
// The root gets its name before its hooks run: `rootName`, or the file's own.
Ref<Object> makeTree(std::string_view folder, std::string_view name, std::string_view declaredAs, Ref<Object> parent,
                     std::string_view rootName = {});

// A layout that shows everything a class asks for, as text: what a file for it could begin as.
std::string generatedLayout(std::string_view rootName, const Type&);

}  // namespace engine
