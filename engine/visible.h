#pragma once
#include "engine/graphics.h"

// What a player sees of the open scenes, as the driver and its texts need it.
namespace engine {

struct Visible {
  Ref<Object> object;
  int depth;                  // below its root
  std::optional<Rect> place;  // pixels of the screen; none: an object of the world without a collider
};

std::optional<Rect> pixelsOf(const Object&);  // its `place`, seen or not
bool isInWorld(const Object&);                // cameras show it, and touches find its collider

// Parents before their children. Left out: what is inactive, displaced, faded out with its group,
// outside the screen or outside its mask; but not a parent of something visible.
std::vector<Visible> visibleObjects();

// "Popup_Setting/btnOk": names in their order, the last one its own; levels between may be left out.
bool isNamed(const Object&, std::string_view path);

// One line an object: name, components, text, state, and its place as layouts write it, in units from the screen's
// middle. Of the whole picture, or of what a path names.
std::string dump(std::string_view path = "");

// Of all texts to be seen, one line for each that has no room: it leaves its own rectangle, the screen or a mask, or a
// word of it breaks. What can be scrolled into view has room.
std::vector<std::string> cramped();

// What people look at later. Folders are made as needed; throws when a file can't be written or nothing be drawn.
void savePicture(const std::filesystem::path& png);
void saveDump(const std::filesystem::path& text);
void saveText(const std::filesystem::path&, std::string_view);

}  // namespace engine
